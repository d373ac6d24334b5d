#pragma once

#include <functional>
#include <limits>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Node;

// How often a timer runs. The interval 0 is every frame. The first run comes after the delay
// when that is above 0, else after one interval; only when both are 0 it is the next frame.
struct TimerPlan {
  static constexpr unsigned kForEver = std::numeric_limits<unsigned>::max();

  float interval = 0;
  unsigned runs = kForEver;  // in all, not "repeats after the first"
  float delay = 0;

  static TimerPlan every(float seconds) { return {seconds, kForEver, 0}; }
  static TimerPlan once(float seconds) { return {seconds, 1, 0}; }
  static TimerPlan times(unsigned runs, float seconds) { return {seconds, runs, 0}; }
};

// Whom a timer belongs to: any address. Nodes are told apart, so that they live until a callback
// has returned, and take their timers with them.
class TimerTarget {
 public:
  TimerTarget(const void* address) : address_(address) {}
  TimerTarget(const Node* node);

 private:
  friend class Timers;
  const void* address_;
  const Node* node_ = nullptr;
};

// All timers and per-frame updates of the engine thread, in the order in which they were set.
//
// A timer belongs to a target and has a key; both together name it, and setting a living one again
// replaces it and counts from 0. Targets that are no nodes must cancel in their destructor.
// Callbacks may set, replace and cancel any timer, their own too: what was cancelled does not run
// again, and a running callable lives until it returns. In its last run a timer is no longer set.
//
// A timer whose interval is shorter than a frame runs several times a frame, but never more
// often than ceil(frame interval x time scale / interval); what is owed beyond that is dropped
// but for the remainder below one interval. A time counts as reached up to 1 ms early.
class Timers {
 public:
  // Gets the time since the last run, as planned: one interval, and whatever was dropped.
  using Callback = std::function<void(float sinceLastRun)>;

  Timers();
  ~Timers();

  // A paused timer keeps its time and waits for resume(target).
  void set(TimerTarget target, std::string_view key, TimerPlan plan, Callback callback, bool paused = false);
  void cancel(TimerTarget target, std::string_view key);
  void cancelAll(TimerTarget target);  // the per-frame update too
  bool isSet(TimerTarget target, std::string_view key) const;
  void clear();

  // One per-frame update for a target, lower priority first. Setting it again replaces it. With an
  // interval it runs that often, in the same place of the frame.
  void setUpdate(TimerTarget target, int priority, Callback update, bool paused = false, float interval = 0);
  void cancelUpdate(TimerTarget target);
  bool hasUpdate(TimerTarget target, int priority, float interval = 0) const;  // one like this

  // Both act on timers and update of a target alike.
  void pause(TimerTarget target);
  void resume(TimerTarget target);

  // Steps 4 and 5 of each frame. What was set or resumed in the last frame takes its first step
  // here, with at most firstStep seconds; what was set or resumed in this one waits for the next.
  // Keyed timers that run every frame for ever are updates of priority 0.
  void runTimers(float seconds, float firstStep);
  void runUpdates(float seconds, float firstStep);

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace engine
