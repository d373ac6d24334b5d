#pragma once

#include <memory>
#include <string>
#include <unordered_map>

namespace pelora {

class ReportQueue;

// Steps in the SDK's life. "Old" and "new" tell whether an ad configuration was saved before.
enum class SdkEvent {
  adConfigRequestOld,
  adConfigReplyOld,
  adConfigRequestNew,
  adConfigReplyNew,
  adConfigParsedOld,
  adConfigParsedNew,
  coreInit,
  channelRequest,
  channelReply,
  channelReplyFailed,
  channelParsed,
};

// The "ad_status" of an ad event. These are not the numbers of an ad's status in its cache.
enum class AdEventStatus { loadRequested = 0, loadFailed = 4, loaded, selfShown, shown, clicked };

// The SDK's own statistics ("tongji"): the steps of its life go to the Java side by name; events of
// ads go to the tracker, and in reports to the maker's server. Any thread.
class ZKTJ {
 public:
  using TextMap = std::unordered_map<std::string, std::string>;

  static ZKTJ* getInstance();    // never destroyed
  static void provideService();  // fills the group "statistics" of sdkServices()

  ZKTJ();  // tests make their own, which must outlive its posts
  ~ZKTJ();

  void init();  // finds the Java side; a second call leaves the reports alone

  void sdkEvent(SdkEvent step);
  void event(const std::string& name);

  // One change of an ad. It reads "ad_status" (an AdEventStatus), "event_name", "ad_pos",
  // "open_type", "strategyType", "ad_type", "ad_sid", "param", "sdk_param" and "ecpm"; the tracker
  // gets all keys.
  void adStatusReport(TextMap event);
  void adConfigReport(int postType);
  // Status 20: a strategy begins to load; 21: it has loaded; 22: it has failed.
  void strategyReport(const std::string& strategy, int status, const std::string& err);

  // For the header of the reports
  void setUserLabel(const std::string& label);
  void setNewUser(bool isNew);

  void pauseReport();  // the game is left: posts what there is

 private:
  const std::unique_ptr<ReportQueue> reports_;
};

}  // namespace pelora
