/*
 * Keeps the hit point bar and the throws of a boss level. addHpBar has to come first, since
 * addHpLabel and showTeamTarget place things by the bar; showTeamTarget also writes to mHpLabel,
 * which must be set by then. throwPiece sends a sprite along the curve from flightTo and puts a
 * tile on the cell when it lands. It gives back the flight time, so that the caller can hold the
 * board as long.
 */
#include "Classes/scene/modes/boss_fight_layer.h"

#include <cmath>

#include "Classes/game/game_manage.h"
#include "Classes/game/processes/placing.h"
#include "Classes/scene/modes/monster_base.h"
#include "Classes/scene/play/pictures.h"
#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "engine/draw/label.h"
#include "engine/draw/progress_node.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

constexpr int kBarFrameTag = 777;
constexpr int kTeamLabelTag = 222;
constexpr float kThrowSpeed = 1200;

// Rounded up: 100 hit points give 17.
int sixthOf(float hp) { return static_cast<int>(std::ceil(hp / 6)); }

}  // namespace

void BossFightLayer::initLevelMode(const BaseLevelInfo* level) {
  ModeLayer::initLevelMode(level);
  mAttackCells = AttackCells(board());
}

bool BossFightLayer::isCustomType(const TileType& type) { return monster() && monster()->isHurtBy(type); }

std::vector<Skeleton*> BossFightLayer::animals() const {
  return {monster() ? monster()->getAnimation() : nullptr};
}

// Counts down through zero: a value of 2 skips three updates, then the counter rests at -1 and
// nothing is skipped.
bool BossFightLayer::skipsUpdate() {
  if (mDelayFrames < 0) return false;
  --mDelayFrames;
  return true;
}

// --- The bar

void BossFightLayer::addHpBar(const char* frame, const char* filling, Vec2 middle) {
  addPicture(*this, frame, middle, kBarZ, kBarFrameTag);
  // A missing picture is replaced by an empty sprite, so that the bar exists for the code that
  // positions and fills it.
  Sprite* picture = Sprite::create(filling);
  mHpBar = ProgressNode::create(picture ? picture : Sprite::create());
  mHpBar->setMidpoint({0, 0.5f});
  mHpBar->setPosition(middle);
  mHpBar->setVisible(false);
  addChild(mHpBar, kBarZ, "hp_bar");
}

Label* BossFightLayer::addHpLabel(float x, int tag, const std::string& text) {
  Label* label = Label::createWithBitmapFont("fonts/BOSS.fnt", text);
  label->setAnchor({0.5f, 0.5f});
  label->setPosition(x, mHpBar->y() - 3);
  addChild(label, kBarZ, tag);
  return label;
}

void BossFightLayer::showTeamTarget(float fullHp) {
  if (!getTaskTarget()) return;
  const int hp = getTaskTarget()->getCounts();
  const int sixth = sixthOf(fullHp);
  // With 600 full hit points a sixth is 100; a target of 250 fills the bar to 50 and the label
  // reads X2.
  mHpBar->setPercent(sixth > 0 ? static_cast<float>(hp % sixth) * 100 / static_cast<float>(sixth) : 0);
  mHpLabel->setText(std::to_string(hp) + "%");

  Label* sixths = Label::create("", "黑体", 30);
  sixths->setPosition(mHpBar->position() + Vec2{mHpBar->size().width / 2 + 30, 0});
  addChild(sixths, 3, kTeamLabelTag);
  showTeamSixths(fullHp, hp);
}

void BossFightLayer::showTeamSixths(float fullHp, int hp) {
  auto* label = dynamic_cast<Label*>(childByTag(kTeamLabelTag));
  if (!label) return;
  const int sixths = sixthOf(fullHp) > 0 ? hp / sixthOf(fullHp) : 0;
  // Below one sixth the label goes for good, and later calls return above because its tag is no
  // longer found.
  sixths < 1 ? label->removeFromParent() : label->setText(fillText("X%d", {sixths}));
}

// --- Throws

TimedAction* BossFightLayer::flightTo(Cell cell, const Node& node, bool isFirst) const {
  const Vec2 end = convertTileToLayerPos(cell);
  const float distance = node.position().distanceTo(end);
  const auto swing = [distance, isFirst](float fall) {
    const float aside = static_cast<float>(randShare()) * (isFirst ? -150.f : 150.f);
    return Vec2{aside, -static_cast<float>(randShare()) * fall * distance};
  };
  const Vec2 first = node.position() + swing(0.3f);
  // The second control point builds on the first, so both lie on the same side. A distance of 600
  // takes half a second.
  return bezierTo(distance / kThrowSpeed, {end, first, first + swing(0.5f)});
}

BossFightLayer::Throw BossFightLayer::throwPiece(const std::string& type, Vec2 start, Cell cell,
                                                 bool isFirst) {
  Sprite* piece = board().createSpriteByType(type);
  if (!piece) {
    log(" tile error --- ");
    return {};
  }
  // Must precede flightTo, which measures the distance from the sprite's position.
  piece->setPosition(start);
  piece->setScale(board().scale());
  addChild(piece, kThrowZ);
  const auto land = [this, cell, type] {
    replaceTile(board(), cell, type);
    board().touchChess();
  };
  TimedAction* flight = flightTo(cell, *piece, isFirst);
  // The tile is set before the sprite removes itself, and the board is told to look for changes
  // only once the tile is there.
  piece->run(sequence({flight, call(land), removeSelf()}));
  return {piece, flight->duration()};
}
