/*
 * Plays the ways in which a tree reaches its second level: by stars, for diamonds or fruit, after
 * two days of waiting, or with the help of friends. The stories record a result for level 12 and
 * announce the return from it. Enough stars make the tree grow at once, while too few open an
 * offer with the other ways. The last test opens two of the dialogs by themselves, for a player
 * who has little to show in them.
 */
#include "Classes/config/config_param.h"
#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/skins/zb_layer.h"
#include "Classes/scene/tree/tree_grade_succ_layer.h"
#include "Classes/scene/tree/tree_layer.h"
#include "Classes/scene/tree/treeup_help.h"
#include "Classes/scene/tree/treeup_star.h"
#include "Classes/scene/tree/treeup_tip.h"
#include "framework/names/items.h"
#include "tests/Classes/scene/tree/orchard.h"

using namespace orchard;

namespace {

// Wins level 12 with too few stars in all, which opens the offer.
void reachTheOffer(Player& player) {
  // Levels 5 and 10 get two stars and the other nine one, which makes 13. Level 12 adds one more,
  // hence the 14 that the offer shows later.
  for (const auto& [level, result] : logic().passList.records) result->setStar(level % 5 == 0 ? 2 : 1);
  main_screen::enter(player);
  logic().stageReward.set(12, 1);
  TreeLayer::m_currentLevel = 12;
  logic().pass_stage(12, 1, 9000, 0, 0, 0, 0, 0, -1, -1);
  logic().dispatchEventDelay(Event::backFromLevel, 0, 0, "");
  player.waitFor<TreeupTip>();
}

TEST(TreeUpgrade, ComesByItselfWithEnoughStarsAndLeadsToTheNextLevel) {
  play({.passed = 11}, [](Player& player) {
    main_screen::enter(player);
    logic().stageReward.set(12, 1);
    TreeLayer::m_currentLevel = 12;
    logic().pass_stage(12, 3, 9000, 0, 0, 0, 0, 0, -1, -1);
    logic().dispatchEventDelay(Event::backFromLevel, 0, 0, "");
    // Two requests to grow are now waiting, yet the tree must end at level 2 and not at 3.
    logic().dispatchEventDelay(Event::upgradeTreeWithStars, 0);  // a tap on the sign meanwhile
    // This wait ends in the middle of the growth, before the dialog that follows it.
    player.wait(3.8f);
    player.picture("growth");
    player.waitFor<TreeGradeSuccLayer>();
    EXPECT_EQ(logic().player.getTreeLv(), 2);
    EXPECT_EQ(player.text("zdgs/txt_gs1"), "2000");
    EXPECT_EQ(player.text("zdgs/txt_gs2"), "4000");
    player.picture("grown");

    player.tap("btn_mfzs");
    EXPECT_EQ(player.waitFor<GameReadyLayer>()->levelNumber(), 13);
    EXPECT_EQ(logic().gettoolnum(Item::fruitCart), 1);
    main_screen::clearPopups(player);

    TreeLayer::m_currentLevel = 13;
    logic().pass_stage(13, 3, 9000, 0, 0, 0, 0, 0, -1, -1);
    // Level 14 is announced as the next one, but the dialog for decorations has to take its place.
    logic().dispatchEventDelay(Event::backFromLevel, 0, 14, "");
    player.waitFor<ZbLayer>();  // in place of the next level
    EXPECT_FALSE(player.showing<GameReadyLayer>());
  });
}

TEST(TreeUpgrade, CostsDiamondsOrFruit) {
  for (const bool withFruit : {false, true}) {
    play({.passed = 11, .diamonds = 0, .fruit = 0}, [withFruit](Player& player) {
      reachTheOffer(player);
      const char* button = withFruit ? "btn_sj_lan" : "btn_sj";
      const int price = withFruit ? 1500 : ConfigParam::getInstance()->getTreeupPrice();
      // Held keeps the offer alive after it has left the stage, so that it can still be asked at
      // the end whether it is gone.
      const engine::Held<TreeupTip> offer = player.showing<TreeupTip>();
      // A copy of the list as it is before the tap. What the scene holds beyond it afterwards was
      // opened by that tap.
      const auto before = player.scene()->children();
      // One coin short of the price: the tree must not grow. The last coin is added further down,
      // and the same button then works.
      logic().addcoin(withFruit ? Item::fruit : Item::diamond, price - 1);
      player.tap(button);
      EXPECT_EQ(logic().player.getTreeLv(), 1);
      // Takes away whatever the failed purchase has opened, so that the next tap reaches the offer
      // again.
      for (const auto& child : player.scene()->children())  // where more can be had
        if (std::ranges::find(before, child) == before.end()) child->removeFromParent();

      logic().addcoin(withFruit ? Item::fruit : Item::diamond, 1);
      player.tap(button);
      EXPECT_EQ(logic().player.getTreeLv(), 2);
      // The player began with neither fruit nor diamonds, so a sum of 0 shows that exactly the
      // price was taken, whichever coin paid it.
      EXPECT_EQ(logic().player.getFruit() + logic().player.getDiamond(), 0);
      EXPECT_FALSE(offer->isOnStage());
    });
  }
}

TEST(TreeUpgrade, IsFreeAfterTwoDaysAlsoAcrossARestart) {
  Story story;
  story.play({.passed = 11}, [](Player& player) {
    reachTheOffer(player);
    // One day, 23 hours and 59 minutes: the two days have already begun to run.
    EXPECT_EQ(player.text("label_day") + player.text("label_hour") + player.text("label_min"), "012359");
    EXPECT_EQ(player.text("numb_star1"), "14");
    player.picture("upgrade");
    player.tap("btn_hqxx");
    player.waitFor<TreeupStar>();
    // Ten levels have a single star: nine from before and level 12. Those with two stars are in
    // the other list, whose second entry is level 10.
    EXPECT_EQ(player.all("image_di1/label_level").size(), 10u);
    player.picture("upgrade_stars");
    player.tap("image_di2/image2");
    EXPECT_EQ(player.waitFor<GameReadyLayer>()->levelNumber(), 10);
  });
  // Both runs share one save. Less than 40 seconds of the wait are left on the return, so the
  // hours are no longer shown and the free button appears within the limit set below.
  story.away(2 * 86400 - 40);
  story.play([](Player& player) {
    main_screen::enter(player);
    main_screen::jumpTo(player, "top");
    player.picture("upgrade_sign");
    player.tap("upgrade_sign");
    player.waitFor<TreeupTip>();
    EXPECT_FALSE(player.sees("label_hour"));
    EXPECT_FALSE(player.sees("btn_sj2"));
    player.waitUntil(
        "the wait is over", [&] { return player.sees("btn_sj2"); }, 40);
    // Once the wait is over, the free button replaces the one that costs diamonds.
    EXPECT_FALSE(player.sees("btn_sj"));
    player.picture("upgrade_waited");
    player.tap("btn_sj2");
    EXPECT_EQ(logic().player.getTreeLv(), 2);
  });
}

TEST(TreeUpgrade, IsFreeWithTheHelpOfTwoFriends) {
  play({.passed = 11}, [](Player& player) {
    std::vector<host::Rival> friends;
    for (const char* name : {"Ann", "Bob", "Cat", "Dan"})
      friends.emplace_back(player.server(), name).befriend(me());
    // Clears the mail first, so that the counts below are of requests for help alone.
    for (host::Rival& each : friends) each.answerMail();
    refreshFriends(player);
    reachTheOffer(player);
    player.tap("btn_qhybm");
    player.waitFor<TreeupHelp>();
    // The friends are ticked from the start. This tap takes the first of them out, which is Cat,
    // as her empty mailbox shows below.
    player.tap(player.all("kuang3").front());
    player.picture("upgrade_ask");
    player.tap("btn_fs");
    player.waitUntilGone<TreeupHelp>();
    EXPECT_EQ(friends[2].answerMail(), 0);
    EXPECT_EQ(friends[0].answerMail(), 1);
    EXPECT_EQ(friends[1].answerMail(), 1);
    player.wait(2);

    // The offer is closed and opened anew, now with the two helpers in it. Their order isn't
    // fixed, so the names are compared without regard to it.
    player.tap("close");
    player.waitUntilGone<TreeupTip>();
    main_screen::jumpTo(player, "top");
    player.tap("upgrade_sign");
    player.node("btn_sj1");
    player.waitFor<TreeupTip>();
    EXPECT_THAT((std::array{player.text("name1"), player.text("name2")}),
                testing::UnorderedElementsAre("Ann", "Bob"));
    player.picture("upgrade_helped");
    player.tap("btn_sj1");
    EXPECT_EQ(logic().player.getTreeLv(), 2);
    player.waitUntil("the help is used up", [] { return logic().msgList.messages.empty(); });
  });
}

TEST(TreeUpgrade, HasDialogsForAPlayerWithoutFriendsAndWithOneKindOfResult) {
  play({.passed = 5}, [](Player& player) {
    // With two stars everywhere one of the two lists would be empty, so only the other is shown,
    // with all five levels.
    for (const auto& [level, result] : logic().passList.records) result->setStar(2);
    player.open(TreeupStar::create());
    EXPECT_TRUE(player.sees("txt2") && !player.sees("txt1"));
    EXPECT_EQ(player.all("label_level").size(), 5u);
    player.picture("upgrade_stars_one_list");
    player.tap("close");
    player.waitUntilGone<TreeupStar>();

    player.open(TreeupHelp::create());
    // Without friends there is nobody to send a request to, so the dialog offers to invite some
    // instead.
    EXPECT_TRUE(player.sees("yq") && !player.sees("btn_fs"));
    player.picture("upgrade_ask_nobody");
  });
}

}  // namespace
