/*
 * Darkens the screen behind one centred picture, which init creates empty and setImage fills;
 * touches are then measured against the picture's box as drawn, to close the layer or open the
 * link.
 */
#include "xyxmenu/plaque_layer.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/draw/sprite.h"
#include "engine/stage/actions.h"
#include "engine/stage/stage.h"
#include "source/pelora/core/core_manager.h"

PlaqueLayer* PlaqueLayer::create() { return engine::createWith<PlaqueLayer>(); }

// Must run before setImage or a touch, as both use picture_ without a null check.
bool PlaqueLayer::init() {
  ColorLayer::init({0, 0, 0, 200});
  picture_ = engine::Sprite::create();
  picture_->setPosition(size().width / 2, size().height / 2);
  addChild(picture_);
  setKeysEnabled(true);
  setTouchEnabled(true);
  return true;
}

void PlaqueLayer::setImage(const std::string& file) {
  if (!picture_->setPicture(file)) return;
  const engine::Size own = picture_->size(), window = engine::Stage::get().windowSize();
  // The tighter side decides: 1600x600 in an 800x600 window gives 2, hence a scale of 0.5.
  const float ratio = std::max(own.width / window.width, own.height / window.height);
  if (ratio > 1) picture_->setScale(1 / ratio);
}

bool PlaqueLayer::onTouchBegan(const engine::Touch& touch) {
  const engine::Rect box = picture_->box();
  // As large as for the unscaled picture, so it reaches beyond one that has shrunk.
  const float inset = box.width / 6;
  const engine::Rect closeZone{box.x + box.width - inset, box.y + box.height - inset,
                               picture_->size().width / 6, picture_->size().height / 6};
  // Tested first because this zone overlaps the picture, and a closing touch would otherwise open
  // the link.
  if (closeZone.contains(touch.point)) {
    run(engine::removeSelf());
  } else if (box.contains(touch.point)) {
    engine::log(engine::LogLevel::debug, "PlaqueLayer", "click");
    // Without a link the layer just stays open.
    if (!url_.empty()) pelora::CoreManager::openInnerUrl(url_);
  }
  return true;
}

void PlaqueLayer::onKeyReleased(int code) {
  if (code == engine::kKeyBack) run(engine::removeSelf());
}
