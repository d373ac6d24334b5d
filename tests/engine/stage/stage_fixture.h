/*
 * Gives each test a new stage with a running scene, steps it frame by frame and collects what
 * happens as one comma-separated string. Nodes that tell pass each event of their lives to a
 * function, usually note(), so a test can compare a whole course of events at once.
 */
#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "engine/stage/actions.h"
#include "engine/stage/stage.h"

namespace engine {

// A fresh stage with a scene on it. Frames are counted from 0, the one in which the test begins.
class StageTest : public testing::Test {
 public:
  static constexpr float kFrame = 1.0f / 60;

  StageTest() : stage(Stage::restart()), scene(Scene::create()) {
    stage.scenes.run(scene.get());
    stage.frame(kFrame);
  }
  ~StageTest() override {
    scene = nullptr;
    Stage::restart();
  }

  void frames(int count, float seconds = kFrame) {
    for (; count > 0; --count) {
      // Counted first, so that callbacks inside the frame read its own number.
      ++frame;
      stage.frame(seconds);
    }
  }
  Node* addNode() {
    Node* node = Node::create();
    scene->addChild(node);
    return node;
  }
  void note(const std::string& what) { notes += notes.empty() ? what : ", " + what; }

  Stage& stage;
  Held<Scene> scene;
  int frame = 0;
  std::string notes;
};

// Tells what happens in its life.
class TellingNode : public Node {
 public:
  using Tell = std::function<void(const std::string&)>;
  static TellingNode* create(Tell tell, std::string name) {
    auto* node = createWith<TellingNode>();
    node->tell = std::move(tell);
    node->setName(std::move(name));
    return node;
  }
  ~TellingNode() override { say("destroyed"); }

  void onEnter() override {
    say("enters");
    // Comes before Node::onEnter(), so a test can change the tree while this node is only half
    // entered.
    if (entering) entering();
    Node::onEnter();
  }
  void onExit() override {
    say("leaves");
    Node::onExit();
  }
  void cleanUp() override {
    say("clean-up");
    Node::cleanUp();
  }
  void say(const std::string& what) const {
    // Empty until create() has set it, after the node was made.
    if (tell) tell(name() + " " + what);
  }

  Tell tell;
  std::function<void()> entering;
};

}  // namespace engine
