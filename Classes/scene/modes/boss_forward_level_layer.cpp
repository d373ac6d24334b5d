/*
 * Runs a level in which the boss eats collected fruits and throws gifts on the board. onCollect
 * feeds him tiles and sets mHurt; onUpdate then holds the board until he has finished, and
 * finishEating lets him eat; bossAttack takes gifts from mGiftTypes and throws them at the cells
 * that AttackCells chooses. In an activity the bar shows the current part, otherwise the whole, so
 * mPartIndex, mGiftTypes and the icons have to move on together.
 */
#include "Classes/scene/modes/boss_forward_level_layer.h"

#include <algorithm>
#include <cmath>

#include "Classes/config/element_catalogue.h"
#include "Classes/config/level_info.h"
#include "Classes/game/game_manage.h"
#include "Classes/scene/common/ui.h"
#include "Classes/scene/modes/boss_forward_monster.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/pictures.h"
#include "engine/base/text_format.h"
#include "engine/draw/label.h"
#include "engine/draw/nine_slice.h"
#include "engine/draw/progress_node.h"
#include "engine/stage/actions.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr int kSlashTag = 201;
constexpr int kHpLabelTag = 202;
constexpr int kFullHpLabelTag = 203;
constexpr float kLabelScale = 0.72f;
constexpr Digits kDamageDigits{"ui/fuxian/duansz.png", {16, 22}, '/'};  // the first one shows as ×

constexpr int kFramesOfTheLastHit = 10;
constexpr int kEndlessSteps = 9999;
constexpr Vec2 kGiftStart{299, 905};

std::string giftIconName(int part) { return fillText("GiftHP%d", {part}); }

// A special fruit takes the colour of the one that it replaces.
std::string giftOn(const GameTile& replaced, const std::string& element) {
  // The rainbow, and whatever is no fruit, keeps its own name on any cell.
  const TileType gift(getFruitTypeByName(element));
  return gift.isFruit() && !fruit::isRainbow(gift) ? gift.withKind(replaced.getTileType().kind()).name()
                                                   : gift.name();
}

}  // namespace

MonsterBase* BossForwardLevelLayer::monster() const { return mBoss; }

const BossForwardLevelInfo& BossForwardLevelLayer::info() const {
  // A cast to a reference: a level info of another class throws std::bad_cast instead of giving
  // null.
  return dynamic_cast<const BossForwardLevelInfo&>(*mLevelInfo);
}

bool BossForwardLevelLayer::isActivity() const {
  return mLevelInfo->getClassify() == LevelClassify::activity;
}

int BossForwardLevelLayer::getLeftValue() { return static_cast<int>(mBoss->getReadyHp()); }

// --- The screen

void BossForwardLevelLayer::initLevelMode(const BaseLevelInfo* level) {
  BossFightLayer::initLevelMode(level);
  const float middle = windowSize().width / 2;
  mBoss = BossForwardMonster::create(info(), *this);
  mBoss->setPosition(middle, fromTop(845));
  mBoss->setDeadFunc([this] {
    if (winAfter(1.2f)) mBoss->setWinFlag(true);
  });
  addChild(mBoss, MonsterBase::kZ);
  // A copy, because takeGifts uses the gifts up while the level info stays as it is.
  mGiftTypes.assign(info().giftTypes.begin(), info().giftTypes.end());

  const float left = screenMargin().x;
  addPicture(*this, "ui/fuxian/xuecao01.png", {middle, fromTop(774)}, kBarZ);
  addHpBar("ui/fuxian/xuecao02.png", "ui/fuxian/xuecao03.png", {left + 284, fromTop(774)});
  mHpBar->setY(mHpBar->y() + 0.5f);
  mHpLabel =
      isActivity() ? addHpLabel(left + 440, kHpLabelTag, "0%") : addHpLabel(left + 455, kHpLabelTag, "0");
  mHpLabel->setAnchor({isActivity() ? 0.f : 1.f, 0.5f});
  mHpLabel->setScale(kLabelScale);
  // Needs both the bar and mHpLabel. In an activity syncHpBarOfPart comes after it and overwrites
  // their values if there are gifts.
  showTeamTarget(info().getHP());
  if (isActivity()) return syncHpBarOfPart();
  addWholeBar();
  addDamagePanel();
}

void BossForwardLevelLayer::customerEnter() {
  mHpBar->setVisible(true);
  // Starts empty, since the bar fills with what the boss has eaten.
  mHpBar->setPercent(0);
  setTargetValue(getLeftValue());
}

