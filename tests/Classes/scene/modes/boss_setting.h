#pragma once

#include "Classes/scene/modes/guest.h"
#include "Classes/scene/modes/monster_base.h"
#include "engine/draw/label.h"
#include "engine/draw/progress_node.h"
#include "framework/scene_manager.h"
#include "tests/Classes/scene/play/level_setting.h"

// For the stories of the modes.

// A shipped level to change. A run can have one of each class.
template <class Info>
Info& copyOf(const BaseLevelInfo& level) {
  static Info copy;
  return copy = dynamic_cast<const Info&>(level);
}

// Whether a skeleton shows the animation, on whichever track.
inline bool performs(const engine::Skeleton& skeleton, const std::string& animation) {
  for (int track = 0; track <= 302; ++track)
    if (skeleton.currentAnimation(track) == animation) return true;
  return false;
}

inline MonsterBase& bossOf(Player& player) {
  player.waitUntil("the boss shows", [&] { return player.showing<MonsterBase>() != nullptr; });
  return *player.showing<MonsterBase>();
}

inline void waitForAct(Player& player, const std::string& animation) {
  const engine::Skeleton& body = *bossOf(player).getAnimation();
  player.waitUntil("the boss plays " + animation, [&] { return performs(body, animation); });
}

inline void waitForAct(Player& player, const Guest& guest, const std::string& animation) {
  player.waitUntil("the customer plays " + animation,
                   [&] { return performs(*guest.getSkeleton(), animation); });
}

inline float barPercent(Player& player) {
  return dynamic_cast<engine::ProgressNode&>(*player.node("hp_bar")).percent();
}

inline std::string labelText(const engine::Node& parent, int tag) {
  const auto* label = dynamic_cast<engine::Label*>(parent.childByTag(tag));
  return label ? label->text() : "";
}

// Reports pieces as collected and leaves the board as it is, so that no cascade adds to them.
inline void collect(Player& player, const std::string& type, int pieces = 1, int amount = 1) {
  GameTile tile({2, 2}, nullptr, {{"type", type}});
  for (int i = 0; i < pieces; ++i) levels::current(player).onCollect(&tile, amount);
}

// The same for a whole move.
inline void moveCollecting(Player& player, const std::string& type, int pieces = 1) {
  levels::current(player).onMoveStep();
  collect(player, type, pieces);
}

inline int tilesOf(Player& player, const char* layer, const std::string& prefix) {
  int count = 0;
  for (const GameTile* tile : *levels::current(player).board().getGameTileList(layer))
    count += tile->getType().starts_with(prefix);
  return count;
}

inline void waitForState(Player& player, GameState state) {
  player.waitUntil(
      "the level is in state " + std::to_string(static_cast<int>(state)),
      [&] { return levels::current(player).getGameState() == state; }, levels::kUntilDialog);
}

// With whatever is under way: the sanitizers see what outlives it.
inline void leaveAtOnce(Player& player) {
  SceneManager::getInstance()->popScene();
  player.waitUntilGone<BaseGameLayer>();
  player.wait(3);
}

// Goes on as the dialog of the lost level would have it, before that has opened.
inline void buyFiveMoves(Player& player) {
  waitForState(player, GameState::offerDue);
  levels::current(player).addStepGoonGame(5, ContinueKind::voucher);
  waitForState(player, GameState::playing);
}
