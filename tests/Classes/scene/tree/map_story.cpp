/*
 * Plays the map of the player's own tree: which levels open, where friends appear, how decorations
 * change it, what a finished level pays and how the crown is harvested. Most stories prepare the
 * save or the server first and enter the main screen afterwards, so that the map is built from
 * that state. Results of levels are recorded directly and announced by an event, without playing a
 * level. Where something must not happen, a story waits a while before it checks.
 */
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/skins/skins.h"
#include "Classes/scene/tree/head_btn.h"
#include "Classes/scene/tree/tree_font.h"
#include "Classes/scene/tree/tree_hy_detail.h"
#include "Classes/scene/tree/tree_info_layer.h"
#include "Classes/scene/tree/tree_layer.h"
#include "framework/names/items.h"
#include "tests/Classes/scene/tree/orchard.h"

using namespace orchard;
using Trouble = host::TestServer::Trouble;

namespace {

// The cast is unchecked, so the name must belong to a head that is on the map.
HeadBtn& headOf(Player& player, const std::string& id) {
  return *static_cast<HeadBtn*>(player.node("head_" + id));
}

// As the level does it when the player leaves its dialog.
void comeBackFrom(int level, int stars, int lives, int next) {
  // The level and its result have to be in place before the event is handled, since the map reads
  // them then. The 40 is the fruit that the level pays, and a next level of 0 means that no
  // further dialog opens.
  TreeLayer::m_currentLevel = level;
  logic().pass_stage(level, stars, 9000, lives, 40, 0, 0, 0, -1, -1);
  logic().dispatchEventDelay(Event::backFromLevel, 0, next, "");
}

TEST(TreeMap, OpensTheLevelsThatThePlayerHasReached) {
  play({.passed = 2}, [](Player& player) {
    const TreeLayer& tree = *main_screen::enter(player).getTreelayer();
    player.picture("map_foot");
    EXPECT_EQ(tree.currentStage(), 3);
    EXPECT_EQ(tree.getPosByLv(1), 20);
    EXPECT_EQ(tree.getPosByLv(2), -1);
    EXPECT_EQ(tree.getPosByStage(13), 0);

    // Stage 4 is still locked. The half second gives a dialog that should not open the time to do
    // so.
    player.tapAt(Player::middleOf(player.node("stage4")));
    player.wait(0.5f);
    EXPECT_FALSE(player.showing<GameReadyLayer>());
    // The point is given in the chest's own coordinates. A tap on a chest that isn't due yet only
    // tells which stage earns it.
    player.tapAt(player.node("chest4")->worldPoint({65, -91}));
    player.waitToRead(engine::fillText(EvtLayer::getzhstr("stage_reward"), {4}));

    player.tapAt(Player::middleOf(player.node("stage3")));
    EXPECT_EQ(player.waitFor<GameReadyLayer>()->levelNumber(), 3);
  });
}

TEST(TreeMap, ShowsFriendsOnTheTrunkAndInTheHouse) {
  play({.passed = 18}, [](Player& player) {
    // Ann, Bob and the player share stage 19, with Ann ahead of Bob by her stars. Cat is on a
    // lower stage, and Dan is beyond this tree.
    host::Rival ann(player.server(), "Ann", {.levels = 19, .treeLevel = 2});
    host::Rival bob(player.server(), "Bob", {.levels = 19, .stars = 2, .treeLevel = 2});
    host::Rival cat(player.server(), "Cat", {.levels = 16, .treeLevel = 2});
    host::Rival dan(player.server(), "Dan", {.levels = 30, .stars = 1, .treeLevel = 3});
    for (host::Rival* rival : {&ann, &bob, &cat, &dan}) rival->befriend(me());
    // The friends must be known to the game before the main screen builds the map with their
    // heads.
    refreshFriends(player);
    ann.writeOnBoard(me(), "Hello");
    // With a ripe crown, a tap that slipped through the bubble at the end would start a harvest,
    // so the last check really proves something.
    ripenAllTrees(player);
    main_screen::enter(player);
    player.picture("map_trunk");

    EXPECT_EQ(headOf(player, ann.id()).getIdx(), 1);
    EXPECT_EQ(headOf(player, bob.id()).y() - headOf(player, me()).y(), 20);
    EXPECT_FALSE(player.sees("head_" + dan.id())) << "his stage is above this tree";
    const float resting = headOf(player, bob.id()).y();
    player.tapAt(Player::middleOf(&headOf(player, me())));
    player.wait(0.5f);
    // A tap on the stack spreads its heads 112 apart. Bob is the third one, so he rises by two
    // such steps, and a tap elsewhere lets him down again.
    EXPECT_FLOAT_EQ(headOf(player, bob.id()).y(), resting + 2 * 112);
    player.picture("map_heads");
    player.tapAt({320, 300});
    player.wait(0.5f);
    EXPECT_FLOAT_EQ(headOf(player, bob.id()).y(), resting);
    main_screen::clearPopups(player);

    main_screen::jumpTo(player, "top");
    player.picture("map_top");
    player.tapAt(Player::middleOf(player.node("seat1")));
    player.waitFor<TreeHyDetail>();
    EXPECT_EQ(player.text("name"), "Ann");
    // Ann has three stars for each of her 19 levels, which makes 57.
    EXPECT_EQ(player.text("gk_3"), "57");
    player.picture("map_seat");
    player.tapAt({320, 800});
    player.waitUntilGone<TreeHyDetail>();
    EXPECT_TRUE(player.server().arrivals(Command::harvest).empty()) << "that tap was the bubble's";
  });
}

TEST(TreeMap, WearsEveryDecoration) {
  play({.passed = 12}, [](Player& player) {
    logic().passList.records.erase(12);
    ripenAllTrees(player);
    MainScene& main = main_screen::enter(player);
    main.getScrollLayer()->setOffset(1, main.getTreelayer()->size().height - 270, false, 0);
    Skins& skins = *Skins::getInstance();
    const auto* icon = engine::TextureCache::get().load("ui/tlbc/TB_taozi.png");
    // Skins change the content of this texture while the object stays the same. One pixel is
    // enough of a witness: its alpha differs between the fruits.
    const int tipOfStrawberry = icon->alphaAt(85, 76);
    for (int id = 2; id <= 4; ++id) {
      skins.cgFruit(id);
      skins.cgHouse(id);
      // The stage is held at 3 while fruit and house go on to 4.
      skins.cgStage(std::min(id, 3));
      logic().dispatchEvent(Event::skinChanged, 0, Skins::kAllKinds, "");
      player.wait(0.8f);
      player.picture("map_skin" + std::to_string(id));
    }
    EXPECT_NE(icon->alphaAt(85, 76), tipOfStrawberry);
    // Puts the player's own skins back, and the pixel has to return to its first value.
    skins.loadSelf();
    EXPECT_EQ(icon->alphaAt(85, 76), tipOfStrawberry);

    player.tap("tree_sign");
    player.waitFor<TreeInfoLayer>();
    EXPECT_EQ(player.text("zdgss_0/txt_gs"), "2000");
    EXPECT_EQ(player.text("hysx/txt_gs"), "5");
    player.picture("tree_info");
  });
}

TEST(AfterALevel, PaysGivesTheChestOnceAndOpensTheNextLevel) {
  play({.passed = 7, .fruit = 0}, [](Player& player) {
    const TreeLayer& tree = *main_screen::enter(player).getTreelayer();
    const int hammers = logic().gettoolnum(Item::hammer);
    // The chest of level 8 holds a hammer. Its dialog comes first and the one for level 9 after
    // it.
    comeBackFrom(8, 3, 1, 9);
    player.waitFor<CommonRewardLayer>();
    EXPECT_EQ(player.waitFor<GameReadyLayer>()->levelNumber(), 9);
    EXPECT_EQ(logic().gettoolnum(Item::hammer), hammers + 1);
    EXPECT_EQ(logic().player.getFruit(), 40);
    EXPECT_FALSE(player.sees("chest8"));
    EXPECT_EQ(headOf(player, me()).y(), tree.getPosByStage(9) + 75);
    main_screen::clearPopups(player);

    // The same level once more, now without a next one. The chest is gone, so the hammers stay as
    // they were, and the player's stage doesn't fall back.
    comeBackFrom(8, 3, 1, 0);
    player.wait(3);
    EXPECT_EQ(logic().gettoolnum(Item::hammer), hammers + 1);
    EXPECT_EQ(tree.currentStage(), 9);
    EXPECT_FALSE(player.showing<GameReadyLayer>());
  });
}

TEST(AfterALevel, PaysFruitWithoutLivesAndKeepsAnOldFlowerOpen) {
  play({.passed = 5, .fruit = 0}, [](Player& player) {
    MainScene& main = main_screen::enter(player);
    // One star and no lives left: the fruit is paid all the same, and the flower of a level won
    // before stays open.
    comeBackFrom(3, 1, 0, 0);
    player.wait(2.5f);
    EXPECT_EQ(logic().player.getFruit(), 40);
    EXPECT_TRUE(static_cast<TreeFlw*>(player.node("stage3")->parent()->childByTag(33))->isOpen());

    // The chest has to be inside the window before a tap can reach it. Level 4 was passed earlier
    // without its chest being taken, so it can still be claimed here.
    main.getScrollLayer()->setOffsetDirect(0, false, 0);
    player.picture("map_roots");
    const int drinks = logic().gettoolnum(Item::smallEnergyDrink);
    player.tapAt(player.node("chest4")->worldPoint({65, -91}));
    player.waitFor<CommonRewardLayer>();
    EXPECT_EQ(logic().gettoolnum(Item::smallEnergyDrink), drinks + 1);
    EXPECT_FALSE(player.sees("chest4"));
  });
}

TEST(OwnCrown, TellsTheTimeLeftAndIsHarvestedWhenRipe) {
  play({.passed = 5, .fruit = 0}, [](Player& player) {
    const Crown& crown = *main_screen::enter(player).getTreelayer()->crown();
    main_screen::jumpTo(player, "top");
    tapCrown(player);
    // The time is in seconds. With 7384 left, the tip would name 2 hours and, from the remaining
    // 184 seconds, 3 minutes.
    const int left = logic().fruitInfo.time;
    player.waitToRead(
        engine::fillText(EvtLayer::getzhstr("fruit_no_full1"), {left / 3600, left % 3600 / 60}));
    EXPECT_TRUE(crown.isShaking());
    waitForCalm(player, crown);
    player.wait(3);

    ripenAllTrees(player);
    // The second tap comes while the first harvest is still under way. It must not send another
    // request, which the count at the end confirms.
    tapCrown(player);
    tapCrown(player);
    // Waits for a moment in mid-fall: fewer than 1200 of the 2000 are still hanging, so the
    // picture shows both.
    player.waitUntil("fruit falls", [&crown] { return crown.slots().total() < 1200; });
    player.picture("harvest");
    waitForCalm(player, crown);
    EXPECT_EQ(crown.slots().total(), 0);
    EXPECT_EQ(logic().player.getFruit(), 2000);
    EXPECT_EQ(player.server().arrivals(Command::harvest).size(), 1u);
  });
}

TEST(OwnCrown, KeepsItsFruitUntilTheServerAgrees) {
  play({.passed = 5, .fruit = 0}, [](Player& player) {
    ripenAllTrees(player);
    const Crown& crown = *main_screen::enter(player).getTreelayer()->crown();
    main_screen::jumpTo(player, "top");
    // The server refuses this harvest, so the crown shakes and calms down with all its fruit still
    // on it.
    player.server().replyWith(Command::harvest, {{"result", 1}}, 1);
    tapCrown(player);
    player.waitForTip("net_busy");
    waitForCalm(player, crown);
    EXPECT_EQ(crown.slots().total(), 2000);

    // Now the answer is held back. The crown shakes for more than nine seconds, then gives up and
    // keeps its fruit. Once the server answers after all, the late agreement still brings the
    // fruit down.
    player.server().cause(Trouble::held, Command::harvest);
    tapCrown(player);
    player.wait(9);
    EXPECT_TRUE(crown.isShaking());
    waitForCalm(player, crown);
    EXPECT_EQ(crown.slots().total(), 2000);
    player.server().mend();
    player.waitUntil("it falls after all", [&crown] { return crown.slots().total() == 0; });
  });
}

}  // namespace
