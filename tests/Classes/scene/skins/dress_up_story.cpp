/*
 * Plays through the decorations dialog: trying skins on, buying them, running short of money and
 * unlocking them by level or item. Skins holds what is worn on screen at the moment, and
 * logic().skinInfo holds which skins are active or locked, so a tap may change the first without
 * the second. The tests enter from the main screen and finish with leave, where skins that were
 * only tried on are taken off again.
 */
#include "Classes/config/config_skin.h"
#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/shop/add_fruit.h"
#include "Classes/scene/shop/shop_layer.h"
#include "Classes/scene/skins/skins.h"
#include "Classes/scene/skins/skins_layer.h"
#include "Classes/scene/skins/zb_layer.h"
#include "tests/Classes/scene/shop/shopping.h"
#include "tests/host/server/test_server.h"

namespace {

using namespace shopping;

Skins& skins() { return *Skins::getInstance(); }

void enter(Player& player) {
  main_screen::enter(player);
  player.tap(ButtonId::decorations);
  player.waitFor<SkinsLayer>();
  player.wait(1);
}

// This button ends the trying on, so ids in Skins are final only after it.
void leave(Player& player) {
  player.tap("btn_wc");
  player.waitUntilGone<SkinsLayer>();
  player.wait(0.2f);
}

TEST(DressUp, WhatIsTriedOnGoesAndWhatIsBoughtStays) {
  Story story;
  // The fruit is exactly the price of the skin bought below, so the balance must end at 0.
  story.play({.passed = 14, .diamonds = 0, .fruit = 6000}, [](Player& player) {
    enter(player);
    player.tap("skin3/Button_76");
    EXPECT_EQ(skins().house_id, 3);
    player.wait(0.3f);
    player.picture("house_tried_on");

    player.tap("btn_shuding");
    player.tap("skin3/btn_money");
    EXPECT_EQ(fruit(), 0);
    EXPECT_EQ(skins().fruit_id, 3);
    player.wait(0.8f);
    player.picture("fruit_bought");
    leave(player);
    // House 3 was only tried on and falls back to 1, while the bought fruit skin stays. Just one
    // useSkin request may result from the visit.
    EXPECT_EQ(skins().house_id, 1);
    EXPECT_EQ(skins().fruit_id, 3);
    EXPECT_EQ(player.server().arrivals(Command::useSkin).size(), 1u);
    EXPECT_TRUE(player.sees(ButtonId::decorations));
  });
  story.play([](Player& player) {
    EXPECT_EQ(skins().fruit_id, 3);
    enter(player);
    player.tap("btn_shuding");
    player.tap("skin1/btn_shiyong");
    leave(player);
    EXPECT_EQ(logic().skinInfo.getActive(Skins::kFruit), 1);
    // Going back to skin 1 changes what is active but must not lock the bought one again.
    EXPECT_FALSE(logic().skinInfo.getSkinItem(Skins::kFruit, 3)->isLock());
  });
}

TEST(DressUp, WhatCannotBePaidLeadsToMoreOrStaysLocked) {
  play({.passed = 14, .diamonds = 167, .fruit = 100}, [](Player& player) {
    enter(player);
    player.tap("skin2/btn_money");  // comes with a level
    player.tap("skin3/btn_money");
    EXPECT_EQ(player.waitFor<AddFruit>()->getNeed(), 12000);
    player.tap("close");
    player.waitUntilGone<AddFruit>();

    player.tap("btn_shugan");
    player.wait(0.8f);
    player.picture("trunks");
    player.tap("skin3/btn_money");
    player.waitFor<ShopLayer>();
    player.tap("close_0");
    player.waitUntilGone<ShopLayer>();
    // 2 stands for 1 + 1: neither of the skins that could not be paid is left on.
    EXPECT_EQ(skins().house_id + skins().stage_id, 2);
    EXPECT_EQ(diamonds(), 167);

    const float home = player.node("zhezhao")->y();
    // A tap beside the panel slides it 400 units down to show the tree, and a tap on a tab brings
    // it back to where it was.
    player.tapAt({30, 700});
    player.wait(0.4f);
    EXPECT_EQ(player.node("zhezhao")->y(), home - 400);
    player.tap("btn_shugan");
    player.wait(0.4f);
    EXPECT_EQ(player.node("zhezhao")->y(), home);
  });
}

TEST(DressUp, ASkinUnlocksWithItsLevel) {
  play({.passed = 12}, [](Player&) {
    std::vector<SkinItem>& skins = logic().skinInfo.items;
    // The iterator points into the live list, not a copy, so the same element shows the new lock
    // state after level 13 is passed.
    const auto ofLevel13 = std::ranges::find_if(skins, [](const SkinItem& skin) {
      return skin.condition == CfgSkinInfo::byLevel && skin.value == 13;
    });
    ASSERT_NE(ofLevel13, skins.end());
    EXPECT_TRUE(ofLevel13->isLock());
    logic().pass_stage(13, 3, 9000, 0, 0, 0, 0, 0, -1, -1);
    EXPECT_FALSE(ofLevel13->isLock());
  });
}

TEST(DressUp, ItsIntroductionLeadsThereAndAnItemUnlocksASkin) {
  play({.passed = 14}, [](Player& player) {
    main_screen::enter(player);
    own(3204, 1);
    // Item 3204 unlocks house 4. No skin belongs to 3299, which must only be logged and not stop
    // the other from unlocking.
    own(3299, 1);
    player.open(ZbLayer::create(0));
    player.picture("introduction");
    player.tap("btn_go");
    player.waitFor<SkinsLayer>();
    EXPECT_TRUE(logic().getPageOpenState(ZbLayer::kPage));
    EXPECT_FALSE(logic().skinInfo.getSkinItem(Skins::kHouse, 4)->isLock());
    EXPECT_TRUE(player.hasLogged("not found skin 3299"));
    player.wait(0.6f);
    leave(player);

    // Given a level, the introduction goes on to that level's start dialog when it is closed.
    player.open(ZbLayer::create(13));
    player.tap("btn_guanbi");
    EXPECT_EQ(player.waitFor<GameReadyLayer>()->levelNumber(), 13);
  });
}

}  // namespace
