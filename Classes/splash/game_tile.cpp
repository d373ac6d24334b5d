/*
 * Ties a tile to its sprite and to the one node it may show above the board. initPaint has to come
 * first, because it records the layer that addPaintNode needs; without a layer addPaintNode
 * ignores the node. The tile's number serves as the name of that node.
 */
#include "Classes/splash/game_tile.h"

#include "Classes/splash/action_tags.h"
#include "engine/base/log.h"

namespace {

unsigned nextTileNumber() {
  static unsigned made = 0;
  return ++made;
}

}  // namespace

GameTile::GameTile(Cell cell, engine::Sprite* sprite, const engine::ValueMap& properties)
    : cell_(cell),
      type_(engine::valueAt(properties, "type").asText()),
      sprite_(sprite),
      number_(nextTileNumber()) {
  if (type_.parts().empty())
    engine::logAssertion("GameObject", "GameTile", __LINE__, "a tile without a type");
}

GameTile::~GameTile() {
  if (paintNode_) paintNode_->removeFromParent();
}

std::string GameTile::getNormalType() const {
  // A missing part still leaves its underscore: "fruit_03" gives "fruit_03_".
  return type_.category() + '_' + type_.kind() + '_' + type_.variant();
}

void GameTile::initPaint(engine::Node* paintLayer) {
  if (!paintLayer) return;
  paintLayer_ = paintLayer;
  addPaintNode(createPaintNode());
}

void GameTile::addPaintNode(engine::Node* node) {
  if (!node || !paintLayer_) return;
  if (paintNode_) paintNode_->removeFromParent();
  paintNode_ = node;
  // The depth is read once, here; a later setSprite leaves it as it is.
  paintLayer_->addChild(node, sprite_ ? sprite_->z() : 0, HashStr());
}

engine::Node* GameTile::paintNode() const {
  // The tile still holds a node that others have removed, so the parent decides.
  return paintNode_ && paintNode_->parent() ? paintNode_.get() : nullptr;
}

std::string GameTile::HashStr() const { return std::to_string(number_); }

bool GameTile::isSimilar(const TileType& type) const {
  return type_.isSameKind(type) && type_.variant() == type.variant();
}

void GameTile::onConvey() {
  if (sprite_) sprite_->stopActionByTag(kIdleTag);
}
