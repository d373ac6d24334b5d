/*
 * Turns the type named in a tile's properties into a new piece of the class that its layer uses
 * for it. The create methods pack their arguments into an Order and look up a maker by the kind in
 * its type; objects are sorted by category first. The maker builds the piece, gives it the board
 * and then runs the setUp for its class, which may read more from the board. An unknown kind gives
 * null for surfaces and tops, but a tile of the plain base class for conveyors and obstacles.
 */
#include "Classes/game/fruit_factory.h"

#include <span>
#include <string_view>

#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/butterfly.h"
#include "Classes/game/pieces/coala.h"
#include "Classes/game/pieces/comb.h"
#include "Classes/game/pieces/covers.h"
#include "Classes/game/pieces/creatures.h"
#include "Classes/game/pieces/flowers.h"
#include "Classes/game/pieces/fruit.h"
#include "Classes/game/pieces/fruit_pai.h"
#include "Classes/game/pieces/fruit_tree_object.h"
#include "Classes/game/pieces/grids.h"
#include "Classes/game/pieces/juice_pot.h"
#include "Classes/game/pieces/lady_bug.h"
#include "Classes/game/pieces/obstacles.h"
#include "Classes/game/pieces/pine_apple.h"
#include "Classes/game/pieces/platters.h"
#include "Classes/game/pieces/roses.h"
#include "Classes/game/pieces/surfaces.h"

namespace {

// The tile that the board asks for.
struct Order {
  GameManage* board;
  Cell cell;
  engine::Sprite* sprite;
  const engine::ValueMap& properties;
  // Read from properties, which must therefore be declared before it. Whoever builds an Order
  // gives only the first four members.
  TileType type{engine::valueAt(properties, "type").asText()};
};

// --- Most classes need nothing but the order. These also ask the board.

template <class Tile>
void setUp(Tile&, const GameManage&) {}

void setUp(FruitPai& pie, const GameManage& board) {
  for (const std::string& element : board.getElements())
    if (const TileType type(element); fruit::isPlain(type)) pie.addNeddColor(type.kind());
}

// A chestnut has the number of its own object in the map, else that of the cell at which it comes in.
void setUp(ChestnutObject& chestnut, const GameManage& board) {
  constexpr char kNumber[] = "chestnutArray";
  const Cell cell = chestnut.getPos();
  // The object's own number wins, even on a fresh cell. With neither, setNo is not called and the
  // chestnut stays as it was built.
  if (const engine::ValueMap& own = board.getPropertiesOf("object", cell); own.contains(kNumber))
    chestnut.setNo(own.at(kNumber).asInt());
  else if (board.isFreshPos(cell))
    chestnut.setNo(engine::valueAt(board.getPropertiesOf("ground", cell), kNumber).asInt());
}

void setUp(Road& road, const GameManage& board) {
  const engine::ValueMap& own = board.getPropertiesOf("surface", road.getPos());
  // Text that cannot be read as a cell becomes kNoStep, at which the koala's walk ends.
  road.nextDirection = readCell(engine::valueAt(own, "leadTo").asText()).value_or(kNoStep);
}

template <class Tile>
GameTile* make(const Order& order) {
  auto* tile = new Tile(order.cell, order.sprite, order.properties);
  tile->board = order.board;
  // Comes after the board is set. The empty template is an exact match for any class without its
  // own overload, so it also beats an overload for a base class: a class derived from Road would
  // need its own setUp.
  setUp(*tile, *order.board);
  return tile;
}

// For a kind that is one thing as variant "01" and another as "02".
template <class First, class Second>
GameTile* makeByVariant(const Order& order) {
  // Any other variant gives null, and makeObstacle passes that on instead of falling back to
  // GameObject: kind 6 with variant "03" makes nothing.
  if (order.type.variant() == "01") return make<First>(order);
  return order.type.variant() == "02" ? make<Second>(order) : nullptr;
}

// --- The classes by kind. Each table holds only subclasses of its layer's base class.

using Maker = GameTile* (*)(const Order&);
template <class Kind>
struct Row {
  Kind kind;
  Maker make;
};

// clang-format off
constexpr Row<std::string_view> kConveyors[] = {
    {"05", make<MoveGrid>},
    {"06", make<MagicGrid>},
};
// There is no row for 15, so that kind becomes a plain GameObject.
constexpr Row<int> kObstacles[] = {
    {1, make<Luobokuang>},
    {2, make<Drip>},
    {3, make<Marshmallow>},
    {4, make<Chicken>},
    {5, make<FruitTreeObject>},
    {6, makeByVariant<Coconut, CoconutJuice>},
    {7, make<Guodong>},
    {8, make<NiGuai>},
    {9, make<Pinpan>},
    {10, make<FruitPai>},
    {11, make<Bricks>},
    {12, make<JuicePot>},
    {13, makeByVariant<Yumi, YumiXin>},
    {14, make<ChestnutObject>},
    {16, make<PineApple>},
    {17, make<Juice>},
    {18, make<Comb>},
    {19, make<DragonFruit>},
    {20, make<Coala>},
    {21, make<CoalaEnd>},
    {22, make<Guolan>},
    {23, make<GuojiangPing>},
    {24, make<Butterfly>},
    {25, make<Flowers>},
};
constexpr Row<std::string_view> kSurfaces[] = {
    {"01", make<Ice>},
    {"02", make<Mud>},
    {"03", make<Huanseqi>},
    {"04", make<Dobler>},
    {"05", make<ColorClear>},
    {"06", make<Road>},
};
constexpr Row<std::string_view> kCollectSurfaces[] = {
    {"01", make<WaterMark>},
    {"02", make<RoadRock>},
};
constexpr Row<std::string_view> kTops[] = {
    {"01", make<Web>},
    {"02", make<IceCube>},
    {"03", make<Cover>},
    {"04", make<Guojiang>},
    {"05", make<GiftBox>},
    {"06", make<Rose>},
};
// clang-format on

GameTile* makeNothing(const Order&) { return nullptr; }

// The first row with the same text wins. A kind without a row goes to otherwise, which makes
// nothing unless the caller passes another maker, as createConveyor does.
GameTile* makeByKind(std::span<const Row<std::string_view>> table, const Order& order,
                     Maker otherwise = makeNothing) {
  for (const auto& row : table)
    if (row.kind == order.type.kind()) return row.make(order);
  return otherwise(order);
}

// Only here the kind counts as a number, so that "5" is as good as "05".
GameTile* makeObstacle(const Order& order) {
  const int kind = order.type.kindNumber();
  for (const auto& row : kObstacles)
    if (row.kind == kind) return row.make(order);
  return make<GameObject>(order);
}

// For a fruit the variant, not the kind, tells a ladybug from the rest. A category other than
// fruit, random or obstacle gives null.
GameTile* makeObject(const Order& order) {
  const TileType& type = order.type;
  if (type.isFruit()) return type.variant() == fruit::kLadybug ? make<LadyBug>(order) : make<Fruit>(order);
  if (type.category() == "random") return make<Fruit>(order);  // the set-up of the level gives it a colour
  return type.category() == "obstacle" ? makeObstacle(order) : nullptr;
}

}  // namespace

