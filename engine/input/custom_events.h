#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/value.h"

namespace engine {

// Raised after the GL context was lost and made anew.
constexpr const char* kRendererRecreated = "event_renderer_recreated";

// Events by name, for what no module of its own exists. Engine thread only.
//
// Raising one calls its listeners at once, lower priority first, then in the order of adding.
// Listeners may add and remove listeners: a removed one is not called any more, a new one hears
// the next event.
using EventHandle = uint64_t;  // 0 is none
EventHandle listenToEvent(std::string name, int priority, std::function<void(const Value& data)> handler);
void ignoreEvent(EventHandle handle);  // twice, or 0, does nothing
void raiseEvent(const std::string& name, const Value& data = {});

}  // namespace engine
