#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/counted.h"

namespace engine {

class Node;

// Something that a node does for a while: a move, a wait, a sequence of others. Node::run()
// starts it in the next frame. An action runs on one node at a time; several nodes need copies.
class Action : public Counted {
 public:
  static constexpr int kNoTag = -1;

  int tag() const { return tag_; }
  void setTag(int tag) { tag_ = tag; }

  // The node on which it runs; null before it starts and after it has stopped.
  Node* target() const { return target_; }

  // A fresh action that does the same, without a tag; null where a kind offers none. The caller
  // gets it with an automatic release pending.
  virtual Action* copy() const { return nullptr; }
  virtual Action* reverse() const { return nullptr; }

  // Called with the first step, so it sees the node as it is then.
  virtual void startWithTarget(Node* target) { target_ = target; }
  // Called at the natural end and at an early one.
  virtual void stop() { target_ = nullptr; }
  // Moves on by a number of seconds. Gives what is left over once the action is done: below 0
  // while it still runs.
  virtual float advance(float seconds) = 0;

 private:
  Node* target_ = nullptr;
  int tag_ = kNoTag;
};

// An action of a fixed length. Kinds override update(share), which gets 0 to 1 once a frame and
// exactly 1 last. A length of 0 or below has its full effect in its first step.
class TimedAction : public Action {
 public:
  bool init(float duration);

  float duration() const { return duration_; }
  void setDuration(float duration) { duration_ = duration < 0 ? 0 : duration; }
  float elapsed() const { return elapsed_; }

  virtual void update(float share) = 0;
  void startWithTarget(Node* target) override;
  float advance(float seconds) override;

 private:
  float duration_ = 0;
  float elapsed_ = 0;
};

// All running actions, in the order in which they were started.
//
// A started action is found at once but takes its first step in the next frame. A stopped one
// is gone at once for every search, also while a step of it runs. A finished one is still found
// until its last callback has returned.
class Actions {
 public:
  Actions();
  ~Actions();

  void run(Node* node, Action* action, bool paused);
  void stop(Action* action);
  void stopByTag(const Node* node, int tag);
  void stopAll(const Node* node);
  // Drops the actions of a node that is being destroyed; no stop() is called on it.
  void forget(const Node* node);
  Action* find(const Node* node, int tag) const;  // the first one
  int count(const Node* node) const;

  void pause(const Node* node);
  void resume(const Node* node);

  // Step 3 of each frame; see Timers::runTimers.
  void advance(float seconds, float firstStep);

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace engine
