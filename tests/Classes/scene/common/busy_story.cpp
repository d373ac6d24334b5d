/*
 * Checks what shows while the game is busy: the loading page that blocks touches, the spinner that
 * doesn't, and two small helpers, the info layer and the edit box. The page and the spinner appear
 * after a delay, so the tests step through time and probe on both sides of it. tapGetsThrough
 * tells whether the screen is blocked, and isAnimated whether the page has its moving picture yet.
 */
#include "Classes/scene/common/activity_indicator.h"
#include "Classes/scene/common/app_info_layer.h"
#include "Classes/scene/common/edit_box.h"
#include "Classes/scene/common/loading_layer.h"
#include "engine/skeleton/skeleton.h"
#include "framework/scene_manager.h"
#include "framework/views/toast.h"
#include "logic/logic.h"
#include "tests/story/prepared_save.h"
#include "tests/story/story.h"

namespace {

// Puts a button into the running scene, taps its middle and reports whether the click arrived. The
// button is removed before the return, because its handler refers to a local variable.
bool tapGetsThrough(Player& player) {
  bool clicked = false;
  engine::Panel* button = engine::Panel::create({100, 100});
  button->setPosition(100, 100);
  button->setTouchEnabled(true);
  button->setClickHandler([&](engine::Widget*) { clicked = true; });
  player.scene()->addChild(button);
  player.tapAt(Player::middleOf(button));
  button->removeFromParent();
  return clicked;
}

bool isAnimated(Player& player) {
  // The cast is unchecked, so the skeleton has to be the last child of the page, and the page must
  // have been built.
  auto* skeleton = static_cast<engine::Skeleton*>(LoadingLayer::getInstance()->children().back().get());
  const engine::Vec2 before = skeleton->bonePosition("fruit0");
  player.frame(2);
  return skeleton->bonePosition("fruit0") != before;
}

TEST(BusyPage, ItComesLateBlocksAndCanBeClosedEachTimeAnew) {
  play([](Player& player) {
    LoadingLayer::cancelIndicator();  // its first use is behind it
    int closings = 0;
    LoadingLayer::startIndicator([&] { ++closings; });
    // In each round the page is absent at first, blocks after half a second and offers its close
    // button after about three. The second round starts at the end of the first.
    for (int round = 1; round <= 2; ++round) {
      EXPECT_TRUE(tapGetsThrough(player));
      EXPECT_FALSE(player.showing<LoadingLayer>());
      player.wait(0.5f);
      EXPECT_FALSE(tapGetsThrough(player));
      EXPECT_TRUE(isAnimated(player));
      EXPECT_FALSE(player.sees("btn_close_busy"));
      LoadingLayer::startIndicator();  // it shows already
      player.wait(2.5f);
      if (round == 1) player.picture("busy_page");
      player.tap("btn_close_busy");
      EXPECT_EQ(closings, round);
      EXPECT_FALSE(player.showing<LoadingLayer>());
      // No handler is passed here, yet the one from the first start must also count the second
      // closing.
      LoadingLayer::startIndicator();
    }
    LoadingLayer::cancelIndicator();
    // The page was cancelled before its delay was over, so it must not turn up later.
    player.wait(1);
    EXPECT_FALSE(player.showing<LoadingLayer>());
    EXPECT_EQ(closings, 2);
  });
}

TEST(BusyPage, AsAPageItShowsAtOnceAndMovesToTheRunningScene) {
  play({.edition = Edition::english}, [](Player& player) {
    Logic::getInstance()->pageLoading(true);
    SceneManager::getInstance()->pushScene(createMeadow(), kSceneVisit);
    player.frame();
    // The page stayed with the scene below, so the new one takes taps until pageLoading is called
    // again and moves the page over.
    EXPECT_TRUE(tapGetsThrough(player));
    Logic::getInstance()->pageLoading(true);
    EXPECT_FALSE(tapGetsThrough(player));
    // The page blocks at once, but its animation joins within the next half second.
    EXPECT_FALSE(isAnimated(player));
    player.wait(0.5f);
    EXPECT_TRUE(isAnimated(player));
    Logic::getInstance()->pageLoading(false);
    EXPECT_TRUE(tapGetsThrough(player));
  });
}

TEST(BusyPage, OnlyAWaitOfTheLogicBlocksWhileThePageIsHidden) {
  play({.edition = Edition::english}, [](Player& player) {
    Logic& logic = *Logic::getInstance();
    logic.setActivitySumbit(0);
    logic.activityProcess(
        logic.activityWaitPage(nullptr), [] {}, SubmitState::juiceEvent);
    EXPECT_FALSE(player.showing<LoadingLayer>());
    // No page is visible, yet the wait for the logic's submission has to keep taps away. The plain
    // indicator started further down must not do so.
    EXPECT_FALSE(tapGetsThrough(player));
    LoadingLayer::cancelIndicator();
    LoadingLayer::startIndicator();
    EXPECT_TRUE(tapGetsThrough(player));
  });
}

TEST(Spinner, ItShowsAfterHalfASecondAndFollowsTheScene) {
  play([](Player& player) {
    ActivityIndicator::startIndicator();
    player.wait(0.4f);
    EXPECT_FALSE(player.showing<ActivityIndicator>());
    player.wait(0.2f);
    // Six tenths of a second have passed, so the spinner shows, but unlike the page it lets taps
    // through.
    EXPECT_TRUE(tapGetsThrough(player));
    player.picture("spinner");
    SceneManager::getInstance()->replaceScene(createMeadow(), kSceneVisit);
    player.frame(4);
    ASSERT_TRUE(player.showing<ActivityIndicator>());
    const engine::Node* spinner = ActivityIndicator::getInstance()->children()[0].get();
    const float before = spinner->rotation();
    player.wait(0.25f);
    // A quarter turn backwards in a quarter of a second, so one full turn takes a second.
    EXPECT_NEAR(spinner->rotation() - before, -90, 1);

    ActivityIndicator::startIndicator();
    // Cancelled within the half second, so the pending spinner must not appear.
    ActivityIndicator::cancelIndicator();
    player.wait(1);
    EXPECT_FALSE(player.showing<ActivityIndicator>());
  });
}

TEST(AppInfo, ItListsTheIdentifiersOnceAndCloses) {
  play([](Player& player) {
    AppInfoLayer::create("")->show();
    AppInfoLayer::create("never shown")->show();
    // The second layer is dropped while the first is open.
    ASSERT_THAT(player.all("app_info"), testing::SizeIs(1));
    const auto shown = [&] { return static_cast<engine::Label*>(player.node("app_info"))->text(); };
    // The pattern must match the whole text, and its last part excludes line breaks, so an extra
    // line would fail here.
    EXPECT_THAT(shown(), testing::MatchesRegex("package: .+\nprjid: .*\nappver: [^\n]+"));
    player.tapAt(windowCentre() + engine::Vec2{0, -150});
    EXPECT_FALSE(player.showing<AppInfoLayer>());

    AppInfoLayer::create("720")->show();
    EXPECT_THAT(shown(), testing::EndsWith("\nextra: 720"));
    player.picture("app_info");
  });
}

TEST(EditBox, ItTakesTheFieldsPlaceAndKeepsItsLimit) {
  play([](Player& player) {
    engine::TextField* field = engine::TextField::create("Your name", "", 30);
    field->setSize({240, 40});
    field->setPosition(320, 200);
    player.scene()->addChild(field, 0, "input");
    EditBox* box = EditBox::replace(field, {.extra = {30, 20}, .limit = 5});
    EXPECT_FALSE(player.sees("input"));
    // The field is 240 x 40 around (320, 200). With 30 and 20 added the box is 270 x 60, and its
    // corner is at 320 - 135 and 200 - 30.
    EXPECT_EQ(box->box(), (engine::Rect{185, 170, 270, 60}));
    EXPECT_EQ(box->placeholder(), "Your name");
    player.tap("input_box");
    player.type("小明 and more");
    // The limit counts characters and not bytes: two Chinese ones, a space and two letters make
    // five, though they take nine bytes in UTF-8.
    EXPECT_EQ(box->text(), "小明 an");

    Toast::showText(EvtLayer::getzhstr("loading_to_visit"));
    player.wait(0.4f);
    player.picture("edit_box_and_toast");
  });
}

}  // namespace
