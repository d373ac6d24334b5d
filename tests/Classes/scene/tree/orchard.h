#pragma once

#include "Classes/scene/common/scroll_layer.h"
#include "Classes/scene/tree/crown.h"
#include "logic/logic.h"
#include "tests/host/server/rival.h"
#include "tests/story/main_screen.h"
#include "tests/story/story.h"

// What the stories of the own tree and of visits share.
namespace orchard {

inline std::string me() { return logic().player.getId(); }

inline void refreshFriends(Player& player) {
  logic().nt_friendlist();
  player.frame(20);
}

// Time goes on for the server alone, until every tree there is ripe.
inline void ripenAllTrees(Player& player) {
  player.server().advance(5 * 86400);
  logic().nt_fruitinfo("");
  player.frame(20);
}

inline void tapCrown(Player& player) { player.tapAt(player.node("crown")->worldPoint({1280, 1150})); }

inline void waitForCalm(Player& player, const Crown& crown) {
  player.waitUntil(
      "the crown is calm", [&crown] { return !crown.isShaking(); }, 20);
}

}  // namespace orchard
