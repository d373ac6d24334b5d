/*
 * Fits the board into its screen and draws what lies behind and over it. The backdrop belongs to
 * the screen, while the frame and the effects are children of the board, so they use its cell
 * coordinates and follow the scale that fitInto() sets. Burst and flash remove themselves when
 * they are done.
 */
#include "host/board/board_looks.h"

#include <algorithm>
#include <numbers>

#include "Classes/game/pieces/grids.h"
#include "Classes/splash/game_chess_layer.h"
#include "engine/draw/draw_node.h"
#include "engine/draw/particles.h"
#include "engine/stage/actions.h"

namespace host {

namespace {

using engine::Color;
using engine::Size;
using engine::Vec2;

constexpr Size kMargin{22, 110};  // between the board and each edge of the screen, at least
constexpr int kEffectsZ = 100;

// The frame: coats of paint, each reaching less far beyond the cells than the one below.
constexpr struct {
  // Also the radius of the coat's corners, which puts the centre of each rounding exactly on a
  // corner of the cell.
  float reach;
  float drop;
  Color color;
} kCoats[] = {{13, 5, {84, 50, 28}}, {13, 0, {124, 76, 40}}, {10, 0, {240, 196, 120}}, {3, 0, {58, 74, 92}}};

void drawRounded(engine::DrawNode& node, Vec2 middle, Size size, float radius, Color color) {
  constexpr int kCornerSteps = 6;
  constexpr Vec2 kCorners[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
  std::vector<Vec2> outline;
  for (int quarter = 0; const Vec2 corner : kCorners) {
    // The centre of this corner's arc, one radius in from both edges. The radius must not exceed
    // half the shorter side, or the centres would change places.
    const Vec2 pivot =
        middle + Vec2{corner.x * (size.width / 2 - radius), corner.y * (size.height / 2 - radius)};
    for (int step = 0; step <= kCornerSteps; ++step) {
      const float quarters = static_cast<float>(quarter) + static_cast<float>(step) / kCornerSteps;
      // Each corner sweeps a quarter turn that starts where the last one ended, giving 4 * 7 = 28
      // points in order. Quarter 1, step 3 is 1.5 quarters or 135 degrees, the middle of the
      // second corner.
      outline.push_back((pivot + Vec2{radius, 0}).rotated(pivot, quarters * std::numbers::pi_v<float> / 2));
    }
    ++quarter;
  }
  node.polygon(outline, color);
}

}  // namespace

void addBackdrop(engine::Node& screen) {
  engine::Sprite* backdrop = engine::Sprite::create("images/board_backdrop.png");
  if (!backdrop) return;
  backdrop->setPosition(screen.size().width / 2, screen.size().height / 2);
  // A picture 800 high grows by 1.5 on a screen 1200 high; on a lower screen it keeps its size and
  // is not shrunk.
  backdrop->setScale(std::max(1.f, screen.size().height / backdrop->size().height));
  screen.addChild(backdrop, -1);
}

void fitInto(GameChessLayer& board, const engine::Node& screen) {
  const Size room = screen.size(), size = board.size();
  // The 1 keeps a small board from being enlarged. A board of 700 by 700 on a screen of 640 by
  // 1136 gets min(1, 0.851, 1.309) = 0.851, is 596 wide and starts at x = 22.
  const float scale = std::min(
      {1.f, (room.width - 2 * kMargin.width) / size.width, (room.height - 2 * kMargin.height) / size.height});
  board.setScale(scale);
  board.setPosition((room.width - size.width * scale) / 2, (room.height - size.height * scale) / 2);
}

void addFrame(GameChessLayer& board) {
  engine::DrawNode* frame = engine::DrawNode::create();
  const Size tile = board.getTileSize();
  // One coat is finished on all cells before the next begins, so the coats of neighbours merge
  // into one outline. With the loops swapped, a cell's dark coat would cover the lighter ones
  // beside it.
  for (const auto& [reach, drop, color] : kCoats) {
    for (GameTile* ground : *board.getGameTileList("conveyor")) {
      if (dynamic_cast<MoveGrid*>(ground)) continue;  // it would leave its frame behind
      drawRounded(*frame, board.middleOf(ground->getPos()) - Vec2{0, drop},
                  {tile.width + 2 * reach, tile.height + 2 * reach}, reach, color);
    }
  }
  board.addChild(frame, -2);
}

void addBurst(GameChessLayer& board, Cell cell) {
  engine::Particles* burst = engine::Particles::createFromFile("particle/crush.plist");
  burst->setRemoveWhenFinished(true);
  burst->setPosition(board.middleOf(cell));
  board.addChild(burst, kEffectsZ);
}

void addFlash(GameChessLayer& board, Cell cell) {
  constexpr float kSeconds = 0.35f;
  engine::DrawNode* flash = engine::DrawNode::create();
  // Drawn around the node's own origin, so that setPosition() alone brings it to the cell.
  drawRounded(*flash, {}, board.getTileSize(), 14, {255, 250, 215, 200});
  flash->setPosition(board.middleOf(cell));
  flash->run(engine::sequence({engine::fadeOut(kSeconds), engine::removeSelf()}));
  board.addChild(flash, kEffectsZ);
}

}  // namespace host
