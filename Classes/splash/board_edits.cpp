/*
 * Inserts, removes, moves and repaints the tiles of the board. A tile is known in three places
 * that must agree: the picture number (gid) on its layer, the entry in that layer's registry, and
 * the position and sprite the tile itself holds. Most edits check their input first, then change
 * the picture, and then the registry and the tile. Removing an entry can drop the last reference
 * to a tile, so moves hold one of their own meanwhile.
 */
#include "Classes/splash/game_chess_layer.h"
#include "engine/base/log.h"

using engine::Held;
using engine::TileLayer;
using engine::Vec2;

namespace {

// Points into the tile, or at a literal.
std::string_view layerOf(const GameTile& tile) { return TileType::layerNameOf(tile.getTileType().name()); }

void logRefusal(std::string_view function, int line, std::string_view why) {
  engine::logAssertion("GameChessLayer", function, line, why);
}

void giveSprite(GameTile& tile, engine::Sprite* sprite, Vec2 position) {
  sprite->setPosition(position);
  tile.setSprite(sprite);
}

}  // namespace

// --- Inserting

GameTile* GameChessLayer::insertPicture(TileLayer* layer, Cell cell, int gid) {
  TileRegistry* registry = layer ? registryOf(layer->name()) : nullptr;
  if (!registry || !checkPosEft(cell)) return nullptr;
  if (!layer->tileSet() || !layer->tileSet()->contains(gid) || !tileProperties(gid)) {
    logRefusal("insertGameTile", __LINE__, "layer " + layer->name() + " has no such tile");
    return nullptr;
  }
  // The picture goes in first, because createGameTile() is told only the layer and the cell. If it
  // makes no tile, the entry stays empty and the caller gets null.
  setTileGid(layer, cell, gid);
  GameTile* tile = createGameTile(layer->name(), cell);
  registry->put(pos2Tag(cell), tile);
  return tile;
}

GameTile* GameChessLayer::insertGameTile(Cell cell, const std::string& type) {
  const int gid = getGidByType(type);
  if (gid > 0) return insertPicture(getLayer(TileType::layerNameOf(type)), cell, gid);
  logRefusal("insertGameTile", __LINE__, "no tile for \"" + type + '"');
  return nullptr;
}

GameObject* GameChessLayer::insertObject(Cell cell, const std::string& type) {
  const int gid = getGidByType(type);
  if (gid > 0) return insertObject(cell, gid);
  logRefusal("insertObject", __LINE__, "no tile for \"" + type + '"');
  return nullptr;
}

GameObject* GameChessLayer::insertObject(Cell cell, int gid) {
  // The cast relies on the object layer holding nothing but GameObjects.
  return static_cast<GameObject*>(insertPicture(getLayer("object"), cell, gid));
}

// Enters the object in the registry only. Its picture and its own position are up to the caller,
// as in shiftObjectTo().
void GameChessLayer::insertObject(Cell cell, GameObject* object) {
  if (!object) return logRefusal("insertObject", __LINE__, "no object");
  if (checkPosEft(cell)) objects_.put(pos2Tag(cell), object);
}

void GameChessLayer::copyObjectTo(GameObject* object, Cell cell) {
  const GameObject* replaced = getObjectOf(cell);
  if (!object || !replaced) return;
  // The copy is a new object made from the same picture, so it does not take over the state of the
  // original. The number is read before the removal, which matters if both cells are the same.
  const int gid = getGidAt(objectLayer_, object->getPos());
  removeObjectOf(replaced->getPos());
  insertObject(cell, gid);
}

// --- Removing

void GameChessLayer::removeGameTileOf(std::string_view layer, Cell cell) {
  if (!checkPosEft(cell)) return;
  TileLayer* pictures = getLayer(layer);
  TileRegistry* registry = registryOf(layer);
  // The Held keeps the tile alive through onExit() and the clearing of its entry. The picture
  // below is removed even if no tile was registered.
  if (const Held<GameTile> tile = registry ? registry->at(pos2Tag(cell)) : nullptr) {
    if (tile->getPos() == cell) tile->onExit();  // else it has moved on and only its entry was left here
    registry->put(pos2Tag(cell), nullptr);
  }
  const Cell picture = iPos2TilePos(cell);
  if (pictures) pictures->removeTile(picture.x, picture.y);
}

