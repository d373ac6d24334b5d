#pragma once

#include <string>
#include <unordered_map>

namespace pelora::track {

// Tells the attribution tracker on the Java side of purchases and events. Java starts it; before
// that, and in a build without it, everything here does nothing. Any thread.
class TrackManager {
 public:
  using Attributes = std::unordered_map<std::string, std::string>;
  using Text = const std::string&;

  static void init();

  // A purchase of coins or of an item, in whole units of money. The last text goes no further.
  static void pay(double money, double coins, int source, const char*);
  static void pay(double money, const char* item, int count, double price, int source, const char*);

  static void event(Text name, const char* value);  // the value may be null
  static void event(Text name, const Attributes& attributes);

  // Steps in the life of an ad
  static void adLoad(Text sid, Text position, Text adType, Text sourceType, Text openType, Text param);
  static void adLoaded(Text sid, Text position, Text adType, Text sourceType, Text openType, Text param);
  static void adLoadFail(Text sid, Text position, Text adType, Text sourceType, Text openType, Text error);
  static void adShow(Text sid, Text position, Text adType, Text sourceType, Text openType, Text param);
  static void adSelfShow(Text sid, Text position, Text adType, Text sourceType, Text openType, Text param);
  static void adClicked(Text sid, Text position, Text adType, Text sourceType, Text openType, Text param);

  // Steps of a loading strategy
  static void strategyLoad(Text strategy, Text adType);
  static void strategyLoaded(Text strategy, Text adType);
  static void strategyLoadFail(Text strategy, Text adType, Text error);
};

}  // namespace pelora::track
