#pragma once

#include <atomic>
#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <unordered_map>
#include <vector>

#include "source/pelora/ad/ad_data.h"
#include "source/pelora/ad/ad_types.h"
#include "source/pelora/ad/strategy_cache.h"
#include "source/pelora/core/stored_callback.h"

namespace pelora {
class MMChnl;
}

namespace pelora::ad {

// Where on the screen an ad is to be; all 0 leaves it to the network.
struct AdPlace {
  int width = 0;
  int height = 0;
  int x = 0;
  int y = 0;
};

// How a download of the configuration came out, as onConfigResult() hears it.
enum class ConfigResult {
  applied,
  noAddress,
  debugConfig,
  adsAreOff,
  notExpired,
  running,
  noNetwork,
  failed,
  unusable
};

// The ad engine behind ADManager and the natives (README.md). A subclass hands ads to the platform.
// Any thread; it holds no lock while it calls the platform, a strategy or the game.
class ADManagerImpl {
 public:
  using Ad = std::shared_ptr<ADCache>;
  using Text = const std::string&;

  static ADManagerImpl* getInstance();  // the one for Android; never destroyed

  // A test's own must outlive the threads, tasks and listeners that it starts.
  explicit ADManagerImpl(ADData& data) : data_(data) {}
  virtual ~ADManagerImpl() = default;

  // --- Life, events and settings (ad_manager_impl.cpp) ---

  void init();  // only the first call counts
  void tick();  // one second of the timer

  void onAdCacheStatusChanged(ADCache* cache);
  void onAdSourceItemClicked(ADCache* cache);
  void addGameCoin(const Ad& cache, int value1, int value2, Text text);
  void awakenGame();

  void setAdStatusChangedCallback(const StatusCallback& callback);
  void setAddGameCoinCallback(const GameCoinCallback& callback) { addGameCoinCallback_.set(callback); }
  void setAwakenCallback(const std::function<void()>& callback) { awakenCallback_.set(callback); }
  void addAdPositionListener(Text position, const PositionListener& listener);
  void removeAdPositionListener(Text position);

  void setActive(int state);  // of the whole SDK
  void setActiveStatus(int status) { activeStatus_ = status; }
  void setAutoCheckFlag(bool on) { autoCheckFlag_ = on; }  // the timer reloads and replaces ads
  void setProperty(Text key, Text value);                  // Java reads them
  std::string getProperty(Text key) const;
  void setBannerType(int type);
  int getBannerType() const;
  void setBannerAlignment(BannerVAlignment vertical, BannerHAlignment horizontal);
  void getBannerAlignment(BannerVAlignment& vertical, BannerHAlignment& horizontal) const;

  // --- Which configuration is in force (ad_manager_setup.cpp) ---

  void initConfig();  // the saved or the packaged one, and then listens to the channel
  // A configuration that equals the one in force changes nothing. Else all ads are dropped and
  // loaded anew; those on screen can be kept.
  void loadAdConfig(const std::shared_ptr<ADConfig>& config, bool keepOpenAds = false);
  void checkInitConfig(bool force);  // the last one downloaded; by force it drops open ads too
  std::shared_ptr<ADConfig> currentConfig() const;

  // --- Its download (ad_manager_download.cpp) ---

  void onMMChnlChanged(MMChnl* channel);
  void startLoadAD();            // from the last address
  void setApiGet(Text address);  // if one is due, with retries, in the background
  void forceUpdateInThread();    // whether due or not, once
  int forceUpdateADCfg();        // the same on this thread; 0 when the server answered
  int getShield();               // a number for the server's debugging
  void setShield(int value);

  // --- Loading, opening and closing (ad_manager_opening.cpp) ---

  void loadAllAD();
  int loadAD(Text position, int width = 0, int height = 0);  // a session's id, or a LoadResult
  void reloadAllFailedAD();
  void openAD(Text position, const AdPlace& place = {}, const OpenCallback& callback = nullptr);
  void openADByCache(ADCache* cache);
  void openAdResult(ADCache* cache, int result);
  void closeAD(Text position);
  void openedBanner();

  // Null, and an OpenResult in `code`, when nothing may be opened. The second makes the ad the position's.
  Ad getCanOpenCache(Text position, int& code);
  Ad getCache(Text position, const AdPlace& place, int& code);
  std::string getCacheStr(Text position, const AdPlace& place, int kind);  // 0: getCache(); 1: the open one

  // --- Questions (ad_manager_queries.cpp) ---

  bool isAdReady(Text position);
  bool isAdLimit(Text position) const;
  bool isPositionLimit(const std::shared_ptr<ADPosition>& position) const;  // too soon after the first launch
  bool isAdBeOpenInLevel(Text position, int level);
  bool isAdOpen(Text position) const;
  bool isAdOpened() const;
  bool isAwakenADSuitable() const;
  bool isAdPositionExist(Text position) const;
  bool isAdTypeExist(Text type) const;

