/*
 * Decides when the ape attacks and which act follows which. An attack is announced by the move
 * before it, marked when the board comes to rest, and carried out or dropped at mATKStep;
 * mAttackState follows this and the end of each act reads it. Hits count twice: mReadyHp falls
 * when a piece is collected, mHp when one lands. The layer asks getAttackFlag() while the board
 * rests, and the end of the strike hands control back to it.
 */
#include "Classes/scene/modes/boss_monster.h"

#include "Classes/audio/audio.h"
#include "Classes/config/element_catalogue.h"
#include "Classes/config/level_info.h"
#include "Classes/game/game_manage.h"
#include "Classes/scene/common/ui.h"
#include "Classes/scene/modes/boss_level_layer.h"
#include "Classes/scene/modes/flying_pieces.h"
#include "Classes/scene/modes/pop_in.h"
#include "Classes/scene/play/effect_skeletons.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/pictures.h"
#include "Classes/scene/play/piece_flight.h"
#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "engine/draw/label.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr int kDamageBoardTag = 12;
constexpr int kDamageLabelTag = 720;
constexpr int kFadeTag = 123;
constexpr float kWearyShare = 0.3f;  // of his hit points

enum Voice { kReadyVoice = 1, kAttackVoice = 2, kHurtVoice = 3, kFallVoice = 5 };

std::string animationOf(BossMonster::Act act) {
  if (act == BossMonster::windUp) return "action_3_start";
  return act == BossMonster::threaten ? "action_3_loop" : "action_" + std::to_string(act);
}

bool loops(BossMonster::Act act) {
  using enum BossMonster::Act;
  // The other acts end by themselves, and onAnimationEnd() chooses what follows.
  return act == idle || act == weary || act == gloat || act == threaten;
}

}  // namespace

BossMonster* BossMonster::create(const BossLevelInfo& level, BossLevelLayer& layer, float startHp) {
  return createWith<BossMonster>(level, layer, startHp);
}

bool BossMonster::init(const BossLevelInfo& level, BossLevelLayer& layer, float startHp) {
  mBossLayer = &layer;
  initMonster(layer, level.getDamageTypes(), level.getDamageValues(), level.getHP());
  mAnimation->setPosition(0, -100);
  // startHp may be a team target's count, so it can differ from the level's hit points given
  // above.
  mHp = mReadyHp = startHp;
  mAtkCD = level.getAtkCD();
  // Counted in moves left: with 30 moves and a start of 5, he first strikes at 25.
  mATKStep = level.getStep() - level.getAtkCDStart();
  addDamageBoard();
  return true;
}

// --- What hurts him

void BossMonster::addDamageBoard() {
  Sprite* board = addPicture(*this, "ui/gq/zxm_ts_jsxq02.png", {150, 185}, 0, kDamageBoardTag);
  board->setVisible(false);
  const std::vector<std::string>& types = getDamageTypes();
  // One icon stands in the middle and two share a row. From three on they begin higher to make
  // room for a second row: the third lands at 50, 60.
  const Vec2 first{types.size() == 1 ? 80.f : 50.f, types.size() < 3 ? 90.f : 120.f};
  for (size_t i = 0; i < types.size(); ++i) {
    Sprite* icon = mBossLayer->getSpriteByType(types[i]);
    if (!icon) continue;
    icon->setPosition(first + Vec2{static_cast<float>(i % 2), -static_cast<float>(i / 2)} * 60);
    icon->setScale(0.65f);
    board->addChild(icon);
  }
}

void BossMonster::showDamageBoard() {
  Node* board = childByTag(kDamageBoardTag);
  if (!board) return;
  popInFromCorner(*board, kBossPop);
  for (const Held<Node>& icon : board->children()) popInIcon(*icon, kBossPop);
}

// --- Animations

