#pragma once

#include <string>
#include <unordered_map>

namespace pelora::tj {

// Hands the game's statistics to the analytics on the Java side. Before init(), and in a build
// without them, everything here does nothing. Sources and kinds are numbers that the Java side
// understands; money is in whole units. Any thread.
class DataTJManager {
 public:
  static void init();

  static void profileSignIn(const char* profileId, const char* provider);  // null reads as ""
  static void profileSignOff();
  static void setUserLevel(int level);

  // A purchase of coins or of an item. The last text goes no further.
  static void pay(double money, double coins, int source, const char*);
  static void pay(double money, const char* item, int count, double price, int source, const char*);
  // Items bought with the game's own money, and used.
  static void buy(const char* item, int count, double price);
  static void use(const char* item, int count, double price);
  // Coins or items given away.
  static void bonus(double coins, int source);
  static void bonus(const char* item, int count, double price, int source);

  static void startLevel(const char* level);
  static void finishLevel(const char* level, const char* reason);
  static void failLevel(const char* level, const char* reason);

  using Attributes = std::unordered_map<std::string, std::string>;
  static void event(const char* id, const char* label);  // the label may be null
  static void event(const char* id, const Attributes& attributes);
  static void event(const char* id, const Attributes& attributes, int value);
  static void setFirstLaunchEvent(const Attributes& attributes);
  static void onPageStart(const char* page);
  static void onPageEnd(const char* page);

  // Our platform counts ads through the tracker and pauses by itself: these reach nothing.
  using Text = const std::string&;
  static void adShow(Text, Text, Text, Text) {}
  static void adSelfShow(Text, Text, Text, Text) {}
  static void adClicked(Text, Text, Text, Text) {}
  static void onPause() {}
  static void onResume() {}
};

}  // namespace pelora::tj
