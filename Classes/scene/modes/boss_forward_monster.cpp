/*
 * Plays the hamster by act numbers: an act is also the track it runs on, so the end of a track
 * tells which act comes next. Pieces fly to his mouth and lower mHp as they land, while gifts are
 * reckoned from mReadyHp. A due gift first locks the board, then waits for the running pass to
 * end, and is then handed to the level layer, which learns how many parts it covers.
 */
#include "Classes/scene/modes/boss_forward_monster.h"

#include <algorithm>
#include <cmath>

#include "Classes/config/level_info.h"
#include "Classes/game/game_manage.h"
#include "Classes/scene/modes/boss_forward_level_layer.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/piece_flight.h"
#include "engine/base/text_format.h"
#include "framework/views/actions.h"

using namespace engine;

namespace {

constexpr int kLargestSize = 3;
constexpr float kGravity = 3000;
constexpr float kArcAboveMouth = 100;

struct Clip {
  BossForwardMonster::Act act;
  const char* animation;  // with his size
  bool loops = false;
};
using enum BossForwardMonster::Act;
constexpr Clip kClips[] = {
    {spit, "input%d"},      {startEating, "eat%d_start"}, {eat, "eat%d_loop", true},
    {swallow, "eat%d_end"}, {stand, "stand%d_1", true},   {fidget, "stand%d_2"},
    {win, "win", true},     {lose, "lose%d", true},
};

}  // namespace

BossForwardMonster* BossForwardMonster::create(const BossForwardLevelInfo& level,
                                               BossForwardLevelLayer& layer) {
  return createWith<BossForwardMonster>(level, layer);
}

bool BossForwardMonster::init(const BossForwardLevelInfo& level, BossForwardLevelLayer& layer) {
  mLevelLayer = &layer;
  mLevelInfo = &level;
  initMonster(layer, level.getDamageTypes(), level.getDamageValues(), level.getHP());
  setAnimation(stand);
  return true;
}

// --- Animations

void BossForwardMonster::setAnimation(Act act) {
  // Asking for the running act again does nothing, so a second piece does not restart startEating.
  // After win no other act gets through here.
  if (act == mSkeletionIndex || mSkeletionIndex == win) return;
  const Clip& clip = *std::ranges::find(kClips, act, &Clip::act);
  mSkeletionIndex = act;
  mAnimation->clearTracks();
  mAnimation->play(act, fillText(clip.animation, {mSizeStage}), clip.loops);
}

void BossForwardMonster::onAnimationEnd(int track, int passes) {
  // The flag is cleared as it is read, so one lock leads to one attack. If the level is won
  // meanwhile, the attack is dropped and the board must be unlocked here instead.
  const bool attacks = std::exchange(mAtkFlag, false);
  if (mWinFlag) {
    if (attacks) mLevelLayer->board().unlock();
    return setAnimation(win);
  }
  if (attacks) return attack();
  if (track == startEating) return setAnimation(eat);
  // The limit of 3 to 7 passes is drawn anew after each pass: at the third he fidgets with a
  // chance of 1 in 5, at the seventh for certain.
  if (track == stand && passes >= 3 + std::rand() % 5) return setAnimation(fidget);
  if (track == spit || track == fidget || track == grow || track == swallow) setAnimation(stand);
}

void BossForwardMonster::updateStep(int stepsLeft) {
  if (isBeaten()) return;
  if (stepsLeft <= 0) return setAnimation(lose);
  if (mSkeletionIndex == lose) setAnimation(stand);
}

// --- Eating and growing

Node* BossForwardMonster::createPiece(const std::string& type) const {
  return mLevelLayer->getSpriteByType(type);
}