void BossMonster::setAnimation(Act act) {
  // Unlike the hamster's, this restarts an act that is already running.
  mSkeletionIndex = act;
  mAnimation->clearTracks();
  mAnimation->play(act, animationOf(act), loops(act));
}

void BossMonster::addAnimation(Act from, Act to) {
  mAnimation->setMix(animationOf(from), animationOf(to), 0.1f);
  setAnimation(to);
}

// With 200 hit points he is weary below 60. Pieces still in the air do not count until the next
// landing.
BossMonster::Act BossMonster::restingAct() const { return mHp < kWearyShare * getFullHp() ? weary : idle; }

void BossMonster::onAnimationEnd(int track, int) {
  switch (track) {
    case enter:
      showDamageBoard();
      // An attack announced while he was entering could not start its wind-up then, so it starts
      // here.
      return mAttackState == Attack::none ? addAnimation(enter, idle) : setAnimation(windUp);
    case windUp:
      voice_boss(kReadyVoice);
      return addAnimation(windUp, threaten);
    case strike:
      // The strike's lock has to go before bossAttack(), which takes a new one for as long as the
      // pieces fly.
      mBossLayer->board().unlock();
      addAnimation(strike, restingAct());
      mBossLayer->bossAttack();
      mAttackState = Attack::none;
      return;
    case flinch:
      // With an attack pending he goes straight back to threatening, without a second wind-up.
      if (mLastStep != 0) addAnimation(flinch, mAttackState == Attack::none ? restingAct() : threaten);
      return;
    case fall:
      setVisible(false);
      return mBossLayer->customerWin();
  }
}

// --- Attacks. Once he is beaten nothing here may take the place of his fall.

void BossMonster::onMoveStep(int steps) {
  if (steps == mATKStep + 1) mAttackState = Attack::announced;
}

bool BossMonster::getAttackFlag(int steps) {
  // Below zero, nothing was collected since the last look. It starts at 0, so the first look
  // counts even without a piece.
  if (isBeaten() || mBoutDamages < 0) return false;
  log(fillText("BossMonster::getAttackFlag ----   step = %d   mATKStep = %d   mBoutDamages = %d",
               {steps, mATKStep, mBoutDamages}));
  mBoutDamages = -1;

  if (steps == mATKStep) {
    // The next strike is set even if this one is skipped for want of marks: from 25 with a pause
    // of 3 it is 22.
    mATKStep = steps - mAtkCD;
    if (mBossLayer->hasMarks()) {
      voice_boss(kAttackVoice);
      setAnimation(strike);
      mBossLayer->holdBoard();
      return true;
    }
    mAttackState = Attack::none;
    addAnimation(strike, restingAct());
  } else if (steps == mATKStep + 1 && mAttackState == Attack::announced) {
    // Leaving the announced state keeps a second look at the same step from marking again.
    mAttackState = Attack::marked;
    if (mSkeletionIndex != enter) setAnimation(windUp);
    mBossLayer->markAttackPoint();
  }
  return false;
}

void BossMonster::updateStep(int steps) {
  if (isBeaten() || steps == mLastStep) return;
  // With 2 moves left, a strike at 1 and 5 moves added, the strike goes to 6, still one move
  // ahead. The first call has no earlier count to compare with.
  if (mLastStep >= 0 && steps > mLastStep) mATKStep += steps - mLastStep;
  mLastStep = steps;
  if (steps == 0) return setAnimation(gloat);
  if (mSkeletionIndex == gloat) setAnimation(mAttackState == Attack::none ? restingAct() : windUp);
}

void BossMonster::animationToNormal() {
  if (isBeaten() || mAttackState == Attack::none) return;
  // mATKStep stays as it is: when that step comes there are no marks, and getAttackFlag() just
  // sets the next one.
  mAttackState = Attack::none;
  setAnimation(idle);
}

// --- Hits

