/*
 * Checks when timers run and what their callbacks may do. Timers are set through nodes, which also
 * have a per-frame update with a priority, or directly at the stage's scheduler with any address
 * as target. Frames last a sixtieth of a second unless a test says otherwise, and most expected
 * numbers are frame numbers. Several tests cancel, replace or destroy a timer from inside its own
 * callback.
 */
#include "engine/stage/timers.h"

#include "tests/engine/stage/stage_fixture.h"

namespace engine {
namespace {

class TimersTest : public StageTest {
 protected:
  Held<Node> node = addNode();
};

TEST_F(TimersTest, PlansRunAsOftenAsTheySay) {
  struct Case {
    TimerPlan plan;
    int runs, lastFrame;
  };
  // The last frame is the total time in sixtieths, rounded up: 14 runs of 0.02 s take 0.28 s or
  // 16.8 frames, so 17. An interval shorter than a frame runs more than once in some frames. With
  // {0.1f, 3, 0.5f} the runs fall in frames 30, 36 and 42.
  for (const Case& c : {
           Case{TimerPlan::times(100, 0.01f), 100, 60},
           Case{TimerPlan::times(14, 0.02f), 14, 17},
           Case{TimerPlan::times(16, 0.02f), 16, 20},
           Case{TimerPlan::times(272, 0.03f), 272, 490},
           Case{TimerPlan::times(30, kFrame), 30, 30},
           Case{TimerPlan::times(5, 0), 5, 5},
           Case{TimerPlan::once(0), 1, 1},
           Case{TimerPlan::once(1), 1, 60},
           Case{{0, 1, 0.5f}, 1, 30},     // a delay, then nothing more
           Case{{0.1f, 3, 0.5f}, 3, 42},  // a delay, then an interval
           Case{{0, 3, 0.5f}, 3, 32},
       }) {
    SCOPED_TRACE(c.plan.interval);
    frame = 0;
    int runs = 0, lastFrame = 0;
    node->schedule("key", c.plan, [&](float) {
      ++runs;
      lastFrame = frame;
    });
    // Longer than the longest case, which ends in frame 490, so a run too many would be counted.
    frames(600);
    EXPECT_EQ(runs, c.runs);
    EXPECT_EQ(lastFrame, c.lastFrame);
    EXPECT_FALSE(node->isScheduled("key"));
  }
}

TEST_F(TimersTest, ASlowFrameMakesUpNoRuns) {
  float told = 0;
  node->schedule("second", TimerPlan::every(1), [&](float seconds) {
    note(std::to_string(frame));
    told += seconds;
  });
  int atFrameRate = 0;
  node->schedule("frame", TimerPlan::every(kFrame), [&](float) { ++atFrameRate; });
  frames(30);
  // The clock goes from 0.5 to 3.2 s, past three full seconds, but the timer runs once. It keeps
  // its beat: the next run is due at 4 s, 0.8 s or 48 frames later, in frame 79.
  frames(1, 2.7f);
  EXPECT_EQ(notes, "31");
  EXPECT_EQ(atFrameRate, 31);
  frames(48);
  EXPECT_EQ(notes, "31, 79");
  EXPECT_NEAR(told, 4, 0.001);  // no second is lost to those who add up
}

TEST_F(TimersTest, SettingALivingKeyStartsAnew) {
  const auto told = [&](const char* what) { return [this, what] { note(what + std::to_string(frame)); }; };
  node->scheduleOnce("key", 0.1f, told("old "));
  frames(3);
  // Starts the 6 frames again from frame 3, so the run comes in frame 9 and the old callback never
  // runs.
  node->scheduleOnce("key", 0.1f, told("new "));
  addNode()->scheduleOnce("key", 0.1f, told("other "));  // the same key, another node
  frames(20);
  EXPECT_EQ(notes, "new 9, other 9");
}

TEST_F(TimersTest, CallbacksCancelAndSetAnything) {
  Held<Node> other = addNode();
  // A frame is worth some sixteen of these intervals, yet one run is noted. The lambda goes on
  // using its captures after cancelling itself, so the callable must outlive its own call.
  node->schedule("self", TimerPlan::every(0.001f), [&](float) {
    note("self");
    node->unschedule("self");  // what it is owed in this frame is dropped
    other->unscheduleAll();
    node->unschedule("unknown");
    node->scheduleOnce("self", 0, [&] { note("again " + std::to_string(frame)); });
  });
  other->schedule("victim", TimerPlan::every(0), [&](float) { note("victim"); });
  other->scheduleUpdate();
  frames(5);
  EXPECT_EQ(notes, "self, again 2");
}

TEST_F(TimersTest, InItsLastRunTheKeyIsFree) {
  std::function<void()> again = [&] {
    note(std::to_string(frame));
    // The key already counts as free during the last run. Otherwise the chain would stop after
    // frame 3.
    if (!node->isScheduled("key")) node->scheduleOnce("key", 0.05f, again);
  };
  node->scheduleOnce("key", 0.05f, again);
  frames(9);
  EXPECT_EQ(notes, "3, 6, 9");
}

TEST_F(TimersTest, UpdatesRunByPriorityAndKeyedOnesAmongThem) {
  struct Updated : Node {
    void update(float) override { test->note(name()); }
    TimersTest* test = nullptr;
  };
  // Lower priorities run first and equal ones in the order they were set. The keyed timer counts
  // as priority 0 even though its node updates at 5; it was set between a0 and d0 and runs there.
  for (const auto& [name, priority] : {std::pair{"a0", 0}, {"b5", 5}, {"c-1", -1}, {"d0", 0}}) {
    auto* updated = createWith<Updated>();
    updated->test = this;
    scene->addChild(updated, 0, name);
    updated->scheduleUpdate(priority);
    updated->scheduleUpdate(priority);  // on twice is once
    if (priority == 5) updated->schedule("every frame", TimerPlan::every(0), [&](float) { note("timer"); });
  }
  frames(1);
  EXPECT_EQ(notes, "c-1, a0, timer, d0, b5");
  notes.clear();
  scene->childByName("a0")->unscheduleUpdate();
  scene->childByName("b5")->unscheduleUpdate();  // leaves the keyed timer alone
  // The delay of 0.05 s is three frames, so d0 shows up only in the last of them.
  scene->childByName("d0")->scheduleUpdate(0, 0.05f);
  frames(3);
  EXPECT_EQ(notes, "c-1, timer, c-1, timer, c-1, timer, d0");
}

// A piece looks at the board only when what the board does with it in this frame is done.
TEST_F(TimersTest, TheBoardActsBeforeThoseWhoLookEveryFrame) {
  struct Board : Node {
    void update(float) override {
      if (piece->runningActions() == 0) piece->run(wait(0.1f));
    }
    Held<Node> piece;
  };
  auto* board = createWith<Board>();
  scene->addChild(board);
  board->piece = node;
  // Actions run before updates, so a wait may have just ended when the board looks. At -1 it
  // starts the next one before the look at priority 0 in the same frame.
  board->scheduleUpdate(-1);
  int free = 0;
  node->schedule("look", TimerPlan::every(0), [&](float) { free += node->runningActions() == 0; });
  frames(60);
  EXPECT_EQ(free, 0);
}

TEST_F(TimersTest, ATimerOfTheSchedulerRunsOffStage) {
  const Held<Node> loose = Node::create();
  // Set at the scheduler itself, the timer does not care that the node is off stage. The node's
  // action does, and waits for resume().
  stage.timers.set(loose.get(), "clock", TimerPlan::every(0.5f), [&](float) { note("tick"); });
  loose->run(call([&] { note("action"); }));
  frames(60);
  EXPECT_EQ(notes, "tick, tick");
  loose->resume();
  frames(1);
  EXPECT_EQ(notes, "tick, tick, action");
}

TEST_F(TimersTest, ATargetThatIsNoNodeCancelsInItsDestructor) {
  struct Owner {
    ~Owner() { Stage::get().timers.cancelAll(this); }
    std::string text = "owner";
  };
  auto owner = std::make_unique<Owner>();
  stage.timers.set(owner.get(), "a", TimerPlan::every(0.001f), [&](float) {
    note("last");
    // The destructor cancels both timers while the first is running. A later run of "b" would read
    // through an empty pointer.
    owner.reset();
  });
  stage.timers.set(owner.get(), "b", TimerPlan::every(0), [&](float) { note(owner->text); });
  frames(3);
  EXPECT_EQ(notes, "last");
}

// What a cancelled callable held may do anything when it is released.
TEST_F(TimersTest, ReleasedCapturesMayCancelOthers) {
  struct Chain {
    explicit Chain(Node* next) : next(next) {}
    ~Chain() { next->unscheduleAll(); }
    Held<Node> next;
  };
  std::vector<Held<Node>> nodes{addNode(), addNode(), addNode()};
  for (size_t i = 0; i < nodes.size(); ++i) {
    // Both timers of a node share one chain, and the modulo closes the ring. Cancelling node 0
    // releases its chain, which cancels node 1, then node 2, and then node 0 again while its own
    // cancelling is still under way.
    auto chain = std::make_shared<Chain>(nodes[(i + 1) % nodes.size()].get());
    nodes[i]->schedule("a", TimerPlan::every(0), [chain](float) {});
    nodes[i]->schedule("b", TimerPlan::every(1), [chain](float) {});
  }
  frames(2);
  nodes[0]->unscheduleAll();
  for (const Held<Node>& each : nodes) EXPECT_FALSE(each->isScheduled("a") || each->isScheduled("b"));
}

}  // namespace
}  // namespace engine