Action* BossForwardMonster::flightFrom(Vec2 start) {
  if (mSkeletionIndex != eat) setAnimation(startEating);
  const Vec2 mouth{314, fromTop(927 + 6 * static_cast<float>(mSizeStage))};
  const float top = mouth.y + kArcAboveMouth;
  // Rising to the top takes as long as falling from it, so the two times add up to the whole arc.
  // The fall of 100 into the mouth takes about 0.26 s, which keeps scaleSeconds above zero. A
  // start above the top counts as height 0, as a negative one has no root.
  const auto secondsToFall = [](float height) { return std::sqrt(2 * std::max(height, 0.f) / kGravity); };
  return sequence(
      {hopAndFly({.scale = kBoardScale,
                  .path = GhostMoveAction::createWithTop(kGravity, top, start + PieceFlight::kHop, mouth),
                  .endScale = kBoardScale / 2,
                  .scaleSeconds = secondsToFall(top - start.y) + secondsToFall(kArcAboveMouth) - 0.15f}),
       scaleTo(0.12f, 0)});
}

void BossForwardMonster::onArrival(const Node*, int damage) {
  mHp = std::max(mHp - static_cast<float>(damage), 0.f);
  if (mHp <= 0 && mDeadFunc) std::exchange(mDeadFunc, {})();
  mLevelLayer->onHurt();
}

int BossForwardMonster::dueSize() const {
  const int eaten = 100 - getHpPercent();
  // 30 percent eaten is still size 1 and 31 is size 2; 70 is still size 2 and 71 is size 3.
  return eaten <= 30 ? 1 : eaten <= 70 ? 2 : kLargestSize;
}

// Needs a due size of at least 2, since the clip is named after the size before it. A jump from 1
// to 3 plays "stand2-stand3".
void BossForwardMonster::growUp() {
  mSizeStage = dueSize();
  mSkeletionIndex = grow;
  mAnimation->clearTracks();
  mAnimation->play(grow, fillText("stand%d-stand%d", {mSizeStage - 1, mSizeStage}), false);
}

// --- Gifts

float BossForwardMonster::getPartHpValue(int part) const {
  const std::vector<float>& parts = mLevelInfo->giftHpPercent;
  return parts.empty() ? 0 : parts[std::min(static_cast<size_t>(part), parts.size() - 1)];
}

// Outside an activity the values are rising percentages of his full hit points: with 25, 50, 100
// and 110 of 200 eaten, two parts are done. In an activity they are amounts that add up: with 10,
// 20 and 35 eaten, the sums 10 and 30 are passed, so two are done; at exactly 30 it is one.
int BossForwardMonster::countPartsDone() const {
  const std::vector<float>& parts = mLevelInfo->giftHpPercent;
  const float eaten = getFullHp() - mReadyHp;
  if (eaten <= 0) return 0;
  int done = 0;
  if (mLevelInfo->getClassify() != LevelClassify::activity) {
    for (int count = 1; const float percent : parts) {
      if (eaten * 100 >= percent * getFullHp()) done = count;
      ++count;
    }
    return done;
  }
  // Here a part is done with the first piece beyond it.
  for (double sum = getPartHpValue(0); sum < eaten; sum += getPartHpValue(done))
    if (++done >= std::ssize(parts) && getPartHpValue(done) <= 0) return 0;  // it would never get there
  return done;
}

int BossForwardMonster::getAttackIdx() const {
  const int done = countPartsDone();
  return done > mLastAttackIdx ? done : -1;
}

bool BossForwardMonster::getAttackFlag() {
  if (getAttackIdx() < 1) return false;
  mLevelLayer->holdBoard();
  return mAtkFlag = true;
}

void BossForwardMonster::attack() {
  setAnimation(spit);
  // The count is taken now, not after the wait, so parts finished in between stay due for the next
  // attack. The layer gets the difference: 3 done after 1 makes 2 gifts.
  run(sequence({wait(mSizeStage == kLargestSize ? 0.6f : 0.4f), call([this, done = getAttackIdx()] {
                  mLevelLayer->bossAttack(done - std::exchange(mLastAttackIdx, done));
                })}));
}
