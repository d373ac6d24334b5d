/*
 * Turns a tiled map file into a playable board: it indexes the picture ids, rearranges the layers
 * for drawing, and fills the registries of tiles and the maps of properties, portals and walls.
 * The steps of loading depend on each other. The board's size comes first, since registries and
 * tags are measured by it; the type index precedes whatever looks up a type by id; the walls come
 * last, because they count only where a conveyor tile exists. The lookups at the end read the
 * registries that loading has filled.
 */
#include "Classes/splash/game_chess_layer.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "Classes/splash/map_objects.h"
#include "engine/base/log.h"
#include "engine/draw/clipping_node.h"
#include "framework/common_util.h"

using engine::TileLayer;
using engine::valueAt;
using engine::Vec2;

namespace {

// In the order in which their tiles are made: a tile's onEnter finds what lies below it.
constexpr const char* kLayersWithTiles[] = {"conveyor", "surface", "surfacecollect", "object", "top"};
constexpr const char* kGroupsWithProperties[] = {"ground", "mark", "conveyor", "surface", "object", "top"};

struct MarkKind {
  std::string_view type;
  float lift;   // of its picture, in tiles
  Cell across;  // the step that it forbids, there and back
};
constexpr MarkKind kMarkKinds[] = {
    {"mark_01_01", -1.f / 3, kNoStep}, {"mark_01_02", 1.f / 3, kNoStep}, {"mark_02_01", -1, kNoStep},
    {"mark_03_01", 0, kRight},         {"mark_03_02", 0, kUp},
};

MarkKind markKindOf(std::string_view type) {
  const auto* found = std::ranges::find(kMarkKinds, type, &MarkKind::type);
  return found != std::end(kMarkKinds) ? *found : MarkKind{{}, 0, kNoStep};
}

// Asks for exactly two parts, as readCell alone would take "3,4,5" for (3, 4).
std::optional<Cell> portalDestinationOf(const engine::ValueMap& mark) {
  const std::string text = valueAt(mark, "toPos").asText();
  std::vector<std::string> parts;
  CommonUtil::split(text, ",", parts);
  return parts.size() == 2 ? readCell(text) : std::nullopt;
}

// Of several groups of one name the first counts, so a map can offer them as alternatives.
void shuffle(std::vector<engine::ObjectGroup>& groups) {
  // The modulo can't meet a size of 0, since the loop doesn't run for an empty list.
  for (engine::ObjectGroup& group : groups)
    std::swap(group, groups[static_cast<size_t>(std::rand()) % groups.size()]);
}

// Cuts towards 0: with tiles of 64 pixels, 130 gives 2 and -10 gives 0. The test is written so
// that NaN fails it and becomes -kFar, because turning NaN or a huge float into an int is
// undefined. A tile size below 1 counts as 1, so nothing is divided by 0.
int wholeTiles(float pixels, float tile) {
  constexpr float kFar = 1e6f;  // off every board, and still an int
  const float near = pixels > -kFar ? std::min(pixels, kFar) : -kFar;
  return static_cast<int>(near) / std::max(static_cast<int>(tile), 1);
}

}  // namespace

GameChessLayer* GameChessLayer::createWithTMXFile(const std::string& file, BaseFactory* factory) {
  auto* board = engine::createWith<GameChessLayer>();
  return board && board->initWithTMXFile(file, factory) ? board : nullptr;
}

GameChessLayer::GameChessLayer() = default;

// Actions and timers hold tiles, and tiles hold the nodes on which those run: none of them would ever go.
GameChessLayer::~GameChessLayer() {
  cleanUp();
  for (const char* layer : kLayersWithTiles) registryOf(layer)->reset(layerSize_.width * layerSize_.height);
}

bool GameChessLayer::initWithTMXFile(const std::string& file, BaseFactory* factory) {
  factory_ = factory;
  if (!initWithFile(file)) return false;
  const auto required = [&](const std::string& name) {
    TileLayer* layer = findLayer(name);
    if (!layer)
      engine::logAssertion("GameChessLayer", "initWithTMXFile", __LINE__, file + " has no layer " + name);
    return layer;
  };
  TileLayer* ground = required("conveyor");
  objectLayer_ = required("object");
  if (!ground || !objectLayer_) return false;

  // Tags are x + y * width: on a board 9 wide, (2, 1) has tag 11. So the size must be set before a
  // registry is reset or filled.
  layerSize_ = {objectLayer_->columns(), objectLayer_->rows()};
  for (const char* layer : kLayersWithTiles) registryOf(layer)->reset(layerSize_.width * layerSize_.height);
  // Must come before the first findGroup, or properties and marks could be read from different
  // alternatives than later lookups find.
  shuffle(objectGroups());
  indexLayers();
  arrangeLayers(ground);
  for (const char* group : kGroupsWithProperties) setupToGroupMap(group);
  for (const char* layer : kLayersWithTiles) setupToTileList(layer);
  if (const engine::ObjectGroup* marks = findGroup("mark")) {
    for (const engine::ValueMap& mark : marks->objects) readMark(mark);
    initUnlinkMap();
  }
  scheduleUpdate(-1);  // pieces fall before the rules look at them
  return true;
}

