/*
 * Runs the fight on the board's side. Moves and collected pieces are passed on to the ape, and he
 * calls back to have cells marked, obstacles thrown and the bar redrawn. The list of marks ties
 * this together: markAttackPoint() fills it, crashes and conveyor belts change it, and
 * bossAttack() empties it. The ape exists from customerEnter() on, so what may run earlier checks
 * for him.
 */
#include "Classes/scene/modes/boss_level_layer.h"

#include <algorithm>

#include "Classes/config/element_catalogue.h"
#include "Classes/config/level_info.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/platters.h"
#include "Classes/scene/common/ui.h"
#include "Classes/scene/modes/boss_monster.h"
#include "Classes/scene/play/board_pieces.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/pictures.h"
#include "Classes/splash/board_timings.h"
#include "engine/draw/draw_node.h"
#include "engine/draw/label.h"
#include "engine/draw/progress_node.h"
#include "framework/views/actions.h"

using namespace engine;

namespace {

constexpr int kHpLabelTag = 888;
constexpr char kFillTimer[] = "enteraction";
constexpr float kSecondsToLanding = 0.41f;
constexpr int kFramesOfTheLastHit = 110;  // the level is not judged while that piece is on its way

// Side by side before the ape.
Vec2 startOfThrow(int index) {
  return {windowSize().width / 2 - 40 + 80 * static_cast<float>(index), fromTop(880)};
}

// Higher rows start sooner and hop higher.
Action* hopOfRow(int row, int rows, float scale) {
  // With 9 rows, row 8 starts at once and rises 76, while row 0 waits 0.32 s and rises 60. The
  // last scaling returns to the scale given, so the piece ends as it began.
  const float delay = static_cast<float>(rows - row - 1) * 0.04f;
  Action* up = ease::out(moveBy(0.15f, {0, static_cast<float>(2 * row + 60)}), 2);
  return sequence(
      {wait(delay), together({sequence({up, up->reverse()}),
                              sequence({scaleTo(0.12f, scale * 1.25f), wait(0.1f), scaleTo(0.1f, scale)})})});
}

}  // namespace

MonsterBase* BossLevelLayer::monster() const { return mBoss; }

const BossLevelInfo& BossLevelLayer::info() const { return dynamic_cast<const BossLevelInfo&>(*mLevelInfo); }

float BossLevelLayer::startHp() const {
  // A team target with a count of at least 1 takes the place of the level's own hit points.
  const int ofTeam = getTaskTarget() ? getTaskTarget()->getCounts() : 0;
  return ofTeam >= 1 ? static_cast<float>(ofTeam) : info().getHP();
}

// Before the ape is there, this is what he will start with. Fractions are cut off.
int BossLevelLayer::getLeftValue() { return static_cast<int>(mBoss ? mBoss->getReadyHp() : startHp()); }

// --- The beginning

void BossLevelLayer::initLevelMode(const BaseLevelInfo* level) {
  BossFightLayer::initLevelMode(level);
  const float left = screenMargin().x;
  const float y = fromTop(794);
  addPicture(*this, "ui/gq/zxm_zs_xt00.png", {left + 320, y}, kBarZ);
  addPicture(*this, "ui/gq/zxm_zs_xin.png", {left + 173, y}, kBarZ);
  addHpBar("ui/gq/zxm_zs_xt01.png", "ui/gq/zxm_zs_xt02.png", {left + 306, y});
  mHpLabel = addHpLabel(left + 452, kHpLabelTag, "0");
  showTeamTarget(info().getHP());
  // A copy, because markAttackPoint() takes entries off the front while the level's own list must
  // stay whole.
  mAtkTypes.assign(info().atkTypes.begin(), info().atkTypes.end());
}

void BossLevelLayer::customerEnter() {
  mBoss = BossMonster::create(info(), *this, startHp());
  mBoss->setPosition(windowSize().width / 2, fromTop(860));
  mBoss->setScale(scaleUnderNotch(0.8f));
  mBoss->setDeadFunc([this] { winAfter(1.1f); });
  addChild(mBoss, MonsterBase::kZ);
  mBoss->setAnimation(BossMonster::enter);
  // An attack due after the very first move has to be announced now, as no earlier move would do
  // it.
  mBoss->onMoveStep(getSteps());

  fillHpBar();
  scheduleOnce("bossEnterAction", kSecondsToLanding, [this] { bossEnterAction(); });
  setTargetValue(100);
}

