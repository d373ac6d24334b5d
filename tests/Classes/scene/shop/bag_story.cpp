/*
 * Opens the bag and the gift code screen and checks what items and codes do to the player's goods.
 * In the bag a tap on a slot opens a bubble that explains the item and, for some, offers to use
 * it; the number owned, the slot and the bubble must change together. A gift code goes from the
 * text box to the server and comes back as a reward, while certain inputs are handled in the app
 * and must never be sent. The tests therefore compare the goods owned with the requests that
 * arrived.
 */
#include "Classes/scene/common/app_info_layer.h"
#include "Classes/scene/shop/bag_item_detail.h"
#include "Classes/scene/shop/bag_scene.h"
#include "Classes/scene/shop/dhm_scene.h"
#include "engine/files/file_source.h"
#include "engine/widgets/text_field.h"
#include "host/server/sdk/sdk_server.h"
#include "logic/uploads.h"
#include "source/pelora/core/engine_files.h"
#include "source/pelora/redeem/dhm.h"
#include "tests/Classes/scene/shop/shopping.h"

namespace {

using namespace shopping;

// Finds a slot through its picture, whose parent carries the item's number as its tag. Null means
// that the bag shows no such item, which some checks expect; the others must own it first.
engine::Node* slotOf(Player& player, int item) {
  for (engine::Node* picture : player.all("img_wp"))
    if (picture->parent()->tag() == item) return picture->parent();
  return nullptr;
}

void redeem(Player& player, const std::string& code) {
  // Empties the box first, so that a code typed after another stands alone.
  static_cast<engine::TextField*>(player.node("txt_dhm_box"))->setText("");
  player.tap("txt_dhm_box");
  player.type(code);
  player.tap("btn_dh");
}

TEST(Bag, ExplainsAndUsesItems) {
  play({.passed = 12, .fruit = 0}, [](Player& player) {
    main_screen::enter(player);
    for (int item = Item::smallEnergyDrink; item <= Item::unlimitedEnergyCard; ++item) own(item, 2);
    own(Item::noviceGiftMark, 1);
    main_screen::tapInSideMenu(player, ButtonId::bag);
    player.waitFor<BagScene>();
    // The mark is owned but is no item to use, so it gets no slot.
    EXPECT_FALSE(slotOf(player, Item::noviceGiftMark));

    player.tap(slotOf(player, Item::crossBomb));
    BagItemDetail* bubble = player.waitFor<BagItemDetail>();
    player.wait(0.3f);
    player.picture("bag");
    EXPECT_FALSE(player.sees("btn_use"));
    // The bubble opens below a slot where there is room and above one further down, as the next
    // picture shows.
    EXPECT_LT(Player::middleOf(bubble->findByName("bg")).y,
              Player::middleOf(slotOf(player, Item::crossBomb)).y);

    player.tapAt(Player::middleOf(slotOf(player, Item::fruitCrate)));  // closes one bubble and opens the next
    player.wait(0.3f);
    player.picture("bag_bubble_upward");
    EXPECT_GT(Player::middleOf(player.node("btn_use")).y,
              Player::middleOf(slotOf(player, Item::fruitCrate)).y);
    player.tap("btn_use");
    // Two crates were owned and one is used. The second brings the fruit from 0 to 6000 in all,
    // 3000 a crate, and takes the slot and the bubble with it.
    EXPECT_EQ(Ui(slotOf(player, Item::fruitCrate)).text("txt")->text(), "/1");
    player.tap("btn_use");
    EXPECT_EQ(fruit(), 6000);
    EXPECT_FALSE(player.showing<BagItemDetail>());
    EXPECT_FALSE(slotOf(player, Item::fruitCrate));

    player.tap(slotOf(player, Item::energyDrink));
    player.tap("btn_use");
    player.waitForTip("enegy_full_all");
    // With full energy the drink is refused, so none may be used up.
    EXPECT_EQ(owned(Item::energyDrink), 2);
  });
}

TEST(Bag, AnItemForADayRunsOutBeforeThePlayersEyes) {
  play([](Player& player) {
    // Leaves the hammer as the only item, so that the bag is empty once it has run out.
    logic().gettools().list.clear();
    // Dates the hammer back by its whole life less five seconds, so it runs out five seconds from
    // now.
    logic().addtool(Item::timedHammer, 1, true, logic().currentTime() - Tools::kTimedToolLife + 5);
    player.open(BagScene::create(), 0);
    player.tap(slotOf(player, Item::timedHammer));
    player.waitToRead("00:00:02");
    player.picture("bag_timed");
    player.waitUntilGone<BagItemDetail>();
    EXPECT_TRUE(player.sees("no_items"));
    player.picture("bag_empty");
  });
}

TEST(GiftCode, IsRedeemedOnce) {
  play({.passed = 12}, [](Player& player) {
    main_screen::enter(player);
    main_screen::tapInSideMenu(player, ButtonId::giftCode);
    player.waitFor<DhmScene>();
    player.picture("gift_code");
    // The player may own hammers already, so the gain is checked and not the total.
    const int hammers = owned(Item::hammer);
    redeem(player, "BOOSTERS");
    collectReward(player);
    EXPECT_EQ(owned(Item::hammer), hammers + 2);
    EXPECT_TRUE(logic().dhmRewards.empty());

    // The same code is still in the box. It is sent a second time, hence two requests, but must
    // bring no reward.
    player.tap("btn_dh");
    player.wait(1);
    EXPECT_EQ(player.sdkServer().arrived("/dhvm").size(), 2u);
    EXPECT_EQ(owned(Item::hammer), hammers + 2);
    EXPECT_FALSE(player.showing<CommonRewardLayer>());
  });
}

// Not every edition, phone and store has an account to follow.
TEST(GiftCode, ThePaperEndsBelowItsLastLine) {
  const std::pair<std::string, std::function<void()>> places[] = {
      {"gift_code_to_follow", [] {}},
      {"gift_code_without_social_app", [] { phone::setLoginTypes({3}); }},
      {"gift_code_in_own_store",
       [] { phone::answer("Utils.get_package_name", "com.quimbel.game.nearme.gamecenter"); }},
  };
  for (const auto& [name, goThere] : places) {
    SCOPED_TRACE(name);
    play({.phone = goThere}, [&name](Player& player) {
      player.open(DhmScene::create());
      const engine::Node* paper = player.node("where");
      // Start values from which the first visible line sets both edges; hidden lines are passed
      // over, as they differ from place to place.
      float top = 0, bottom = paper->size().height;
      for (const auto& line : paper->children()) {
        if (!line->isVisible()) continue;
        top = std::max(top, line->box().y + line->box().height);
        bottom = std::min(bottom, line->box().y);
      }
      // The space under the last line must match that above the first to within 8. With 20 above,
      // 12 to 28 below will do.
      EXPECT_NEAR(bottom, paper->size().height - top, 8);
      player.picture(name);
    });
  }
}

TEST(GiftCode, ThatUnlocksLevelsGivesTheServerNothingToRefuse) {
  play([](Player& player) {
    constexpr int kFourLevels = 1'000'004;
    logic().dhmParse({.price = kFourLevels});
    logic().nt_submitdata(true, false);
    player.frame(20);
    EXPECT_TRUE(logic().passList.findPassrec(3));
    // Levels passed by a gift were not played, so none may be left waiting for the server to
    // confirm it.
    EXPECT_FALSE(hasUnconfirmedResults(logic()));
  });
}

TEST(GiftCode, InputsForDevelopersReachNoServer) {
  play([](Player& player) {
    player.open(DhmScene::create());
    // An empty box is tried first; it must not reach the server either.
    player.tap("btn_dh");
    for (const char* text : {"QZ,", "QZ,ping", "47385964"}) redeem(player, text);
    EXPECT_TRUE(player.showing<AppInfoLayer>());
    EXPECT_THAT(phone::calls("testApp"), testing::ElementsAre(testing::HasSubstr("\"ping\"")));
    EXPECT_TRUE(player.sdkServer().arrived("/dhvm").empty());

    // Without the switch in debug.cfg, the command that passes levels is a code like any other.
    player.showing<AppInfoLayer>()->removeFromParent();
    redeem(player, "LV1L9V3");
    player.wait(0.5f);
    EXPECT_EQ(player.sdkServer().arrived("/dhvm").size(), 1u);
    EXPECT_FALSE(logic().passList.findPassrec(2));

    player.showing<DhmScene>()->removeFromParent();
    const std::string folder = engine::files().writableFolder();
    engine::writeFile(folder + "debug.cfg", "<plist><dict><key>debugupdate</key><true/></dict></plist>");
    std::vector<std::string> folders = pelora::engineFiles()->searchPaths();
    folders.push_back(folder);
    pelora::engineFiles()->setSearchPaths(folders);
    // The screen is opened anew after the file is written and its folder is among the search
    // paths, so that the switch is found.
    player.open(DhmScene::create());
    redeem(player, "LV1L9V7");
    // Asserted, because the next line uses the record without a check.
    ASSERT_TRUE(logic().passList.findPassrec(8));
    EXPECT_EQ(logic().passList.findPassrec(8)->getStar(), 3);
    EXPECT_FALSE(logic().passList.findPassrec(9));
    // Still the one request from before: with the switch on, the command stays in the app.
    EXPECT_EQ(player.sdkServer().arrived("/dhvm").size(), 1u);
  });
}

}  // namespace
