#include "engine/stage/timers.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/stage/node.h"
#include "engine/stage/stage.h"
#include "engine/stage/turn.h"

namespace engine {
namespace {

struct Timer {
  const void* target = nullptr;
  const Node* node = nullptr;  // the target, when it is one
  std::string key;
  Timers::Callback callback;
  double interval = 0;
  double due = 0;      // seconds from the last run to the next one
  double elapsed = 0;  // seconds since the last run
  unsigned runsLeft = TimerPlan::kForEver;
  int priority = 0;
  Turn turn;
  bool isUpdate = false;  // the target's update, which has no key
  bool over = false;
};

using List = std::vector<std::unique_ptr<Timer>>;

double atLeastZero(float seconds) { return seconds > 0 ? seconds : 0; }

// How often a timer may run in a frame of this length. Rounding errors must not give a second run
// to one whose interval is that of the frames, and no interval may hold up a frame for long.
int runsInFrame(double interval, double frame) {
  return static_cast<int>(std::clamp(std::ceil(frame / interval - 0.01), 1.0, 1000.0));
}

void eraseOver(List& list) {
  std::erase_if(list, [](const auto& timer) { return timer->over; });
}

}  // namespace

TimerTarget::TimerTarget(const Node* node) : address_(node), node_(node) {}

struct Timers::State {
  // Timers that are over stay in their list, empty, until no callback is under way.
  List timers;
  List updates;   // by priority
  List arriving;  // updates that were set since the last frame's ran
  std::unordered_map<const void*, std::vector<Timer*>> ofTarget;
  Timer* current = nullptr;
  bool someOver = false;

  Timer* find(const void* target, std::string_view key, bool isUpdate) const {
    const auto found = ofTarget.find(target);
    if (found == ofTarget.end()) return nullptr;
    for (Timer* timer : found->second) {
      if (timer->isUpdate == isUpdate && timer->key == key) return timer;
    }
    return nullptr;
  }

  // Replaces one of the same name, whose callable is released last: what it holds may set that
  // name once more.
  void add(std::unique_ptr<Timer> timer) {
    Timer* old = find(timer->target, timer->key, timer->isUpdate);
    const Callback released = old ? end(*old) : Callback();
    if (timer->node) timer->node->hasTimers_ = true;
    ofTarget[timer->target].push_back(timer.get());
    const bool everyFrame = timer->interval == 0 && timer->runsLeft == TimerPlan::kForEver;
    (timer->isUpdate || everyFrame ? arriving : timers).push_back(std::move(timer));
  }

  // Takes a timer out of all searches. Its callable is handed out, to be released once everything
  // here is in order again; a running one lives on until it has returned.
  [[nodiscard]] Callback end(Timer& timer) {
    const auto found = ofTarget.find(timer.target);
    std::erase(found->second, &timer);
    if (found->second.empty()) ofTarget.erase(found);
    timer.over = true;
    someOver = true;
    return &timer == current ? Callback() : std::move(timer.callback);
  }

  void cancel(const void* target, std::string_view key, bool isUpdate) {
    Timer* timer = find(target, key, isUpdate);
    const Callback released = timer ? end(*timer) : Callback();
  }

  void step(Timer& timer, uint64_t now, float seconds, float firstStep) {
    if (timer.over || !timer.turn.hasCome(now)) return;
    timer.elapsed += timer.turn.take(seconds, firstStep);
    if (timer.elapsed < timer.due - kReachedEarly) return;

    const Held<const Node> node = timer.node;
    current = &timer;
    if (timer.interval == 0) {
      run(timer, std::exchange(timer.elapsed, 0));
    } else {
      const int limit = runsInFrame(timer.interval, firstStep);
      const double owed = 1 + std::floor((timer.elapsed - timer.due + kReachedEarly) / timer.interval);
      double dropped = std::max(0.0, owed - limit) * timer.interval;
      timer.elapsed -= dropped;
      for (int runs = 0; runs < limit && timer.elapsed >= timer.due - kReachedEarly; ++runs) {
        timer.elapsed -= timer.due;
        run(timer, timer.due + std::exchange(dropped, 0));
        if (timer.over || timer.turn.isPaused()) break;
      }
    }
    current = nullptr;
    if (timer.over) const Callback released = std::move(timer.callback);
  }