void BossLevelLayer::fillHpBar() {
  mHpBar->setVisible(true);
  mHpBar->setPercent(0);
  // Each tick goes to the next whole percent, and the label shows that share of the starting hit
  // points: 100 of 250 at 40 percent. The tick that comes to 101 writes the real value and ends
  // the timer.
  schedule(kFillTimer, TimerPlan::every(0.01f), [this, hp = mBoss->getReadyHp()](float) {
    const float percent = std::floor(mHpBar->percent()) + 1;
    mHpBar->setPercent(percent);
    mHpLabel->setText(std::to_string(percent <= 100 ? static_cast<int>(hp * percent / 100) : getLeftValue()));
    if (percent > 100) unschedule(kFillTimer);
  });
}

void BossLevelLayer::bossEnterAction() {
  // The scenery ends at the window's edge, and the shake would show what is behind it.
  constexpr float kShake = 15;
  DrawNode* jungle = DrawNode::create();
  jungle->rectangle({-kShake, -kShake, windowSize().width + 2 * kShake, windowSize().height + 2 * kShake},
                    {52, 104, 52});
  addChild(jungle, -60);
  run(Shake::create(0.3f, kShake));

  // The piece, its paint and the top tile of its cell hop alike, so that they stay together. Each
  // node gets an action of its own.
  for (const GameObject* piece : board().getAllObjects()) {
    const GameTile* cover = board().getTopOf(piece->getPos());
    Node* sprite = piece->getSprite();
    for (Node* node :
         std::initializer_list<Node*>{sprite, piece->paintNode(), cover ? cover->getSprite() : nullptr})
      if (node) node->run(hopOfRow(piece->getPosY(), board().getLayerSize().height, sprite->scaleX()));
  }
  for (const Held<FruitPlatter>& platter : board().getFruitPlatters())
    if (Node* plate = platter->paintNode()) plate->run(sequence({scaleTo(0.3f, 1.1f), scaleTo(0.3f, 1)}));

  // The wait outlasts the hops: with 9 rows the lowest one is done after 0.64 s.
  run(sequence({wait(0.8f), call([this] {
                  for (const std::string& type : mBoss->getDamageTypes())
                    doEnterAction(board(), TileType(type));
                })}));
}

// --- Moves

void BossLevelLayer::onMoveStep() {
  BossFightLayer::onMoveStep();
  if (mBoss) mBoss->onMoveStep(getSteps());
}

// That none are left he hears in onUpdate(), once he has had his last attack.
void BossLevelLayer::updateStep() {
  if (mBoss && getSteps() != 0) mBoss->updateStep(getSteps());
}

void BossLevelLayer::onUpdate() {
  updateEliminate();
  if (skipsUpdate()) return;
  if (mBoss) {
    // A strike comes before everything below. The ape must not start to gloat over it, because the
    // end of the strike is what unlocks the board.
    if (mBoss->getAttackFlag(getSteps())) return;
    if (getSteps() == 0) mBoss->updateStep(0);
  }
  BossFightLayer::onUpdate();
}

void BossLevelLayer::onCollect(GameTile* tile, int amount) {
  BossFightLayer::onCollect(tile, amount);
  if (!tile || !mBoss || mBoss->isBeaten() || tile->getNormalType().empty()) return;
  if (amount == 2 && mBoss->isHurtBy(tile->getTileType())) showDoubled(*tile);
  // A doubled piece is two separate hits. Those after the fatal one are ignored by hurt().
  for (int i = 0; i < amount; ++i) mBoss->hurt(*tile);
  // He counts as beaten while the last piece is still in the air. customerWin() ends this delay
  // early, once his fall is over.
  if (mBoss->isBeaten()) mDelayFrames = kFramesOfTheLastHit;
}

