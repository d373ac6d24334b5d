#pragma once

#include "source/pelora/ad/ad_types.h"

namespace pelora::ad {

// The game's way to ads. It names a position, a place in the game; the ad configuration says what
// is shown there and how often. Before init() there are no ads. Any thread; callbacks run on the
// main thread unless it is said otherwise.
class ADManager {
 public:
  static void provideService();  // fills the group "ads" of sdkServices()
  static void init();
  static void startLoadAD();  // asks for a fresh configuration, if one is due
  static void setActiveStatus(int status);

  static bool isAdTypeExist(const std::string& type);  // "video", "plaque" (full screen), "banner" …
  static bool isAdReady(const std::string& position);
  static bool isAdReady(const std::string& position, const std::string&);
  static bool isAdBeOpenInLevel(const std::string& position, int level);  // a level below 0: any
  static bool isAdOpen(const std::string& position);
  static bool isAdOpened();           // whether any ad covers the screen
  static int getVideoLimitOpenNum();  // videos left today; -1 without a limit

  // The callback gets an OpenResult, once. When nothing can be opened it is called inside this
  // call, with an ad that only knows the position; but not for "banner" and "splash".
  static void openAd(const std::string& position, const OpenCallback& callback);
  static void openAd(const std::string& position, int, const OpenCallback& callback);
  static void openAd(const std::string& position, int = 0);
  static void openAd(const std::string& position, int width, int height, int x, int y, bool);
  static void closeAd(const std::string& position);

  // Runs on the thread that changed an ad's status, and at once for each ad that there is.
  static void setAdStatusChangedCallback(const StatusCallback& callback);
  static void setAddGameCoinCallback(const GameCoinCallback& callback);
  // Called in place of opening "game_awaken" when the player comes back to the game.
  static void setAwakenCallback(const std::function<void()>& callback);
  // A name keeps its first listener until that is removed.
  static void addAdPositionListener(const std::string& position, const PositionListener& listener);
  static void removeAdPositionListener(const std::string& position);

  static ScreenSize getScreenSize();
  static int getBannerType();
  static void setBannerType(int type);
  static void setBannerAlignment(BannerVAlignment vertical, BannerHAlignment horizontal);

  // Without effect on our platform: nothing is called, changed or found.
  static void addAdReadyChangedCallback(const std::string& name, const std::function<void(bool)>& callback);
  static void removeAdReadyChangedCallback(const std::string& name);
  static std::string getAdPositionParam(const std::string& position, const std::string& key);
  static void setCustomVideoLimitNum(int count);
  static void setMsgColor(int color);
};

}  // namespace pelora::ad
