// The moves of sprites and other nodes over the board, counted in cells.
#include "Classes/splash/board_timings.h"
#include "Classes/splash/game_chess_layer.h"
#include "engine/base/log.h"
#include "engine/stage/actions.h"
#include "engine/stage/stage.h"

namespace {

// Half of the time out by one step; then the node is put down one step before its goal, and comes in.
engine::Action* throughPortal(engine::Vec2 out, engine::Vec2 in, float duration,
                              std::function<engine::Vec2(const engine::Node&)> goalOf) {
  const auto jump = [in, goalOf = std::move(goalOf)](engine::Node* node) {
    node->setPosition(goalOf(*node) - in);
  };
  return engine::sequence(
      {engine::moveBy(duration / 2, out), engine::callWithNode(jump), engine::moveBy(duration / 2, in)});
}

}  // namespace

engine::TimedAction* GameChessLayer::_fallActionBy(Cell offset) const {
  if (offset.y >= 0 || std::abs(offset.x) > 1)
    engine::logAssertion("GameChessLayer", "_fallActionBy", __LINE__, "a fall that does not go down");
  return engine::moveBy(DURATION_FALL_UNIT * static_cast<float>(std::abs(offset.y)), getPositionAt(offset));
}

engine::Action* GameChessLayer::_conveyAction(GameTile* tile, Cell destination, Cell out, Cell in,
                                              float duration) const {
  // A copy of the action may run on the tile's paint node, which keeps its place within the cell.
  const engine::Node* paint = tile->paintNode();
  const engine::Vec2 paintGoal =
      paint ? paint->position() + getPositionAt(destination - tile->getPos()) : engine::Vec2{};
  return throughPortal(getPositionAt(out), getPositionAt(in),
                       duration < 0 ? 2 * DURATION_FALL_UNIT : duration,
                       [this, destination, paint, paintGoal](const engine::Node& node) {
                         return &node == paint ? paintGoal : spritePositionAt(destination, node.anchor());
                       });
}

engine::Action* GameChessLayer::getConveyAction(engine::Node*, Cell destination, Cell out, Cell in,
                                                float duration) const {
  return throughPortal(
      getPositionAt(out), getPositionAt(in), duration,
      [this, destination](const engine::Node& node) { return spritePositionAt(destination, node.anchor()); });
}

engine::Action* GameChessLayer::moveSpriteBy(engine::Node* node, Cell offset, float duration,
                                             engine::Action* after) const {
  engine::Action* oneFrame = after ? engine::wait(engine::Stage::get().frameInterval()) : nullptr;
  return node->run(engine::sequence({engine::moveBy(duration, getPositionAt(offset)), oneFrame, after}));
}

engine::Action* GameChessLayer::moveSpriteTo(engine::Node* node, Cell cell, float duration,
                                             engine::Action* after) const {
  return node->run(
      engine::sequence({engine::moveTo(duration, spritePositionAt(cell, node->anchor())), after}));
}
