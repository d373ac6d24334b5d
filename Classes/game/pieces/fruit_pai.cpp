/*
 * Fills a wheel of slices as hits of the needed colours arrive. The needed colours must be known
 * before createPaintNode runs, since it makes one child for each and names it after the colour,
 * and freshPaiColors finds the slices by those names. onAffected leads a hit through all of this,
 * and either ends the pie or spins it.
 */
#include "Classes/game/pieces/fruit_pai.h"

#include <algorithm>

#include "Classes/game/game_manage.h"
#include "engine/base/log.h"
#include "engine/stage/actions.h"

namespace {

bool contains(const std::vector<std::string>& kinds, const std::string& kind) {
  return std::ranges::find(kinds, kind) != kinds.end();
}

// Once round, a little too far, and back.
engine::Action* spin() {
  // The turns add up to 360 + 21 - 13 - 8 = 360, so the wheel comes to rest at the angle where it
  // began.
  return engine::sequence({engine::ease::in(engine::rotateBy(0.25f, 360), 1.2f), engine::rotateBy(0.05f, 21),
                           engine::rotateBy(0, -13), engine::rotateBy(0, -8)});
}

}  // namespace

void FruitPai::addNeddColor(const std::string& kind) {
  if (!contains(needColors, kind)) needColors.push_back(kind);
}

bool FruitPai::addColor(const std::string& kind) {
  // Keeps colors free of duplicates and within needColors, which is why isFillOk can compare the
  // sizes alone.
  if (!contains(needColors, kind) || contains(colors, kind)) return false;
  colors.push_back(kind);
  return true;
}

// There are pictures of sixths, fifths and quarters.
std::string FruitPai::imgSuffix() const {
  switch (needColors.size()) {
    case 6:
      return "_01.png";
    case 5:
      return "_03.png";
    case 4:
      return "_02.png";
    default:
      engine::logAssertion("GameObjectEx", "imgSuffix", __LINE__, "a pie needs four to six colours");
      return {};
  }
}

engine::Node* FruitPai::createPaintNode() {
  engine::Node* wheel = engine::Node::create();
  wheel->setAnchor(GameManage::kMiddle);
  wheel->setPosition(getSprite()->box().center());
  // Without colours there is no picture to choose, and the division below would be by zero.
  if (needColors.empty()) return wheel;

  const std::string suffix = imgSuffix();
  // Five colours give 72 degrees each, so the slice with i = 2 is turned by 144.
  const size_t degrees = 360 / needColors.size();
  for (size_t i = 0; i < needColors.size(); ++i) {
    engine::Sprite* slice = engine::Sprite::create();
    slice->setPicture("images/paitip_" + needColors[i] + suffix);
    slice->setRotation(static_cast<float>(i * degrees));
    wheel->addChild(slice, 0, needColors[i]);
  }
  return wheel;
}

void FruitPai::freshPaiColors() {
  const engine::Node* wheel = paintNode();
  if (!wheel) return;
  for (const std::string& kind : colors)
    if (auto* slice = dynamic_cast<engine::Sprite*>(wheel->childByName(kind)))
      slice->setPicture("images/pai_" + kind + imgSuffix());
}

void FruitPai::onAffected(const std::string& cause) {
  const TileType type(cause);
  // addColor changes the list, so it comes last, after the checks. A colour that is already there
  // ends here, without a spin.
  if (!type.isFruit() || type.kind().empty() || !addColor(type.kind())) return;
  freshPaiColors();
  if (isFillOk()) {
    board->crashFullScreen(getPos(), "fengche");  // the pinwheel
    board->markTileRemoved(this);
  } else if (engine::Node* wheel = paintNode()) {
    wheel->run(spin());
  }
}
