/*
 * Sets up a practised player with rivals on the test server and leads him into the event; the
 * record is handed out by reference, so a story that writes to it changes the game's own state.
 */
#pragma once

// What the stories of the juice event begin with.

#include "Classes/scene/juice_event/action_scene.h"
#include "logic/logic.h"
#include "tests/host/server/rival.h"
#include "tests/story/main_screen.h"
#include "tests/story/story.h"

namespace juice_visit {

inline ActionInfo& record() { return logic().actionInfo; }
inline int diamonds() { return logic().player.getDiamond(); }

// Each rival gets 110 less than the one before, from 790 for Momo down to 240 for Nana.
inline Start veteran() {
  return {.passed = 30, .diamonds = 100, .fruit = 1500, .server = [](host::TestServer& server) {
            int juice = 900;
            for (const char* name : {"Momo", "Kiwi", "Lulu", "Taro", "Bartholomew", "Nana"})
              host::Rival(server, name).collectJuice(juice -= 110);
          }};
}

inline void enterEvent(Player& player) {
  main_screen::enter(player).jumpToScene("gzkh");
  player.waitFor<ActionScene>();
  player.wait(1.1f);
}

}  // namespace juice_visit
