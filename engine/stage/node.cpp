#include "engine/stage/node.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/stage/stage.h"

namespace engine {

Node* Node::create() { return createWith<Node>(); }
Node::Node() = default;

Node::~Node() {
  if (firstRun_) Stage::get().actions.forget(this);
  if (hasTimers_) Stage::get().timers.cancelAll(this);
  if (parent_) {
    // Deleted although its parent holds it: only the parent's reference is left to give up.
    retain();
    std::erase(parent_->children_, this);
  }
  const std::vector<Held<Node>> children = std::exchange(children_, {});
  for (const Held<Node>& child : children) child->parent_ = nullptr;
  if (childrenClean_) return;
  for (const Held<Node>& child : children) {
    // One that somebody else holds lives on and must be ready for another parent.
    if (child->referenceCount() == 1 || child->parent_) continue;
    child->leave();
    child->cleanUp();
  }
}

// --- Family

bool Node::isBelow(const Node* other) const {
  const Node* node = this;
  while (node && node != other) node = node->parent_;
  return node;
}

// Makes a node ready to become a child here: takes it off its parent. False when it can't be one.
bool Node::takeIn(Node* child) {
  const char* fault = !child ? "no child" : isBelow(child) ? "a node cannot hold itself" : nullptr;
  if (!fault) {
    child->removeFromParent();
    // What its callbacks have done meanwhile stays.
    const Node* parent = child->parent_;
    if (isBelow(child) || (parent && std::find(parent->children_.begin(), parent->children_.end(), child) !=
                                         parent->children_.end())) {
      fault = "the child was put elsewhere while it left its parent";
    }
  }
  if (fault) logAssertion("node.cpp", "addChild", __LINE__, fault);
  return !fault;
}

void Node::addChild(Node* child, int z) {
  const Held<Node> held = child;
  if (takeIn(child)) attach(child, z);
}

void Node::addChild(Node* child, int z, int tag) {
  const Held<Node> held = child;
  if (!takeIn(child)) return;
  child->tag_ = tag;
  attach(child, z);
}

void Node::addChild(Node* child, int z, std::string name) {
  const Held<Node> held = child;
  if (!takeIn(child)) return;
  child->name_ = std::move(name);
  attach(child, z);
}

void Node::attach(Node* child, int z) {
  child->parent_ = this;
  child->z_ = z;
  child->arrival_ = nextArrival_++;
  childrenDirty_ = childrenDirty_ || (!children_.empty() && isDrawnBefore(*child, *children_.back()));
  childrenClean_ = false;
  children_.push_back(child);
  // One that is just being taken off another parent enters when that is done.
  if (!child->removing_) child->enter();
}

// A removed node is no child any more, so no search finds it, but it has its parent until it has
// left and was cleaned up. Its callbacks may do everything meanwhile: remove it again, add it
// elsewhere or here, remove the parent.
void Node::detach(size_t index, bool cleanUp) {
  const Held<Node> self = this;
  const Held<Node> child = std::move(children_[index]);
  children_.erase(children_.begin() + static_cast<std::ptrdiff_t>(index));

  const int arrival = child->arrival_;
  const bool alreadyRemoving = std::exchange(child->removing_, true);
  child->leave();
  if (cleanUp) child->cleanUp();
  child->removing_ = alreadyRemoving;
  if (child->parent_ == this && child->arrival_ == arrival) {
    child->parent_ = nullptr;
  } else if (!alreadyRemoving) {
    child->enter();
  }
}

void Node::removeFromParent(bool cleanUp) {
  if (parent_) parent_->removeChild(this, cleanUp);
}

void Node::removeChild(Node* child, bool cleanUp) {
  const auto found = std::find(children_.begin(), children_.end(), child);
  if (found != children_.end()) detach(static_cast<size_t>(found - children_.begin()), cleanUp);
}

void Node::removeChildByTag(int tag, bool cleanUp) { removeChild(childByTag(tag), cleanUp); }
void Node::removeChildByName(std::string_view name, bool cleanUp) { removeChild(childByName(name), cleanUp); }

void Node::removeAllChildren(bool cleanUp) {
  // Those that a leaving child adds stay.
  for (const Held<Node>& child : children()) removeChild(child.get(), cleanUp);
}

std::vector<Held<Node>> Node::children() const {
  sortChildren();
  return children_;
}

Node* Node::childByTag(int tag) const {
  sortChildren();
  for (const Held<Node>& child : children_) {
    if (child->tag_ == tag) return child.get();
  }
  return nullptr;
}

Node* Node::childByName(std::string_view name) const {
  if (name.empty()) return nullptr;
  sortChildren();
  for (const Held<Node>& child : children_) {
    if (child->name_ == name) return child.get();
  }
  return nullptr;
}

Node* Node::findByName(std::string_view name) const {
  if (name.empty()) return nullptr;
  sortChildren();
  for (const Held<Node>& child : children_) {
    if (child->name_ == name) return child.get();
    if (Node* found = child->findByName(name)) return found;
  }
  return nullptr;
}

Node* Node::findByTag(int tag) const {
  sortChildren();
  for (const Held<Node>& child : children_) {
    if (child->tag_ == tag) return child.get();
    if (Node* found = child->findByTag(tag)) return found;
  }
  return nullptr;
}

Node* Node::childByPath(std::string_view path) const {
  const size_t end = path.find('/');
  Node* child = childByName(path.substr(0, end));
  return child && end != std::string_view::npos ? child->childByPath(path.substr(end + 1)) : child;
}

bool Node::isDrawnBefore(const Node& a, const Node& b) {
  if (a.z_ != b.z_) return a.z_ < b.z_;
  const int orderA = a.drawingOrder(), orderB = b.drawingOrder();
  return orderA != orderB ? orderA < orderB : a.arrival_ < b.arrival_;
}

// Usually one child of many has a new place, so each that stands wrong is moved by itself.
void Node::sortChildren() const {
  if (!std::exchange(childrenDirty_, false)) return;
  for (auto child = children_.begin(); child != children_.end(); ++child) {
    if (child == children_.begin() || !isDrawnBefore(**child, **std::prev(child))) continue;
    const auto place = std::upper_bound(children_.begin(), child, *child,
                                        [](const auto& a, const auto& b) { return isDrawnBefore(*a, *b); });
    std::rotate(place, child, std::next(child));
  }
}

void Node::setZ(int z) {
  if (parent_ && z != z_) parent_->childrenDirty_ = true;
  z_ = z;
}

void Node::setDrawingOrder(int order) {
  order_ = order;
  if (parent_) parent_->childrenDirty_ = true;
}

// --- Life

// A node belongs on stage when its parent stands there and neither it nor one further up is about
// to leave.
bool Node::belongsOnStage() const {
  if (parent_ ? !parent_->onStage_ : !stageRoot_) return false;
  for (const Node* node = this; node; node = node->parent_) {
    if (node->leaving_ || node->removing_) return false;
  }
  return true;
}

void Node::enter() {
  if (onStage_ || !belongsOnStage()) return;
  const Held<Node> self = this;
  onEnter();
  if (!onStage_ || !enterCallback_) return;
  const std::function<void()> callback = enterCallback_;
  callback();
}

void Node::leave() {
  if (!onStage_ || leaving_) return;
  const Held<Node> self = this;
  leaving_ = true;
  onExit();
  leaving_ = false;
  enter();  // when its callbacks have put it on stage again, elsewhere
}

void Node::onEnter() {
  // An override may have removed the node before it called this.
  if (onStage_ || !belongsOnStage()) return;
  onStage_ = true;
  childrenClean_ = children_.empty();
  if (!paused_) letRun(true);
  for (const Held<Node>& child : children()) {
    if (child->parent_ == this) child->enter();
  }
}

void Node::onExit() {
  if (!onStage_) return;
  if (exitCallback_) {
    const std::function<void()> callback = exitCallback_;
    callback();
  }
  onStage_ = false;
  letRun(false);
  for (const Held<Node>& child : children()) {
    if (child->parent_ == this) child->leave();
  }
}

void Node::cleanUp() {
  stopAllActions();
  unscheduleAll();
  for (const Held<Node>& child : children()) {
    if (child->parent_ == this) child->cleanUp();
  }
  childrenClean_ = true;
}

void Node::letRun(bool runs) {
  running_ = runs;
  if (firstRun_) runs ? Stage::get().actions.resume(this) : Stage::get().actions.pause(this);
  if (hasTimers_) runs ? Stage::get().timers.resume(this) : Stage::get().timers.pause(this);
}

void Node::pause() {
  paused_ = true;
  letRun(false);
}

void Node::resume() {
  paused_ = false;
  letRun(true);
}

// --- Actions

Action* Node::run(Action* action) {
  if (action) {
    Stage::get().actions.run(this, action, !running_);
  } else {
    logAssertion("node.cpp", "run", __LINE__, "no action");
  }
  return action;
}

Action* Node::run(Action* action, int tag) {
  if (action) action->setTag(tag);
  return run(action);
}

void Node::stopAction(Action* action) { Stage::get().actions.stop(action); }
void Node::stopActionByTag(int tag) { Stage::get().actions.stopByTag(this, tag); }
void Node::stopAllActions() {
  if (firstRun_) Stage::get().actions.stopAll(this);
}
Action* Node::actionByTag(int tag) const { return Stage::get().actions.find(this, tag); }
int Node::runningActions() const { return Stage::get().actions.count(this); }

// --- Timers

void Node::schedule(std::string_view key, TimerPlan plan, Timers::Callback callback) {
  Stage::get().timers.set(this, key, plan, std::move(callback), !running_);
}

void Node::scheduleOnce(std::string_view key, float delay, std::function<void()> callback) {
  if (!callback) return unschedule(key);
  schedule(key, TimerPlan::once(delay), [callback = std::move(callback)](float) { callback(); });
}

void Node::unschedule(std::string_view key) { Stage::get().timers.cancel(this, key); }
void Node::unscheduleAll() {
  if (hasTimers_) Stage::get().timers.cancelAll(this);
}
bool Node::isScheduled(std::string_view key) const { return Stage::get().timers.isSet(this, key); }

void Node::scheduleUpdate(int priority, float interval) {
  Timers& timers = Stage::get().timers;
  if (timers.hasUpdate(this, priority, interval)) return;
  timers.setUpdate(
      this, priority, [this](float seconds) { update(seconds); }, !running_, interval);
}

void Node::unscheduleUpdate() { Stage::get().timers.cancelUpdate(this); }

}  // namespace engine
