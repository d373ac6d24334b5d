/*
 * Checks the stack of scenes: changes asked for during a frame are gathered, and the scene on top
 * when they are carried out is the one that enters. Until then top() already names the new scene,
 * while onStage() still gives the old one. The scenes here note each step of their lives and can
 * ask for further changes while entering or leaving. Covered scenes keep their timers and actions,
 * and replaced ones are taken down in phases.
 */
#include "engine/stage/scene.h"

#include "tests/engine/stage/stage_fixture.h"

namespace engine {
namespace {

class ScenesTest : public StageTest {
 protected:
  struct TellingScene : Scene {
    ~TellingScene() override { test->note(name() + " destroyed"); }
    void onEnter() override {
      test->note(name() + " enters");
      Scene::onEnter();
      // Called when entering is complete, while leaving below is called before the scene has begun
      // to leave.
      if (entered) entered();
    }
    void onExit() override {
      test->note(name() + " leaves");
      if (leaving) leaving();
      Scene::onExit();
    }
    void cleanUp() override {
      test->note(name() + " clean-up");
      Scene::cleanUp();
    }
    ScenesTest* test = nullptr;
    std::function<void()> entered, leaving;
  };
  TellingScene* telling(const std::string& name) {
    auto* made = createWith<TellingScene>();
    made->test = this;
    made->setName(name);
    return made;
  }
  // Scenes tell through a pointer to this test, so the stage has to drop them while the test is
  // still whole.
  ~ScenesTest() override { stage.scenes.clear(); }

  Scenes& scenes = stage.scenes;
};

TEST_F(ScenesTest, OnlyTheEndResultOfAFrameEnters) {
  struct Case {
    const char* name;
    std::function<void()> change;
    const char* told;
  };
  const Case cases[] = {
      {"push", [&] { scenes.push(telling("new")); }, "s1 leaves, new enters"},
      {"pop", [&] { scenes.pop(); }, "s1 leaves, s1 clean-up, s1 destroyed, root enters"},
      {"replace", [&] { scenes.replace(telling("new")); },
       "s1 leaves, s1 clean-up, s1 destroyed, new enters"},
      {"pop to root, replace",
       [&] {
         scenes.popToRoot();
         scenes.replace(telling("new"));
         EXPECT_EQ(scenes.top()->name(), "new");
         EXPECT_EQ(scenes.onStage()->name(), "s1");
       },
       "s1 leaves, s1 clean-up, root clean-up, s1 destroyed, root destroyed, new enters"},
      {"pop to root, push",
       [&] {
         scenes.popToRoot();
         scenes.push(telling("new"));
       },
       "s1 leaves, s1 clean-up, s1 destroyed, new enters"},
      {"push, pop",
       [&] {
         scenes.push(telling("new"));
         scenes.pop();
       },
       "new clean-up, new destroyed"},
      {"pop, push again",
       [&] {
         // The handle keeps the scene alive between the two calls. Since it ends up on top again,
         // it must not leave, be cleaned up or enter.
         const Held<Scene> s1 = scenes.top();
         scenes.pop();
         scenes.push(s1.get());
       },
       ""},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    scenes.clear();
    scenes.run(telling("root"));
    frames(1);
    scenes.push(telling("s1"));
    frames(1);
    notes.clear();
    // Each case starts with s1 on stage above root, and its change is made by a timer of s1, in
    // the middle of a frame. Root enters just where it is on top at the end.
    scenes.top()->scheduleOnce("change", 0, c.change);
    frames(1);
    EXPECT_EQ(notes, c.told);
    EXPECT_EQ(scenes.top(), scenes.onStage());
  }
}

TEST_F(ScenesTest, ChangesAskedForMeanwhile) {
  notes.clear();
  TellingScene* first = telling("first");
  // The request comes while the first scene is entering, so the second is on top at once but does
  // not enter before the next frame.
  first->entered = [&] { scenes.replace(telling("second")); };
  scenes.run(first);
  frames(1);
  EXPECT_EQ(notes, "first enters");
  TellingScene* second = static_cast<TellingScene*>(scenes.top());
  // Asked for while the second scene makes way for the third. The fourth takes the third's place
  // before that has entered.
  second->leaving = [&] { scenes.replace(telling("fourth")); };
  frames(1);
  notes.clear();
  scenes.replace(telling("third"));
  frames(1);
  EXPECT_EQ(scenes.onStage()->name(), "fourth");
  EXPECT_EQ(notes.find("third enters"), std::string::npos);
}

TEST_F(ScenesTest, TheLastSceneStaysAndNoSceneIsLegal) {
  // With one scene left, neither call takes it away. It takes clear() to empty the stack, and
  // frames still run then.
  scenes.pop();
  scenes.popToRoot();
  frames(1);
  EXPECT_EQ(scenes.onStage(), scene.get());
  scenes.clear();
  EXPECT_EQ(scenes.onStage(), nullptr);
  scenes.pop();
  frames(2);
  EXPECT_EQ(scenes.top(), nullptr);
}

TEST_F(ScenesTest, ACoveredSceneRestsButCanBeUsed) {
  Node* node = addNode();
  node->scheduleOnce("second", 1, [&] { note("fired " + std::to_string(frame)); });
  frames(30);
  scenes.push(Scene::create());
  frames(1);  // the last frame of the node, in which the scene is covered
  EXPECT_FALSE(node->isOnStage());
  scene->addChild(Node::create(), 0, "meanwhile");
  node->run(moveBy(0.1f, {60, 0}));
  frames(600);
  EXPECT_EQ(notes, "");
  scenes.pop();
  frames(1);
  EXPECT_TRUE(scene->childByName("meanwhile")->isOnStage());
  frames(29);
  EXPECT_EQ(node->x(), 60);
  // The timer needs 60 frames. It got 31 before the scene was covered, none in the 600 that
  // followed nor in frame 632, which brings the scene back, and the last 29 end with frame 661.
  EXPECT_EQ(notes, "fired 661");
}

TEST_F(ScenesTest, AllNodesLeaveBeforeAnyIsCleanedUpAndAllAreBeforeAnyIsDestroyed) {
  const auto tell = [this](const std::string& what) { note(what); };
  TellingNode* a = TellingNode::create(tell, "a");
  a->addChild(TellingNode::create(tell, "aa"));
  scene->addChild(a);
  scene->addChild(TellingNode::create(tell, "b"));
  frames(1);
  notes.clear();
  // The fixture's own hold would otherwise keep the old scene and its nodes from being destroyed.
  scene = nullptr;
  scenes.replace(Scene::create());
  frames(1);
  EXPECT_EQ(notes,
            "a leaves, aa leaves, b leaves, a clean-up, aa clean-up, b clean-up, a destroyed, aa destroyed, "
            "b destroyed");
}

}  // namespace
}  // namespace engine
