/*
 * Finds the map's tile layers, turns their pictures into game tiles and lays a darkness with lit
 * holes over the board. Lookups by name mostly go through visibleLayer, so showing or hiding a
 * layer decides where pictures, ids and new tiles come from. An id is found by type within that
 * layer, and a sprite by cell. createGameTile then joins the sprite with the properties of its
 * tile and hands the result out autoreleased. Board cells pass through iPos2TilePos before a layer
 * is asked about them.
 */
#include "Classes/splash/game_chess_layer.h"
#include "engine/base/log.h"
#include "engine/draw/clipping_node.h"
#include "engine/draw/color_layer.h"
#include "engine/draw/draw_node.h"

using engine::Held;
using engine::TileLayer;
using engine::valueAt;

namespace {

// The darkness is kept in no field: litTurnOff adds it under this name, and litOf and litTurnOn
// find it again by the same name.
constexpr const char* kDarknessName = "darken";
constexpr int kDarknessZ = 10;
constexpr engine::Color kDarkness{0, 0, 0, 180};

// Only logs. Callers go on afterwards and have to deal with the empty name themselves, as getLayer
// does by returning null.
void expectName(std::string_view name, std::string_view function) {
  if (name.empty()) engine::logAssertion("GameChessLayer", function, __LINE__, "an empty name");
}

// Looks at direct children only, hidden ones included. The Held entries keep the layers alive even
// if they leave their parent while the caller still goes through the list.
void appendLayersOf(const engine::Node& parent, std::vector<Held<TileLayer>>& layers) {
  for (const Held<engine::Node>& child : parent.children())
    if (auto* layer = dynamic_cast<TileLayer*>(child.get())) layers.emplace_back(layer);
}

// Both come with the reference of their maker.
GameTile* newTileOf(BaseFactory& factory, std::string_view layer, Cell cell, engine::Sprite* sprite,
                    const engine::ValueMap& properties) {
  if (layer == "object") return factory.createObject(cell, sprite, properties);
  if (layer == "conveyor") return factory.createConveyor(cell, sprite, properties);
  if (layer == "surface") return factory.createSurface(cell, sprite, properties);
  if (layer == "surfacecollect") return factory.createSurface1(cell, sprite, properties);
  if (layer == "top") return factory.createTop(cell, sprite, properties);
  return nullptr;
}

// Used when no factory is set. A layer name outside these five gives null, which createGameTile
// passes on.
GameTile* newPlainTile(std::string_view layer, Cell cell, engine::Sprite* sprite,
                       const engine::ValueMap& properties) {
  if (layer == "object") return new GameObject(cell, sprite, properties);
  if (layer == "conveyor") return new GameConveyor(cell, sprite, properties);
  if (layer == "surface") return new GameSurface(cell, sprite, properties);
  if (layer == "surfacecollect") return new GameSurface1(cell, sprite, properties);
  if (layer == "top") return new GameTop(cell, sprite, properties);
  return nullptr;
}

}  // namespace

// --- Layers

// Layers are shown, hidden and moved into the clipping node by others, so each search looks anew.
const GameChessLayer::MapLayer* GameChessLayer::visibleLayer(std::string_view name) const {
  // A visible layer directly on the board wins at once, wherever it stands in the list. One inside
  // the clipping node is only remembered, and returned if the whole list holds no better match.
  const MapLayer* clipped = nullptr;
  for (const MapLayer& layer : mapLayers_) {
    if (layer.node->name() != name || !layer.node->isVisible()) continue;
    if (layer.node->parent() == this) return &layer;
    if (!clipped && layer.node->parent() == clippingNode_) clipped = &layer;
  }
  return clipped;
}

TileLayer* GameChessLayer::getLayer(std::string_view name) const {
  expectName(name, "getLayer");
  const MapLayer* layer = name.empty() ? nullptr : visibleLayer(name);
  return layer ? layer->node.get() : nullptr;
}

// Unlike getLayer, this also returns hidden layers, but it leaves out those that have moved into
// the clipping node.
std::vector<Held<TileLayer>> GameChessLayer::getLayersByName(std::string_view name) const {
  expectName(name, "getLayersByName");
  std::vector<Held<TileLayer>> layers;
  if (!name.empty()) appendLayersOf(*this, layers);
  std::erase_if(layers, [name](const Held<TileLayer>& layer) { return layer->name() != name; });
  return layers;
}

