#pragma once

#include <memory>

#include "engine/base/counted.h"

namespace engine {

class Node;
struct ActionRun;

// Lengths of actions and times of timers count as reached this many seconds early. The difference
// is carried on, so nothing drifts. It makes a move and a timer of equal length end in the same
// frame, however the frames' lengths add up.
constexpr float kReachedEarly = 0.001f;

// Something that a node does for a while: a move, a wait, a sequence of others. Node::run()
// starts it in the next frame. An action runs on one node at a time; several nodes need copies.
class Action : public Counted {
 public:
  static constexpr int kNoTag = -1;
  static constexpr float kStillRuns = -1;

  int tag() const { return tag_; }
  void setTag(int tag) { tag_ = tag; }

  // The node on which it runs; null before its first step and after it has stopped.
  Node* target() const { return target_; }

  // A fresh action that does the same, without a tag; null where a kind offers none. The caller
  // gets it with an automatic release pending.
  virtual Action* copy() const { return nullptr; }
  virtual Action* reverse() const { return nullptr; }

  // Called with the first step, so it sees the node as it is then.
  virtual void startWithTarget(Node* target) { target_ = target; }
  // Called at the natural end and at an early one, but only after a start.
  virtual void stop() { target_ = nullptr; }
  // Moves on by a number of seconds. Gives how far it is past its end: below -kReachedEarly
  // (kStillRuns will do) while it still runs, else the time that is left for what comes next.
  virtual float advance(float seconds) = 0;
  // Whether its first step needs no time. If so, a sequence that gets to it at the very end of a
  // frame still runs it in that frame.
  virtual bool startsAtOnce() const { return true; }

  // --- For those who run actions: groups and Actions.
  // Starts it when that is due and moves it on; gives what advance() gives. Callbacks may have
  // stopped everything when this returns: a group that was stopped has no target any more.
  float step(Node* node, float seconds);
  // Stops it if it was started.
  void finish();
  // The node is being destroyed: forgets it without a call to stop(). Groups pass it on.
  virtual void abandon();

  static bool isDone(float pastEnd) { return pastEnd >= -kReachedEarly; }

 private:
  friend class Actions;
  Node* target_ = nullptr;
  ActionRun* run_ = nullptr;  // set while it is in the list of Actions
  int tag_ = kNoTag;
  float waited_ = 0;  // time that came before its first step
  bool started_ = false;
};

// An action of a fixed length. Kinds override update(share), which gets 0 to 1 once a frame and
// exactly 1 last. A length of 0 or below has its full effect in its first step.
class TimedAction : public Action {
 public:
  bool init(float duration);

  float duration() const { return duration_; }
  void setDuration(float duration) { duration_ = duration > 0 ? duration : 0; }
  float elapsed() const { return static_cast<float>(elapsed_); }

  virtual void update(float share) = 0;
  void startWithTarget(Node* target) override;
  float advance(float seconds) override;
  bool startsAtOnce() const override { return duration_ <= kReachedEarly; }

 private:
  float duration_ = 0;
  double elapsed_ = 0;  // thousands of frames must not add up to a wrong one
};

// All running actions, in the order in which they were started.
//
// A started action is found at once but takes its first step in the next frame. A stopped one
// is gone at once for every search, also while a step of it runs. A finished one is still found
// until its last callback has returned. None keeps its node alive, but for the time of a step.
class Actions {
 public:
  Actions();
  ~Actions();

  // One that runs already, here or on another node, is stopped and starts anew.
  void run(Node* node, Action* action, bool paused);
  void stop(Action* action);
  void stopByTag(const Node* node, int tag);  // all with this tag
  void stopAll(const Node* node);
  // Drops the actions of a node that is being destroyed; no stop() is called on it.
  void forget(const Node* node);
  void clear();                                   // forgets all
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
