/*
 * Picks fruits and ordered pieces out of a board and animates them with a pulse, an exchange or a
 * reshuffle. The searches walk the board's objects afresh at each call, so nothing is cached here.
 * The one lasting mark is the user data that reserveFruit sets and getNormalFruitTiles checks. A
 * reshuffle goes through the loose fruits twice, drawing them in and throwing them out, and the
 * board takes its new order between the two.
 */
#include "Classes/scene/play/board_pieces.h"

#include <algorithm>

#include "Classes/config/element_catalogue.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/processes/placing.h"
#include "Classes/scene/play/effect_skeletons.h"
#include "Classes/splash/action_tags.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

constexpr float kWhirlSeconds = 0.85f;  // for the longest way, in or out
constexpr float kWhirledScale = 0.01f;

bool mentions(const TileType& type, const char* text) { return type.name().find(text) != std::string::npos; }

bool countsAs(const GameTile& tile, const TileType& wanted) {
  const TileType& type = tile.getTileType();
  if (tile.isSimilar(wanted) || (wanted.isFruit() && type.isSameKind(wanted))) return true;
  if (wanted.name() == special_ele_typ && type.isFruit()) return fruit::isOrderedAsSpecial(type);
  if (wanted.name() == special_postions_typ) return type.name().starts_with("obstacle_12");
  if (mentions(wanted, "surfacecollect")) return mentions(type, "obstacle_02");  // drops leave the puddles
  // Wanted type and piece must name the same one of these groups: an order with obstacle_04 in its
  // name does not take an obstacle_03 piece here.
  return std::ranges::any_of(std::array{"obstacle_03", "obstacle_04", "obstacle_06"}, [&](const char* kind) {
    return mentions(wanted, kind) && mentions(type, kind);
  });
}

// Calls with the sprite of each fruit that a reshuffle moves, and with its bubble.
template <class Move>
void forLooseFruits(const GameManage& board, Move move) {
  for (const GameObject* piece : board.getAllObjects()) {
    if (!GameManage::isBaseFruit(piece) || !piece->canTouch()) continue;
    move(*piece->getSprite(), piece->getPos());
    if (Node* bubble = piece->paintNode()) move(*bubble, piece->getPos());
  }
}

Action* whirl(float seconds, Vec2 to, int opacity, float scale) {
  return together({fadeTo(seconds, opacity), moveTo(seconds, to), scaleTo(seconds, scale)});
}

}  // namespace

Tiles getNormalFruitTiles(const GameManage& board, const std::vector<Cell>& avoid, bool noSurface) {
  Tiles fruits;
  for (GameObject* piece : board.getAllObjects()) {
    const Cell cell = piece->getPos();
    // Any user data that is not null counts as a reservation.
    if (!GameManage::isBaseFruit(piece) || board.getTopOf(cell) || piece->getUserData()) continue;
    if (noSurface && board.getGameTileOf("surface", cell)) continue;
    if (std::ranges::count(avoid, cell) == 0) fruits.emplace_back(piece);
  }
  return fruits;
}

// The fruit's own address serves only as a value that is not null.
void reserveFruit(GameTile& fruit) { fruit.setUserData(&fruit); }

Tiles getFruitTilesByType(const GameManage& board, const TileType& type) {
  Tiles pieces;
  for (GameObject* piece : board.getAllObjects())
    if (countsAs(*piece, type)) pieces.emplace_back(piece);
  return pieces;
}

void doEnterAction(GameManage& board, const TileType& type) {
  board.touchChess();
  for (const auto& piece : getFruitTilesByType(board, type)) {
    // Pieces of this group pulse through their paint node, which may be missing.
    Node* node = mentions(type, "obstacle_04") ? piece->paintNode() : piece->getSprite();
    // A node that already runs an action is left alone, so a second call cannot stack pulses or
    // disturb its scale.
    if (node && node->runningActions() == 0)
      node->run(sequence({scaleTo(0.2f, 1.2f), wait(0.1f), scaleTo(0.1f, 1)}));
  }
}

void turnFruitInto(GameManage& board, const GameTile& fruit, const std::string& type) {
  // The board is asked first, and the fruit is looked into only if it is still there.
  if (board.isOnBoard(&fruit) && !fruit.runs(kCrushTag)) replaceTile(board, fruit.getPos(), type);
}

void showReshuffle(GameManage& board, bool recolour) {
  const Vec2 centre = board.getPositionAt({board.getLayerSize().width, board.getLayerSize().height}) / 2;
  // Time grows with distance: a fruit half as far from the centre as the board's origin takes
  // 0.425 s.
  const auto secondsFor = [centre](float distance) { return kWhirlSeconds * distance / centre.length(); };
  Node* pieces = board.getLayer("object");
  playEffect(board, pieces->z() - 1, "spine/daoju_export/daoju_xuanfeng", "xuanfeng", centre);

  forLooseFruits(board, [&](Node& node, Cell) {
    node.run(whirl(secondsFor(node.position().distanceTo(centre)), centre, 0, kWhirledScale));
  });
  // Runs after showReshuffle has returned, hence the copies of its locals. The cells are read
  // after resortChess, so each fruit flies to its new home.
  const auto throwOut = [&board, recolour, centre, secondsFor] {
    board.resortChess(recolour);
    forLooseFruits(board, [&](Node& node, Cell cell) {
      const Vec2 home = board.middleOf(cell);
      // The cap keeps the wait below from turning negative. Near fruits start later, so that all
      // land together at 0.85 s.
      const float seconds = std::min(secondsFor(centre.distanceTo(home)), kWhirlSeconds);
      node.setPosition(centre);
      node.setScale(kWhirledScale);
      node.run(sequence({wait(kWhirlSeconds - seconds), whirl(seconds, home, 255, 1)}));
    });
  };
  // Both pauses of 1 s outlast the 0.85 s whirl, so the board is unlocked only once the fruits are
  // home.
  pieces->run(sequence({wait(1), call(throwOut), wait(1), call([&board] { board.unlock(); })}));
}