GameConveyor* FruitFactory::createConveyor(Cell cell, engine::Sprite* sprite, const Properties& properties) {
  const Order order{board_, cell, sprite, properties};
  // The cast is not checked at run time, since makers return a GameTile. It holds only while every
  // row and the fallback make a GameConveyor; a row with a class of another layer would still
  // compile.
  return static_cast<GameConveyor*>(makeByKind(kConveyors, order, make<GameConveyor>));
}

GameObject* FruitFactory::createObject(Cell cell, engine::Sprite* sprite, const Properties& properties) {
  // A null from makeObject stays null through the cast, so the caller has to expect it.
  return static_cast<GameObject*>(makeObject({board_, cell, sprite, properties}));
}

GameSurface* FruitFactory::createSurface(Cell cell, engine::Sprite* sprite, const Properties& properties) {
  return static_cast<GameSurface*>(makeByKind(kSurfaces, {board_, cell, sprite, properties}));
}

GameSurface1* FruitFactory::createSurface1(Cell cell, engine::Sprite* sprite, const Properties& properties) {
  return static_cast<GameSurface1*>(makeByKind(kCollectSurfaces, {board_, cell, sprite, properties}));
}

GameTop* FruitFactory::createTop(Cell cell, engine::Sprite* sprite, const Properties& properties) {
  return static_cast<GameTop*>(makeByKind(kTops, {board_, cell, sprite, properties}));
}
