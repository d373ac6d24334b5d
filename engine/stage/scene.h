#pragma once

#include "engine/stage/node.h"

namespace engine {

// The root of what is shown at a time. It has the window's size.
class Scene : public Node {
 public:
  static Scene* create();
  bool init() override;
};

// The scenes, one above the other.
//
// The stack changes at once, the stage only in step 8 of the frame, and only the end result of
// all calls of a frame enters: the old scene leaves, is cleaned up and released unless it is
// only covered, then the new one enters. A change asked for while a scene enters comes a frame
// later. It is legal that no scene runs.
class Scenes {
 public:
  Scenes();
  ~Scenes();

  void run(Scene* first) { replace(first); }
  void replace(Scene* scene);  // the top one; on an empty stack it is the first
  void push(Scene* scene);
  void pop();  // the last scene stays: only a log line
  void popToRoot();
  void clear();  // all scenes leave before any is cleaned up, at once (program end)

  Scene* top() const;      // the one that will be on stage
  Scene* onStage() const;  // the one that is
  int depth() const;

  void change();  // step 8

 private:
  void leaveStage();
  void cleanUpDropped();

  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace engine
