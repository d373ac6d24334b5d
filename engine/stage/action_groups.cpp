// Instant actions, and the groups that run others: sequence, together, repeat.
#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "engine/stage/actions.h"
#include "engine/stage/node.h"
#include "engine/stage/stage.h"

namespace engine {
namespace {

// Takes no time: it hands back all the seconds it was given, so a sequence goes on to its next
// step in the same frame.
class Instant : public Action {
 public:
  float advance(float seconds) override {
    // This may stop the action and clear its target, so nothing after it relies on the target.
    act(*target());
    return seconds;
  }

 protected:
  virtual void act(Node& node) = 0;
};

class Call : public Instant {
 public:
  bool init(std::function<void(Node*)> function) {
    function_ = std::move(function);
    return true;
  }
  Action* copy() const override { return createWith<Call>(function_); }
  Action* reverse() const override { return copy(); }

 private:
  void act(Node& node) override {
    if (function_) function_(&node);
  }
  std::function<void(Node*)> function_;
};

class SetVisible : public Instant {
 public:
  bool init(bool visible) {
    visible_ = visible;
    return true;
  }
  Action* copy() const override { return createWith<SetVisible>(visible_); }
  // The opposite setting, not the visibility that the node had before.
  Action* reverse() const override { return createWith<SetVisible>(!visible_); }

 private:
  void act(Node& node) override { node.setVisible(visible_); }
  bool visible_ = true;
};

// Offers no reverse, so a group that contains it has none either.
class RemoveSelf : public Instant {
 public:
  bool init() { return true; }
  Action* copy() const override { return createWith<RemoveSelf>(); }

 private:
  void act(Node& node) override { node.removeFromParent(); }
};

class Group : public Action {
 public:
  bool init(const std::vector<Action*>& members) {
    for (Action* member : members) {
      // Null members are skipped, so a list may contain optional actions.
      if (member) members_.push_back(member);
    }
    return true;
  }
  void abandon() override {
    Action::abandon();
    // Members hold their own target and start state, which must be dropped without calls to
    // stop().
    for (const Held<Action>& member : members_) member->abandon();
  }

 protected:
  // What a copying function gives for each member, in order; nothing when one of them offers none.
  std::vector<Action*> each(Action* (Action::*made)() const) const {
    std::vector<Action*> all;
    for (const Held<Action>& member : members_) all.push_back((member.get()->*made)());
    // A partial list would make a group that does something else. A group without members ends up
    // empty here too, and so has no copy or reverse.
    if (std::find(all.begin(), all.end(), nullptr) != all.end()) all.clear();
    return all;
  }

  std::vector<Held<Action>> members_;
};

class Sequence : public Group {
 public:
  Action* copy() const override {
    const std::vector<Action*> copies = each(&Action::copy);
    return copies.empty() ? nullptr : sequence(copies);
  }
  // Reverses both the steps and their order: A, B, C becomes C', B', A'.
  Action* reverse() const override {
    std::vector<Action*> reverses = each(&Action::reverse);
    std::reverse(reverses.begin(), reverses.end());
    return reverses.empty() ? nullptr : sequence(reverses);
  }

  bool startsAtOnce() const override { return members_.empty() || members_.front()->startsAtOnce(); }
  void startWithTarget(Node* target) override {
    Group::startWithTarget(target);
    at_ = 0;
  }
  void stop() override {
    // Only the step at at_ can be under way: those before it were finished when passed, those
    // after it have not begun.
    if (at_ < members_.size()) members_[at_]->finish();
    Group::stop();
  }
  float advance(float seconds) override {
    // Read in advance, since target() is null once a callback has stopped this sequence.
    Node* node = target();
    for (; at_ < members_.size(); ++at_) {
      Action& step = *members_[at_];
      // What one step leaves over goes to the next: given 0.05 s, a move with 0.02 s to go passes
      // on 0.03 s.
      seconds = step.step(node, seconds);
      if (!target()) {
        if (dynamic_cast<RemoveSelf*>(&step)) runInstantsAfter(at_, node);
        return kStillRuns;
      }
      if (!isDone(seconds)) return kStillRuns;
      step.finish();
      // finish() can run callbacks as well, so the sequence may have been stopped since the check
      // above.
      if (!target()) return kStillRuns;
      // The time left over is dropped here. After the last step there is nothing to hold back, so
      // the sequence ends normally.
      if (node->rests() && at_ + 1 < members_.size()) {
        ++at_;  // what comes next waits until the node goes on
        return kStillRuns;
      }
    }
    return seconds;
  }

 private:
  // The clean-up of the removed node has ended this sequence, but what stands right behind the
  // removal belongs to it.
  void runInstantsAfter(size_t removal, Node* node) {
    // Ends at the first member that takes time or is a group: of removal, call, wait, call, only
    // the first call runs.
    for (size_t i = removal + 1; i < members_.size() && dynamic_cast<Instant*>(members_[i].get()); ++i) {
      // No time is needed, because an instant action starts at once. It gets the node directly, as
      // this sequence has no target any more.
      members_[i]->step(node, 0);
      members_[i]->finish();
    }
  }

