/*
 * Queues touches, keys and wheel moves and delivers them in the input step of a frame to listeners
 * that hang on nodes or stand in a fixed list. runQueue() joins neighbouring touches of one phase
 * into a batch for carryOut(), which picks a finger's listeners when it goes down and keeps to
 * them until it is lifted or cancelled. A registration number, 0 while a listener is not enrolled,
 * tells whether such a choice still holds. Handlers may therefore add and remove listeners or
 * destroy nodes in the middle of a delivery.
 */
#include "engine/input/touch.h"

#include <algorithm>
#include <atomic>
#include <map>
#include <utility>

#include "engine/stage/stage.h"

namespace engine {

Vec2 Touch::pointIn(const Node& node) const { return node.ownPoint(point); }

// What a node listens to. It hangs on the node itself, so that no list has to be kept in the order
// of drawing, and a node can be destroyed on any thread.
struct Input::Home : Counted {
  // Listeners can be held elsewhere and outlive the node, so they must not go on naming it.
  ~Home() override {
    for (const Held<InputListener>& listener : listeners) forget(*listener);
  }
  static void forget(InputListener& listener) {
    listener.node_ = nullptr;
    listener.registration_ = 0;
  }
  // Made on first use. Mere lookups use component() instead, so a node that never listened stays
  // without one.
  static Home& of(Node* node) {
    if (Home* home = node->component<Home>()) return *home;
    auto home = Held<Home>::adopt(new Home);
    node->addComponent(home.get());
    return *home;
  }

  std::vector<Held<InputListener>> listeners;
  std::function<void(int, bool)> keys;
  std::function<void(float)> wheel;
};

namespace {

// The nodes of the running scene that listen to anything, topmost first.
template <class Home>
std::vector<std::pair<Held<Node>, Held<Home>>> listeningNodes() {
  std::vector<std::pair<Held<Node>, Held<Home>>> found;
  // Visits in drawing order: children below 0, the node itself, then the other children, which
  // relies on children sorted by z. With children at -1 and 2 this gives -1, node, 2, and reversed
  // 2, node, -1.
  const auto visit = [&found](const auto& self, Node* node) -> void {
    const std::vector<Held<Node>> children = node->children();
    auto child = children.begin();
    for (; child != children.end() && (*child)->z() < 0; ++child) self(self, child->get());
    if (Home* home = node->component<Home>()) found.emplace_back(node, home);
    for (; child != children.end(); ++child) self(self, child->get());
  };
  if (Scene* scene = Stage::get().scenes.onStage()) visit(visit, scene);
  std::reverse(found.begin(), found.end());
  return found;
}

}  // namespace

// One finger that is down: its latest touch and the listeners chosen for it at the beginning.
struct Input::Finger {
  template <class Listener>
  struct Entry {
    Held<Listener> listener;
    uint64_t registration;

    // Neither removed nor added anew since the finger went down, and on stage.
    bool hears() const {
      // An entry made with registration 7 fails once the listener is removed, which sets 0, or
      // added again, which gives a higher number. Fixed listeners have no node and need only the
      // number.
      return listener->registration_ == registration && (!listener->node_ || listener->node_->isOnStage());
    }
    // The callable is copied, and the node held, because the callback may drop both.
    template <class Result = void, class Callable, class Argument>
    Result call(Callable Listener::*handler, const Argument& argument) const {
      const Held<Node> node = listener->node_;
      const Callable callable = (*listener).*handler;
      if (callable) return callable(argument);
      // For began this is false, so a listener without that handler claims nothing.
      return Result();
    }
  };

