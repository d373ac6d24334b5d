/*
 * Runs a stage frame by frame and checks what happens when. The tests cover the steps within one
 * frame, posted functions, the pause in the background, the mapping from screen to design points,
 * and calls that come after the end. Callbacks write into one string of notes, so an expected
 * string fixes both which of them ran and in what order.
 */
#include "engine/stage/stage.h"

#include "engine/base/post.h"
#include "tests/engine/stage/stage_fixture.h"

namespace engine {
namespace {

TEST_F(StageTest, AFrameHasItsOrder) {
  static std::function<void(const char*)> tell;  // steps stay for the life of the process
  // The initialiser runs once per process, so a repeated test adds no second set of steps. The
  // steps outlast the fixture and reach it only through tell, which is emptied before the test
  // returns.
  static const bool once = [] {
    for (const auto& [step, name] : {std::pair{Stage::Step::input, "input"},
                                     {Stage::Step::animations, "animations"},
                                     {Stage::Step::layout, "layout"},
                                     {Stage::Step::draw, "drawing"}}) {
      Stage::addStep(step, [name = name](float) {
        if (tell) tell(name);
      });
    }
    return true;
  }();
  ASSERT_TRUE(once);
  Node* node = addNode();
  // Set up in the reverse of the order expected below, so that order cannot come from the order of
  // these calls.
  node->schedule("update", TimerPlan::every(0), [&](float) { note("update"); });
  node->schedule("timer", TimerPlan::times(5, 0), [&](float) { note("timer"); });
  node->run(repeatForEver(call([&] { note("action"); })));
  node->setExitCallback([&] { note("scene change"); });
  stage.scenes.push(Scene::create());
  post([&] { note("posted"); });
  tell = [this](const char* what) { note(what); };
  frames(1);
  tell = nullptr;
  EXPECT_EQ(notes, "posted, input, action, timer, update, animations, layout, drawing, scene change");
}

TEST_F(StageTest, WhatStartsInAPostedFunctionWaitsForTheNextFrame) {
  Node* node = addNode();
  post([&] {
    node->run(call([&] { note("action " + std::to_string(frame)); }));
    node->scheduleOnce("timer", 0, [&] { note("timer " + std::to_string(frame)); });
  });
  frames(3);
  EXPECT_EQ(notes, "action 2, timer 2");
}

TEST_F(StageTest, InTheBackgroundNothingRunsAndTheReturnCountsOneFrame) {
  Node* node = addNode();
  node->run(moveBy(0.1f, {60, 0}));
  frames(1);
  stage.pause();
  post([&] { note("posted"); });
  frames(5);
  EXPECT_EQ(notes, "");
  stage.resume();
  // An hour passes in this frame, yet the move advances by a sixtieth of a second: 10 points
  // before the pause and 10 after it.
  frames(1, 3600);
  EXPECT_EQ(notes, "posted");
  EXPECT_NEAR(node->x(), 20, 0.001);
}

TEST_F(StageTest, TheWindowFitsTheScreen) {
  EXPECT_EQ(stage.windowSize(), (Size{640, 1136}));
  stage.setFrameSize({720, 1280});
  EXPECT_EQ(stage.windowSize(), (Size{720, 1280}));  // no design size yet
  stage.setDesignSize({640, 1136}, Fit::exact);
  EXPECT_EQ(stage.windowSize(), (Size{640, 1136}));
  stage.setFrameSize({1080, 2160});
  stage.setDesignSize({640, 1136}, Fit::fixedWidth);
  // 1080 / 640 is 1.6875, and 2160 / 1.6875 gives 1280. Screen points count down from the top,
  // design points up from the bottom.
  EXPECT_EQ(stage.windowSize(), (Size{640, 1280}));
  EXPECT_EQ(stage.designPoint({540, 1080}), (Vec2{320, 640}));
  EXPECT_EQ(stage.designPoint({0, 2160}), (Vec2{0, 0}));
}

TEST_F(StageTest, AfterTheEndReleasingAndCancellingDoNoHarm) {
  Held<Node> node = addNode();
  node->run(repeatForEver(wait(1)));
  node->scheduleUpdate();
  int target = 0;
  stage.timers.set(&target, "key", TimerPlan::every(0), [&](float) { note("never"); });
  Stage::end();
  EXPECT_TRUE(Stage::ended());
  post([&] { note("never"); });
  // Destructors may cancel this late, so get() must still give a stage that takes the call.
  Stage::get().timers.cancelAll(&target);
  Stage::get().frame(kFrame);
  node = nullptr;
  EXPECT_EQ(notes, "");
}

}  // namespace
}  // namespace engine