void BossLevelLayer::setHp() {
  showTeamSixths(info().getHP(), mBoss->getHpPercent());
  mHpLabel->setText(std::to_string(getLeftValue()));
  mHpBar->setPercent(static_cast<float>(mBoss->getHpPercent()));
}

void BossLevelLayer::customerWin() {
  addCheeringAnimals();
  mDelayFrames = 0;
}

// --- Marks and attacks

void BossLevelLayer::markAttackPoint() {
  for (const Held<BossMarkPoint>& mark : std::exchange(mMarkPoints, {})) mark->removeFromParent();
  // Without marks the ape finds nothing to strike at when his step comes, and skips that attack.
  if (mAtkTypes.empty() || !mAttackCells.hasTarget(board())) return;
  const std::vector<AttackTarget> targets = mAttackCells.choose(board(), mAtkTypes.front());
  // The last entry stays in place: from A, B the attacks are A, B, B and so on.
  if (mAtkTypes.size() > 1) mAtkTypes.pop_front();

  float longest = 0;
  for (const auto& [cell, element] : targets) {
    BossMarkPoint* mark = BossMarkPoint::create(cell, getFruitTypeByName(element));
    // The list does not hold this mark yet, so its size is the mark's index: the first starts 40
    // left of the middle, the second 40 right of it.
    mark->setPosition(startOfThrow(static_cast<int>(mMarkPoints.size())));
    mark->setScale(board().scale());
    addChild(mark, kThrowZ, "boss_mark");
    TimedAction* flight = flightTo(cell, *mark, mMarkPoints.empty());
    longest = std::max(longest, flight->duration());
    mark->run(flight);
    mark->pulse();
    mMarkPoints.emplace_back(mark);
  }
  // The flights run side by side, so the board is held for the longest of them.
  holdBoardFor(longest);
}

void BossLevelLayer::onCrash(CrashKind kind, GameTile* tile, const std::string& cause) {
  BossFightLayer::onCrash(kind, tile, cause);
  if (!tile) return;
  const auto mark =
      std::ranges::find(mMarkPoints, tile->getPos(), [](const auto& each) { return each->getPos(); });
  if (mark == mMarkPoints.end()) return;
  (*mark)->removeFromParent();
  mMarkPoints.erase(mark);
  // The player has cleared the last marked cell, which calls the attack off.
  if (mMarkPoints.empty()) mBoss->animationToNormal();
}

void BossLevelLayer::onConvey(GameConveyor* belt, Cell destination, bool throughPortal) {
  const Vec2 end = convertTileToLayerPos(destination);
  for (const Held<BossMarkPoint>& mark : mMarkPoints) {
    if (mark->getPos() != belt->getPos()) continue;
    // Through a portal, the portal's action does the travelling and the short move after it puts
    // the mark exactly on its cell. Otherwise there is no such action and the mark slides for the
    // whole DURATION_CONVEY.
    Action* portal = throughPortal ? board().getConveyAction(
                                         mark.get(), destination, belt->getOffsetOut(),
                                         board().getConveyorOf(destination)->getOffsetIn(), DURATION_CONVEY)
                                   : nullptr;
    mark->onConvey(sequence({portal, moveTo(portal ? 0.01f : DURATION_CONVEY, end)}), destination);
  }
}

void BossLevelLayer::bossAttack() {
  float longest = 0;
  int thrown = 0;
  // The list is emptied first, so a crash from here on finds no mark and cannot call off an attack
  // that is already under way.
  for (const Held<BossMarkPoint>& mark : std::exchange(mMarkPoints, {})) {
    // Where there is no longer a base fruit nothing is thrown, and the mark just goes away. Such a
    // cell does not raise the count, so the throws start side by side without a gap.
    if (GameManage::isBaseFruit(board().getObjectOf(mark->getPos()))) {
      const Throw flight = throwPiece(mark->getStrType(), startOfThrow(thrown), mark->getPos(), thrown == 0);
      longest = std::max(longest, flight.seconds);
      if (flight.piece) ++thrown;
    }
    // The wait is the longest flight so far, so a mark stays at least until its own piece has
    // landed.
    mark->run(sequence({wait(longest), removeSelf()}));
  }
  if (thrown > 0) holdBoardFor(longest);
}
