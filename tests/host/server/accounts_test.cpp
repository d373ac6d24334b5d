// Who a player is, what he has reached and bought, and what is kept of it.

#include "Classes/config/config_fruit_shop.h"
#include "Classes/config/config_tool.h"
#include "net/entries.h"
#include "tests/host/server/server_fixture.h"

namespace {

using ServerAccounts = ServerFixture;

// Follows one guest through a restart, the next day and a day left out. The clock moves only by
// advance, so the expected times are exact.
TEST_F(ServerAccounts, KnowsAGuestAgainAfterItsRestart) {
  Rival ann(server, "Ann");
  const std::string id = ann.id();
  ann.ask(Command::submitData,
          {{"gold", 500}, {"treespeed", 2}, {"tools", "4#2#0"}, {"passrec", "1#3#900,2#2#700"}});
  // Stars and score are kept apart, each at its best: 2#2#700 followed by 1 star and 800 points
  // becomes 2#2#800. The stars add up to 3 + 2 = 5.
  ann.passLevel(2, 1, 800);  // a higher score, but fewer stars
  ann.ask(Command::useSkin, {{"type", 1}, {"optid", 4}});
  ann.ask(Command::sign);

  // A restart ends the sessions but keeps the players: the old session is turned away until a new
  // login, which still knows that Ann signed in today.
  server.restart();
  EXPECT_EQ(ann.send(Command::getData).command, Command::sessionEnded);
  EXPECT_EQ(ann.login().number("info/issign"), 1);

  server.advance(kDay);
  const JsonText login = ann.login();
  EXPECT_EQ(ann.id(), id);
  EXPECT_EQ(login.number("info/gold"), 500);
  EXPECT_EQ(login.number("info/star"), 5);
  EXPECT_EQ(login.number("info/issign"), 0);
  EXPECT_EQ(login.text("info/tools"), "4#2#0");
  EXPECT_EQ(login.text("info/createDay"), "2020-09-14 12:00:00");
  EXPECT_EQ(login.number("lastlogintime"), kMondayNoon);
  // It is Tuesday noon now, and the day ends 12 hours later, at midnight.
  EXPECT_EQ(login.number("resettime"), kMondayNoon + kDay + 12 * kHour);
  EXPECT_EQ(login.number("contsign"), 2);
  EXPECT_EQ(ann.ask(Command::getData).text("passrec"), "1#3#900,2#2#800");
  EXPECT_THAT(ann.ask(Command::skins, about(ann)).each("info", "status"), ElementsAre("2"));

  // Tuesday's login followed Monday's and gave 2. Now it is Thursday, Wednesday was left out, and
  // the count begins again at 1.
  server.advance(2 * kDay);
  EXPECT_EQ(ann.login().number("contsign"), 1);
}

// A social account may take over a guest who names no other yet, but only from the device on which
// the guest plays. Otherwise the login still succeeds, with a different player.
TEST_F(ServerAccounts, BindsOnlyTheGuestOfTheSameDevice) {
  Rival guest(server, "Ann", {.levels = 4, .device = "phone"});
  // Logs in with a social account, and names the guest.
  const auto claim = [&](const std::string& wxid, const std::string& device) {
    const std::string envelope = JsonText{
        {"cmd", Command::login},
        {"id", guest.id()},
        {"wxid", wxid},
        {"wxname", "Other"},
        {"lsn", device}}.json();
    return guest.post(Rival::sign(envelope, "{}")).body.at("info");
  };
  EXPECT_NE(claim("thief", "elsewhere").text("id"), guest.id());

  // The guest keeps id, name and levels; the wxname "Other" from the login does not replace "Ann".
  const JsonText bound = claim("ann", "phone");
  EXPECT_EQ(bound.text("id"), guest.id());
  EXPECT_EQ(bound.text("wxid"), "ann");
  EXPECT_EQ(bound.text("name"), "Ann");
  EXPECT_EQ(bound.number("toplv"), 4);
  // The guest is bound by now, so a second social account gets another player even on the right
  // device.
  EXPECT_NE(claim("second", "phone").text("id"), guest.id());
  // Result 1 means that the social account already has a player, 0 that it is free.
  EXPECT_THAT(guest.send(Command::socialAccountState, {{"wxid", "ann"}}), HasResult(1));
  EXPECT_THAT(guest.send(Command::socialAccountState, {{"wxid", "new"}}), HasResult(0));

  // The game clears the guest now, who is the same player.
  EXPECT_THAT(guest.send(Command::cleanUserData), IsRefused());
  EXPECT_THAT(guest.send(Command::bindReward), HasResult(0));
  // The reward for binding is paid once.
  EXPECT_THAT(guest.send(Command::bindReward), IsRefused());

  Rival tablet(server, "", {.wxid = "ann"});
  EXPECT_EQ(tablet.id(), guest.id());
  // The 4 levels with 3 stars each have come along to the tablet.
  EXPECT_EQ(tablet.login().number("info/star"), 12);
  // The login on the tablet has ended the session on the phone.
  EXPECT_EQ(guest.send(Command::getData).command, Command::sessionEnded);
}

TEST_F(ServerAccounts, LetsNoDeviceInThatHasNoName) {
  const Rival ann(server, "Ann");
  for (const char* wxid : {"", "somebody"}) {
    const std::string envelope = JsonText{{"cmd", Command::login}, {"wxid", wxid}, {"lsn", ""}}.json();
    EXPECT_THAT(ann.post(Rival::sign(envelope, "{}")), IsRefused()) << wxid;
  }
}

// Ann has bound nothing yet and earns no reward, "bob" belongs to another player, and Bob cannot
// change the account he has. Only a guest and a free account come together.
TEST_F(ServerAccounts, BindsByRequestOnlyWhatIsFree) {
  Rival ann(server, "Ann"), bob(server, "Bob", {.wxid = "bob"});
  EXPECT_THAT(ann.send(Command::bindReward), IsRefused());
  EXPECT_THAT(ann.send(Command::bindSocialAccount, {{"wxid", "bob"}}), IsRefused());
  EXPECT_THAT(bob.send(Command::bindSocialAccount, {{"wxid", "other"}}), IsRefused());
  EXPECT_EQ(ann.ask(Command::bindSocialAccount, {{"wxid", "ann"}}).text("player/wxid"), "ann");
}

// While it merges two accounts the game sends the id of the one with the key of the other.
TEST_F(ServerAccounts, GivesADeviceOneKeyForItsPlayers) {
  // Two players on one phone; the stranger plays elsewhere.
  Rival guest(server, "Guest", {.device = "phone"}),
      account(server, "Ann", {.wxid = "ann", .device = "phone"});
  Rival stranger(server, "Bob");
  // The guest logs in again after the account has, so this is the phone's latest key.
  const std::string key = guest.login().text("sessionkey");
  const auto answerTo = [&](const Rival& player, const std::string& someKey) {
    const JsonText envelope{{"cmd", Command::getData}, {"id", player.id()}, {"sessionkey", someKey}};
    return guest.post(Rival::sign(envelope.json(), "{}")).command;
  };
  // The key was given to the guest, yet it opens the account too, since both play on the phone.
  // The next line shows that it does not open just any id.
  EXPECT_EQ(answerTo(account, key), Command::getData);
  EXPECT_EQ(answerTo(stranger, key), Command::sessionEnded);
  EXPECT_EQ(answerTo(guest, ""), Command::sessionEnded);
}

// Ties Ann to Bob by friendship, a message and a team before she is wiped, as traces of her could
// remain in any of these places.
TEST_F(ServerAccounts, WipesAGuestEverywhere) {
  Rival ann(server, "Ann", {.levels = 3}), bob(server, "Bob");
  ann.befriend(bob.id());
  ann.writeOnBoard(bob.id(), "hello");
  // Ann founds the team and leads it, so her end must pass the lead to Bob.
  bob.joinTeam(ann.foundTeam(1, "Ours"));
  const std::string id = ann.id();
  ann.ask(Command::cleanUserData);

  EXPECT_THAT(friendsOf(bob), IsEmpty());
  EXPECT_THAT(bob.ask(Command::starRank).each("data", "name"), ElementsAre("Bob"));
  EXPECT_EQ(bob.ask(Command::teamTasks).text("group/leader"), bob.id());
  EXPECT_EQ(ann.ask(Command::getData).text("passrec"), "");
  EXPECT_EQ(ann.login().number("info/toplv"), 0);
  // The player is emptied, not replaced: the same device logs in to the same id.
  EXPECT_EQ(ann.id(), id);
}

TEST_F(ServerAccounts, TellsNobodyAnothersSocialAccountOrGoods) {
  // The account name and the 4711 diamonds below are easy to find in raw JSON, whichever field
  // would give them away.
  Rival ann(server, "Ann", {.levels = 1, .wxid = "secret-of-ann"}), bob(server, "Bob", {.levels = 1});
  ann.ask(Command::submitData, {{"diamond", 4711}, {"treespeed", 1}});
  std::string seen = bob.ask(Command::proposedFriends).json();
  ann.befriend(bob.id());
  // Bob's replies are joined into one text, so a new command that shows other players needs just
  // an entry in this list.
  for (const int command : {Command::friendList, Command::friendsOfOther, Command::starRank,
                            Command::levelRank, Command::juiceRank, Command::mailList})
    seen += bob.ask(command, {{"optid", bob.id()}, {"lv", 1}}).json();
  // Without Ann in the replies the next check would pass and prove nothing.
  EXPECT_THAT(seen, testing::HasSubstr("Ann"));
  EXPECT_THAT(seen, testing::Not(testing::ContainsRegex("secret|4711")));
}

// Levels passed by a Rival bring 3 stars each, so Bob has 9, Ann 6, Cat 3 and the newcomer none.
TEST_F(ServerAccounts, RanksByLevelAndByStars) {
  Rival ann(server, "Ann", {.levels = 2, .score = 500, .package = "a.store"});
  Rival bob(server, "Bob", {.levels = 3, .score = 700}), cat(server, "Cat", {.levels = 1, .score = 900});
  Rival fresh(server, "New");
  fresh.ask(Command::getData);
  ann.befriend(bob.id());
  ann.befriend(fresh.id());

  // With rtype 0 only friends and the player are ranked, with 1 everybody. Ann's 500 points come
  // second to Bob's 700; the newcomer is a friend too, but has no score in level 1 and is left
  // out.
  const JsonText amongFriends = ann.ask(Command::levelRank, {{"lv", 1}, {"rtype", 0}});
  EXPECT_THAT(amongFriends.each("info", "name"), ElementsAre("Bob", "Ann"));
  EXPECT_EQ(amongFriends.number("rank/rankid"), 2);
  EXPECT_THAT(ann.ask(Command::levelRank, {{"lv", 1}, {"rtype", 1}}).each("info", "score"),
              ElementsAre("900", "700", "500"));
  // Who has not passed the level gets the list but no place of his own.
  EXPECT_FALSE(fresh.ask(Command::levelRank, {{"lv", 1}, {"rtype", 1}}).has("rank"));

  const JsonText country = ann.ask(Command::starRank, {{"num", 99}});
  EXPECT_EQ(country.number("type"), 1);
  EXPECT_THAT(country.each("data", "star"), ElementsAre("9", "6", "3", "0"));
  // Naming a package narrows the ranking to its players, and the reply's type changes from 1 to 2.
  const JsonText channel = ann.ask(Command::starRank, {{"num", 99}, {"pck", "a.store"}});
  EXPECT_EQ(channel.number("type"), 2);
  EXPECT_THAT(channel.each("data", "name"), ElementsAre("Ann"));
}

TEST_F(ServerAccounts, TellsThePlaceOfWhoIsNotAmongTheBest) {
  // 51 players with 200 points and one with 100 come before Ann. The one with 100 was there first,
  // so the tie leaves Ann in place 53, while the list itself ends after 50.
  for (int i = 0; i < 52; ++i) Rival(server, "").passLevel(1, 1, i < 51 ? 200 : 100);
  Rival ann(server, "Ann", {.levels = 1, .score = 100});
  const JsonText ranking = ann.ask(Command::levelRank, {{"lv", 1}, {"rtype", 1}});
  EXPECT_EQ(ranking.size("info"), 50U);
  EXPECT_EQ(ranking.number("rank/rankid"), 53);
  EXPECT_EQ(ranking.number("rank/score"), 100);
}

// The client sends its counts with each step, and the server decides which of them it takes over.
TEST_F(ServerAccounts, SignsInOnceADayAndKeepsTheVideosOfAMonth) {
  Rival ann(server, "Ann");
  const auto step = [&](int type, int month, int week, int videos, int monthBegan) {
    return ann.send(Command::submitSignIn, {{"rtype", type},
                                            {"monthcount", month},
                                            {"weeklycount", week},
                                            {"videocount", videos},
                                            {"monthtime", monthBegan}});
  };
  const auto state = [&](const std::string& key) {
    return ann.ask(Command::signInState).number("body/" + key);
  };
  EXPECT_EQ(step(0, 1, 0, 0, 1000).error, 0);
  // The second sign-in of the day is refused, although it sends a higher count.
  EXPECT_THAT(step(0, 2, 0, 0, 1000), IsRefused());
  EXPECT_EQ(state("monthflag"), 1);
  EXPECT_EQ(state("weeklyflag"), 0);

  step(5, 1, 0, 2, 1000);
  // This step sends 0 videos with the same monthtime, and the 2 stored by the step before must
  // survive it.
  step(1, 1, 1, 0, 1000);
  EXPECT_EQ(state("videocount"), 2);
  EXPECT_EQ(state("weeklyflag"), 1);

  server.advance(kDay);
  EXPECT_EQ(state("monthflag"), 0);
  // Here the monthtime differs from the stored 1000, and that clears the videos of the old month.
  step(2, 0, 1, 0, 2000);  // a new month
  EXPECT_EQ(state("videocount"), 0);
}

// Type 1 reads the stock of the day and type 2 replaces it at once. The first stock must stay the
// same when asked for again, and the paid one must give way when the day ends.
TEST_F(ServerAccounts, StocksTheShopFromTheTableOnceADayOrForMoney) {
  Rival ann(server, "Ann");
  const auto stock = [&](int type) { return ann.ask(Command::fruitShop, {{"type", type}}).text("result"); };
  const std::string first = stock(1);
  EXPECT_EQ(stock(1), first);
  const std::string paid = stock(2);
  EXPECT_NE(paid, first);
  // The clock stands at noon, so the free stock changes 12 hours later, at midnight.
  EXPECT_EQ(ann.ask(Command::fruitShop).number("shopresttime"), kMondayNoon + 12 * kHour);
  server.advance(12 * kHour);
  EXPECT_NE(stock(1), paid);

  // Reads the tables from which the shop is stocked, to check the offers against them.
  ConfigFruitShop places;
  places.loadData();
  ConfigTool tools;
  tools.loadData();
  const auto offers = splitEntries(first);
  // Has to stop the test on a difference, as the loop below steps through both lists together and
  // would run past the end of the offers.
  ASSERT_EQ(offers.size(), places.records().size());
  auto offer = offers.begin();
  for (const auto& [id, place] : places.records()) {
    // An offer is item#count#price, and the offers come in the order of the places in the table.
    const int item = std::stoi(offer->at(0)), count = std::stoi(offer->at(1)),
              price = std::stoi(offer->at(2));
    ASSERT_THAT(place.toolIds, testing::Contains(item));
    EXPECT_EQ(count, place.count);
    // The lower bound is included and the upper is not: a range of 1 to 2 with 3 pieces of a tool
    // worth 10 allows prices from 30 to 59.
    EXPECT_GE(price, place.priceRange[0] * count * tools.find(item)->diamondInt);
    EXPECT_LT(price, place.priceRange[1] * count * tools.find(item)->diamondInt);
    ++offer;
  }
}

// The fourth field of a fee tells payments apart: aaaa is sent twice and counts once, while cccc
// counts although its amount and item are the same.
TEST_F(ServerAccounts, CountsAPaymentOnceAndListsTheNewestFirst) {
  Rival ann(server, "Ann");
  ann.ask(Command::submitPaidItems, {{"fee_str", "600#3#101#aaaa#1#5"}, {"tool_str", "4#1#2#3#bbbb"}});
  server.advance(60);
  ann.ask(Command::submitPaidItems,
          {{"fee_str", "600#3#101#aaaa#1#5,600#3#101#cccc#1#5,1200#3#102#dddd#1#5"}});
  // The second entry is malformed, and the whole request is refused with it: the valid fee of 100
  // is missing from the list below.
  EXPECT_THAT(ann.send(Command::submitPaidItems, {{"fee_str", "100#3#1#eeee#1#5,7"}}), IsRefused());
  // The payments must outlast the server's run, and the login is needed since the restart ended
  // the session.
  server.restart();
  ann.login();
  const JsonText payments = ann.ask(Command::payments);
  EXPECT_THAT(payments.each("data", "fee"), ElementsAre("1200", "600", "600"));
  EXPECT_EQ(payments.text("data/0/fee_id"), "102");
  // The oldest payment keeps its first time, though it was sent again a minute later.
  EXPECT_EQ(payments.number("data/2/createtime"), kMondayNoon);
}

// Ann's taking of a post must not change what Bob sees, and the edition a player uses chooses the
// language of the title.
TEST_F(ServerAccounts, PaysEachPostOnce) {
  server.setOperatorData(R"({"posts": [{"type": 3, "id": "gift", "title": {"zh": "礼物", "en": "Gift"}},
                                       {"type": 1, "id": "picture"}]})");
  Rival ann(server, "Ann"), bob(server, "Bob");
  bob.useEnglishEdition();
  EXPECT_EQ(ann.ask(Command::systemMail).text("list/0/title"), "礼物");
  // Result 0 pays, and 1 refuses: the gift taken a second time, the picture, which is a post of
  // another type, and an unknown id.
  for (const auto& [id, result] : {std::pair("gift", 0), {"gift", 1}, {"picture", 1}, {"none", 1}})
    EXPECT_THAT(ann.send(Command::takeMailReward, {{"id", id}}), HasResult(result)) << id;
  // The gift is gone from Ann's list once taken, and the picture stays.
  EXPECT_THAT(ann.ask(Command::systemMail).each("list", "id"), ElementsAre("picture"));
  EXPECT_EQ(bob.ask(Command::systemMail).text("list/0/title"), "Gift");
}

}  // namespace