bool BossMonster::hurt(const GameTile& tile) {
  if (isBeaten()) return false;
  const float before = mReadyHp;
  const bool hasHurt = MonsterBase::hurt(tile);
  // A piece that does no damage still lifts -1 to 0, and so lets him look whether to attack.
  mBoutDamages = std::max(mBoutDamages, 0) + static_cast<int>(before - mReadyHp);
  // Reached once, by the fatal hit, since later ones return at the top.
  if (isBeaten()) Logic::getInstance()->dailyTaskCout(1, 2, "5");
  return hasHurt;
}

Node* BossMonster::createPiece(const std::string& type) const {
  if (type.starts_with("obstacle_16_")) return Sprite::create(special_pineApple_name);
  if (type != "obstacle_04_01") return mBossLayer->board().createSpriteByType(type);
  Sprite* egg = Sprite::create(kEggPicture);
  if (!egg) return nullptr;
  egg->setOpacity(0);
  egg->run(fadeIn(0.15f));
  return egg;
}

Action* BossMonster::flightFrom(Vec2 start) {
  const Vec2 belly{windowSize().width / 2, fromTop(900)};
  const float distance = start.distanceTo(belly);
  // Far pieces fly faster on average: 800 away takes 0.8 s, 250 away takes 0.5 s. Even from no
  // distance it is about 0.36 s, so the scaling time stays positive.
  const float seconds = distance / 1000 + (800 - distance) / 2200;
  return hopAndFly({.scale = kBoardScale,
                    .path = bezierTo(seconds, swingingCurve(start, belly)),
                    .endScale = 0.75f,
                    .scaleSeconds = seconds - 0.15f});
}

void BossMonster::onArrival(const Node* piece, int damage) {
  // The effect needs the piece, but the hit counts without one too.
  if (piece) blizzard(*piece, damage);
  hurtCall();
}

// Hits that follow each other closely add up on one label.
void BossMonster::blizzard(const Node& piece, int damage) {
  playEffect(*mBossLayer, piece.z() - 1, "spine/animal/bosssj", "bosssj", piece.position(), 0.01f);
  if (damage < 1) return;

  auto* label = dynamic_cast<Label*>(mBossLayer->childByTag(kDamageLabelTag));
  if (!label) {
    label = addDigits(*mBossLayer, kSmallDigits, 0, {}, piece.z() + 1, kDamageLabelTag);
    label->setColor({255, 0, 0});
    label->setOpacity(0);
    mShownDamage = 0;
  }
  mShownDamage += damage;
  // A new hit stops the running fade and its removal, so the label lives on. Hits of 3 and then 4
  // show -3 and then -7. Place and scale are set again because the fade may have lifted the label
  // already.
  label->stopActionByTag(kFadeTag);
  label->setPosition(windowSize().width / 2 - 95, fromTop(1010));
  label->setScale(1);
  label->setText(std::to_string(-mShownDamage));
  label->run(sequence({together({scaleTo(0.2f, 2.5f), fadeTo(0.2f, 255)}), scaleTo(0.15f, 1.5f)}));
  label->run(sequence({wait(0.8f), together({fadeTo(0.4f, 0), moveBy(0.4f, {0, 80})}), removeSelf()}),
             kFadeTag);
}

void BossMonster::hurtCall() {
  // One landing takes over everything collected so far, including what is still in the air.
  mHp = mReadyHp;
  // Other acts are not interrupted by a flinch. A strike in particular must reach its end, which
  // unlocks the board.
  if (mSkeletionIndex == idle || mSkeletionIndex == weary || mSkeletionIndex == threaten) {
    setAnimation(flinch);
    voice_boss(kHurtVoice);
  }
  if (mHp <= 0 && mDeadFunc) {
    removeChildByTag(kDamageBoardTag);
    voice_boss(kFallVoice);
    setAnimation(fall);
    // The callback is emptied as it is called, so pieces landing later do not start the fall
    // again.
    std::exchange(mDeadFunc, {})();
  }
  mBossLayer->setHp();
}
