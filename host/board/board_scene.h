#pragma once

#include <optional>

#include "Classes/game/crash_delegate.h"
#include "engine/input/layer.h"
#include "host/board/autoplay.h"
#include "host/board/board_options.h"
#include "host/board/playable_maps.h"

namespace engine {
class Scene;
}

namespace host {

// A board to play on for ever, without goal, score or count of moves. It does the least that a board needs of
// its owner, and goes when the game has its play layer.
class BoardPlayer : public engine::Layer, private CrashDelegate {
 public:
  static BoardPlayer* create(PlayableMap map, bool autoplay);
  bool init(PlayableMap map, bool autoplay);
  ~BoardPlayer() override;

  // Null until it is on stage, and when the map can't be loaded. Another one after each dead end.
  GameManage* board() const { return board_; }

  void onEnter() override;
  void update(float seconds) override;
  bool onTouchBegan(const engine::Touch& touch) override;
  void onTouchMoved(const engine::Touch& touch) override;
  void onTouchEnded(const engine::Touch& touch) override;

 private:
  void onMoveStep() override { groupsInMove_ = 0; }
  void onShapeCrash(Shape shape, int pieces) override;
  void onCrash(CrashKind kind, GameTile* tile, const std::string& cause) override;
  void onSwapEffectCrash(GameTile* first, GameTile* second) override;
  void onNoMoves(bool deadEnd) override;

  void setUpBoard();
  void reshuffle();
  engine::Vec2 onBoard(const engine::Touch& touch) const;

  PlayableMap map_;
  std::optional<Autoplay> autoplay_;
  GameManage* board_ = nullptr;
  int groupsInMove_ = 0;
};

// A scene with nothing but that. Null, and an error in the log, for a name that is no level's map.
engine::Scene* createBoardScene(const BoardOptions& options);

}  // namespace host
