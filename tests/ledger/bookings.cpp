/*
 * Works out from the test server's answers what each should change in a player's goods, and
 * compares the game's state with what the server knows. read() is the centre: fetched data is
 * stored as records, submissions are valued against the stored record, and waiting rewards are
 * paid by emptying it. Other claims are valued from request and reply alone. Records are keyed by
 * command, player and cycle, so a fetch must pass through read() before the submissions that build
 * on it. check() returns its complaints as text, empty if there are none.
 */
#include "tests/ledger/bookings.h"

#include <utility>

#include "Classes/config/config_event.h"
#include "Classes/config/config_param.h"
#include "Classes/scene/sign_in/day_rewards.h"
#include "engine/base/text_format.h"
#include "framework/csv_parser.h"
#include "framework/names/commands.h"
#include "framework/names/items.h"
#include "framework/numbers.h"
#include "logic/logic.h"
#include "net/entries.h"

namespace {

using host::JsonText;

constexpr int kGifts = 9;

std::string giftId(int number) { return "gift" + std::to_string(number); }
int diamondsOfGift(int number) { return 100 + number; }  // so that a sum tells which of them it lacks

// An id that offerGifts() did not hand out is worth nothing.
Goods ofGift(const std::string& id) {
  for (int number = 1; number <= kGifts; ++number)
    if (giftId(number) == id) return {{"diamonds", diamondsOfGift(number)}};
  return {};
}

// Days count from 1, so day 4 is the entry at index 3. A day before the first or after the last is
// worth nothing.
Goods ofDay(const char* table, int idColumn, int64_t day) {
  const std::vector<ItemList> days = day_rewards::read(table, idColumn);
  return day >= 1 && day <= std::ssize(days) ? goodsOf(days[static_cast<size_t>(day - 1)]) : Goods{};
}

// "1#5,2#20" for diamonds and gold
Goods ofTeamReward(const std::string& text) {
  // The number before the '#' is the index here, so the example gives 5 diamonds and 20 gold.
  constexpr int kItems[] = {0, Item::diamond, Item::gold};
  Goods goods;
  for (const std::vector<std::string>& part : splitEntries(text))
    add(goods, goodsOf({{kItems[leadingInt(part.at(0))], leadingInt(part.at(1))}}));
  return goods;
}

// Values the claims that need no memory of earlier answers. A command that is not listed changes
// nothing.
Goods ofClaim(const host::TestServer::Answer& answer) {
  const JsonText &request = answer.request, &reply = answer.reply;
  switch (answer.command) {
    case Command::harvest:
      return {{"fruit", reply.number("info/info/max")}};  // also for the lesson, whose crown was not ripe
    case Command::takeMailReward:
      return ofGift(request.text("id"));
    case Command::answerMail: {
      constexpr int kLife = 4;
      // Both are needed: a mail of this type and a request with state 0. Any other answer to a
      // mail brings nothing.
      return reply.number("type") == kLife && request.number("state") == 0
                 ? goodsOf({{Item::smallEnergyDrink, 1}})
                 : Goods{};
    }
    case Command::bindInviter:
      return goodsOf({{Item::diamond, ConfigParam::getInstance()->getInviteeReward()}});
    case Command::bindReward:
      return {{"diamonds", 30}};
    case Command::submitSignIn:
      // The three counts together give the day: 3, 1 and 0 lead to the fourth.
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

// --- Records that the server keeps

Goods worthOfTeamTasks(const JsonText& tasks) {
  Goods goods = ofTeamReward(tasks.text("reward"));
  add(goods, ofTeamReward(tasks.text("firstreward")));
  return goods;
}

// "1#1#0#0#"
Goods worthOfLadder(const JsonText& invited) {
  const std::vector<int> tiers = splitNumbers(invited.text("state"), "#");
  const std::vector<int>& rewards = ConfigParam::getInstance()->getInviteRewards();
  Goods goods;
  // With the state above, the first two tiers pay their diamonds once and the others add zero.
  // Tiers without a configured reward are left out.
  for (size_t tier = 0; tier < std::min(tiers.size(), rewards.size()); ++tier)
    add(goods, goodsOf({{Item::diamond, tiers[tier] * rewards[tier]}}));
  return goods;
}

Goods ofJuiceTier(int tier) {
  return goodsOf(pairItems(Logic::getRewardToolsById(tier), Logic::getRewardNumById(tier)));
}

// All that was bought with it and got for it
Goods worthOfJuice(const JsonText& record) {
  Goods goods;
  // The level is the number of tiers already taken: at 2, tiers 0 and 1 are counted. As this is a
  // running total, change() can find the new part by subtraction.
  for (int tier = 0; tier < record.number("rewardlevel"); ++tier) add(goods, ofJuiceTier(tier));
  return goods;
}

// Counts the tiers that were reached but not taken. With scales of 10, 20 and 30, a level of 1 and
// a total of 25, that is tier 1 alone.
Goods worthOfLastJuice(const JsonText& record) {
  const std::vector<int>& scales = ConfigEvent::getInstance()->rewardScales;
  Goods goods;
  for (int64_t tier = record.number("lastrewardlevel");
       tier < std::ssize(scales) && record.number("lasttotaljuice") >= scales[static_cast<size_t>(tier)];
       ++tier)
    add(goods, ofJuiceTier(static_cast<int>(tier)));
  return goods;
}

Goods worthOfLastRank(const JsonText& record) {
  const int rank = static_cast<int>(record.number("lastrank"));
  return goodsOf(pairItems(Logic::getActivityRewardId(rank), Logic::getActivityRewardNum(rank)));
}

// "1#0#0"
Goods worthOfSideLine(const JsonText& record) {
  const std::string chests = record.text("giftget");
  const CSVParser table("config/ConfigExtraBonus.csv");
  Goods goods;
  // The flags stand at the even places with a '#' between them: chest 2 is at place 2 and chest 3
  // at place 4. The chest's number is also its row in the table.
  for (size_t chest = 1; 2 * chest - 2 < chests.size(); ++chest)
    if (chests[2 * chest - 2] == '1')
      add(goods, goodsOf(pairItems(CSVParser::getIntArrayByString(table.cell(chest, 2), ','),
                                   CSVParser::getIntArrayByString(table.cell(chest, 3), ','))));
  return goods;
}

// What was opened or collected stays so, whatever is submitted: "1#0#0".
std::string withTaken(std::string submitted, const std::string& before) {
  // The greater character wins at each place, so "0#1#0" after "1#0#0" becomes "1#1#0"; the
  // separators are equal and stay.
  for (size_t i = 0; i < std::min(submitted.size(), before.size()); ++i)
    submitted[i] = std::max(submitted[i], before[i]);
  return submitted.empty() ? before : submitted;
}

// "2,1,1,1": the tries that he can still get, by the ways to them. Two of these cost something.
Goods worthOfActivity(const JsonText& record) {
  constexpr int kPaidWith[] = {Item::diamond, Item::fruit};
  const std::vector<int> left = splitNumbers(record.text("lifeget"), ","),
                         &most = logic().action.config.lifeGetNum;
  Goods goods;
  for (size_t way = 0; way < std::min({std::size(kPaidWith), left.size(), most.size()}); ++way)
    for (int uses = most[way]; uses > left[way]; --uses)
      add(goods, goodsOf({{kPaidWith[way], -logic().actionData.getPriceById(static_cast<int>(way), uses)}}));
  return goods;
}

// The worth must be a total for the whole record, since the result is the new total less the old
// one. The same data submitted twice therefore changes nothing the second time. The old record is
// valued before it is overwritten.
Goods change(JsonText& record, const JsonText& next, Goods (*worth)(const JsonText&)) {
  Goods change = worth(next);
  add(change, worth(record), -1);
  record = next;
  return change;
}

// What had waited there until he took it
Goods take(JsonText& record, Goods (*worth)(const JsonText&)) { return worth(std::exchange(record, {})); }

// The activity has a ranking for each of its cycles.
std::string keyOf(int command, const std::string& player, int64_t cycle = 0) {
  return engine::fillText("%d/%s/%d", {command, player, cycle});
}

}  // namespace

// The ids and amounts come from the same two helpers that ofGift() uses, so a gift claimed later
// is valued as it was offered.
void Bookings::offerGifts(host::TestServer& server) {
  std::string posts;
  for (int number = 1; number <= kGifts; ++number)
    posts += engine::fillText(
        R"(%s{"type": 3, "id": "%s", "rewardid": "102", "rewardnum": "%d", "title": "", "comment": ""})",
        {number == 1 ? "" : ", ", giftId(number), diamondsOfGift(number)});
  server.setOperatorData(R"({"posts": [)" + posts + "]}");
}

// Returns what this answer should change in the player's goods, with costs as negative amounts,
// and updates the records on the way. Each answer should be passed once and in the order it came,
// since submissions are measured against the state left by the one before.
Goods Bookings::read(const host::TestServer::Answer& answer) {
  const JsonText &request = answer.request, &reply = answer.reply;
  // A refused request leaves the records as they are, so a later attempt is still valued in full.
  if (answer.error != 0 || reply.number("result") != 0) return {};
  const auto record = [&](int command, int64_t cycle = 0) -> JsonText& {
    return records_[keyOf(command, answer.player, cycle)];
  };
  switch (answer.command) {
    // Another day may have begun. And what the last event owes is taken by two requests.
    case Command::juiceData:
      // One copy is the state that later submissions are compared with. The other two are debts,
      // each emptied by its own request, so taking the juice reward does not lose the one for the
      // rank.
      record(Command::juiceData) = record(Command::takeJuiceReward) = record(Command::submitJuiceMedal) =
          reply.at("data");
      return {};
    case Command::submitJuiceData:
      return change(record(Command::juiceData), request, worthOfJuice);
    case Command::sideLineData:
    case Command::activityData:
    case Command::teamTasks:
    case Command::juiceMedal:
      record(answer.command) = reply;
      return {};
    case Command::submitSideLineData: {
      JsonText& kept = record(Command::sideLineData);
      // Chests inherited through move() count as opened before the request is valued. If "1#0#0"
      // was inherited and "1#1#0" is submitted, the second chest alone pays.
      const std::string opened = withTaken(kept.text("giftget"), record(answer.command).text("giftget")),
                        chests = withTaken(request.text("giftget"), opened);
      kept = {{"giftget", opened}};
      return change(kept, {{"life", request.number("life")}, {"giftget", chests}}, worthOfSideLine);
    }
    case Command::submitActivityData:
      return changeActivity(answer.player, request);
    case Command::activityRank:
      // The reply's id keeps the cycles apart; changeActivity() looks up the rank there when a
      // cycle's reward is taken.
      record(answer.command, reply.number("id")) = reply;
      return {};
    case Command::submitActivityScore:
      record(answer.command, request.number("id")) = request;
      return {};
    case Command::takeJuiceReward:
      return take(record(answer.command), worthOfLastJuice);
    case Command::submitJuiceMedal: {  // says in passing that the reward for the last rank was taken
      JsonText& medal = record(Command::juiceMedal);
      // A record without this entry means that nothing is known of a waiting reward, which is not
      // the same as a 0.
      const bool waits = medal.has("rewardliqu") && medal.number("rewardliqu") == 0;
      if (!waits || request.number("rewardliqu") == 0) return {};
      // Emptied, so that the same submission sent again does not pay a second time.
      medal = {};
      return take(record(answer.command), worthOfLastRank);
    }
    case Command::takeTeamReward:
      return take(record(Command::teamTasks), worthOfTeamTasks);
    case Command::inviteReward:  // one record for each friend
      // The key has the friend's id in the player's place, so the reply is compared with the last
      // one for that friend.
      return change(records_[keyOf(answer.command, reply.text("optid"))], reply, worthOfLadder);
    default:
      return ofClaim(answer);
  }
}

void Bookings::move(const std::string& player, const std::string& other) {
  // The two debts go along unless the other player already has a record of his own, which
  // try_emplace leaves alone.
  for (const int command : {Command::takeJuiceReward, Command::submitJuiceMedal})
    records_.try_emplace(keyOf(command, other), records_[keyOf(command, player)]);
  // His chests have paid. The other's own record may still come, and then his are submitted in that name.
  records_[keyOf(Command::submitSideLineData, other)] = records_[keyOf(Command::sideLineData, player)];
}

// Adds up two things: what the tries cost since the last record, and the rank rewards of the
// cycles whose flag is newly set.
Goods Bookings::changeActivity(const std::string& player, const JsonText& submitted) {
  JsonText& kept = records_[keyOf(Command::activityData, player)];
  // The old flags are copied because change() overwrites the record, and the loop below still has
  // to compare with them.
  const std::string before = kept.text("reward"), taken = withTaken(submitted.text("reward"), before);
  Goods goods = change(
      kept, {{"life", submitted.number("life")}, {"lifeget", submitted.text("lifeget")}, {"reward", taken}},
      worthOfActivity);
  for (size_t cycle = 1; 2 * cycle - 2 < taken.size(); ++cycle) {
    const size_t place = 2 * cycle - 2;
    // Skips cycles that are not taken or were paid before. From "1#0#0" to "1#1#0", cycle 2 at
    // place 2 is the one that pays.
    if (taken[place] == '0' || (place < before.size() && before[place] != '0')) continue;
    // The rank is the one that the server last told for this cycle, so that answer must have been
    // read before the reward is submitted.
    const int64_t rank =
        records_[keyOf(Command::activityRank, player, static_cast<int64_t>(cycle))].number("rank");
    for (const auto& [item, count] : logic().getFruitRewardByRank(static_cast<int>(rank)))
      add(goods, goodsOf({{item, count}}));
  }
  return goods;
}

// Notes who was playing and in which activity, since both may have changed by the time check()
// looks at it.
void Bookings::expect(Least least) {
  least.player = logic().player.getId();
  least.activity = logic().action.config.getID();
  expected_.push_back(std::move(least));
}

bool Bookings::knowsSideLine() const { return find(Command::sideLineData).has("life"); }

// Unlike the lookups in read(), this adds no empty record for an unknown key. The shared empty one
// is static because a reference to it is returned.
const JsonText& Bookings::find(int command, int cycle) const {
  static const JsonText kNone;
  const auto record = records_.find(keyOf(command, logic().player.getId(), cycle));
  return record == records_.end() ? kNone : record->second;
}

// What the game has not fetched yet it asks for when the player comes to the event.
std::string Bookings::check() const {
  const auto compare = [](const char* what, int64_t own, const JsonText& record,
                          const char* key) -> std::string {
    // A value that the server has not told counts as agreement.
    if (!record.has(key) || record.number(key) == own) return "";
    return engine::fillText(" %s: %d, at the server %d", {what, own, record.number(key)});
  };
  std::string wrong;
  if (!logic().getHdNewday())
    wrong += compare("juice", logic().actionInfo.getJuice(), find(Command::juiceData), "juice") +
             compare("juice lives", logic().actionInfo.getLife(), find(Command::juiceData), "life");
  if (logic().fxBase.getFlag())
    wrong += compare("side-line lives", logic().fxBase.getLife(), find(Command::sideLineData), "life");
  if (logic().getHd_GetData())
    wrong += compare("activity tries", logic().actionData.getLife(), find(Command::activityData), "life");
  const auto isOver = [](const Least& least) {
    return least.cycle != logic().getHd_Id() || least.activity != logic().action.config.getID();
  };
  // Expectations of other players are passed over, not removed. One with cycle 0 holds for good,
  // the others while their cycle and activity are the current ones.
  for (const Least& least : expected_)
    if (least.player == logic().player.getId() && (least.cycle == 0 || !isOver(least)))
      if (const int64_t told = find(least.command, least.cycle).number(least.key); told < least.value)
        wrong += engine::fillText(" at the server: %s %d, after %d", {least.key, told, least.value});
  return wrong;
}

// Writes one record to a line, the key, a space and the JSON, and ends with an empty line. The
// expectations are not included.
std::string Bookings::text() const {
  std::string text;
  for (const auto& [key, record] : records_) text += key + ' ' + record.json() + '\n';
  return text + '\n';
}

// Stops at the empty line that text() puts at the end, so the stream can go on with something
// else. A record read here replaces one with the same key, and others stay.
void Bookings::parse(std::istream& text) {
  for (std::string line; std::getline(text, line) && !line.empty();) {
    // The first space ends the key, so a player's id must not contain one; the JSON may.
    const size_t space = line.find(' ');
    records_[line.substr(0, space)] = JsonText::of(line.substr(space + 1));
  }
}