void BossForwardLevelLayer::addWholeBar() {
  const float left = screenMargin().x;
  addPicture(*this, "ui/fuxian/sg.png", {left + 460, fromTop(774)}, kBarZ, kSlashTag);
  Label* full = addHpLabel(left + 465, kFullHpLabelTag, std::to_string(static_cast<int>(mBoss->getFullHp())));
  full->setAnchor({0, 0.5f});
  full->setScale(kLabelScale);

  const std::vector<float>& percents = info().giftHpPercent;
  // Stops at the shorter list, so a percentage without a gift gets neither icon nor mark.
  for (size_t part = 0; part < std::min(percents.size(), mGiftTypes.size()); ++part) {
    addGiftIcon(mGiftTypes[part], static_cast<int>(part), barXAt(percents[part]));
    addPicture(*this, "ui/fuxian/xuecao_fgx.png", {barXAt(percents[part]), mHpBar->y()}, kBarZ);
  }
}

void BossForwardLevelLayer::addDamagePanel() {
  NineSlice* panel = NineSlice::create("ui/fuxian/mbdk.png", {0, 0, 134, 246}, {20, 20, 94, 206});
  if (!panel) return;
  const std::vector<std::string>& types = mBoss->getDamageTypes();
  const std::vector<float>& damages = info().damageValues;
  // Three types give a height of 205, with their rows at 137, 87 and 37.
  const float height = 50 * static_cast<float>(types.size()) + 55;
  panel->setSize({134, height});
  panel->setPosition(2 * screenMargin().x + 572, fromTop(950) - Logic::getInstance()->getBangHeight2());
  addChild(panel, kBarZ, "BossDamageBG");
  addPicture(*panel, "ui/fuxian/zi_mubiao.png", {80, height - 25});

  for (size_t row = 0; row < std::min(types.size(), damages.size()); ++row) {
    Sprite* icon = getSpriteByType(types[row]);
    // A type without a picture leaves its row blank, and the rows below keep their places.
    if (!icon) continue;
    icon->setPosition(45, height - 68 - 50 * static_cast<float>(row));
    icon->setScale(0.55f);
    panel->addChild(icon);
    addDigits(*panel, kDamageDigits, 0, {100, icon->y()}, 2)
        ->setText(fillText("/%d", {static_cast<int>(damages[row])}));
  }
}

void BossForwardLevelLayer::addGiftIcon(const std::vector<std::string>& gift, int part, float x) {
  const TileType type(gift.empty() ? "" : getFruitTypeByName(gift.front()));
  if (type.name().empty()) return;
  const std::string& key = type.kind() == fruit::kRainbowKind ? type.kind() : type.variant();
  addPicture(*this, "ui/fuxian/zxts" + key + ".png", {x, mHpBar->y() + 35}, kBarZ)
      ->setName(giftIconName(part));
}

float BossForwardLevelLayer::barXAt(float percent) const {
  // The bar's x is its middle: at x 284 and a width of 300, 0 percent lies at 134, 50 at 284 and
  // 100 at 434.
  return mHpBar->x() + mHpBar->size().width * (percent / 100 - 0.5f);
}

void BossForwardLevelLayer::syncHpBarOfPart() {
  if (mGiftTypes.empty()) return;
  // Clears the icon of the part before. At part 0 the name matches no icon, and nothing happens.
  removeChildByName(giftIconName(mPartIndex - 1));
  showPartPercent(std::ceil(percentOfCurPart()));
  // The front of the queue is the gift of the current part, so it stands at the full end of the
  // bar.
  addGiftIcon(mGiftTypes.front(), mPartIndex, barXAt(100));
}

float BossForwardLevelLayer::percentOfCurPart() const {
  // Takes off the parts already finished. With 1000 full and 650 ready, 350 are eaten; after a
  // first part of 200, 150 remain, which is 50 percent of a second part of 300. A part without a
  // size counts as 0.
  float eaten = mBoss->getFullHp() - mBoss->getReadyHp();
  for (int part = 0; part < mPartIndex; ++part) eaten -= mBoss->getPartHpValue(part);
  const float size = mBoss->getPartHpValue(mPartIndex);
  return size > 0 ? std::clamp(eaten * 100 / size, 0.f, 100.f) : 0;
}

void BossForwardLevelLayer::showPartPercent(float percent) {
  mHpBar->setPercent(percent);
  mHpLabel->setText(std::to_string(static_cast<int>(percent)) + "%");
}

// --- Eating

void BossForwardLevelLayer::onMoveStep() {
  BossFightLayer::onMoveStep();
  mMoved = true;
}

// An activity always ends with its moves, which is nothing to cry about.
void BossForwardLevelLayer::updateStep() { mBoss->updateStep(isActivity() ? kEndlessSteps : getSteps()); }