  Touch touch;
  std::vector<Entry<TouchListener>> single;  // all at first, then only those that claimed
  std::vector<Entry<TouchesListener>> together;
};

struct Input::State {
  struct Event {
    std::function<void()> run;  // empty for a touch
    TouchPhase phase = TouchPhase::began;
    int finger = 0;
    Vec2 point;
  };
  std::vector<Event> queue;
  // Shared, so carryOut() can go on with a finger that a callback has meanwhile dropped through
  // clear().
  std::map<int, std::shared_ptr<Finger>> fingers;
  std::vector<Held<InputListener>> fixed;  // by priority, then in the order of adding
};

Input& Input::get() {
  static Input* input = new Input;  // never destroyed: listeners may outlive any static object
  return *input;
}

Input::Input() : state_(std::make_unique<State>()) {
  Stage::addStep(Stage::Step::input, [this](float) { runQueue(); });
  Stage::addStep(Stage::Step::end, [this](float) { clear(); });
}

Input::~Input() = default;

void Input::enroll(InputListener* listener, Node* node, int priority) {
  // Counted up before use, so the first number is 1 and 0 stays free for listeners that are not
  // enrolled.
  static std::atomic<uint64_t> registrations{0};
  // Held before remove(), which may drop the last other reference.
  const Held<InputListener> held = listener;
  // A listener has one place at a time. Adding it again moves it, and the new number cuts it off
  // from fingers that are already down.
  remove(listener);
  listener->node_ = node;
  listener->priority_ = priority;
  listener->registration_ = ++registrations;
  if (node) {
    Home::of(node).listeners.push_back(held);
    return;
  }
  std::vector<Held<InputListener>>& fixed = state_->fixed;
  // Lands behind those of equal priority, which keeps the order of adding.
  fixed.insert(std::upper_bound(fixed.begin(), fixed.end(), held,
                                [](const auto& a, const auto& b) { return a->priority_ < b->priority_; }),
               held);
}

void Input::add(TouchListener* listener, Node* node) {
  if (listener && node) enroll(listener, node, 0);
}
void Input::add(TouchListener* listener, int fixedPriority) {
  if (listener) enroll(listener, nullptr, fixedPriority);
}
void Input::add(TouchesListener* listener, Node* node) {
  if (listener && node) enroll(listener, node, 0);
}

void Input::remove(const Counted* object) {
  const auto* listener = dynamic_cast<const InputListener*>(object);
  if (!listener || !listener->registration_) return;
  std::vector<Held<InputListener>>& list =
      listener->node_ ? Home::of(listener->node_).listeners : state_->fixed;
  const auto place =
      std::find_if(list.begin(), list.end(), [&](const auto& entry) { return entry.get() == listener; });
  if (place == list.end()) return;
  // Keeps the listener alive past the erase, because forget() still writes to it.
  const Held<InputListener> held = *place;
  list.erase(place);
  Home::forget(*held);
}

void Input::listenToKeys(Node* node, std::function<void(int, bool)> handler) {
  Home::of(node).keys = std::move(handler);
}
void Input::ignoreKeys(Node* node) {
  if (Home* home = node->component<Home>()) home->keys = nullptr;
}
void Input::listenToWheel(Node* node, std::function<void(float)> handler) {
  Home::of(node).wheel = std::move(handler);
}

void Input::touch(TouchPhase phase, int finger, Vec2 designPoint) {
  // The empty function marks the event as a touch.
  state_->queue.push_back({nullptr, phase, finger, designPoint});
}
void Input::inOrder(std::function<void()> event) {
  state_->queue.push_back({std::move(event), TouchPhase::began, 0, {}});
}

void Input::key(int code, bool pressed) {
  inOrder([code, pressed] {
    // The nodes are looked up when the event is carried out, not when the key was pressed, so
    // changes made in between count.
    for (const auto& [node, home] : listeningNodes<Home>()) {
      // A copy, as the handler may call ignoreKeys() or replace itself while it runs. The stage is
      // asked for each node, since an earlier handler may have taken this one off.
      const auto handler = home->keys;
      if (handler && node->isOnStage()) handler(code, pressed);
    }
  });
}

void Input::wheel(float y) {
  inOrder([y] {
    for (const auto& [node, home] : listeningNodes<Home>()) {
      const auto handler = home->wheel;
      if (handler && node->isOnStage()) handler(y);
    }
  });
}

void Input::cancelTouches() {
  inOrder([this] {
    std::vector<Touch> all;
    // Collected first, because carryOut() erases from the map that is walked here.
    for (const auto& [id, finger] : state_->fingers) all.push_back(finger->touch);
    if (!all.empty()) carryOut(TouchPhase::cancelled, all);
  });
}

std::vector<Node*> Input::takers(int finger) const {
  std::vector<Node*> nodes;
  if (const auto known = state_->fingers.find(finger); known != state_->fingers.end()) {
    // Once began has been delivered, only claimers are left here. Fixed listeners have no node and
    // add nothing.
    for (const auto& entry : known->second->single)
      if (entry.listener->node_) nodes.push_back(entry.listener->node_);
  }
  return nodes;
}

void Input::clear() {
  state_->queue.clear();
  state_->fingers.clear();
  // Only the fixed list is emptied here; listeners on nodes are forgotten when their Home goes.
  for (const Held<InputListener>& listener : std::exchange(state_->fixed, {})) Home::forget(*listener);
}

void Input::runQueue() {
  // A node that was off stage for a whole frame hears no more of its touches when it comes back. One
  // that only changed its parent goes on.
  for (const auto& [id, finger] : state_->fingers) {
    std::erase_if(finger->single, [](const auto& entry) { return !entry.hears(); });
    std::erase_if(finger->together, [](const auto& entry) { return !entry.hears(); });
  }

  // Taken out as a whole, so what a handler queues now waits for the next run.
  const std::vector<State::Event> events = std::exchange(state_->queue, {});
  for (size_t i = 0; i < events.size();) {
    if (events[i].run) {
      events[i++].run();
      continue;
    }
    // Neighbours of one phase are one event for those who take all touches together.
    const TouchPhase phase = events[i].phase;
    std::vector<Touch> batch;
    // Began 1, began 2, moved 1, moved 1 become three batches: both beginnings together, then each
    // move alone. A finger comes once in a batch, so that the second move can start from the point
    // where the first one ended.
    for (; i < events.size() && !events[i].run && events[i].phase == phase; ++i) {
      const auto& [run, samePhase, finger, point] = events[i];
      if (std::any_of(batch.begin(), batch.end(),
                      [&](const Touch& touch) { return touch.finger == finger; })) {
        // The batch isn't empty here, so the outer loop moves on and begins its next batch with
        // this same event.
        break;
      }
      const auto known = state_->fingers.find(finger);
      if (phase == TouchPhase::began) {
        // The end of an earlier touch was lost.
        if (known != state_->fingers.end()) carryOut(TouchPhase::cancelled, {known->second->touch});
        batch.push_back({finger, point, point, point});
      } else if (known != state_->fingers.end()) {
        const Touch& last = known->second->touch;
        batch.push_back({finger, point, last.start, last.point});
      }
    }
    if (!batch.empty()) carryOut(phase, batch);
  }
}

void Input::carryOut(TouchPhase phase, const std::vector<Touch>& batch) {
  // One group for each listener that takes all touches together, called after the single ones: two
  // fingers that go down in one batch reach it as one call with two touches.
  std::vector<std::pair<Finger::Entry<TouchesListener>, std::vector<Touch>>> together;

  for (const Touch& touch : batch) {
    std::shared_ptr<Finger> finger;
    if (phase == TouchPhase::began) {
      finger = std::make_shared<Finger>();
      const auto take = [&finger](const Held<InputListener>& listener) {
        if (auto* one = dynamic_cast<TouchListener*>(listener.get())) {
          finger->single.push_back({one, listener->registration_});
        } else if (auto* all = dynamic_cast<TouchesListener*>(listener.get())) {
          finger->together.push_back({all, listener->registration_});
        }
      };
      // Splits the fixed list at 0: with priorities -5, 0 and 3, the -5 comes before all nodes,
      // the 0 and the 3 after them. The iterator holds because no callback runs until all are
      // collected.
      const auto nodesFrom = std::find_if(state_->fixed.begin(), state_->fixed.end(),
                                          [](const auto& listener) { return listener->priority_ >= 0; });
      std::for_each(state_->fixed.begin(), nodesFrom, take);
      for (const auto& [node, home] : listeningNodes<Home>()) {
        // Backwards, so on one node the listener added last is asked first.
        std::for_each(home->listeners.rbegin(), home->listeners.rend(), take);
      }
      std::for_each(nodesFrom, state_->fixed.end(), take);
      state_->fingers[touch.finger] = finger;
    } else {
      const auto known = state_->fingers.find(touch.finger);
      if (known == state_->fingers.end()) continue;
      finger = known->second;
      // Erased before the callbacks, so takers() no longer finds a finger that is ending. The
      // local pointer keeps it alive until they are through.
      if (phase != TouchPhase::moved) state_->fingers.erase(known);
    }
    // The next move takes its start and its previous point from here.
    finger->touch = touch;

    if (phase == TouchPhase::began) {
      bool swallowed = false;
      std::vector<Finger::Entry<TouchListener>> claimers;
      for (const auto& entry : finger->single) {
        if (!entry.hears() || !entry.call<bool>(&TouchListener::began, touch)) continue;
        claimers.push_back(entry);
        swallowed = entry.listener->swallows;
        // If A claims without swallowing and B claims and swallows, C is never asked, and A and B
        // alone hear the rest of this finger.
        if (swallowed) break;
      }
      finger->single = std::move(claimers);
      // Listeners for all touches then hear nothing of this finger, neither now nor in its later
      // phases.
      if (swallowed) finger->together.clear();
    } else {
      const auto handler = phase == TouchPhase::moved   ? &TouchListener::moved
                           : phase == TouchPhase::ended ? &TouchListener::ended
                                                        : &TouchListener::cancelled;
      for (const auto& entry : std::vector(finger->single)) {
        if (entry.hears()) entry.call(handler, touch);
      }
    }

    for (const auto& entry : finger->together) {
      // Compared by listener, so the touches of several fingers meet in one group.
      auto known = std::find_if(together.begin(), together.end(),
                                [&](const auto& group) { return group.first.listener == entry.listener; });
      if (known == together.end()) known = together.insert(together.end(), {entry, {}});
      known->second.push_back(touch);
    }
  }

  const auto handler = phase == TouchPhase::began   ? &TouchesListener::began
                       : phase == TouchPhase::moved ? &TouchesListener::moved
                       : phase == TouchPhase::ended ? &TouchesListener::ended
                                                    : &TouchesListener::cancelled;
  for (const auto& [entry, touches] : together) {
    // Asked again, because a handler called before may have removed this listener or taken its
    // node off the stage.
    if (entry.hears()) entry.call(handler, touches);
  }
}

}  // namespace engine
