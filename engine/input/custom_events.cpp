/*
 * Keeps one sorted list of named listeners for the process and calls the matching ones directly
 * from raiseEvent(). Raising walks a copy of the list and compares it with the live one, so
 * handlers may change the list meanwhile.
 */
#include "engine/input/custom_events.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace engine {
namespace {

struct Listener {
  EventHandle handle;
  std::string name;
  int priority;
  std::function<void(const Value&)> handler;
};

// By priority, then in the order of adding.
std::vector<std::shared_ptr<const Listener>>& listeners() {
  static auto* list = new std::vector<std::shared_ptr<const Listener>>;
  return *list;
}

}  // namespace

EventHandle listenToEvent(std::string name, int priority, std::function<void(const Value&)> handler) {
  static EventHandle last = 0;
  auto listener = std::make_shared<Listener>(Listener{++last, std::move(name), priority, std::move(handler)});
  // Finds the place behind all equals: with priorities 0, 5, 5, 9 a new 5 goes before the 9.
  const auto place = std::upper_bound(listeners().begin(), listeners().end(), priority,
                                      [](int value, const auto& other) { return value < other->priority; });
  listeners().insert(place, std::move(listener));
  return last;
}

void ignoreEvent(EventHandle handle) {
  std::erase_if(listeners(), [handle](const auto& listener) { return listener->handle == handle; });
}

void raiseEvent(const std::string& name, const Value& data) {
  // The copy shares ownership, so a handler that removes its own listener stays alive until it
  // returns.
  for (const auto& listener : std::vector(listeners())) {
    const auto& now = listeners();
    if (listener->name != name || std::find(now.begin(), now.end(), listener) == now.end()) continue;
    if (listener->handler) listener->handler(data);
  }
}

}  // namespace engine
