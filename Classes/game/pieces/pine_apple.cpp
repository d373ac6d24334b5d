#include "Classes/game/pieces/pine_apple.h"

#include "Classes/audio/audio.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/shake.h"
#include "Classes/game/skeletons.h"
#include "engine/base/text_format.h"
#include "engine/stage/actions.h"

namespace {

constexpr int kLastMove = 1;
constexpr float kShakeSeconds = 0.08f;
constexpr int kExplosionZ = 10;

// No crush, so nobody collects it. Boluo is a pineapple.
void explode(PineApple& pineapple) {
  GameManage& board = *pineapple.board;
  audio_pinapple_bomb();
  engine::Skeleton* explosion = createSkeleton("spine/tsys/boluo", board.middleOf(pineapple.getPos()));
  playOnce(explosion, "boluo");
  board.addChild(explosion, kExplosionZ);
  board.removeGameTile(&pineapple);
}

}  // namespace

void PineApple::onStepOver() {
  const int movesLeft = getTileType().variantNumber();
  getSprite()->run(engine::call([self = engine::Held(this), movesLeft] {
    if (!self->board->isOnBoard(self.get())) return;
    if (movesLeft > kLastMove)
      self->freshStatus(movesLeft - 1, self->getSprite());
    else if (movesLeft == kLastMove)
      explode(*self);
  }));
}

void PineApple::freshStatus(int movesLeft, engine::Node* node) {
  setType(getTileType().withVariant(engine::fillText("%02d", {movesLeft})).name());
  board->changeGameTile(this, getType());
  if (movesLeft == kLastMove) runShakeAction(node);
}

void PineApple::runShakeAction(engine::Node* node) { startShake(board, node, kShakeSeconds); }

// Even the trial of a swap that is refused counts as being carried, and must not end the warning.
void PineApple::onConvey() {
  FragileObject::onConvey();
  if (getTileType().variantNumber() == kLastMove) runShakeAction(getSprite());
}

void PineApple::fallEnd(engine::Node* node) {
  // A piece that has taken its place during the fall has its sprite too, and keeps its own picture.
  if (board->isOnBoard(this)) freshStatus(getTileType().variantNumber(), node);
  FragileObject::fallEnd(node);
}
