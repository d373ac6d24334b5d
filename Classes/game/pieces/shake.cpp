#include "Classes/game/pieces/shake.h"

#include "Classes/splash/action_tags.h"
#include "Classes/splash/game_chess_layer.h"
#include "engine/stage/actions.h"

namespace {

constexpr engine::Vec2 kHop{0, 3};

// A fall or a swap takes the piece along from the middle of a hop. Those pixels would add up, since the
// board does not tidy sprites that run an action. The cell is the one in which the sprite shows: at the end
// of a slide that is not yet the piece's own.
void centreUnlessMoving(const GameChessLayer& board, engine::Node& sprite) {
  if (sprite.runningActions() > 1) return;
  sprite.setPosition(board.spritePositionAt(board.postion2Pos(sprite.box().center()), sprite.anchor()));
}

}  // namespace

void startShake(const GameChessLayer* board, engine::Node* sprite, float secondsEachWay) {
  if (sprite->actionByTag(kIdleTag)) return;
  engine::Action* hop = engine::sequence({
      engine::callWithNode([board](engine::Node* node) { centreUnlessMoving(*board, *node); }),
      engine::moveBy(secondsEachWay, kHop),
      engine::moveBy(secondsEachWay, -kHop),
  });
  sprite->run(engine::repeatForEver(hop), kIdleTag);
}