// A layer knows the types from the first id of its tile set up to the first id without properties.
void GameChessLayer::indexLayers() {
  for (const engine::Held<TileLayer>& layer : getAllLayers()) {
    // The reference holds only within this round, as the next emplace_back may move the entries.
    MapLayer& known = mapLayers_.emplace_back(MapLayer{layer, {}});
    if (!layer->tileSet()) continue;
    // When two ids share a type, emplace keeps the lower one.
    for (int gid = layer->tileSet()->firstId; tileProperties(gid); ++gid)
      known.gids.emplace(getTypeByGid(gid), gid);
  }
}

void GameChessLayer::arrangeLayers(TileLayer* ground) {
  const TileLayer* surface = nullptr;
  for (const engine::Held<TileLayer>& layer : getLayersByName("surface")) {
    if (valueAt(layer->properties(), "priority").asInt() == 0) {
      surface = layer.get();
    } else {
      layer->setVisible(false);
    }
  }

  clippingNode_ = engine::ClippingNode::create(ground);
  // The clipping node takes over the depth and tag of the object layer, which then moves inside
  // it. It has to be added before the paint layer of the pieces, which shares that depth and is
  // drawn above it only by coming later.
  addChild(clippingNode_, objectLayer_->z(), objectLayer_->tag());
  resetNodeParent(objectLayer_, clippingNode_);

  addPaintLayer(objectLayer_);
  backLayer_ = Node::create();
  addChild(backLayer_, objectLayer_->z() - 1);
  addPaintLayer(findLayer("surfacecollect"));
  addPaintLayer(surface);
  addPaintLayer(findLayer("top"));
}

// It comes after its layer at the same depth, and so is drawn just above it.
void GameChessLayer::addPaintLayer(const TileLayer* layer) {
  if (!layer || getPaintLayer(layer->name())) return;
  Node* paint = Node::create();
  addChild(paint, layer->z());
  paintLayers_[layer->name()] = paint;
}

// Objects are filed under the cell of their position. If two share a cell, the later one replaces
// the earlier.
void GameChessLayer::setupToGroupMap(const std::string& group) {
  const engine::ObjectGroup* found = findGroup(group);
  if (!found) return;
  for (const engine::ValueMap& object : found->objects)
    cellProperties_[group][postion2Pos(placeOf(object))] = object;
}

void GameChessLayer::setupToTileList(std::string_view layer) {
  TileRegistry* registry = registryOf(layer);
  if (!registry) return;
  for (int y = layerSize_.height - 1; y >= 0; --y)
    for (int x = 0; x < layerSize_.width; ++x)
      if (GameTile* tile = createGameTile(layer, {x, y})) registry->put(pos2Tag({x, y}), tile);
}

// One mark can be a portal, a wall and a picture at once. The portal needs no picture id; the wall
// does, as its direction follows from the type of that id.
void GameChessLayer::readMark(const engine::ValueMap& mark) {
  const Vec2 corner = placeOf(mark);
  if (const auto destination = portalDestinationOf(mark)) portals_[postion2Pos(corner)] = *destination;

  TileLayer* layer = findLayer("mark");
  const int gid = valueAt(mark, "gid").asInt();
  if (!layer || gid == 0) return;
  const MarkKind kind = markKindOf(getTypeByGid(gid));
  const engine::Size tile = getTileSize();
  // The middle of the mark lies on the edge between two cells. With tiles of 64 pixels and a
  // corner at (32, 0), a mark that forbids kRight has its middle at (64, 32), so addWall closes
  // the step right from (0, 0) and the step left from (1, 0).
  if (kind.across != kNoStep) addWall(corner + Vec2{tile.width, tile.height} / 2, kind.across);

  if (!layer->texture() || !layer->tileSet()->contains(gid)) return;
  engine::Sprite* sprite = engine::Sprite::create(layer->texture(), layer->tileSet()->rectOf(gid));
  sprite->setAnchor({0, 0});
  sprite->setPosition(corner + Vec2{0, kind.lift * tile.height});
  layer->addChild(sprite);
}

Cell GameChessLayer::postion2Pos(Vec2 position) const {
  return {wholeTiles(position.x, getTileSize().width), wholeTiles(position.y, getTileSize().height)};
}

// --- Registries

const TileRegistry* GameChessLayer::getGameTileList(std::string_view layer) const {
  if (layer == "object") return &objects_;
  if (layer == "top") return &tops_;
  if (layer == "conveyor") return &conveyors_;
  if (layer == "surface") return &surfaces_;
  if (layer == "surfacecollect") return &collectSurfaces_;
  return nullptr;
}

// The cast is allowed because this method isn't const, so the registries belong to a board that
// may be changed. The result is null for an unknown name; each name in kLayersWithTiles needs its
// branch above, as loading and the destructor use the result unchecked.
TileRegistry* GameChessLayer::registryOf(std::string_view layer) {
  return const_cast<TileRegistry*>(getGameTileList(layer));
}

GameTile* GameChessLayer::getGameTileOf(std::string_view layer, Cell cell) const {
  const TileRegistry* registry = getGameTileList(layer);
  return registry ? tileAt<GameTile>(*registry, cell) : nullptr;
}

// Compares addresses, so a tile that has been replaced is no longer on the board, though it still
// remembers its cell.
bool GameChessLayer::isOnBoard(const GameTile* tile) const {
  return tile && getGameTileOf(TileType::layerNameOf(tile->getTileType().name()), tile->getPos()) == tile;
}

void resetNodeParent(engine::Node* node, engine::Node* parent) {
  // The old parent may own the last reference, so the node is held until the new one has it.
  const engine::Held<engine::Node> held = node;
  node->removeFromParent(false);
  parent->addChild(node, node->z());
}
