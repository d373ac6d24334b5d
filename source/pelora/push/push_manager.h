#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <unordered_map>

namespace pelora::push {

// Labels the device for the maker's push messages and hands the game what comes with them.
// Any thread.
class PushManager {
 public:
  using Values = std::unordered_map<std::string, std::string>;
  using Callback = std::function<void(Values)>;

  static void provideService();  // fills its operation of sdkServices()
  static void init(bool);

  static void addTag(const std::set<std::string>& tags);
  static void removeTag(const std::set<std::string>& tags);
  static void resetTag();
  static void addAlias(const std::string& alias, int type);
  static void setDisplayNotificationNumber(int number);  // on the app's badge

  // On the main thread. Java's action texts and its extra texts both reach the action callback;
  // what comes while there is none is dropped.
  static void setCustomActionCallback(const Callback& callback);
  static void setCustomExtraCallback(const Callback& callback);
  static void dealWithCustomAction(const std::string& text);  // "key=value,key=value"
  static void dealWithCustomExtra(const std::string& text);

  static std::map<std::string, std::string> getPushInfomations();  // always empty on our platform
};

}  // namespace pelora::push