std::vector<Held<TileLayer>> GameChessLayer::getAllLayers() const {
  std::vector<Held<TileLayer>> layers;
  appendLayersOf(*this, layers);
  if (clippingNode_) appendLayersOf(*clippingNode_, layers);
  return layers;
}

engine::Node* GameChessLayer::getPaintLayer(std::string_view name) const {
  const auto found = paintLayers_.find(name);
  return found != paintLayers_.end() ? found->second : nullptr;
}

// Layers may share a name and differ in their "priority" property; the first match wins. As the
// search covers hidden layers, it can find one that installLayer is yet to show.
TileLayer* GameChessLayer::getLayerByPriority(std::string_view name, int priority) const {
  for (const Held<TileLayer>& layer : getLayersByName(name))
    if (valueAt(layer->properties(), "priority").asInt() == priority) return layer.get();
  return nullptr;
}

const engine::ObjectGroup* GameChessLayer::getObjectGroupByPriority(std::string_view name, int priority) {
  expectName(name, "getObjectGroupByPriority");
  for (const engine::ObjectGroup& group : objectGroups())
    if (group.name == name && valueAt(group.properties, "priority").asInt() == priority) return &group;
  return nullptr;
}

void GameChessLayer::uninstallLayer(std::string_view name) {
  // Only the visible layer of that name is hidden. The registry is then reset to one slot per
  // cell, width times height, and the paint nodes go too, so that none stays behind without its
  // tile.
  if (TileLayer* layer = getLayer(name)) layer->setVisible(false);
  if (TileRegistry* registry = registryOf(name)) registry->reset(layerSize_.width * layerSize_.height);
  if (Node* paint = getPaintLayer(name)) paint->removeAllChildren();
}

void GameChessLayer::installLayer(TileLayer* layer) {
  if (!layer) return;
  // Must come before the setup: getLayer finds visible layers only, and createGameTile gets its
  // sprites through it.
  layer->setVisible(true);
  addPaintLayer(layer);
  setupToTileList(layer->name());
}

// --- Properties and ids

const engine::ValueMap& GameChessLayer::getPropertiesOf(std::string_view group, Cell cell) const {
  // A shared empty map lets the method return a reference even when the group or the cell has no
  // entry, so callers can search the result without a null check.
  static const engine::ValueMap kNone;
  const auto table = cellProperties_.find(group);
  if (table == cellProperties_.end()) return kNone;
  const auto found = table->second.find(cell);
  return found != table->second.end() ? found->second : kNone;
}

std::string GameChessLayer::getTypeByGid(int gid) const {
  const engine::ValueMap* properties = gid > 0 ? tileProperties(gid) : nullptr;
  return properties ? valueAt(*properties, "type").asText() : "";
}

// Ids are looked up in the visible layer that the type belongs to. The result is 0 both without
// such a layer, which is logged, and for a type the layer does not know, which is not.
int GameChessLayer::getGidByType(const std::string& type) const {
  const MapLayer* layer = visibleLayer(TileType::layerNameOf(type));
  if (!layer) {
    engine::logAssertion("GameChessLayer", "getGidByType", __LINE__, "no layer for \"" + type + '"');
    return 0;
  }
  const auto found = layer->gids.find(type);
  return found != layer->gids.end() ? found->second : 0;
}

int GameChessLayer::getGidAt(const TileLayer* layer, Cell cell) const {
  const Cell tile = iPos2TilePos(cell);
  return layer ? layer->idAt(tile.x, tile.y) : 0;
}

// --- Pictures

void GameChessLayer::setSpriteOf(Cell cell, const std::string& type) {
  expectName(type, "setSpriteOf");
  const std::string_view layer = TileType::layerNameOf(type);
  // Asking for the layer first avoids the assertion in getGidByType. An unknown type yields id 0,
  // which the overload below ignores, so the cell keeps its picture.
  if (visibleLayer(layer)) setSpriteOf(layer, cell, getGidByType(type));
}

void GameChessLayer::setSpriteOf(std::string_view layer, Cell cell, int gid) {
  if (gid > 0) setTileGid(getLayer(layer), cell, gid);
}

