#include "tests/ledger/bookings.h"

#include "Classes/scene/sign_in/day_rewards.h"
#include "engine/base/text_format.h"
#include "framework/csv_parser.h"
#include "framework/names/commands.h"
#include "framework/names/items.h"
#include "logic/logic.h"

namespace {

using host::JsonText;

constexpr int kGifts = 9;

std::string giftId(int number) { return "gift" + std::to_string(number); }
int diamondsOfGift(int number) { return 100 + number; }  // so that a sum tells which of them it lacks

Goods ofGift(const std::string& id) {
  for (int number = 1; number <= kGifts; ++number)
    if (giftId(number) == id) return {{"diamonds", diamondsOfGift(number)}};
  return {};
}

Goods ofDay(const char* table, int idColumn, int64_t day) {
  const std::vector<ItemList> days = day_rewards::read(table, idColumn);
  return day >= 1 && day <= std::ssize(days) ? goodsOf(days[static_cast<size_t>(day - 1)]) : Goods{};
}

Goods ofClaim(const host::TestServer::Answer& answer) {
  const JsonText &request = answer.request, &reply = answer.reply;
  switch (answer.command) {
    case Command::harvest:
      return {{"fruit", reply.number("info/info/max")}};  // also for the lesson, whose crown was not ripe
    case Command::takeMailReward:
      return ofGift(request.text("id"));
    case Command::answerMail: {
      constexpr int kLife = 4;
      return reply.number("type") == kLife && request.number("state") == 0
                 ? goodsOf({{Item::smallEnergyDrink, 1}})
                 : Goods{};
    }
    case Command::bindReward:
      return {{"diamonds", 30}};
    case Command::submitSignIn:
      if (request.number("rtype") == 0)
        return ofDay(
            "config/ConfigMonthLogin.csv", 2,
            request.number("monthcount") + request.number("monthrecount") + request.number("videocount"));
      if (request.number("rtype") == 1)
        return ofDay("config/ConfigContinueLogin.csv", 1, request.number("weeklycount"));
      return {};
    default:
      return {};
  }
}

// --- The events' records

// All that was bought with it and got for it
Goods worthOfJuice(const JsonText& record) {
  Goods goods;
  for (int tier = 0; tier < record.number("rewardlevel"); ++tier)
    add(goods, goodsOf(pairItems(Logic::getRewardToolsById(tier), Logic::getRewardNumById(tier))));
  return goods;
}

// "1#0#0"
Goods worthOfSideLine(const JsonText& record) {
  const std::string chests = record.text("giftget");
  const CSVParser table("config/ConfigExtraBonus.csv");
  Goods goods;
  for (size_t chest = 1; 2 * chest - 2 < chests.size(); ++chest)
    if (chests[2 * chest - 2] == '1')
      add(goods, goodsOf(pairItems(CSVParser::getIntArrayByString(table.cell(chest, 2), ','),
                                   CSVParser::getIntArrayByString(table.cell(chest, 3), ','))));
  return goods;
}

// A chest that was opened stays so, whatever is submitted.
JsonText withOpenedChests(const JsonText& submitted, const JsonText& kept) {
  std::string chests = submitted.text("giftget");
  const std::string before = kept.text("giftget");
  for (size_t i = 0; i < std::min(chests.size(), before.size()); ++i)
    chests[i] = std::max(chests[i], before[i]);
  return {{"life", submitted.number("life")}, {"giftget", chests.empty() ? before : chests}};
}

Goods change(JsonText& record, const JsonText& next, Goods (*worth)(const JsonText&)) {
  Goods change = worth(next);
  add(change, worth(record), -1);
  record = next;
  return change;
}

}  // namespace

void Bookings::offerGifts(host::TestServer& server) {
  std::string posts;
  for (int number = 1; number <= kGifts; ++number)
    posts += engine::fillText(
        R"(%s{"type": 3, "id": "%s", "rewardid": "102", "rewardnum": "%d", "title": "", "comment": ""})",
        {number == 1 ? "" : ", ", giftId(number), diamondsOfGift(number)});
  server.setOperatorData(R"({"posts": [)" + posts + "]}");
}

Goods Bookings::read(const host::TestServer::Answer& answer) {
  if (answer.error != 0 || answer.reply.number("result") != 0) return {};
  switch (answer.command) {
    case Command::juiceData:  // another day may have begun
      juice_[answer.player] = answer.reply.at("data");
      return {};
    case Command::submitJuiceData:
      return change(juice_[answer.player], answer.request, worthOfJuice);
    case Command::sideLineData:
      sideLine_[answer.player] = answer.reply;
      return {};
    case Command::submitSideLineData:
      return change(sideLine_[answer.player], withOpenedChests(answer.request, sideLine_[answer.player]),
                    worthOfSideLine);
    default:
      return ofClaim(answer);
  }
}

// What the game has not fetched yet it asks for when the player comes to the event.
std::string Bookings::check() const {
  const auto compare = [](const char* what, int64_t own, const auto& records,
                          const char* key) -> std::string {
    const auto record = records.find(logic().player.getId());
    if (record == records.end() || !record->second.has(key) || record->second.number(key) == own) return "";
    return engine::fillText(" %s: %d, at the server %d", {what, own, record->second.number(key)});
  };
  std::string wrong;
  if (!logic().getHdNewday())
    wrong += compare("juice", logic().actionInfo.getJuice(), juice_, "juice") +
             compare("juice lives", logic().actionInfo.getLife(), juice_, "life");
  if (logic().fxBase.getFlag())
    wrong += compare("side-line lives", logic().fxBase.getLife(), sideLine_, "life");
  return wrong;
}

std::string Bookings::text() const {
  std::string text;
  for (const auto* records : {&juice_, &sideLine_}) {
    for (const auto& [player, record] : *records) text += player + ' ' + record.json() + '\n';
    text += '\n';
  }
  return text;
}

void Bookings::parse(std::istream& text) {
  for (auto* records : {&juice_, &sideLine_})
    for (std::string line; std::getline(text, line) && !line.empty();) {
      const size_t space = line.find(' ');
      (*records)[line.substr(0, space)] = JsonText::of(line.substr(space + 1));
    }
}
