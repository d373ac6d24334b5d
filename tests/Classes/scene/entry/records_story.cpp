// A login takes nothing away, whatever was lost on the way there.
#include <filesystem>

#include "Classes/scene/entry/bind_wx_layer.h"
#include "engine/files/file_source.h"
#include "framework/names/items.h"
#include "logic/uploads.h"
#include "source/pelora/core/encoding.h"
#include "tests/Classes/scene/entry/roads.h"

namespace {

using namespace roads;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using Trouble = host::TestServer::Trouble;

constexpr const char* kAccount = "account-of-robin";

// Within one Story the device name selects the saves: the same name finds them again, another
// starts without them and has to log in.
Start titleOf(const std::string& device) {
  return {.atTitle = true, .device = device, .phone = [] { phone::setSocialAccount(kAccount); }};
}

void logInAtTitle(Player& player) {
  player.tap("btn_wxdl");
  reachMainScreen(player);
}

// The diamonds are added by the order's callback, which writes to a local through a reference. The
// wait keeps that local alive until the callback has run.
void buyDiamonds(Player& player, int count) {
  constexpr int kSixYuan = 1;
  bool isPaid = false;
  logic().orderPay(
      kSixYuan,
      [&isPaid, count](int) {
        logic().addcoin(Item::diamond, count);
        isPaid = true;
      },
      "", 0);
  player.waitUntil("the order is paid", [&isPaid] { return isPaid; });
}

int diamonds() { return logic().player.getDiamond(); }

TEST(Records, WhatTheServerHasNotConfirmedIsStillThereAtTheNextStart) {
  Story story;
  story.play(titleOf("first"), [](Player& player) {
    logInAtTitle(player);
    // Part of the reward of 30 may still be in the temporary amount, so the sum is awaited.
    player.waitUntil("the reward is there", [] { return diamonds() + logic().getTmpDiamondAdd() == 30; });
    // From here to the end of this play nothing reaches the server, so the 60 diamonds and two
    // hammers exist on this device alone. The next play starts with a server that can be reached
    // again.
    player.server().cause(Trouble::unreachable);
    player.wait(3);
    buyDiamonds(player, 60);
    logic().addtool(Item::hammer, 2, true, 0);
  });
  // The order matters. The first phone still has the goods and must upload them; the other can get
  // them only from the server, so it finds 30 + 60 = 90 only if that upload worked.
  for (const char* phone : {"first", "another"}) {
    story.play(titleOf(phone), [phone](Player& player) {
      if (std::string(phone) == "another") player.tap("btn_wxdl");
      reachMainScreen(player);
      EXPECT_EQ(diamonds(), 90) << phone;
      EXPECT_EQ(logic().gettoolnum(Item::hammer), 2) << phone;
      EXPECT_EQ(logic().player.getGold(), 600) << phone;
    });
  }
}

TEST(Records, WhatWasSpentDoesNotComeBack) {
  Story story;
  story.play(titleOf("first"), [](Player& player) {
    logInAtTitle(player);
    player.waitUntil("the reward is there", [] { return diamonds() == 30; });
    // The server must know of the 30 diamonds before it is cut off. The device then spends 20
    // unnoticed, so the next start has two numbers to choose from, 30 and 10, and taking the
    // larger would undo the purchase.
    logic().nt_submitdata(true, false);
    player.frame(30);
    player.server().cause(Trouble::unreachable);
    logic().addcoin(Item::diamond, -20);
    logic().addtool(Item::hammer, 1, true, 0);
  });
  story.play(titleOf("first"), [](Player& player) {
    reachMainScreen(player);
    EXPECT_EQ(diamonds(), 10);
    EXPECT_EQ(logic().gettoolnum(Item::hammer), 1);
  });
}

TEST(Records, ANewcomerKeepsWhatHeGotBeforeHisFirstLogin) {
  // In the first case the login never arrives. In the second the server has handled it and only
  // the answer is missing, so an account may already exist when the login is repeated.
  for (const Trouble trouble : {Trouble::unreachable, Trouble::replyLost}) {
    play({.atTitle = true}, [trouble](Player& player) {
      player.server().cause(trouble, Command::login);
      player.tap("btn_ykdl");
      reachMainScreen(player);
      buyDiamonds(player, 60);
      logic().addtool(Item::hammer, 2, true, 0);
      // The end is an absolute time, so it can be compared exactly after the login, however long
      // that took.
      const uint64_t end = static_cast<uint64_t>(logic().currentTime()) + 9000;
      logic().setUnlimittime(end);
      // Without this the goods might have been added to a known account, and the test would show
      // nothing about a newcomer.
      ASSERT_EQ(logic().player.getId(), "");
      player.server().mend();
      player.waitUntil(
          "he has an account", [] { return !logic().player.getId().empty(); }, 70);
      EXPECT_EQ(diamonds(), 60);
      EXPECT_EQ(logic().gettoolnum(Item::hammer), 2);
      EXPECT_EQ(logic().getUnlimittime(), end);
    });
  }
}

// Three stars and a score of 1000: win(4) goes to the server as "4#3#1000".
void win(int level) { logic().pass_stage(level, 3, 1000, 0, 0, 0, 0, 0, -1, -1); }

TEST(Records, ResultsThatDidNotComeAreAskedForUntilTheyDo) {
  Story story;
  constexpr int kFruit = 1, kBoughtSkin = 4;
  story.play({.passed = 12, .phone = useOnePhone}, [](Player& player) {
    logic().nt_skinbuy(kFruit, kBoughtSkin);
    player.frame(60);
  });
  story.play({.atTitle = true, .device = kInstalledAgain, .phone = useOnePhone}, [](Player& player) {
    // Each command loses one reply only, so the first request fails and a repeated one can
    // succeed.
    for (const int command : {Command::getData, Command::skins})
      player.server().cause(Trouble::replyLost, command, 1);
    player.tap("btn_ykdl");
    reachMainScreen(player);
    ASSERT_EQ(logic().player.getToplv(), 12);
    // This result is added while those of the first twelve levels are still missing. Their late
    // arrival must join it, not replace it: 12 + 1 = 13 records, and 13 * 3 = 39 stars.
    win(13);
    player.letPass(70);
    EXPECT_THAT(logic().passList.records, SizeIs(13));
    EXPECT_EQ(logic().player.getStar(), 39);
    EXPECT_FALSE(logic().skinInfo.getSkinItem(kFruit, kBoughtSkin)->isLock());
    // The earlier requests are dropped from the list, so that what follows shows whether the
    // asking has stopped after the answers came.
    player.server().forgetArrivals();
    player.letPass(130);
    for (const int command : {Command::getData, Command::skins})
      EXPECT_THAT(player.server().arrivals(command), IsEmpty());
  });
}

TEST(Records, ALevelWithAFlippedBitComesBackFromTheServer) {
  // Byte offsets within one record. Flipping a bit is an exclusive or: 3 ^ 64 gives 67 stars, and
  // 2 ^ 32 turns level 2 into level 34.
  constexpr size_t kLevel = 0, kStars = 8;
  const struct {
    size_t place;
    int bit;
  } flips[] = {{kStars, 64}, {kLevel, 32}};  // 67 stars; level 34, to which the server would take him
  for (const auto& [place, bit] : flips) {
    SCOPED_TRACE(place);
    Story story;
    story.play({.passed = 3}, [](Player& player) { player.frame(60); });
    const std::string file = story.dataFolder() + "passlist.dt";
    // The file is base64 text, so it is decoded before a byte is changed and encoded again
    // afterwards. A change in the text itself would not hit the intended bit.
    std::string results = pelora::base64Decode(engine::readFile(file).value());
    results[PassRec::kTextSize + place] ^= static_cast<char>(bit);  // of level 2
    engine::writeFile(file, pelora::base64Encode(results));
    story.play([](Player& player) {
      // A new win on top of the damaged file: with level 2 restored there are four records and 4 *
      // 3 = 12 stars. A leftover level 34 would make it five.
      win(4);
      player.frame(60);
      EXPECT_TRUE(logic().passList.findPassrec(2));
      EXPECT_THAT(logic().passList.records, SizeIs(4));
      EXPECT_EQ(logic().player.getStar(), 12);
      EXPECT_FALSE(hasUnconfirmedResults(logic()));
      EXPECT_FALSE(hasUnconfirmedGoods(logic()));
    });
  }
}

TEST(Records, AnAnswerConfirmsOnlyItsOwnResult) {
  play({.passed = 3}, [](Player& player) {
    player.frame(60);
    // Only the upload of level 4 is held. The win of level 5 follows while that one is still
    // unanswered.
    player.server().cause(Trouble::held, Command::levelPassed, 1);
    win(4);
    win(5);
    player.waitUntil("the first waits", [&] { return player.server().heldRequests() == 1; });
    // First everything is cut off, then the trouble of this one command is lifted. The held answer
    // gets through while the upload of level 5 still fails; in the other order level 5 could be
    // confirmed as well.
    player.server().cause(Trouble::unreachable);
    player.server().mend(Command::levelPassed);
    player.frame(60);
    EXPECT_EQ(logic().passList.findPassrec(4)->getisUp(), PassRec::accepted);
    EXPECT_NE(logic().passList.findPassrec(5)->getisUp(), PassRec::accepted);
  });
}

// SQLite keeps recent commits in the -wal file, so the three parts belong together, and an old
// -wal must not stay beside another database. Removing comes first because copy_file fails on an
// existing target. Where `by` has no such part, only the removal is left.
void replaceDatabase(const std::string& file, const std::string& by) {
  for (const char* part : {"", "-wal", "-shm"}) {
    std::filesystem::remove(file + part);
    if (std::filesystem::exists(by + part)) std::filesystem::copy_file(by + part, file + part);
  }
}

// It was set back to a copy from before, or began anew.
TEST(Records, AServerThatHasForgottenGetsAllOnceMore) {
  // A guest logs in by his device, and lateGuest gets his answer only once he is playing. The
  // bound player taps a button in his first play alone, whereas the channel's player taps one at
  // each start.
  enum Road { guest, lateGuest, bound, channel };
  for (const auto& [road, hasCopy] :
       {std::pair{channel, false}, {channel, true}, {bound, false}, {guest, true}, {lateGuest, false}}) {
    SCOPED_TRACE(testing::Message() << "road " << road << (hasCopy ? ", set back" : ", anew"));
    const bool isGuest = road == guest || road == lateGuest;
    Start start = road == channel ? onChannel("aligame") : titleOf("first");
    // The lambda keeps the former setup as its own copy, since the assignment replaces the
    // original. It runs first, so the account set last is the one that counts.
    start.phone = [phone = start.phone] {
      phone();
      useOnePhone();
      phone::setSocialAccount(kAccount);
    };
    const auto logIn = [road = road, isGuest](Player& player) {
      const char* button = isGuest ? "btn_ykdl" : road == channel ? "btn_zhdl" : "btn_wxdl";
      if (road != bound || !logic().isBindedWx()) player.tap(button);
      reachMainScreen(player);
      player.wait(3);
    };
    Story story;
    const std::string data = story.dataFolder("") + "server.db", copy = story.dataFolder("") + "copy.db";
    story.play(start, [&](Player& player) {
      logIn(player);
      // Level 1 gets a single star here and three in the next play, so a server that is set back
      // holds an older result and not just fewer of them.
      logic().pass_stage(1, 1, 1000, 0, 0, 0, 0, 0, -1, -1);
      win(2);
      player.frame(60);
    });
    // Taken between the two plays, the copy has the first results but not the better level 1, the
    // side map or the 40 diamonds.
    replaceDatabase(copy, data);
    story.play(start, [&](Player& player) {
      logIn(player);
      win(1);
      passSideMap(player, 1, 5000);
      logic().addcoin(Item::diamond, 40);
      logic().nt_submitdata(true, false);
      player.frame(60);
    });
    replaceDatabase(data, hasCopy ? copy : "");
    story.play(start, [&, road = road](Player& player) {
      // Read before the login, so it is what the device itself remembers. Both the device and the
      // server have to end up with this number.
      const int diamondsBefore = diamonds();
      if (road == lateGuest) player.server().cause(Trouble::held, Command::login);
      logIn(player);
      player.server().mend();
      player.frame(60);
      EXPECT_EQ(diamonds(), diamondsBefore);
      // A second client sees only what the server has stored. It is known by the account, or for a
      // guest by the phone's own identity, so the device under test cannot hide a missing upload.
      host::Rival otherPhone(player.server(), "",
                             {.wxid = isGuest ? "" : kAccount, .device = isGuest ? "one-phone" : "other"});
      EXPECT_EQ(otherPhone.ask(Command::getData).text("passrec"), "1#3#1000,2#3#1000");
      EXPECT_THAT(otherPhone.ask(Command::sideLevels).each("data", "score"), ElementsAre("5000"));
      EXPECT_EQ(otherPhone.login().number("info/diamond"), diamondsBefore);
    });
  }
}

TEST(Records, AResultThatGotBetterSinceItsUploadGoesOutAgain) {
  play({.passed = 3}, [](Player& player) {
    player.frame(60);
    // The upload with one star is held while the player improves the level to three. Its answer
    // then comes through alone, as the rest is cut off, and it must not count as confirmation of
    // the better result.
    player.server().cause(Trouble::held, Command::levelPassed, 1);
    logic().pass_stage(4, 1, 1000, 0, 0, 0, 0, 0, -1, -1);
    player.waitUntil("the upload waits", [&] { return player.server().heldRequests() == 1; });
    win(4);
    player.server().cause(Trouble::unreachable);
    player.server().mend(Command::levelPassed);
    player.frame(60);
    player.server().mend();
    // The levels 1 to 3 were confirmed at the start, so the record in this upload lists level 4
    // alone, now with three stars.
    logic().nt_submitdata(true, false);
    player.frame(20);
    EXPECT_EQ(player.server().arrivals(Command::submitData).back().body.text("passrec"), "4#3#1000");
  });
}

TEST(Records, APlatformLogoutUploadsFirstAndWipesNothingOffline) {
  Story story;
  story.play(titleOf("first"), [](Player& player) {
    logInAtTitle(player);
    player.waitUntil("the reward is there", [] { return diamonds() == 30; });
    buyDiamonds(player, 60);
    logic().setStageFruit(50);
    const auto logOut = [&player] {
      logic().logoutToFm();
      player.waitFor<FmScene>();
      player.frame(30);
    };
    // The server is cut off and the phone reports no network as well. This logout must leave the
    // 30 + 60 = 90 diamonds and the binding in place.
    player.server().cause(Trouble::unreachable);
    phone::answer("Utils.get_net_state", "0");
    logOut();
    EXPECT_EQ(diamonds(), 90);
    EXPECT_TRUE(logic().isBindedWx());

    player.server().mend();
    phone::answer("Utils.get_net_state", "1");
    reachMainScreen(player);
    player.wait(3);
    // The submission of the level is refused once, so the logout finds a result that the server
    // has not accepted and has to upload it itself.
    player.server().cause(Trouble::refused, Command::levelPassed, 1);
    win(1);
    // Both events are asked for before their values are changed, and again after the new login, as
    // the wipe has removed them. The 9 lives and 60 juice found then have come from the server.
    const auto visitEvents = [&player] {
      logic().nt_FxDataGet();
      logic().nt_getActivity();
      player.frame(60);
    };
    visitEvents();
    logic().fxBase.setLife(9);
    logic().fxBase.setDataChange(true);  // the server has yet to hear of it, as of the next one
    logic().actionInfo.setJuice(60);
    logic().actionInfo.setDataChange(true);
    // With the network back the same steps do wipe the device: the binding is gone and the
    // diamonds are 0, so what the next login shows was uploaded before the wipe.
    logOut();
    EXPECT_FALSE(logic().isBindedWx());
    EXPECT_EQ(diamonds(), 0);
    logInAtTitle(player);
    EXPECT_EQ(diamonds(), 90);
    EXPECT_EQ(logic().player.getFruit(), 50);
    EXPECT_THAT(logic().passList.records, SizeIs(1));
    visitEvents();
    EXPECT_EQ(logic().fxBase.getLife(), 9);
    EXPECT_EQ(logic().actionInfo.getJuice(), 60);
  });
}

TEST(Records, WhoPlaysAfterALogoutHasNothingOfTheLastPlayer) {
  play(titleOf("first"), [](Player& player) {
    logInAtTitle(player);
    // Neither value is a default, so either would show up in the guest's game if the logout left
    // it behind.
    logic().setUnlimittime(static_cast<uint64_t>(logic().currentTime()) + 9000);
    logic().setNewPassCounts(4);
    logic().logoutToFm();
    player.tap("btn_ykdl");
    reachMainScreen(player);
    EXPECT_FALSE(logic().isUnlimitEnegy());
    EXPECT_EQ(logic().getNewPassCounts(), 0);
  });
}

// A new phone logs in twice for a social account, and the first answer tells only of a blank guest.
TEST(Records, APurchaseThatIsRestoredBetweenTheTwoLoginsIsKept) {
  play(titleOf("first"), [](Player& player) {
    // The account with seven levels has to exist before the tap, or the second login would have
    // nothing to replace the blank guest with.
    host::Rival(player.server(), "Robin", {.levels = 7, .wxid = kAccount});
    player.tap("btn_wxdl");
    // The device's record has its id after the first login. The purchase restored at this moment
    // falls into the gap, and the three hammers have to survive the change to the account's
    // record.
    player.waitUntil("the guest is known", [] { return !logic().deviceRecord().getId().empty(); });
    phone::restorePurchase(1, std::to_string(Item::hammer) + "_3");
    reachMainScreen(player);
    EXPECT_EQ(logic().player.getToplv(), 7);
    EXPECT_EQ(logic().gettoolnum(Item::hammer), 3);
  });
}

// Of two logins for one tap, and of one that ends when its page has gone, the second changes nothing.
TEST(Records, ALoginResultThatNobodyWaitsForDoesNotEndTheSession) {
  play([](Player& player) {
    main_screen::enter(player);
    // The answer is held so that the page can be closed while the login is under way. Releasing it
    // later delivers a result to a page that no longer exists.
    phone::answerLogins(phone::Answer::held);
    player.open(BindWxLayer::create());
    player.tap("btn_go");
    player.tap("close");
    player.waitUntilGone<BindWxLayer>();
    // This also proves that a login was really waiting; otherwise the checks below would pass
    // without testing anything.
    ASSERT_TRUE(phone::releaseAnswer());
    player.frame(30);
    EXPECT_TRUE(logic().getIsLogin());
    EXPECT_EQ(logic().platformUser().getUid(), "");
    EXPECT_FALSE(player.showing<LoadDataScene>());
  });
}

TEST(Records, ABindingThatBreaksOffDeletesNothing) {
  Story story;
  story.play({.passed = 7, .diamonds = 543}, [](Player& player) { player.frame(60); });
  story.play(titleOf("first"), [](Player& player) {
    // Only the results cannot be fetched. The login itself succeeds, so the account is bound
    // although the transfer breaks off half way.
    player.server().cause(Trouble::unreachable, Command::getData);
    player.tap("btn_wxdl");
    player.letPass(41);
    player.waitForTip("get_data_error");
    EXPECT_TRUE(logic().isBindedWx());
    EXPECT_THAT(logic().passList.records, SizeIs(7));
  });
  // Offline, the numbers can come only from the device: 543 + 30 = 573 diamonds and the seven
  // results.
  story.play({.online = false}, [](Player&) {
    EXPECT_EQ(diamonds(), 573) << "with the reward for binding";
    EXPECT_THAT(logic().passList.records, SizeIs(7));
  });
}

// The guest's results are on no device, and his account is about to be left.
TEST(Records, AGuestWhoLeadsTakesHisResultsFromTheServerToTheSocialAccount) {
  Story story;
  story.play({.passed = 7, .diamonds = 543, .phone = useOnePhone}, [](Player& player) {
    player.frame(60);
    // The account is created while the guest's server runs. With three levels against seven the
    // guest leads, which is the case this test needs.
    host::Rival(player.server(), "Robin", {.levels = 3, .wxid = kAccount});
  });
  for (const char* device : {kInstalledAgain, "another"}) {
    // This compares pointers, not text. It works because the list holds the very constant; a
    // literal with the same words need not be equal to it.
    const bool isFirst = device == kInstalledAgain;
    Start start = titleOf(device);
    if (isFirst)
      start.phone = [] {
        useOnePhone();
        phone::setSocialAccount(kAccount);
      };
    story.play(start, [=](Player& player) {
      player.tap("btn_wxdl");
      // Only the first device is asked to confirm, since there the guest and the account differ.
      // The other one has no guest with results and simply receives the account.
      if (isFirst) player.tap("btn_qd");
      player.waitUntilGone<LoadDataScene>();
      player.waitFor<MainScene>();
      player.wait(3);
      EXPECT_EQ(logic().player.getWxId(), kAccount) << device;
      EXPECT_THAT(logic().passList.records, SizeIs(7)) << device;
      EXPECT_EQ(diamonds(), 573) << device;
      player.letPass(130);  // until it is uploaded
    });
  }
}

TEST(Records, ANewPhoneLearnsHowOldTheAccountIs) {
  Story story;
  story.play(titleOf("first"), logInAtTitle);
  // Ten days in seconds. The other phone has never seen the account, so it can know the age of 10
  // only from the server; a day later it must say 11 without a new tap.
  story.away(10 * 86400);
  for (const int age : {10, 11}) {
    story.play(titleOf("another"), [age](Player& player) {
      if (age == 10) player.tap("btn_wxdl");
      reachMainScreen(player);
      EXPECT_EQ(logic().getTreeAgeNow(), age);
    });
    story.away(86400);
  }
}

// The server is cut off first and stays so until the play ends, which leaves the device one hammer
// ahead of the server at the next start.
void getHammerOffline(Player& player) {
  player.server().cause(Trouble::unreachable);
  logic().addtool(Item::hammer, 1, true, 0);
}

// Its account is compared with the device's each time, and may be older than the guest who was there first.
TEST(Records, AChannelThatLogsInAtEachStartTakesNothing) {
  constexpr int kChest = 5;
  Story story;
  Start start = onChannel("aligame");
  start.device = "another";
  start.phone = [phone = start.phone] {
    phone();
    phone::setSocialAccount(kAccount);
  };
  // Another phone creates the account first, which makes it older than the guest who then starts
  // on the device under test.
  story.play(start, [](Player& player) {
    player.tap("btn_zhdl");
    reachMainScreen(player);
  });
  start.device = "first";
  story.play(start, [](Player& player) {
    player.tap("btn_zhdl");
    reachMainScreen(player);
    player.wait(3);
    for (int level = 1; level <= kChest; ++level) win(level);
    player.frame(60);
    getHammerOffline(player);
    ASSERT_FALSE(logic().stageReward.isGet(kChest));
  });
  // Each play ends with one more hammer that was not uploaded, so the next finds 1, 2 and then 3.
  // The first of them logs in without a social account and must still keep the id and the hammer.
  for (const auto& [hammers, tellsWhoItIs] : {std::pair{1, false}, {2, true}, {3, true}}) {
    story.play(start, [=](Player& player) {
      const std::string id = logic().player.getId();
      if (!tellsWhoItIs) phone::setSocialAccount("");
      player.tap("btn_zhdl");
      reachMainScreen(player);
      EXPECT_EQ(logic().player.getId(), id);
      EXPECT_EQ(logic().gettoolnum(Item::hammer), hammers);
      EXPECT_FALSE(logic().stageReward.isGet(kChest));
      player.frame(60);
      getHammerOffline(player);
    });
  }
}

// On the phone that lacks them, a star has not been uploaded.
TEST(Records, DiamondsThatWerePaidOnAnotherPhoneComeWithTheNextLogin) {
  Start start = onChannel("aligame");
  start.phone = [phone = start.phone] {
    phone();
    phone::setSocialAccount(kAccount);
  };
  Story story;
  // The device is changed in the shared start before each play. `run` is held by reference, which
  // is enough because play has finished with it before playOn returns.
  const auto playOn = [&](const char* device, const Story::Run& run) {
    start.device = device;
    story.play(start, [&run](Player& player) {
      player.tap("btn_zhdl");
      reachMainScreen(player);
      player.wait(3);
      run(player);
    });
  };
  playOn("first", [](Player& player) {
    logic().pass_stage(1, 1, 1000, 0, 0, 0, 0, 0, -1, -1);
    logic().nt_submitdata(true, false);
    player.frame(60);
    // One star is on the server, while the improvement to three stays on this device. The next
    // login here must therefore join two records: 30 + 600 = 630 diamonds from the server and
    // three stars from the device. Taking either one whole would lose something.
    player.server().cause(Trouble::unreachable);
    win(1);
  });
  playOn("another", [](Player& player) {
    buyDiamonds(player, 600);
    logic().nt_submitdata(true, false);
    player.frame(60);
  });
  playOn("first", [](Player&) {
    EXPECT_EQ(diamonds(), 630) << "with those for binding the account";
    EXPECT_EQ(logic().player.getStar(), 3);
  });
}

}  // namespace