void GameChessLayer::removeGameTile(GameTile* tile) {
  if (tile) removeGameTileOf(layerOf(*tile), tile->getPos());
}

void GameChessLayer::removeObject(GameObject* object) {
  if (object) removeObjectOf(object->getPos());
}

// --- Moving

void GameChessLayer::shiftObjectTo(GameObject* object, Cell cell) {
  // A gid of 0 stands for no piece, so a null object and one without a sprite are refused by the
  // same check.
  const int gid = object && object->getSprite() ? getGidAt(objectLayer_, object->getPos()) : 0;
  if (gid < 1 || !checkPosEft(cell))
    return logRefusal("shiftObjectTo", __LINE__, "no piece, or no such cell");
  // Read before the removal, which takes the old picture off the layer.
  const Vec2 anchor = object->getSprite()->anchor();
  const Vec2 position = object->getSprite()->position();

  // Removing the object clears its registry entry; without this reference it could be destroyed
  // before it is entered again.
  const Held<GameObject> held = object;
  removeObjectOf(object->getPos());
  setTileGid(objectLayer_, cell, gid);
  insertObject(cell, object);
  object->setPos(cell);
  // The new sprite is centred, so the difference between the anchors is added to keep it where the
  // old one was seen. The object belongs to the new cell from now on, but its picture has yet to
  // travel there.
  giveSprite(*object, centredSprite(objectLayer_, cell), position + spritePositionAt({}, kMiddle - anchor));
}

void GameChessLayer::swapGameTile(GameTile* a, GameTile* b) {
  if (!a || !b) return;
  TileRegistry* registry = registryOf(layerOf(*a));
  // One layer and one registry serve both tiles below, so tiles of different layers are refused.
  if (!registry || layerOf(*a) != layerOf(*b))
    return logRefusal("swapGameTile", __LINE__, "not two tiles of one layer");
  TileLayer* layer = getLayer(layerOf(*a));
  const Cell cellOfA = a->getPos(), cellOfB = b->getPos();
  const int gidOfA = getGidAt(layer, cellOfA), gidOfB = getGidAt(layer, cellOfB);
  if (gidOfA < 1 || gidOfB < 1 || !a->getSprite() || !b->getSprite())
    return logRefusal("swapGameTile", __LINE__, "a tile without a picture");
  const auto shownAt = [this](const engine::Sprite* sprite) {  // a landing one stands on its bottom edge
    return sprite->position() + spritePositionAt({}, kMiddle - sprite->anchor());
  };
  // Everything about both tiles is read before the first put(), which overwrites the picture and
  // the entry of a.
  const Vec2 positionOfA = shownAt(a->getSprite()), positionOfB = shownAt(b->getSprite());

  // After the first put() no entry of these two cells refers to a, so these references bridge the
  // gap until the second.
  const Held<GameTile> heldA = a, heldB = b;
  const auto put = [&](GameTile* tile, Cell cell, int gid, Vec2 position) {
    setTileGid(layer, cell, gid);
    registry->put(pos2Tag(cell), tile);
    tile->setPos(cell);
    giveSprite(*tile, centredSprite(layer, cell), position);
  };
  put(b, cellOfA, gidOfB, positionOfB);
  put(a, cellOfB, gidOfA, positionOfA);
}

// The entry in the old cell is left behind and no picture is moved. removeGameTileOf() recognises
// such a leftover because the tile's own position differs.
void GameChessLayer::changeGameTilePos(GameTile* tile, Cell cell) {
  TileRegistry* registry = tile ? registryOf(layerOf(*tile)) : nullptr;
  if (!registry || !checkPosEft(cell))
    return logRefusal("changeGameTilePos", __LINE__, "no tile, or no such cell");
  tile->setPos(cell);
  registry->put(pos2Tag(cell), tile);
}

// --- Changing the picture

void GameChessLayer::changeGameTile(GameTile* tile, const std::string& type) {
  if (!tile) return;
  setSpriteOf(tile->getPos(), type);
  changeGameTile(tile, 0);
}

void GameChessLayer::changeGameTile(GameTile* tile, int gid) {
  if (!tile) return;
  setSpriteOf(layerOf(*tile), tile->getPos(), gid);
  // The tile is pointed at the sprite now in its cell; if there is none, it keeps the one it had.
  if (engine::Sprite* sprite = getSpriteOf(layerOf(*tile), tile->getPos())) tile->setSprite(sprite);
}
