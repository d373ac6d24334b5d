/*
 * Adds the points for a popsicle, then sets off at most one of three effects, chosen by its kind.
 * Lines and the blast strike their cells at once through hit(), while the rainbow effect strikes
 * half a second later, when its sparkles have played. The popsicle must still have its origin and
 * size, from which the struck cells are worked out.
 */
#include "Classes/scene/modes/popsicle_effects.h"

#include "Classes/game/game_manage.h"
#include "Classes/scene/modes/ice_candy.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/effect_skeletons.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/splash/action_tags.h"
#include "Classes/splash/board_timings.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

constexpr int kPointsPerCell = 100;

// Cells without a tile come here as null and are passed over, so the callers need not check the
// board's edges.
void hit(GameManage& board, GameTile* tile) {
  if (tile) board.crashElem(tile, DURATION_CRASH, CrashKind::effect, "");
}

Node* showBlast(BaseGameLayer& level, const IceCandy& popsicle,
                const char* animation) {  // bang bing: a popsicle
  return playEffect(level.effectLayer(), 20, "spine/bbx_export/bbx", animation,
                    level.board().worldPoint(popsicle.position()));
}

// Strikes as many parallel lines as the popsicle is wide across its short side: one of 2 columns
// and 4 rows at x = 3 clears x = 3 and x = 4. A square one counts as upright.
void clearLines(BaseGameLayer& level, const IceCandy& popsicle) {
  GameManage& board = level.board();
  const bool isUpright = popsicle.getColumns() <= popsicle.getRows();
  const Cell origin = popsicle.getOrigin();
  for (int line = 0; line < std::min(popsicle.getColumns(), popsicle.getRows()); ++line) {
    if (Node* blast = showBlast(level, popsicle, "zhadan")) blast->setRotation(isUpright ? 90 : 0);
    for (const auto& tile :
         isUpright ? board.getElemOfRow(origin.x + line) : board.getElemOfLine(origin.y + line))
      hit(board, tile.get());
  }
}

void blastAround(BaseGameLayer& level, const IceCandy& popsicle) {
  // Both loops run one cell past each side, so 1 column and 2 rows give 3 x 4 = 12 cells, those of
  // the popsicle included.
  for (int y = -1; y <= popsicle.getRows(); ++y)
    for (int x = -1; x <= popsicle.getColumns(); ++x)
      hit(level.board(), level.board().getCrashElemOfPos(popsicle.getOrigin() + Cell{x, y}));
  showBlast(level, popsicle, "baozha");
}

void enchantAll(BaseGameLayer& level, const TileType& type) {
  for (const Held<GameObject>& piece : level.board().getCrashObjectsOfType(type)) {
    if (piece->runs(kCrushTag)) continue;
    const Cell cell = piece->getPos();
    playEffect(level, LevelZ::flights, kBoosterSkeleton, kWandSparkle, level.convertTileToLayerPos(cell));
    // The board may change during the wait, so the cell is looked at again: if it is empty, or its
    // piece is already being crushed, nothing is struck. The captured handle keeps the piece alive
    // until then.
    level.run(sequence({wait(0.5f), call([&level, piece, cell] {
                          const GameObject* there = level.board().getObjectOf(cell);
                          if (there && !there->runs(kCrushTag))
                            level.board().crashFromTop(piece.get(), DURATION_CRASH, CrashKind::effect, "",
                                                       "");
                        })}));
  }
}

}  // namespace

void removeOnePopsicle(BaseGameLayer& level, const IceCandy& popsicle, const std::string& pieceAbove) {
  // A popsicle of 2 by 3 cells brings 600 points.
  level.setScore(level.getScore() + kPointsPerCell * popsicle.getColumns() * popsicle.getRows());
  if (popsicle.getEffect() == IceCandy::Effect::line) clearLines(level, popsicle);
  if (popsicle.getEffect() == IceCandy::Effect::boom) blastAround(level, popsicle);
  if (popsicle.getEffect() == IceCandy::Effect::rainbow) enchantAll(level, TileType(pieceAbove));
}
