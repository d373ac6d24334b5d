#include "Classes/scene/common/tip_box.h"
#include "logic/logic.h"
#include "logic/screen_hooks.h"
#include "tests/story/story.h"

namespace {

TEST(Tips, EachFormHasItsTextTimeAndPlace) {
  play([](Player& player) {
    const std::string key = "activity_enter", text = EvtLayer::getzhstr(key);
    engine::Node* layer = engine::Layer::create();
    player.scene()->addChild(layer);
    const struct {
      std::function<void()> raise;
      std::string shown;
      float seconds;
      engine::Node* parent;
      int z;
    } cases[] = {
        {[&] { EvtLayer::showtip(key); }, text, 3.6f, player.scene(), 1002},
        {[&] { EvtLayer::showtip("activity_%s", "enter"); }, text, 3.6f, player.scene(), 1002},
        {[&] { EvtLayer::showtipShortTime("%d of %s", 3, std::string("five")); }, "3 of five", 2.1f,
         player.scene(), 1002},
        {[&] { screenHooks().showtip("50%% off %s%n"); }, "50%% off %s%n", 3.6f, player.scene(), 1002},
        {[&] { EvtLayer::showtipBox(key, 2); }, text, 3.6f, player.scene(), 1002},
        {[&] { EvtLayer::showtip2(key); }, key, 3.6f, player.scene(), 0},
        {[&] { EvtLayer::showtip3(key, layer); }, key, 2.1f, layer, 1000},
    };
    for (const auto& form : cases) {
      SCOPED_TRACE(form.shown);
      form.raise();
      player.wait(form.seconds - 0.1f);
      const TipBox* box = player.showing<TipBox>();
      ASSERT_TRUE(box);
      EXPECT_EQ(player.text("txt_2"), form.shown);
      EXPECT_EQ(box->parent(), form.parent);
      EXPECT_EQ(box->z(), form.z);
      EXPECT_EQ(BaseDialog::dialogCounts, 0);
      player.waitUntilGone<TipBox>(0.2f);
    }
  });
}

TEST(Tips, ASecondOneInTheSamePlaceIsDroppedAndNoneTakesATap) {
  play([](Player& player) {
    auto* below = engine::Panel::create({200, 100});
    below->setPosition(windowCentre());
    player.scene()->addChild(below, 1, "below");
    int taps = 0;
    Ui(player.scene()).onClick("below", [&] { ++taps; });

    EvtLayer::showtip("activity_enter");
    EvtLayer::showtip("second");
    EvtLayer::showtip2("third");
    player.wait(0.3f);
    player.picture("tip");
    player.tap("below");
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(player.all("tipbox").size(), 1u);
    EXPECT_EQ(player.text("txt_2"), EvtLayer::getzhstr("activity_enter"));

    EvtLayer::showtip3("own", below);
    EvtLayer::showtip3("own again", below);
    EvtLayer::showtip3("nowhere", nullptr);
    EXPECT_EQ(player.all("tipbox").size(), 2u);
  });
}

TEST(TaskBanners, SlideDownOneAtATime) {
  play([](Player& player) {
    const std::string task = player.isEnglish() ? "Collect 100% ripe cherries" : "收集100%成熟的樱桃";
    Logic::getInstance()->taskTimeConfig.info.setTitle(task);

    EvtLayer::showDailyTaskTip(task, 3);
    EvtLayer::showLimitTaskTip(1);
    player.wait(0.5f);
    EXPECT_EQ(player.text("txt2"), EvtLayer::getzhstr("task_tip3"));
    EXPECT_EQ(player.text("txt2_0"), task);
    EXPECT_FLOAT_EQ(player.node("txt2")->parent()->worldBox().top(), windowSize().height);
    player.picture("task_done");
    player.wait(3);
    EXPECT_TRUE(player.sees("tasktip"));
    player.wait(0.2f);
    EXPECT_FALSE(player.sees("tasktip"));

    EvtLayer::showLimitTaskTip(2);
    player.wait(0.5f);
    EXPECT_EQ(player.text("txt2"), engine::fillText(EvtLayer::getzhstr("task_tip4"), {task, 2}));
    EXPECT_FALSE(player.sees("txt2_0"));
    player.picture("task_progress");
  });
}

}  // namespace
