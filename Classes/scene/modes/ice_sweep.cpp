#include "Classes/scene/modes/ice_sweep.h"

#include <map>

#include "Classes/game/game_manage.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/effect_skeletons.h"
#include "Classes/scene/play/level_layout.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

// Frost grows on the tile's cell, and under it the tile changes. On the left that is after the board was
// unlocked, so the tile may have gone.
void freezeOver(BaseGameLayer& level, Held<GameSurface> tile, std::function<void(GameSurface&)> change) {
  const Cell cell = tile->getPos();
  const auto frost = [&level, cell] {
    if (Node* flakes = playEffect(level.effectLayer(), 18, "spine/pfcj_Export/bk", "loop",
                                  level.convertTileToLayerPos(cell)))
      flakes->setScale(kBoardScale);
  };
  const float delay = 0.1f * static_cast<float>(level.board().getLayerSize().width - 1 - cell.x);
  level.run(sequence({wait(delay), call(frost), wait(0.9f), call([&level, tile, change = std::move(change)] {
                        if (level.board().isOnBoard(tile.get()) && tile->crashMark != CrashMark::removed)
                          change(*tile);
                      })}));
}

}  // namespace

void sweepInIce(BaseGameLayer& level, int priority) {
  GameManage& board = level.board();
  std::map<Cell, TileType> before;
  for (const auto& tile : board.getGameTileList("surface")->all<GameTile>())
    before[tile->getPos()] = tile->getTileType();
  if (TileLayer* layer = board.getLayerByPriority("surface", priority)) {
    board.uninstallLayer("surface");
    board.installLayer(layer);
  }

  for (int x = board.getLayerSize().width - 1; x >= 0; --x) {
    for (int y = 0; y < board.getLayerSize().height; ++y) {
      const auto old = before.find({x, y});
      auto* tile = dynamic_cast<GameSurface*>(board.getGameTileOf("surface", {x, y}));
      if (old == before.end()) {
        if (!tile) continue;
        tile->getSprite()->setOpacity(0);
        freezeOver(level, tile, [](GameSurface& ice) { ice.getSprite()->run(fadeIn(0.3f)); });
      } else if (!tile) {
        board.insertGameTile({x, y}, old->second.name());
      } else if (tile->getTileType().isSameKind(old->second) &&
                 old->second.variant() > tile->getTileType().variant()) {
        freezeOver(level, tile, [&board, thicker = old->second](GameSurface& ice) {
          ice.setType(thicker.name());
          ice.setHp(thicker.variantNumber());
          board.changeGameTile(&ice, thicker.name());
        });
      }
    }
  }
}
