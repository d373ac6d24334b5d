/*
 * Turns the game's reports into calls of DataTJManager and keeps no state. The reporting functions
 * forward at once, after adapting types and units: strings become C strings, real money goes from
 * hundredths to whole units, and totals become prices per piece in coins. Arguments without a name
 * are dropped here.
 */
#include "framework/game_tj.h"

#include "source/pelora/tj/data_tj_manager.h"

using pelora::tj::DataTJManager;

void GameTJ::login(const std::string& playerId) { DataTJManager::profileSignIn(playerId.c_str(), nullptr); }
void GameTJ::setUserLevel(unsigned level) { DataTJManager::setUserLevel(static_cast<int>(level)); }

void GameTJ::consumeItem(const std::string& item, const std::string&, unsigned count, float price,
                         const std::string&) {
  DataTJManager::use(item.c_str(), static_cast<int>(count), price);
}

void GameTJ::bonusItem(const std::string& item, const std::string&, int count, const std::string&,
                       float price, int source) {
  DataTJManager::bonus(item.c_str(), count, price, source);
}

void GameTJ::bonusItem(const std::string&, int amount, const std::string&, int source) {
  // A coin bonus and a fruit bonus of equal amount and source arrive alike.
  DataTJManager::bonus(static_cast<double>(amount), source);
}

void GameTJ::buyItem(const std::string& item, const std::string&, int count, int64_t totalPrice,
                     const std::string& currency, const std::string&) {
  // Whole-number division drops the remainder: 100 for 3 pieces gives 33. A count of 0 gives price
  // 0 instead of a division by zero.
  const int64_t unitPrice = count == 0 ? 0 : totalPrice / count;
  // Fruit prices are converted to coins, so 50 a piece is sent as 0.5.
  DataTJManager::buy(item.c_str(), count, static_cast<float>(unitPrice) * proportionOfCoin(currency));
}

void GameTJ::payGiftSuccess(const std::string&, const std::string& item, int money, int source, int price) {
  // Dividing by 100.0 keeps the fraction: 1250 becomes 12.5. The gift counts as one piece.
  DataTJManager::pay(money / 100.0, item.c_str(), 1, price, source, nullptr);
}

void GameTJ::payCoinSuccess(const std::string&, const std::string&, int money, int source, int coins) {
  DataTJManager::pay(money / 100.0, coins, source, nullptr);
}

void GameTJ::beginLevel(const std::string& level) { DataTJManager::startLevel(level.c_str()); }
void GameTJ::completeLevel(const std::string& level) { DataTJManager::finishLevel(level.c_str(), ""); }
void GameTJ::failLevel(const std::string& level, const std::string&) {
  DataTJManager::failLevel(level.c_str(), "");
}

void GameTJ::event(const std::string& name, const std::string& value) {
  DataTJManager::event(name.c_str(), value.c_str());
}
void GameTJ::event(const std::string& name, const std::unordered_map<std::string, std::string>& attributes) {
  DataTJManager::event(name.c_str(), attributes);
}

float GameTJ::proportionOfCoin(const std::string& currency) {
  // Whatever is not fruit, even an unknown name, counts as a whole coin.
  return currency == GameCurrencyType::FRUIT ? 0.01f : 1.0f;
}

const char* GameTJ::getReasonBySource(int source) {
  static constexpr const char* reasons[] = {"source system", "source gift", "source checkin", "source star",
                                            "source fruit",  "source tree", "source grab",    "source task",
                                            "source invite", "source ad",   "source activity"};
  // The table must follow the enum's order, which starts at 1: source 1 reads entry 0, source 11
  // the last, and 0 or 12 gives "other reason".
  return source >= kBonusSystem && source <= kBonusActivity ? reasons[source - kBonusSystem] : "other reason";
}
