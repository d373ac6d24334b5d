#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>

// The game's currencies as the statistics know them.
struct GameCurrencyType {
  static constexpr const char* COIN = "Coin";
  static constexpr const char* FRUIT = "Fruit";
  static constexpr const char* JUICE = "Juice";
};

// Where a bonus came from.
enum _BONUS_SOURCE_TYPE : int {
  kBonusSystem = 1,
  kBonusGift,
  kBonusCheckIn,
  kBonusStar,
  kBonusFruit,
  kBonusTree,
  kBonusGrab,
  kBonusTask,
  kBonusInvite,
  kBonusAd,
  kBonusActivity,
};

// The game's statistics: every function reports one thing. Some take more than the analytics
// want to know; texts without a name here go no further.
class GameTJ {
 public:
  static void login(const std::string& playerId);
  static void setUserLevel(unsigned level);

  static void consumeItem(const std::string& item, const std::string& kind, unsigned count, float price,
                          const std::string& reason);
  static void bonusItem(const std::string& item, const std::string& kind, int count,
                        const std::string& reason, float price, int source);
  static void bonusItem(const std::string& currency, int amount, const std::string& reason, int source);
  // Bought with the game's own money. The price is that of all pieces together.
  static void buyItem(const std::string& item, const std::string& kind, int count, int64_t totalPrice,
                      const std::string& currency, const std::string& extra);

  // Bought with real money, which is given in hundredths.
  static void payGiftSuccess(const std::string& order, const std::string& item, int money, int source,
                             int price);
  static void payCoinSuccess(const std::string& order, const std::string& item, int money, int source,
                             int coins);

  static void beginLevel(const std::string& level);
  static void completeLevel(const std::string& level);
  static void failLevel(const std::string& level, const std::string& reason);

  static void event(const std::string& name, const std::string& value);
  static void event(const std::string& name, const std::unordered_map<std::string, std::string>& attributes);

  // What one piece of a currency counts: fruit is a hundredth of a coin.
  static float proportionOfCoin(const std::string& currency);
  static const char* getReasonBySource(int source);
};
