/*
 * Turns collected pieces into damage. hurt() looks up which damage entry a piece matches, takes
 * the damage off the ready HP at once and sends a picture flying; onArrival(), left to the derived
 * boss, gets the same blow when the flight ends. The entries are two lists read by one index, so
 * they must stay equally long. initMonster() has to run first, since it sets the layer that the
 * flights are added to.
 */
#include "Classes/scene/modes/monster_base.h"

#include <algorithm>
#include <cmath>

#include "Classes/config/element_catalogue.h"
#include "Classes/config/level_info.h"
#include "Classes/game/skeletons.h"
#include "Classes/scene/modes/flying_pieces.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/level_layout.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

bool isSpecialFruit(const TileType& type) { return type.isFruit() && fruit::isOrderedAsSpecial(type); }

bool isOfGroup(const TileType& piece, const TileType& group) {
  if (group.name() == special_ele_typ) return isSpecialFruit(piece);
  return (group.name() == special_postions_typ || group.name().starts_with("obstacle_16")) &&
         piece.isSameKind(group);
}

bool isExactly(const TileType& piece, const TileType& wanted) {
  return piece.name() == wanted.name() || (isSpecialFruit(piece) && piece.isSameKind(wanted));
}

}  // namespace

void MonsterBase::initMonster(BaseGameLayer& layer, const std::vector<std::string>& elements,
                              std::vector<float> damages, float hp) {
  mLayer = &layer;
  for (const std::string& element : elements) mDamageTypes.push_back(getFruitTypeByName(element));
  mDamageValues = std::move(damages);
  // An element without a damage gets 0, and getCustomerIndex() never picks it, as it wants more
  // than 0.
  mDamageValues.resize(mDamageTypes.size());
  mFullHp = mHp = mReadyHp = std::max(hp, 0.f);

  mAnimation = createSkeleton(getBossName(), {});
  mAnimation->setCompleteListener([this](int track, int passes) { onAnimationEnd(track, passes); });
  addChild(mAnimation);
}

int MonsterBase::getCustomerIndex(const TileType& type, bool exact) const {
  int best = -1;
  float most = 0;
  for (size_t i = 0; i < mDamageTypes.size(); ++i) {
    // Equal damages do not replace the best so far, so on a tie the earlier entry stays.
    if (mDamageValues[i] <= most || !(exact ? isExactly : isOfGroup)(type, TileType(mDamageTypes[i])))
      continue;
    best = static_cast<int>(i);
    most = mDamageValues[i];
  }
  return best;
}

bool MonsterBase::isHurtBy(const TileType& type) const {
  return getCustomerIndex(type, true) >= 0 || getCustomerIndex(type, false) >= 0;
}

int MonsterBase::getHpPercent() const {
  if (mLayer->getLevelInfo().getClassify() == LevelClassify::teamTask)
    return static_cast<int>(std::ceil(mHp));
  // Rounding up keeps a boss with 1 of 300 HP at 1 percent; 0 is left for one with no HP.
  return mFullHp > 0 ? static_cast<int>(std::ceil(mHp * 100 / mFullHp)) : 0;
}

bool MonsterBase::hurt(const GameTile& tile) {
  bool hasHurt = false;
  // The group goes first. A special fruit that fits a group entry of 5 and a colour entry of 3
  // takes off 8 and flies twice.
  for (const bool exact : {false, true}) {
    const int index = getCustomerIndex(tile.getTileType(), exact);
    // Asked anew in each pass: if the group's blow takes the last ready HP, the exact one neither
    // counts nor flies.
    if (index < 0 || isBeaten()) continue;
    const float damage = mDamageValues[static_cast<size_t>(index)];
    mReadyHp = std::max(mReadyHp - damage, 0.f);
    hasHurt = true;

    TileType shown(tile.getNormalType());
    // What hurt as a colour flies as the plain fruit of that colour.
    if (exact && shown.isFruit()) shown = shown.withVariant(fruit::kPlain);
    send(shown.name(), mLayer->convertTileToLayerPos(tile.getPos()), static_cast<int>(damage));
  }
  return hasHurt;
}

void MonsterBase::send(const std::string& type, Vec2 start, int damage) {
  Node* piece = type.starts_with("surfacecollect") ? createWaterBalloon() : createPiece(type);
  // Without a picture the blow lands at once, so that it is not lost.
  if (!piece) return onArrival(nullptr, damage);
  piece->setPosition(start);
  piece->setScale(kBoardScale);
  mLayer->addChild(piece, LevelZ::flights);
  // The piece removes itself last, so onArrival() can still read it.
  piece->run(
      sequence({flightFrom(start), call([this, piece, damage] { onArrival(piece, damage); }), removeSelf()}));
}
