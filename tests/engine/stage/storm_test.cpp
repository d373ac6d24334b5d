// Callbacks that do anything to anybody, by chance. Whatever they do, the family and the stage must
// agree after each frame, and the sanitizers must stay silent.
#include <random>

#include "engine/base/log.h"
#include "tests/engine/stage/stage_fixture.h"

namespace engine {
namespace {

// Holds twenty nodes and two scenes and lets strike() do random things to them. Most callbacks and
// captures made here call strike() again, so one strike can set off others in the middle of a
// removal, a scene change or a release.
class StormTest : public StageTest {
 public:
  StormTest() { setLogLevel(LogLevel::silent); }  // half of what they try is refused
  // Everything that may strike is released here, while the members that strike() uses still exist.
  // The base destructor would be too late for that. The budget is 0 by now, so these late strikes
  // return at once and never pick from the emptied nodes.
  ~StormTest() override {
    kept = nullptr;
    nodes.clear();
    second = nullptr;
    scene = nullptr;
    Stage::restart();
    setLogLevel(LogLevel::debug);
  }

  struct Stormy : Node {
    // Striking on both sides of the base call changes the tree before the node has entered and
    // again just after.
    void onEnter() override {
      storm->strike();
      Node::onEnter();
      storm->strike();
    }
    void onExit() override {
      storm->strike();
      Node::onExit();
      storm->strike();
    }
    void cleanUp() override {
      Node::cleanUp();
      storm->strike();
    }
    void update(float) override { storm->strike(); }
    StormTest* storm = nullptr;
  };

  // Strikes when it is released, as a captured object may.
  struct Fuse {
    explicit Fuse(StormTest* storm) : storm(storm) {}
    ~Fuse() { storm->strike(); }
    StormTest* storm;
  };

  struct Stopping : TimedAction {
    void update(float) override { storm->strike(); }
    void stop() override {
      storm->strike();
      TimedAction::stop();
    }
    StormTest* storm = nullptr;
  };

  int chance(int count) { return std::uniform_int_distribution<int>(0, count - 1)(random); }
  Held<Node>& anyNode() { return nodes[static_cast<size_t>(chance(static_cast<int>(nodes.size())))]; }
  Held<Node> freshNode() {
    auto node = Held<Stormy>::adopt(new Stormy);
    node->storm = this;
    return node;
  }

  void strike() {
    // Strikes nest, so this is what ends the recursion. One round shares 60 strikes between its
    // five direct calls and the frame that follows.
    if (budget <= 0) return;
    --budget;
    // Copies, not references: case 4 may replace the very slot a node came from, and a nested
    // strike may drop its other holders. Both can also be the same node.
    const Held<Node> node = anyNode(), other = anyNode();
    // A case that does not capture the fuse lets it go on return, which strikes again. A captured
    // one goes off when the last callable holding it is released.
    const auto fuse = std::make_shared<Fuse>(this);
    // 0, 0.02, 0.04 or 0.06 seconds, so some things are due at once and others a few frames later.
    const float seconds = static_cast<float>(chance(4)) / 50;
    switch (chance(20)) {
      case 0:
        return node->addChild(other.get(), chance(3) - 1);
      case 1:
        return scene->addChild(node.get());
      case 2:
        return node->removeFromParent(chance(2) == 0);
      case 3:
        return node->removeAllChildren(chance(2) == 0);
      case 4:
        // Gives up only the hold of this slot. The old node may live on in the tree, where the
        // checks reach it through its scene.
        return void(anyNode() = freshNode());
      case 5:
        return node->stopAllActions();
      case 6:
        return node->stopActionByTag(chance(3));
      case 7:
        return node->unscheduleAll();
      case 8:
        return chance(2) ? node->pause() : node->resume();
      case 9:
        return node->scheduleUpdate(chance(3) - 1);
      case 10:
        return node->unschedule("a");
      case 11:
        return node->schedule("a", TimerPlan::every(seconds), [fuse](float) { fuse->storm->strike(); });
      case 12:
        return node->scheduleOnce("b", seconds, [fuse] { fuse->storm->strike(); });
      case 13:
        return node->setExitCallback([fuse] { fuse->storm->strike(); });
      case 14:
        return node->setZ(chance(5) - 2);
      case 15:
        return stage.scenes.push(scene.get() == stage.scenes.top() ? second.get() : scene.get());
      case 16:
        return stage.scenes.pop();
      case 17: {
        Action* strikes = call([fuse] { fuse->storm->strike(); });
        node->run(repeatForEver(sequence({wait(seconds), strikes, moveBy(seconds, {1, 1})})), chance(3));
        return;
      }
      case 18: {
        auto stopping = Held<Stopping>::adopt(new Stopping);
        stopping->storm = this;
        stopping->setDuration(seconds);
        // The default case may run this same action again, on another node or while it is still
        // running.
        kept = stopping;
        // The node removes itself while the other half of the pair is still running. The last call
        // does nothing but hold a fuse.
        node->run(together({stopping.get(), sequence({wait(seconds), removeSelf(), call([fuse] {})})}),
                  chance(3));
        return;
      }
      default:
        return void(kept ? node->run(kept.get()) : nullptr);
    }
  }

  // A failed ASSERT leaves only the current level of the recursion, which is why the test asks
  // HasFatalFailure() after its checks.
  void expectOrder(const Node& node) {
    for (const Held<Node>& child : node.children()) {
      ASSERT_EQ(child->parent(), &node);
      ASSERT_EQ(child->isOnStage(), node.isOnStage());
      expectOrder(*child);
    }
  }

  std::mt19937 random;
  std::vector<Held<Node>> nodes;
  Held<Scene> second = Scene::create();
  Held<Action> kept;
  int budget = 0;
};

TEST_F(StormTest, TheStageStaysInOrder) {
  for (unsigned seed = 0; seed < 40; ++seed) {
    SCOPED_TRACE(seed);
    // The trace names the seed, and the same seed gives the same series of random numbers again.
    random.seed(seed);
    scene->removeAllChildren();
    second->removeAllChildren();
    // The budget is 0 between rounds, so clearing sets off no strike that would pick from an empty
    // list.
    nodes.clear();
    for (int i = 0; i < 20; ++i) nodes.push_back(freshNode());
    for (int i = 0; i < 50; ++i) {
      budget = 60;
      for (int strikes = 0; strikes < 5; ++strikes) strike();
      frames(1);
      budget = 0;
      ASSERT_EQ(stage.scenes.onStage()->isOnStage(), true);
      expectOrder(*scene);
      expectOrder(*second);
      for (const Held<Node>& node : nodes) {
        ASSERT_TRUE(node->parent() || !node->isOnStage());
        expectOrder(*node);
      }
      if (HasFatalFailure()) return;
    }
  }
  budget = 0;
}

}  // namespace
}  // namespace engine