void GameChessLayer::setTileGid(TileLayer* layer, Cell cell, int gid) {
  if (gid < 1) engine::logAssertion("GameChessLayer", "setTileGid", __LINE__, "no tile id");
  const Cell tile = iPos2TilePos(cell);
  if (layer) layer->setId(tile.x, tile.y, gid);
}

engine::Sprite* GameChessLayer::centredSprite(TileLayer* layer, Cell cell) const {
  const Cell tile = iPos2TilePos(cell);
  // The cell is checked before the layer is asked for a sprite; createGameTile relies on this and
  // reads the tile id only once it has a sprite.
  engine::Sprite* sprite = layer && checkPosEft(cell) ? layer->spriteAt(tile.x, tile.y) : nullptr;
  if (!sprite) return nullptr;
  // Anchor and position belong together: middleOf gives the centre of the cell, so with another
  // anchor the sprite would sit off centre.
  sprite->setAnchor(kMiddle);
  sprite->setPosition(middleOf(cell));
  return sprite;
}

engine::Sprite* GameChessLayer::getSpriteOf(std::string_view layer, Cell cell) {
  return centredSprite(getLayer(layer), cell);
}

// Makes a separate sprite from the layer's texture and leaves the layer's own tiles alone. It has
// no parent yet, and callers must expect null, as freshAndFallObject does.
engine::Sprite* GameChessLayer::createSpriteByType(const std::string& type) const {
  const TileLayer* layer = getLayer(TileType::layerNameOf(type));
  if (!layer || !layer->texture()) return nullptr;
  const int gid = getGidByType(type);
  if (!layer->tileSet()->contains(gid)) return nullptr;
  return engine::Sprite::create(layer->texture(), layer->tileSet()->rectOf(gid));
}

GameTile* GameChessLayer::createGameTile(std::string_view layer, Cell cell) {
  TileLayer* pictures = getLayer(layer);
  engine::Sprite* sprite = centredSprite(pictures, cell);
  const engine::ValueMap* properties = sprite ? tileProperties(getGidAt(pictures, cell)) : nullptr;
  if (!properties) return nullptr;
  GameTile* tile = factory_ ? newTileOf(*factory_, layer, cell, sprite, *properties)
                            : newPlainTile(layer, cell, sprite, *properties);
  if (!tile) return nullptr;
  // Gives up the maker's reference to the autorelease pool, so a caller that wants to keep the
  // tile must hold it.
  tile->autorelease();
  // Settings of this single cell are loaded on top of those of the tile id, before the paint node
  // is set up and onEnter runs.
  if (layer == "object") static_cast<GameObject*>(tile)->loadCustomProperty(getPropertiesOf("object", cell));
  tile->initPaint(getPaintLayer(layer));
  tile->onEnter();
  return tile;
}

// --- Darkness

void GameChessLayer::litTurnOff() {
  auto* darkness = engine::ClippingNode::create(engine::DrawNode::create());
  addChild(darkness, kDarknessZ, kDarknessName);
  darkness->addChild(engine::ColorLayer::create(kDarkness, objectLayer_->size()));
  // Inverted, the dark layer shows wherever the stencil is not drawn. The stencil starts empty, so
  // the whole board is dark until litOf draws holes.
  darkness->setInverted(true);
}

void GameChessLayer::litOf(const std::vector<Cell>& cells) {
  const auto* darkness = dynamic_cast<engine::ClippingNode*>(childByName(kDarknessName));
  if (!darkness) return;
  auto* holes = static_cast<engine::DrawNode*>(darkness->stencil());
  // Each call replaces the lit cells of the one before; an empty list darkens everything again.
  holes->clear();
  constexpr engine::Color kClear{0, 0, 0, 0};
  for (const Cell cell : cells) {
    // The corners run around the cell. With tiles of 70 by 70, cell (2, 3) gives (140, 210), (210,
    // 210), (210, 280) and (140, 280).
    holes->polygon({getPositionAt(cell), getPositionAt(cell + kRight), getPositionAt(cell + kRight + kUp),
                    getPositionAt(cell + kUp)},
                   kClear, 1, kClear);
  }
}

void GameChessLayer::litTurnOn() { removeChildByName(kDarknessName); }