void BossForwardLevelLayer::onCollect(GameTile* tile, int amount) {
  BossFightLayer::onCollect(tile, amount);
  if (!tile || tile->getNormalType().empty()) return;
  // One hit for each unit of the amount, until the boss refuses one. mHurt only notes it; onUpdate
  // does the rest in its own turn.
  for (int i = 0; i < amount && mBoss->hurt(*tile); ++i) {
    mHurt = true;
    if (mBoss->isBeaten()) mDelayFrames = kFramesOfTheLastHit;
  }
}

void BossForwardLevelLayer::onHurt() {
  if (isActivity()) {
    // Rounded down, so that 99.6 shows as 99 and the full 100 appears only when the part is
    // complete.
    showPartPercent(std::floor(percentOfCurPart()));
  } else {
    mHpLabel->setText(std::to_string(static_cast<int>(mBoss->getFullHp() - mBoss->getHp())));
    mHpBar->setPercent(static_cast<float>(100 - mBoss->getHpPercent()));
  }
  // Completes what onUpdate left open. The exchange clears the flag, so one meal is finished once,
  // however many hits are reported after it.
  if (mBoss->isFinishHurt() && std::exchange(mEatFlag, false)) finishEating();
}

void BossForwardLevelLayer::finishEating() {
  holdBoardFor(mBoss->getAttackIdx() > 0 ? 0.5f : 0.12f);
  mBoss->eatFruit();
}

// One thing at a time: each of them takes the board, and the next has its turn when that rests again.
void BossForwardLevelLayer::onUpdate() {
  // Runs even in the updates that the delay skips.
  updateEliminate();
  if (skipsUpdate()) return;
  if (std::exchange(mHurt, false)) {
    board().touchChess();
    // If he is still being hurt, mEatFlag leaves the meal to onHurt, and the board stays held
    // without a time limit until then.
    if (mBoss->isFinishHurt()) return finishEating();
    mEatFlag = true;
    return holdBoard();
  }
  if (!mBoss->isBeaten()) {
    // Growing comes before the attack check and returns, so mMoved is kept for a later update.
    if (mBoss->checkGrow()) {
      mBoss->growUp();
      board().touchChess();
      return holdBoardFor(0.5f);
    }
    // The exchange clears mMoved whether he attacks or not, so each move gives him one chance.
    // When he does, the base class waits for the next update.
    if (std::exchange(mMoved, false) && mBoss->getAttackFlag()) return;
  }
  BossFightLayer::onUpdate();
}

// --- Gifts

std::vector<std::string> BossForwardLevelLayer::takeGifts(int parts) {
  std::vector<std::string> elements;
  for (; parts > 0 && !mGiftTypes.empty(); --parts) {
    elements.insert(elements.end(), mGiftTypes.front().begin(), mGiftTypes.front().end());
    // The last gift of an activity is never used up: with two gifts left, three parts yield the
    // first one once and the second twice.
    const bool repeats = isActivity() && mGiftTypes.size() == 1;
    if (!repeats) mGiftTypes.pop_front();

    // The index goes up even when there is no icon, as percentOfCurPart counts finished parts by
    // it.
    Node* icon = childByName(giftIconName(mPartIndex++));
    if (icon && repeats) icon->run(fadeOut(0.15f));
    if (icon && !isActivity()) {
      Sprite* tick = addPicture(*icon, "ui/fuxian/zxts_done.png", middleOf(*icon));
      tick->setOpacity(0);
      tick->run(fadeIn(0.15f));
    }
  }
  // Only after the loop, when the index and the front gift belong to the same new part.
  if (isActivity()) syncHpBarOfPart();
  return elements;
}

void BossForwardLevelLayer::bossAttack(int parts) {
  // Leaves before takeGifts, so gifts are not spent while there is no cell to throw at. The board
  // has to be released here, as no flight will do it.
  if (mGiftTypes.empty() || !mAttackCells.hasTarget(board())) {
    board().touchChess();
    return board().unlock();
  }
  float longest = 0;
  bool isFirst = true;
  // The gifts are spent before the cells are chosen; an element that finds no cell is lost.
  for (const auto& [cell, element] : mAttackCells.choose(board(), takeGifts(parts))) {
    const auto [piece, seconds] =
        throwPiece(giftOn(*board().getObjectOf(cell), element), kGiftStart, cell, isFirst);
    if (!piece) continue;
    // Overrides the full scale from throwPiece. The piece grows back 0.3 seconds before it lands,
    // but takes at least 0.3: a flight of 0.8 grows for 0.5, one of 0.4 for 0.3.
    piece->setScale(board().scale() * 0.4f);
    piece->run(scaleTo(std::max(seconds - 0.3f, 0.3f), board().scale()));
    longest = std::max(longest, seconds);
    // Changed only after a piece that really flies, so if the first has no picture the next one
    // swings to the left.
    isFirst = false;
  }
  // The pieces fly at the same time, so the longest flight covers them all.
  holdBoardFor(longest);
}
