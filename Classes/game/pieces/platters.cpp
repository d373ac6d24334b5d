#include "Classes/game/pieces/platters.h"

#include <iterator>

#include "Classes/game/game_manage.h"
#include "engine/base/text_format.h"

namespace {

// The main part's paint node, made if need be. It stands on the lower left corner of that part's cell, which
// is that of the whole platter.
template <class Canvas>
Canvas* canvasOf(GameTile& mainPart, const GameManage& board) {
  if (auto* canvas = dynamic_cast<Canvas*>(mainPart.paintNode())) return canvas;
  Canvas* canvas = Canvas::create();
  canvas->setAnchor({0, 0});
  canvas->setPosition(board.spritePositionAt(mainPart.getPos(), {0, 0}));
  mainPart.addPaintNode(canvas);
  return canvas;
}

// Of the layers of a fruit platter, from the one that goes last.
int zOfLayer(int index) {
  constexpr int kFirstLayers[] = {4, 4, 2, 1, 0};
  return index < std::ssize(kFirstLayers) ? kFirstLayers[index] : index;
}

}  // namespace

Platter::Platter(const engine::ValueMap& properties) : num(engine::valueAt(properties, "num").asInt()) {}

GameTile* Platter::mainPart() const {
  for (const engine::Held<GameTile>& tile : parts)
    if (const auto* part = dynamic_cast<const PlatterPart*>(tile.get()); part && part->isMain)
      return tile.get();
  return nullptr;
}

engine::Node* FruitPlatter::paintNode() {
  const GameTile* main = mainPart();
  return manager && main ? main->paintNode() : nullptr;
}

void FruitPlatter::freshPlatter() {
  GameTile* main = mainPart();
  if (!manager || !main) return;
  auto* stack = canvasOf<engine::Node>(*main, *manager);
  stack->removeAllChildren();
  for (int i = 0; i < num; ++i) {
    engine::Sprite* layer = engine::Sprite::create(engine::fillText("images/obstacle_09_0%d.png", {i + 1}));
    if (!layer) continue;
    layer->setAnchor({0, 0});
    stack->addChild(layer, zOfLayer(i));
  }
}

void GiftPlatter::freshPlatter() {
  GameTile* main = mainPart();
  if (!manager || !main) return;
  auto* gift = canvasOf<engine::Sprite>(*main, *manager);
  if (num < 1) return;
  // Without a picture for so many layers (ceng) it shows none, rather than a wrong one.
  if (!gift->setPicture(engine::fillText("images/lh-ceng0%d.png", {num}))) gift->setPicture(nullptr, {});
}
