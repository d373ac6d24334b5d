// What players do with each other: friends, mail, invitations, trees and boards.

#include <map>

#include "Classes/config/all_level_info.h"
#include "Classes/config/config_param.h"
#include "Classes/config/config_tree.h"
#include "source/pelora/core/encoding.h"
#include "tests/host/server/server_fixture.h"

namespace {

// Lets several players act on each other through a test server and checks both ends of each
// exchange: the reply to the one who acts, and the lists, letters or fruit of the other. Most
// dealings go through mail, where a request puts a letter into the other's list and the answer to
// it makes the friendship, seats the guest or sends a life. Expected amounts come from the game's
// own tree and parameter tables, so the tests follow a change of those tables. Time passes only
// when a test advances the server's clock.
class ServerFriends : public ServerFixture {
 protected:
  ServerFriends() {
    trees.loadData();
    settings.loadData();
  }

  // Fills the list up to the limit of tree level 1, so the player's tree must still be at that
  // level. The size is read once, and each Filler is counted as one more friend.
  void fillListOf(Rival& player) {
    for (auto n = friendsOf(player).size(); std::cmp_less(n, trees.find(1)->getHylimit()); ++n)
      Rival(server, "Filler").befriend(player.id());
  }
  // Answers only the oldest letter and returns the reply, so that a failed answer can be checked
  // too. State 0 accepts and 1 declines.
  static host::ServerReply answerFirst(Rival& player, int state) {
    return player.send(Command::answerMail,
                       {{"msgid", player.ask(Command::mailList).text("0/msgid")}, {"state", state}});
  }
  // Gives Ann's tree as the visitor sees it; cangrab can differ from one visitor to the next.
  JsonText tree(Rival& visitor) { return visitor.ask(Command::fruitInfo, about(ann)).at("info"); }
  // Ten days are more than a crop of level 1 needs, so the tree then stands at its fruit limit.
  void ripen() { server.advance(10 * kDay); }

