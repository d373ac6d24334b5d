#include "engine/stage/action.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/stage/node.h"
#include "engine/stage/stage.h"
#include "engine/stage/turn.h"

namespace engine {

float Action::step(Node* node, float seconds) {
  if (!started_) {
    // A step that has no time left waits for the next frame, so that no action ever shows its
    // beginning for a frame, or takes one step more than its length has.
    waited_ += seconds;
    if (waited_ <= kReachedEarly && !startsAtOnce()) return kStillRuns;
    seconds = std::exchange(waited_, 0.0f);
    started_ = true;
    startWithTarget(node);
    if (!started_) return kStillRuns;
  }
  return advance(seconds);
}

void Action::finish() {
  waited_ = 0;
  if (!std::exchange(started_, false)) return;
  stop();
  target_ = nullptr;
}

void Action::abandon() {
  waited_ = 0;
  started_ = false;
  target_ = nullptr;
}

bool TimedAction::init(float duration) {
  setDuration(duration);
  return true;
}

void TimedAction::startWithTarget(Node* target) {
  Action::startWithTarget(target);
  elapsed_ = 0;
}

float TimedAction::advance(float seconds) {
  elapsed_ += seconds;
  const auto pastEnd = static_cast<float>(elapsed_ - duration_);
  update(isDone(pastEnd) ? 1 : std::max(elapsed() / duration_, 0.0f));
  return pastEnd;
}

// An action in the list. It is also a link in the chain of its node, which holds them in the same
// order, so that nothing that concerns one node looks at the actions of others.
struct ActionRun {
  Held<Action> action;
  Node* node = nullptr;  // null once it is over
  ActionRun* previous = nullptr;
  ActionRun* next = nullptr;
  Turn turn;
};

struct Actions::State {
  // Runs that are over stay here, empty, until no step is under way.
  std::vector<std::unique_ptr<ActionRun>> runs;
  ActionRun* current = nullptr;
  bool someOver = false;

  // Takes a run out of all searches. Its action is handed out, to be stopped or just released
  // once everything here is in order again; the one whose step is under way lives on until the
  // step has returned.
  Held<Action> end(ActionRun& run) {
    Node& node = *run.node;
    (run.previous ? run.previous->next : node.firstRun_) = run.next;
    (run.next ? run.next->previous : node.lastRun_) = run.previous;
    run.node = nullptr;
    run.action->run_ = nullptr;
    someOver = true;
    return &run == current ? run.action : std::move(run.action);
  }

  template <class Condition>
  void stop(const Node* node, Condition condition) {
    // All are gone before the first stop() is called: it may start others, and those stay.
    std::vector<Held<Action>> stopped;
    for (ActionRun* run = node->firstRun_; run;) {
      ActionRun* next = run->next;
      if (condition(*run->action)) stopped.push_back(end(*run));
      run = next;
    }
    for (const Held<Action>& action : stopped) action->finish();
  }
};

Actions::Actions() : state_(std::make_unique<State>()) {}
Actions::~Actions() { clear(); }

void Actions::run(Node* node, Action* action, bool paused) {
  const Held<Action> held = action;
  stop(action);
  action->finish();  // also when it has left the list but was not told yet
  auto run = std::make_unique<ActionRun>();
  run->action = action;
  run->node = node;
  run->turn.start(Stage::get().frameNumber(), paused);
  run->previous = node->lastRun_;
  (node->lastRun_ ? node->lastRun_->next : node->firstRun_) = run.get();
  node->lastRun_ = run.get();
  action->run_ = run.get();
  state_->runs.push_back(std::move(run));
}

void Actions::stop(Action* action) {
  if (!action || !action->run_) return;
  const Held<Action> stopped = state_->end(*action->run_);
  stopped->finish();
}

void Actions::stopByTag(const Node* node, int tag) {
  state_->stop(node, [tag](const Action& action) { return action.tag() == tag; });
}

void Actions::stopAll(const Node* node) {
  state_->stop(node, [](const Action&) { return true; });
}

void Actions::forget(const Node* node) {
  while (node->firstRun_) {
    const Held<Action> forgotten = state_->end(*node->firstRun_);
    forgotten->abandon();
  }
}

void Actions::clear() {
  // What an action releases with itself may start others.
  for (size_t i = 0; i < state_->runs.size(); ++i) {
    if (state_->runs[i]->node) forget(state_->runs[i]->node);
  }
}

Action* Actions::find(const Node* node, int tag) const {
  for (const ActionRun* run = node->firstRun_; run; run = run->next) {
    if (run->action->tag() == tag) return run->action.get();
  }
  return nullptr;
}

int Actions::count(const Node* node) const {
  int count = 0;
  for (const ActionRun* run = node->firstRun_; run; run = run->next) ++count;
  return count;
}

void Actions::pause(const Node* node) {
  for (ActionRun* run = node->firstRun_; run; run = run->next) run->turn.pause(Stage::get().frameNumber());
}

void Actions::resume(const Node* node) {
  for (ActionRun* run = node->firstRun_; run; run = run->next) run->turn.resume(Stage::get().frameNumber());
}

void Actions::advance(float seconds, float firstStep) {
  const uint64_t now = Stage::get().frameNumber();
  // By index, since steps start others.
  for (size_t i = 0; i < state_->runs.size(); ++i) {
    ActionRun& run = *state_->runs[i];
    if (!run.node || !run.turn.hasCome(now)) continue;

    const Held<Node> node = run.node;
    state_->current = &run;
    const float pastEnd = run.action->step(node.get(), run.turn.take(seconds, firstStep));
    if (run.node && Action::isDone(pastEnd)) {
      run.action->finish();
      if (run.node) state_->end(run);
    }
    state_->current = nullptr;
    if (!run.node) run.action = nullptr;
  }
  if (std::exchange(state_->someOver, false)) {
    std::erase_if(state_->runs, [](const auto& run) { return !run->node; });
  }
}

}  // namespace engine