  // The step under way; equal to the number of members once all are through.
  size_t at_ = 0;
};

class Together : public Group {
 public:
  bool init(const std::vector<Action*>& members) {
    Group::init(members);
    done_.resize(members_.size());
    return true;
  }
  Action* copy() const override {
    const std::vector<Action*> copies = each(&Action::copy);
    return copies.empty() ? nullptr : together(copies);
  }
  Action* reverse() const override {
    const std::vector<Action*> reverses = each(&Action::reverse);
    return reverses.empty() ? nullptr : together(reverses);
  }

  bool startsAtOnce() const override {
    // One such member is enough: the group must then start in this frame, and the others wait for
    // time on their own.
    return members_.empty() || std::any_of(members_.begin(), members_.end(),
                                           [](const Held<Action>& member) { return member->startsAtOnce(); });
  }
  void startWithTarget(Node* target) override {
    Group::startWithTarget(target);
    // Needed when the group runs again, for example as the round of a repeat.
    std::fill(done_.begin(), done_.end(), false);
  }
  void stop() override {
    // Does nothing for members that are already finished or never started.
    for (const Held<Action>& member : members_) member->finish();
    Group::stop();
  }
  float advance(float seconds) override {
    Node* node = target();
    float left = seconds;
    bool allDone = true;
    for (size_t i = 0; i < members_.size(); ++i) {
      if (done_[i]) continue;
      const float pastEnd = members_[i]->step(node, seconds);
      // Without a target the group was stopped during the step, and stop() has already finished
      // the members.
      if (target() && isDone(pastEnd)) {
        // Marked before finish(), whose callbacks may reach this group again.
        done_[i] = true;
        // The longest member decides: lengths of 0.2 and 0.5 s given 0.6 s leave 0.4 and 0.1, so
        // 0.1 is passed on.
        left = std::min(left, pastEnd);
        members_[i]->finish();
      }
      if (!target()) return kStillRuns;
      allDone = allDone && done_[i];
    }
    return allDone ? left : kStillRuns;
  }

 private:
  std::vector<bool> done_;
};

class Repeat : public Group {
 public:
  static constexpr unsigned kForEver = std::numeric_limits<unsigned>::max();

  bool init(Action* action, unsigned times) {
    times_ = times;
    // Fails without an action, so the other methods can count on members_.front().
    return action && Group::init({action});
  }
  Action* copy() const override { return createWith<Repeat>(members_.front()->copy(), times_); }
  Action* reverse() const override { return createWith<Repeat>(members_.front()->reverse(), times_); }

  bool startsAtOnce() const override { return times_ == 0 || members_.front()->startsAtOnce(); }
  void startWithTarget(Node* target) override {
    Group::startWithTarget(target);
    rounds_ = 0;
    carried_ = 0;
    spent_ = 0;
  }
  void stop() override {
    members_.front()->finish();
    Group::stop();
  }
  float advance(float seconds) override {
    if (times_ == 0) return seconds;
    Node* node = target();
    Action& round = *members_.front();
    // Time kept back by the last frame. It may be slightly negative when a round ended early,
    // which keeps the rounds from drifting.
    seconds += std::exchange(carried_, 0.0f);
    for (int inThisFrame = 1;; ++inThisFrame) {
      spent_ += seconds;
      seconds = round.step(node, seconds);
      if (!target() || !isDone(seconds)) return kStillRuns;
      // Resets the round, so that the next step() starts it anew.
      round.finish();
      if (!target()) return kStillRuns;
      // An endless repeat is never counted. Otherwise the time after the last round goes to
      // whatever follows.
      if (times_ != kForEver && ++rounds_ == times_) return seconds;

      // The length is measured, not asked for: a round that got 0.2 and 0.2 s and left 0.1 took
      // 0.3.
      const float length = std::exchange(spent_, 0.0f) - seconds;
      // A round that takes no time comes once a frame, and none while the node rests.
      if (length <= kReachedEarly || node->rests()) return kStillRuns;
      // Limits the rounds in one frame to what a first step can hold: 0.02 s with rounds of 0.005
      // s allows 4. The 0.01 keeps a rounding error from adding a fifth.
      if (inThisFrame >= std::ceil(Stage::get().firstStep() / length - 0.01f)) {
        // Whole rounds missed in a long frame are dropped, but the phase is kept: 0.032 s left
        // with rounds of 0.005 s carries 0.002.
        carried_ = seconds > 0 ? std::fmod(seconds, length) : seconds;
        return kStillRuns;
      }
    }
  }

 private:
  unsigned times_ = 0;
  unsigned rounds_ = 0;
  float spent_ = 0;    // time that went into the running round
  float carried_ = 0;  // time for the next frame
};

}  // namespace

Action* call(std::function<void()> function) {
  // Wrapped in the lambda below, an empty function would look callable and throw when run. Passed
  // on as null, it makes a step that does nothing.
  if (!function) return callWithNode(nullptr);
  return callWithNode([function = std::move(function)](Node*) { function(); });
}
Action* callWithNode(std::function<void(Node*)> function) { return createWith<Call>(std::move(function)); }
Action* show() { return createWith<SetVisible>(true); }
Action* hide() { return createWith<SetVisible>(false); }
Action* removeSelf() { return createWith<RemoveSelf>(); }

Action* sequence(std::vector<Action*> steps) { return createWith<Sequence>(steps); }
Action* together(std::vector<Action*> members) { return createWith<Together>(members); }
Action* repeat(Action* action, unsigned times) { return createWith<Repeat>(action, times); }
Action* repeatForEver(Action* action) { return createWith<Repeat>(action, Repeat::kForEver); }

}  // namespace engine