  ConfigTree trees;
  ConfigParam settings;
  Rival ann{server, "Ann"}, bob{server, "Bob"};
};

TEST_F(ServerFriends, MakesAndEndsFriendships) {
  bob.askToBeFriends(ann.id());
  // Asking again while the first request waits must not add a second letter.
  bob.askToBeFriends(ann.id());
  EXPECT_THAT(mailTypes(ann), ElementsAre("1"));
  const JsonText letter{{"msgid", ann.ask(Command::mailList).text("0/msgid")}, {"state", 0}};
  EXPECT_THAT(bob.send(Command::answerMail, letter), IsRefused()) << "it is not his";
  EXPECT_THAT(ann.send(Command::answerMail, letter), HasResult(0));
  EXPECT_THAT(ann.send(Command::answerMail, letter), IsRefused());
  EXPECT_THAT(friendsOf(ann), ElementsAre("Bob"));
  EXPECT_THAT(mailTypes(bob), ElementsAre("2"));
  EXPECT_THAT(bob.ask(Command::friendsOfOther, about(ann)).each("player", "name"), ElementsAre("Bob"));
  // Result 1 answers both a request to an existing friend and one to oneself.
  EXPECT_THAT(bob.send(Command::addFriend, about(ann)), HasResult(1));
  EXPECT_THAT(bob.send(Command::addFriend, about(bob)), HasResult(1));

  // The ids are separated by #. The unknown 17 must not keep Bob from being removed, and the
  // friendship ends on his side as well.
  ann.ask(Command::deleteFriends, {{"optids", "17#" + bob.id()}});
  EXPECT_THAT(friendsOf(bob), IsEmpty());
  bob.askToBeFriends(ann.id());
  ann.answerMail(false);
  EXPECT_THAT(friendsOf(bob), IsEmpty());
}

TEST_F(ServerFriends, KeepsToTheTreesLimitOfFriends) {
  Rival cat(server, "Cat");
  // Both requests have to be sent before Ann's list is full, since afterwards she can neither ask
  // nor be asked.
  bob.askToBeFriends(ann.id());
  ann.askToBeFriends(cat.id());
  fillListOf(ann);
  // Result 3 means that the other player's list is full, result 2 that one's own is. Answering a
  // letter follows the same rule as asking.
  EXPECT_THAT(cat.send(Command::addFriend, about(ann)), HasResult(3));
  EXPECT_THAT(ann.send(Command::addFriend, about(bob)), HasResult(2));
  EXPECT_THAT(answerFirst(ann, 0), HasResult(2));
  EXPECT_THAT(answerFirst(cat, 0), HasResult(3));
  EXPECT_THAT(friendsOf(cat), IsEmpty());

  // A higher tree level raises the limit. The failed answer above left Bob's letter in place, so
  // it can now be accepted.
  ann.ask(Command::submitData, {{"treelv", 2}});
  EXPECT_THAT(answerFirst(ann, 0), HasResult(0)) << "the request has waited";
  EXPECT_THAT(friendsOf(bob), ElementsAre("Ann"));
}

// The game drops a list in which anybody of the one that it has comes again.
TEST_F(ServerFriends, ProposesOthersEachTime) {
  const auto propose = [&] { return ann.ask(Command::proposedFriends).each("", "id"); };
  EXPECT_THAT(propose(), ElementsAre(bob.id()));
  EXPECT_THAT(propose(), ElementsAre(bob.id())) << "for a game that has lost its list";
  ann.befriend(bob.id());
  for (int i = 0; i < 25; ++i) Rival(server, "");

  std::set<std::string> all;
  std::vector<std::string> last;
  // Within three lists all 25 players must have come up, while no list repeats anybody from the
  // one before. In the first round last is empty and excludes nobody.
  for (int round = 0; round < 3; ++round) {
    const std::vector<std::string> ids = propose();
    EXPECT_THAT(ids, testing::Each(testing::Not(testing::AnyOfArray(last))));
    all.insert(ids.begin(), ids.end());
    last = ids;
  }
  EXPECT_EQ(all.size(), 25U);
  EXPECT_FALSE(all.contains(bob.id()));
}

TEST_F(ServerFriends, CarriesPleasAndTheirAnswers) {
  for (const int command : {Command::askForLives, Command::askForTreeHelp, Command::sendLives})
    EXPECT_THAT(ann.send(command, about(bob)), IsRefused()) << command;
  bob.befriend(ann.id());
  // Clears the letter that the new friendship brought Bob, so that the types checked next are
  // those of the pleas alone.
  bob.answerMail();
  ann.askForLives(bob.id());
  ann.askForTreeHelp(bob.id());
  EXPECT_THAT(mailTypes(bob), ElementsAre("3", "8"));
  bob.answerMail();
  ann.askForLives(bob.id());
  // A declined plea sends Ann nothing. The accepted ones before and after it give her two letters
  // of type 4, with the tree help of type 9 between them.
  answerFirst(bob, 1);
  ann.askForLives(bob.id());
  answerFirst(bob, 0);
  EXPECT_THAT(mailTypes(ann), ElementsAre("4", "9", "4"));
  // Refused while Ann still has his letters of type 4; once she has answered them, a life goes
  // through again.
  EXPECT_THAT(bob.send(Command::sendLives, about(ann)), IsRefused());

  const std::vector<std::string> ids = ann.ask(Command::mailList).each("", "msgid");
  // Letters 0 and 2 are the two of type 4, answered together with their ids joined by #. The
  // second attempt is refused because they are gone.
  const JsonText lives{{"msgid", ids[0] + '#' + ids[2]}, {"type", 4}, {"state", 0}};
  EXPECT_THAT(ann.send(Command::answerMails, lives), HasResult(0));
  EXPECT_THAT(ann.send(Command::answerMails, lives), IsRefused());
  ann.ask(Command::dropMails, {{"msgid", ids[1]}});
  bob.sendLife(ann.id());
  EXPECT_THAT(mailTypes(ann), ElementsAre("4"));
  EXPECT_EQ(bob.ask(Command::friendList).number("0/hearty"), 1);
}

// The game reads no reply of more than 512 KB, and takes a letter that is missing for an answered one.
TEST_F(ServerFriends, BringsTheOldestHundredLetters) {
  // With First this makes 101 letters. The list stops at 100, oldest first, and once those are
  // declined exactly one is left.
  Rival(server, "First").askToBeFriends(ann.id());
  for (int i = 0; i < 100; ++i) Rival(server, "Next").askToBeFriends(ann.id());
  const auto senders = [&] { return ann.ask(Command::mailList).each("", "name"); };
  EXPECT_EQ(senders().size(), 100U);
  EXPECT_EQ(senders().front(), "First");
  ann.answerMail(false);
  EXPECT_EQ(senders().size(), 1U) << "the next one comes when these are answered";
}

TEST_F(ServerFriends, FindsFriendsOfTheSocialPlatform) {
  Rival cat(server, "Cat", {.wxid = "cat"}), dan(server, "Dan", {.wxid = "dan"});
  EXPECT_THAT(ann.send(Command::socialFriends, {{"fb_id", "cat"}}), HasResult(1));
  // The unknown id and Cat's own are passed over. Dan becomes a friend at once, without a letter
  // to answer, and his list marks Cat as a platform friend too.
  cat.ask(Command::socialFriends, {{"fb_id", "nobody#dan#cat"}});
  EXPECT_THAT(friendsOf(cat), ElementsAre("Dan"));
  EXPECT_EQ(dan.ask(Command::friendList).number("0/iswxfd"), 1);
}

TEST_F(ServerFriends, BindsAnInvitationOnceAndPaysEachTierOnce) {
  Rival cat(server, "Cat");
  // The results tell the reasons apart: 6 for an inviter who does not exist, 4 for inviting one's
  // own inviter, 5 for being bound already and 7 for an inviter who has no room left.
  EXPECT_THAT(bob.send(Command::bindInviter, {{"optid", "1"}}), HasResult(6));
  EXPECT_EQ(bob.ask(Command::bindInviter, about(ann)).text("name"), "Ann");
  EXPECT_THAT(friendsOf(ann), ElementsAre("Bob"));
  EXPECT_THAT(ann.send(Command::bindInviter, about(bob)), HasResult(4));
  const host::ServerReply again = bob.send(Command::bindInviter, about(cat));
  EXPECT_THAT(again, HasResult(5));
  // The refusal names the inviter who was bound first, not the one just asked for.
  EXPECT_EQ(again.body.text("name"), "Ann");

  const JsonText all{{"optid", bob.id()}, {"state", "1#1#1#1#"}};
  EXPECT_THAT(ann.send(Command::inviteReward, all), IsRefused());
  // Passing the level just before the second tier's number is enough for that tier. Claiming all
  // four then pays two, so the state is 1#1#0#0#, and claiming again pays nothing.
  bob.passLevel(settings.getInviteLvs()[1] - 1, 1, 1);
  EXPECT_THAT(cat.send(Command::inviteReward, all), IsRefused());
  EXPECT_EQ(ann.ask(Command::inviteReward, all).text("state"), "1#1#0#0#");
  EXPECT_THAT(ann.send(Command::inviteReward, all), IsRefused());
  EXPECT_THAT(ann.ask(Command::invitedFriends).each("data", "state"), ElementsAre("1#1#0#0#"));

  // Nineteen more with Bob make 20 invited players, after which Cat is turned away.
  for (int i = 1; i < 20; ++i) Rival(server, "").comeByLinkOf(ann.id());
  EXPECT_THAT(cat.send(Command::bindInviter, about(ann)), HasResult(7));
}

TEST_F(ServerFriends, SeatsAFriendWhoBringsFruit) {
  const auto seat = [&](int pos) { return JsonText{{"optid", bob.id()}, {"pos", pos}}; };
  const auto states = [&] { return ann.ask(Command::treeState).each("", "state"); };
  EXPECT_THAT(ann.send(Command::inviteToTreeHouse, seat(1)), HasResult(1)) << "no friend";
  ann.befriend(bob.id());
  // Seats are numbered from 0 to 2, so 3 is out of range even for a friend.
  EXPECT_THAT(ann.send(Command::inviteToTreeHouse, seat(3)), HasResult(1));
  ann.offerSeat(bob.id(), 1);
  EXPECT_THAT(ann.send(Command::inviteToTreeHouse, seat(2)), HasResult(1)) << "he has one";
  EXPECT_THAT(states(), ElementsAre("0", "1", "0"));
  // Bob's offer is for seat 1, so removing him from seat 0 must fail.
  EXPECT_THAT(ann.send(Command::removeFromTreeHouse, seat(0)), IsRefused());
  ann.ask(Command::removeFromTreeHouse, seat(1));
  // Taking back an offer takes back its letter too; otherwise Bob could still accept a seat that
  // is gone.
  EXPECT_THAT(mailTypes(bob), IsEmpty());

  ann.offerSeat(bob.id(), 0);
  // Declining frees the seat, which lets the next offer go through.
  answerFirst(bob, 1);
  EXPECT_THAT(states(), ElementsAre("0", "0", "0"));

  ann.offerSeat(bob.id(), 2);
  // The offer lies unanswered for a day, yet the report below shows 10 hours: his time counts from
  // the acceptance.
  server.advance(kDay);
  EXPECT_EQ(answerFirst(bob, 0).body.number("pos"), 2);
  server.advance(10 * kHour);
  const JsonText report = ann.ask(Command::treeFriendReport, about(bob));
  // Ten hours at the hourly yield, of which the guest brings rate percent. With a yield of 20 and
  // a rate of 50 that would be 10 * 20 * 50 / 100 = 100.
  const int64_t brought = 10 * trees.find(1)->getProduct() * report.number("rate") / 100;
  EXPECT_EQ(report.number("time"), 10 * kHour);
  EXPECT_GT(brought, 0);
  EXPECT_EQ(ann.ask(Command::treeFruit, about(bob)).number("fruit"), brought);
  // Collecting empties what he has brought, so asking again at once gives 0.
  EXPECT_EQ(ann.ask(Command::treeFruit, about(bob)).number("fruit"), 0);

  bob.ask(Command::deleteFriends, {{"optids", ann.id()}});
  EXPECT_THAT(states(), ElementsAre("0", "0", "0"));
}

// The game counts on between two replies, by its own tables.
TEST_F(ServerFriends, GrowsTheSameTreesAsTheGame) {
  int64_t grown = 0;
  for (const auto& [lv, level] : trees.records()) {
    // The level is set before the hour passes, so that hour grows at the new speed. Fruit from
    // earlier levels stays on the tree, which is why grown adds up over the whole loop.
    ann.ask(Command::submitData, {{"treelv", lv}});
    server.advance(kHour);
    grown += level.getProduct();
    EXPECT_EQ(tree(ann).number("max"), level.getFruitelimit());
    EXPECT_EQ(tree(ann).number("speed"), level.getProduct());
    EXPECT_EQ(tree(ann).number("numb"), grown);
  }
  // time is what is left until the crop is ripe; once exactly that has passed, cangrab must be 1.
  server.advance(tree(ann).number("time"));
  EXPECT_EQ(tree(ann).number("cangrab"), 1);
}

TEST_F(ServerFriends, LetsEachCloudRainOnce) {
  const JsonText rain = ann.ask(Command::rain);
  EXPECT_EQ(rain.number("time"), settings.getRaininterval());
  EXPECT_GT(rain.number("numb"), 0);
  EXPECT_THAT(ann.send(Command::rain), HasResult(1));
  // No time has passed since the rain, so the tree holds the rain's fruit and nothing else.
  EXPECT_EQ(tree(ann).number("numb"), rain.number("numb"));
  EXPECT_EQ(ann.ask(Command::fruitInfo, about(ann)).number("raintime"), settings.getCloudinterval());
  server.advance(settings.getCloudinterval());
  EXPECT_THAT(ann.send(Command::rain), HasResult(0));
}

TEST_F(ServerFriends, AllowsOneUnripeHarvest) {
  // Even an empty tree may be harvested this first time. After that an unripe crop gives result 1,
  // as does a tree that has just been harvested.
  EXPECT_THAT(ann.send(Command::harvest), HasResult(0));
  server.advance(kHour);
  EXPECT_THAT(ann.send(Command::harvest), HasResult(1));
  ripen();
  EXPECT_EQ(ann.ask(Command::harvest).number("numb"), trees.find(1)->getFruitelimit());
  EXPECT_THAT(ann.send(Command::harvest), HasResult(1));
}

TEST_F(ServerFriends, LetsFriendsGrabOnceOfEachRipeCrop) {
  // With a single multiplier in the table the draw can only give 5, and a limit of two grabs makes
  // Dan the one who comes too late.
  server.setOperatorData(R"({"tree": {"mostGrabs": 2, "multipliers": [{"times": 5, "weight": 1}]}})");
  Rival cat(server, "Cat"), dan(server, "Dan"), stranger(server, "Eve");
  for (Rival* thief : {&bob, &cat, &dan}) thief->befriend(ann.id());
  server.advance(kHour);
  EXPECT_THAT(bob.send(Command::grabFruit, about(ann)), HasResult(1));
  ripen();
  EXPECT_THAT(stranger.send(Command::grabFruit, about(ann)), HasResult(1));

  const JsonText grab = bob.ask(Command::grabFruit, about(ann));
  EXPECT_EQ(grab.number("times"), 5);
  // Error 2 means that he has already grabbed from this crop, error 3 that the crop has had its
  // two grabs.
  EXPECT_EQ(bob.send(Command::grabFruit, about(ann)).error, 2);
  // numb is what the tree loses, without the multiplier. If it were 4, Bob would be credited with
  // 20 in the record while Ann's harvest shrank by 4.
  const int64_t lost = grab.number("numb") + cat.grabFruit(ann.id());
  EXPECT_EQ(dan.send(Command::grabFruit, about(ann)).error, 3);
  EXPECT_EQ(bob.ask(Command::friendsTreeTimes).number("data/0/state"), 2);
  EXPECT_EQ(tree(dan).number("cangrab"), 3);

  const JsonText records = ann.ask(Command::grabRecords, about(ann));
  // The newest record comes first, so Bob's is at index 1.
  EXPECT_THAT(records.each("info", "name"), ElementsAre("Cat", "Bob"));
  EXPECT_EQ(records.number("info/1/numdb"), 5 * grab.number("numb"));
  EXPECT_EQ(ann.ask(Command::harvest).number("numb"), trees.find(1)->getFruitelimit() - lost);
  ripen();
  EXPECT_EQ(bob.grabFruit(ann.id()), grab.number("numb"));
  // The ranking adds up Bob's grabs from both crops, again without the multiplier.
  EXPECT_EQ(ann.ask(Command::grabRank, about(ann)).number("data/0/numb"), 2 * grab.number("numb"));
}

TEST_F(ServerFriends, KeepsBoardsWithPagesSecretsAndADailyLimit) {
  server.setOperatorData(R"({"tree": {"notesADay": 12}})");
  Rival cat(server, "Cat");
  const JsonText note{{"optid", ann.id()}, {"str", pelora::base64Encode("hello")}};
  EXPECT_THAT(bob.send(Command::writeOnBoard, note), IsRefused());
  bob.befriend(ann.id());
  // Twelve notes use up the day's limit, and only the last of them is secret.
  for (int i = 1; i <= 12; ++i) bob.writeOnBoard(ann.id(), std::to_string(i), i == 12);
  EXPECT_THAT(bob.send(Command::writeOnBoard, note), IsRefused());
  // Accepted although the limit is reached, so a note of this form does not count towards it. It
  // still takes a place on the board.
  bob.writeOnBoard(ann.id(), "#modelhy#3");

  const auto page = [&](Rival& reader, int number) {
    return reader.ask(Command::boardPage, {{"optid", ann.id()}, {"page", number}});
  };
  EXPECT_EQ(page(ann, 1).number("sum"), 13);
  EXPECT_EQ(page(bob, 1).number("info/1/priv"), 1);
  // The secret note is left out for Cat, from the sum as well as from the pages. She sees the
  // model note and 11 down to 1, newest first: ten on page 1, then 2 and 1 on page 2.
  EXPECT_EQ(page(cat, 1).number("sum"), 12);
  EXPECT_EQ(page(cat, 1).number("maxpage"), 2);
  EXPECT_THAT(page(cat, 2).each("info", "info"),
              ElementsAre(pelora::base64Encode("2"), pelora::base64Encode("1")));
  server.advance(kDay);
  EXPECT_THAT(bob.send(Command::writeOnBoard, note), HasResult(0));
}

class ServerNeighbours : public ServerFixture {
 protected:
  // The true is what sets this fixture apart from the one above: here the server has five players
  // of its own before anyone else logs in.
  ServerNeighbours() : ServerFixture(true) {}
};

TEST_F(ServerNeighbours, KeepALonePlayerCompany) {
  Rival ann(server, "Ann");
  const std::vector<std::string> neighbours = ann.ask(Command::proposedFriends).each("", "id");
  ASSERT_EQ(neighbours.size(), 5U);
  // The neighbours accept by themselves, so all five are friends before anybody else acts.
  for (const std::string& id : neighbours) ann.askToBeFriends(id);
  EXPECT_EQ(friendsOf(ann).size(), 5U);
  // Empties the mailbox, so that the letters checked next can only be the answers to the two
  // pleas.
  ann.answerMail();

  const std::string& first = neighbours.back();
  ann.askForLives(first);
  ann.askForTreeHelp(first);
  EXPECT_THAT(mailTypes(ann), ElementsAre("4", "9"));
  EXPECT_EQ(ann.ask(Command::boardPage, {{"optid", first}}).number("sum"), 1);
  EXPECT_GT(ann.grabFruit(first), 0);
  EXPECT_EQ(ann.ask(Command::levelRank, {{"lv", 1}, {"rtype", 1}}).size("info"), 5U);

  // The neighbours have to outlast a restart, and after eight days they must have fresh fruit,
  // juice and activity scores to show.
  server.restart();
  server.advance(8 * kDay);
  ann.login();
  // Five neighbours and Ann herself.
  EXPECT_EQ(ann.ask(Command::starRank).size("data"), 6U);
  EXPECT_GT(ann.grabFruit(first), 0);
  EXPECT_GT(ann.ask(Command::juiceRank, {{"num", 99}}).number("data/4/num"), 0);
  EXPECT_EQ(ann.ask(Command::activityRank, {{"id", 2}}).size("data"), 5U);
}

TEST_F(ServerNeighbours, HaveTheStarsOfTheirScoresAndTheFirstOneThree) {
  Rival ann(server, "Ann");
  const AllLevelInfo levels;
  const auto resultsOf = [&](int level) {
    return ann.ask(Command::levelRank, {{"lv", level}, {"rtype", 1}}).at("info");
  };
  const auto starsOf = [&](int level, const JsonText& result) {
    return levels.getBaseLevelInfoByNum(level)->starsFor(static_cast<int>(result.number("score")));
  };
  // The best score on level 1 must be worth three stars by the game's own level table.
  JsonText results = resultsOf(1);
  EXPECT_EQ(starsOf(1, results.at("0")), 3);

  std::map<std::string, int> stars;
  // Goes up level by level until nobody has a result, adding up the stars of each player. A level
  // without results ends the count, even if a later one had some.
  for (int level = 1; results.size() > 0; results = resultsOf(++level))
    for (size_t i = 0; i < results.size(); ++i) {
      const JsonText result = results.at(std::to_string(i));
      stars[result.text("id")] += starsOf(level, result);
    }
  // Guards the loop below, which would check too few players if a neighbour had no result at all.
  ASSERT_EQ(stars.size(), 5U);
  const JsonText ranking = ann.ask(Command::starRank);
  for (size_t i = 0; i < stars.size(); ++i) {
    const JsonText player = ranking.at("data/" + std::to_string(i));
    EXPECT_EQ(player.number("star"), stars[player.text("id")]) << player.text("name");
  }
}

}  // namespace
