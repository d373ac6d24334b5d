/*
 * Gives the main screen's stories a count of requests received, an event sender that also runs a
 * frame, and a server set-up with changed operator data.
 */
#pragma once

#include "Classes/scene/common/scroll_layer.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "logic/logic.h"
#include "tests/host/server/rival.h"
#include "tests/story/main_screen.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

// What the stories of the main screen share.
namespace hub {

inline size_t asked(Player& player, int command) { return player.server().arrivals(command).size(); }

inline void raise(Player& player, int event, int value = 0, int param = 0, const std::string& text = "") {
  logic().dispatchEvent(event, value, param, text);
  player.frame();
}

// For Start::server
inline auto operatorData(std::string changes) {
  // Captured by value, because the lambda runs after this function and its parameter have ended.
  return [changes](host::TestServer& server) { server.setOperatorData(changes); };
}

}  // namespace hub
