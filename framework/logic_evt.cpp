/*
 * Keeps one ordered list of listeners per event number and calls them when that event is
 * dispatched. Removal by id, order or target only sets a flag; dispatch skips flagged entries and
 * empties their callbacks, and resetEvent takes them out of the lists. Entries are shared, so
 * dispatch can run over a copy while callbacks add, remove or dispatch again. The delayed variants
 * post the call and meet the listeners registered when it runs.
 */
#include "framework/logic_evt.h"

#include <algorithm>
#include <utility>

#include "engine/base/post.h"

int LogicEvt::addEventListener(int type, int param, std::string name, void* target, int order,
                               Callback callback) {
  auto added = std::make_shared<EvtData>(
      EvtData{std::move(callback), param, std::move(name), target, order, ++lastId_});
  Listeners& listeners = listeners_[type];
  // Stops at the first lower order, so equals stay in the order of adding: a new 3 in 5, 3, 1 goes
  // just before the 1.
  const auto place = std::find_if(listeners.begin(), listeners.end(),
                                  [order](const auto& other) { return other->order < order; });
  listeners.insert(place, std::move(added));
  return lastId_;
}

int LogicEvt::addEventListener(int type, int param, std::string name, void* target, Callback callback) {
  return addEventListener(type, param, std::move(name), target, 0, std::move(callback));
}

int LogicEvt::addEventListenerSingleByorder(int type, int param, std::string name, void* target, int order,
                                            Callback callback) {
  // Plain registrations have order 0, so a single one at 0 retires those too.
  removeEventListenerByorder(type, order);
  return addEventListener(type, param, std::move(name), target, order, std::move(callback));
}

template <class Condition>
void LogicEvt::markRemoved(Listeners& listeners, Condition condition) {
  for (const auto& listener : listeners) {
    if (condition(*listener)) listener->removed = true;
  }
}

// The id is looked up only under the given event; with another type nothing happens.
void LogicEvt::removeEventListener(int type, int id) {
  if (const auto found = listeners_.find(type); found != listeners_.end()) {
    markRemoved(found->second, [id](const EvtData& listener) { return listener.id == id; });
  }
}

void LogicEvt::removeEventListenerByorder(int type, int order) {
  if (const auto found = listeners_.find(type); found != listeners_.end()) {
    markRemoved(found->second, [order](const EvtData& listener) { return listener.order == order; });
  }
}

void LogicEvt::removeAllEventListenersForTarget(const void* target) {
  // Null means no owner; without this check it would remove all ownerless listeners.
  if (!target) return;
  for (auto& [type, listeners] : listeners_) {
    markRemoved(listeners, [target](const EvtData& listener) { return listener.target == target; });
  }
}

// A callback may hold the last reference to a screen that signs off here when it ends. So the next three
// let removed entries end only after the lists are whole again.
void LogicEvt::removeAllEventListenersForEvent(int type) {
  const auto found = listeners_.find(type);
  if (found == listeners_.end()) return;
  // A running dispatch still holds them.
  markRemoved(found->second, [](const EvtData&) { return true; });
  const auto ended = listeners_.extract(found);
}

void LogicEvt::removeAllEventListeners() {
  for (auto& [type, listeners] : listeners_) markRemoved(listeners, [](const EvtData&) { return true; });
  const auto ended = std::exchange(listeners_, {});
}

void LogicEvt::resetEvent() {
  // Takes a second reference to the removed entries, so that erase_if destroys none of them while
  // it is shifting the list.
  Listeners ended;
  for (auto& [type, listeners] : listeners_) {
    std::ranges::copy_if(listeners, std::back_inserter(ended), &EvtData::removed);
    std::erase_if(listeners, [](const auto& listener) { return listener->removed; });
  }
}

template <class Call>
void LogicEvt::dispatch(int type, Call call) {
  const auto found = listeners_.find(type);
  if (found == listeners_.end()) return;
  // The copy holds the listeners, so that nothing that a callback does to the lists can end one
  // that is still to be called or is running.
  const Listeners listeners = found->second;
  for (const auto& listener : listeners) {
    if (listener->removed || !listener->callback) continue;
    // A count and not a flag, because a callback may dispatch its own event again and be entered
    // twice.
    ++listener->calls;
    if (call(*listener) == 1) listener->removed = true;
    --listener->calls;
  }
  // What a spent callback holds must not live on until the next purge.
  for (const auto& listener : listeners) {
    // Waits for the outermost call, since a running function must not be destroyed. The exchange
    // nulls the member before the old callback ends, so code that runs at its end finds it empty.
    if (listener->removed && listener->calls == 0) std::exchange(listener->callback, nullptr);
  }
}

void LogicEvt::dispatchEvent(int type, int value) {
  dispatch(type, [&](const EvtData& listener) {
    return listener.callback(type, value, listener.param, listener.name);
  });
}

void LogicEvt::dispatchEvent(int type, int value, int param, const std::string& text) {
  dispatch(type, [&](const EvtData& listener) { return listener.callback(type, value, param, text); });
}

void LogicEvt::dispatchEventDelay(int type, int value) {
  // Captures the bus by pointer, so it must still exist when the call runs.
  engine::post([=, this] { dispatchEvent(type, value); });
}

void LogicEvt::dispatchEventDelay(int type, int value, int param, std::string text) {
  engine::post([=, this, text = std::move(text)] { dispatchEvent(type, value, param, text); });
}
