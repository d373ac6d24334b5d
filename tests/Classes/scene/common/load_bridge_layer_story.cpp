/*
 * Shows the loading page over a scene and checks that it covers and blocks what lies below until
 * it is closed, and that all its tips and backdrops turn up. The page is steered through statics:
 * create picks the pictures and leaves their numbers in mRandomTips and mRandomBg, and
 * closeLoadLayer needs no pointer to the page.
 */
#include "Classes/scene/common/load_bridge_layer.h"

#include <set>

#include "tests/story/story.h"

namespace {

TEST(LoadingPage, CoversTheWindowAndItsButtonsUntilItIsClosed) {
  play([](Player& player) {
    auto* below = engine::Panel::create({200, 100});
    below->setPosition(windowCentre());
    player.scene()->addChild(below, 0, "below");
    int taps = 0;
    Ui(player.scene()).onClick("below", [&] { ++taps; });

    player.scene()->addChild(LoadBridgeLayer::create(LoadBridgeLayer::kNewPictures), 1);
    player.frame();
    const engine::Rect backdrop = player.node("Image_1")->worldBox();
    // Both points lie a tenth of a unit inside opposite corners, so the backdrop must fill the
    // window whatever its height.
    EXPECT_TRUE(backdrop.contains({0.1f, 0.1f}) && backdrop.contains({639.9f, windowSize().height - 0.1f}));
    player.tapAt(windowCentre());
    EXPECT_EQ(taps, 0);

    const std::string tip = player.text("Label_4");
    // One equal tip could be chance, as there are twelve to draw from; five in a row hardly can.
    for (int i = 0; i < 5; ++i)
      EXPECT_EQ(Ui(LoadBridgeLayer::create(LoadBridgeLayer::kSamePictures)).text("Label_4")->text(), tip);
    LoadBridgeLayer::closeLoadLayer();
    // The second call finds the page closed already and must do nothing.
    LoadBridgeLayer::closeLoadLayer();
    player.tap("below");
    EXPECT_EQ(taps, 1);
  });
}

TEST(LoadingPage, EveryTipAndBackdropComesUp) {
  play([](Player& player) {
    std::set<int> tips, backdrops;
    for (int i = 0; i < 200 && tips.size() < 12; ++i) {
      LoadBridgeLayer* page = LoadBridgeLayer::create(LoadBridgeLayer::kNewPictures);
      const bool newTip = tips.insert(LoadBridgeLayer::mRandomTips).second;
      const bool newBackdrop = backdrops.insert(LoadBridgeLayer::mRandomBg).second;
      // A page with nothing new is never added to the scene, which saves a frame for each repeated
      // draw.
      if (!newTip && !newBackdrop) continue;
      player.scene()->addChild(page, 1);
      player.frame();
      if (newBackdrop) player.picture("loading_page_" + std::to_string(LoadBridgeLayer::mRandomBg));
      LoadBridgeLayer::closeLoadLayer();
    }
    EXPECT_THAT(tips, testing::ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12));
    EXPECT_THAT(backdrops, testing::ElementsAre(1, 2));
  });
}

}  // namespace