  void run(Timer& timer, double sinceLastRun) {
    timer.due = timer.interval;
    // Over before its last run, so that the callback finds its own key free.
    if (timer.runsLeft != TimerPlan::kForEver && --timer.runsLeft == 0) {
      const Callback none = end(timer);
    }
    timer.callback(static_cast<float>(sinceLastRun));
  }

  void tidy() {
    if (!std::exchange(someOver, false)) return;
    for (List* list : {&timers, &updates, &arriving}) eraseOver(*list);
  }
};

Timers::Timers() : state_(std::make_unique<State>()) {}
Timers::~Timers() { clear(); }

void Timers::set(TimerTarget target, std::string_view key, TimerPlan plan, Callback callback, bool paused) {
  if (!callback || plan.runs == 0) return cancel(target, key);
  auto timer = std::make_unique<Timer>();
  timer->target = target.address_;
  timer->node = target.node_;
  timer->key = key;
  timer->callback = std::move(callback);
  timer->interval = atLeastZero(plan.interval);
  timer->due = plan.delay > 0 ? plan.delay : timer->interval;
  timer->runsLeft = plan.runs;
  timer->turn.start(Stage::get().frameNumber(), paused);
  state_->add(std::move(timer));
}

void Timers::cancel(TimerTarget target, std::string_view key) { state_->cancel(target.address_, key, false); }

void Timers::cancelAll(TimerTarget target) {
  const auto found = state_->ofTarget.find(target.address_);
  if (found == state_->ofTarget.end()) return;
  // All are gone before the first callable is released: what it holds may set others, and those
  // stay.
  std::vector<Callback> released;
  for (Timer* timer : std::vector(found->second)) released.push_back(state_->end(*timer));
}

bool Timers::isSet(TimerTarget target, std::string_view key) const {
  return state_->find(target.address_, key, false) != nullptr;
}

void Timers::clear() {
  while (!state_->ofTarget.empty()) cancelAll(state_->ofTarget.begin()->first);
}

void Timers::setUpdate(TimerTarget target, int priority, Callback update, bool paused, float interval) {
  if (!update) return cancelUpdate(target);
  auto timer = std::make_unique<Timer>();
  timer->target = target.address_;
  timer->node = target.node_;
  timer->callback = std::move(update);
  timer->interval = timer->due = atLeastZero(interval);
  timer->priority = priority;
  timer->isUpdate = true;
  timer->turn.start(Stage::get().frameNumber(), paused);
  state_->add(std::move(timer));
}

void Timers::cancelUpdate(TimerTarget target) { state_->cancel(target.address_, {}, true); }

bool Timers::hasUpdate(TimerTarget target, int priority, float interval) const {
  const Timer* update = state_->find(target.address_, {}, true);
  return update && update->priority == priority && update->interval == atLeastZero(interval);
}

void Timers::pause(TimerTarget target) {
  const auto found = state_->ofTarget.find(target.address_);
  if (found == state_->ofTarget.end()) return;
  for (Timer* timer : found->second) timer->turn.pause(Stage::get().frameNumber());
}

void Timers::resume(TimerTarget target) {
  const auto found = state_->ofTarget.find(target.address_);
  if (found == state_->ofTarget.end()) return;
  for (Timer* timer : found->second) timer->turn.resume(Stage::get().frameNumber());
}

void Timers::runTimers(float seconds, float firstStep) {
  const uint64_t now = Stage::get().frameNumber();
  // By index, since callbacks set others.
  for (size_t i = 0; i < state_->timers.size(); ++i)
    state_->step(*state_->timers[i], now, seconds, firstStep);
  state_->tidy();
}

void Timers::runUpdates(float seconds, float firstStep) {
  List& updates = state_->updates;
  for (std::unique_ptr<Timer>& timer : std::exchange(state_->arriving, {})) {
    const auto place =
        std::upper_bound(updates.begin(), updates.end(), timer->priority,
                         [](int priority, const auto& other) { return priority < other->priority; });
    updates.insert(place, std::move(timer));
  }
  const uint64_t now = Stage::get().frameNumber();
  for (size_t i = 0; i < updates.size(); ++i) state_->step(*updates[i], now, seconds, firstStep);
  state_->tidy();
}

}  // namespace engine