  std::shared_ptr<ADPosition> getADPosition(Text name) const;
  std::shared_ptr<StrategyCache> getStrategyCacheByPosition(Text position) const;
  Ad getReadyCaches(const std::shared_ptr<ADPosition>& position);
  Ad getOpenStatusCache(Text position) const;  // of its strategy, wherever it is open
  Ad getADCacheByID(int id) const;
  std::string getPositionName(int id) const;
  std::string getPositionType(Text position) const;
  std::string getStrategyName(Text position) const;
  std::string getAPICode(Text position) const;  // of a placement of the maker's own network

  int getVideoLimitOpenNum() const;
  int getClickLimitNum() const { return -1; }
  int getBannerUpdateTime() const;
  int getIconUpdateTime() const;
  int getTimeoutTimes(Text type) const;
  int getPreloadNum(Text type) const;
  int getThreadNum(Text type) const;
  std::string getVideoTitle() const;

  // --- The platform ---

  virtual int64_t getElapsedRealtime() const = 0;  // milliseconds since the device started
  virtual ScreenSize getScreenSize() = 0;
  virtual bool loadAdSourceOnPlatform(ADSource* source) = 0;  // false: the build lacks this network
  virtual void loadAdOnPlatform(ADCache* cache) = 0;
  virtual void openAdOnPlatform(ADCache* cache) = 0;
  virtual void closeAdOnPlatform(ADCache* cache) = 0;
  virtual void discardAdOnPlatform(ADCache*) {}
  virtual void checkAdOnPlatform(ADCache*) {}
  // Android has no use for these.
  virtual void onLoadEnd(int /*sessionId*/, ADCache*) {}
  virtual void onConfigResult(ConfigResult) {}
  virtual void onConfigLoaded() {}
  virtual void openResult2Android(ADCache*, int /*result*/) {}
  virtual void setMsgColor(int) {}
  virtual int getPauseTime(int /*id*/) { return 0; }  // milliseconds of an ad's load spent in the background

 protected:
  virtual bool connectPlatform() = 0;  // false: there will be no ads

 private:
  using StrategyCaches = std::map<std::string, std::shared_ptr<StrategyCache>>;
  static constexpr const char* wakeUpPosition = "game_awaken";
  static constexpr const char* savedConfigKey = "ConfigAD2";

  std::shared_ptr<const CfgLimit> limits() const;  // the defaults without a configuration
  StrategyCaches strategyCaches() const;
  std::shared_ptr<StrategyCache> strategyCache(Text name) const;
  std::shared_ptr<StrategyCache> strategyCacheOrLog(const std::shared_ptr<ADPosition>& position) const;
  Ad findOpenedCache(const std::function<bool(const Ad&)>& test) const;

  void updateTimes();
  void checkEveryHalfMinute(bool hasJustReloaded);
  void tellPositionListener(const ADCache& cache, AdPositionListenerEvent event);

  StrategyCaches initADStrategyCache(const ADConfig& config);

  std::string apiGet() const;
  void startUpdateADCfg();
  int downloadOnce(int& failures);  // seconds until the next try; 0: none
  int updateADCfg(std::string& out);
  void saveAndApply(const std::shared_ptr<ADConfig>& config);
  void report(ConfigResult result);

  void failToOpen(Text position, int code, const OpenCallback& callback);

  ADData& data_;
  std::atomic<bool> inited_ = false;
  std::atomic<int> activeStatus_ = 1;
  std::atomic<bool> autoCheckFlag_ = false;
  std::atomic<uint32_t> lastFullScreenOpenTime_ = 0;  // the low bits of the wall clock's milliseconds
  int ticks_ = 0;                                     // these two are the timer's
  int timerSeconds_ = 0;                              // since expired ads were looked for

  std::atomic<int> debug_ = 0;                // of the packaged configuration
  std::atomic<bool> hasSavedConfig_ = false;  // at the start
  std::atomic<int> shield_ = 0;
  std::atomic<bool> netUpdateTask_ = false;  // the download with retries runs
  std::atomic<int64_t> expiresTime_ = 0;     // seconds since 1970; no download before
  std::mutex updateMutex_;                   // one request at a time

  StoredCallback<ADCache*> adStatusChangedCallback_;
  StoredCallback<ADCache*, int, int, std::string> addGameCoinCallback_;
  StoredCallback<> awakenCallback_;

  mutable std::mutex mutex_;  // for all below
  std::string apiGet_;
  std::shared_ptr<ADConfig> adConfigNet_;
  std::shared_ptr<ADConfig> adConfigCurrent_;
  StrategyCaches strategyCaches_;
  std::vector<Ad> openedCaches_;  // were on screen when their strategies were replaced
  std::unordered_map<std::string, OpenCallback> openResultCallbacks_;
  std::unordered_map<std::string, PositionListener> adPositionListeners_;
  std::unordered_map<std::string, std::string> properties_;
};

}  // namespace pelora::ad
