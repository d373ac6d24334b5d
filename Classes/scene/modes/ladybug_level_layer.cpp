#include "Classes/scene/modes/ladybug_level_layer.h"

#include <algorithm>

#include "Classes/audio/audio.h"
#include "Classes/config/element_catalogue.h"
#include "Classes/config/level_info.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/processes/placing.h"
#include "Classes/game/random_index.h"
#include "Classes/scene/common/ui.h"
#include "Classes/scene/modes/customer_ladybug.h"
#include "Classes/scene/modes/flying_pieces.h"
#include "Classes/scene/play/effect_skeletons.h"
#include "Classes/scene/play/level_layout.h"
#include "framework/views/actions.h"

using namespace engine;

namespace {

constexpr int kFlyerZ = 20;
constexpr float kHatchSeconds = 0.52f;
constexpr float kRestAfterAttack = 0.6f;

bool isLadybug(const TileType& type) { return type.isFruit() && type.variant() == fruit::kLadybug; }

void turnIntoLadybug(GameManage& board, const GameTile& fruit) {
  const auto hatch = [&board, cell = fruit.getPos(),
                      type = fruit.getTileType().withVariant(fruit::kLadybug)] {
    replaceTile(board, cell, type.name());
    const GameObject* ladybug = board.getObjectOf(cell);
    if (!ladybug) return;
    ladybug->getSprite()->setOpacity(255);
    Node* body = ladybug->paintNode() ? ladybug->paintNode() : ladybug->getSprite();
    body->run(sequence({scaleTo(0.2f, 1.2f), scaleTo(0.2f, 1)}));
    body->run(sequence({rotateTo(0.07f, -7), rotateTo(0.07f, 7), rotateTo(0.07f, -3), rotateTo(0.07f, 3),
                        rotateTo(0.04f, 0)}));
  };
  fruit.getSprite()->run(sequence({fadeOut(0.2f), call(hatch)}));
}

// Those below that cell in the nearest column that has any; of two columns, the left one.
std::vector<Cell> fruitsBelow(const GameManage& board, Cell from) {
  std::vector<Cell> cells;
  for (int distance = 0; distance < board.getLayerSize().width; ++distance) {
    for (const int column : {from.x - distance, from.x + distance}) {
      for (const Held<GameTile>& tile : board.getElemOfRow(column))
        if (tile->getTileType().isFruit() && !isLadybug(tile->getTileType()) && tile->getPosY() < from.y)
          cells.push_back(tile->getPos());
      if (!cells.empty()) return cells;
    }
  }
  return cells;
}

// Up and out to the nearer side of the window, across, and down.
BezierCurve loopingCurve(Vec2 from, Vec2 to) {
  const bool toLeft = from.x < 170 || (from.x <= 480 && std::rand() % 2 == 0);
  const float side = toLeft ? -1 : 1;
  const Vec2 first = from + Vec2{side * 70, 200};
  return {to, first, first + Vec2{-side * 390, 110}};
}

}  // namespace

const LadybugLevelInfo& LadybugLevelLayer::info() const {
  return dynamic_cast<const LadybugLevelInfo&>(*mLevelInfo);
}

std::vector<Skeleton*> LadybugLevelLayer::animals() const { return {mCustomer->getSkeleton()}; }

int LadybugLevelLayer::getLeftValue() { return mCustomer->getTotalLeftCounts(); }

bool LadybugLevelLayer::isCustomType(const TileType& type) { return isLadybug(type); }

void LadybugLevelLayer::initLevelMode(const BaseLevelInfo* level) {
  ModeLayer::initLevelMode(level);
  addLivingScenery("spine/gk_export/gk03", screenMargin());
  mPriorityCells = readPriorities(board(), "ladybuglyPriority");
  mRefreshCountdown = info().getFlushCD();
  addCustomer();
}

void LadybugLevelLayer::addCustomer() {
  mCustomer = CustomerLadybug::create(mLevelInfo);
  mCustomer->setCounts(getTaskTarget() ? getTaskTarget()->getTargetCounts()
                                       : std::vector{info().getTargetCounts()});
  mCustomer->setPosition(windowSize().width / 2, fromTop(920));
  mCustomer->setScale(scaleUnderNotch(0.85f));
  mCustomer->setExitFlag(false);
  addChild(mCustomer, Guest::kZ);
  mCustomer->startMove();
  mCustomer->setDownFunCall([this] {
    scheduleOnce("showPassAnimation", 1.5f, [this] {
      mCustomer->setWinFlag(true);
      mCustomer->playWin();
      showPassAnimation();
    });
  });
}

// --- Moves

void LadybugLevelLayer::onMoveStep() {
  ModeLayer::onMoveStep();
  --mRefreshCountdown;
}

void LadybugLevelLayer::updateStep() {
  mCustomer->updateStep(getSteps());
  mRefreshPending = true;
}

// One of the three in a frame, since the first two take the board.
void LadybugLevelLayer::onUpdate() {
  updateEliminate();
  if (!mPendingAttacks.empty()) {
    for (const Attack& attack : std::exchange(mPendingAttacks, {})) attackFruit(attack.from, *attack.flyer);
  } else if (std::exchange(mRefreshPending, false)) {
    freshLadyBugs();
  } else {
    ModeLayer::onUpdate();
  }
}

void LadybugLevelLayer::onCollect(GameTile* tile, int amount) {
  for (int i = 0; i < amount; ++i) {
    ModeLayer::onCollect(tile, amount);
    if (!tile || !isLadybug(tile->getTileType()) || mCustomer->isCompleteOrder()) continue;
    mCustomer->removeOneEle(convertTileToLayerPos(tile->getPos()), tile->getType());
    if (mCustomer->isCompleteOrder()) setWillWin();
  }
}

// --- New ladybugs

int LadybugLevelLayer::getLadyBugsCountsOfMap() const {
  int count = 0;
  for (const GameObject* piece : board().getAllObjects()) count += isLadybug(piece->getTileType());
  return count;
}

void LadybugLevelLayer::freshLadyBugs() {
  const int onBoard = getLadyBugsCountsOfMap();
  if (mRefreshCountdown >= 1 && onBoard > 0) return;
  mRefreshCountdown = info().getFlushCD();
  const int count = std::min(info().getFlushCounts(), info().getFlushMax() - onBoard);
  if (count >= 1) freshLadyBugs(count);
}

void LadybugLevelLayer::freshLadyBugs(int count) {
  // Cells of one priority come in random order.
  std::vector<PriorityCell> cells = mPriorityCells;
  for (PriorityCell& entry : cells) entry.priority = 100 * std::max(entry.priority, 0) + std::rand() % 100;
  std::ranges::stable_sort(cells, {}, &PriorityCell::priority);

  int made = 0;
  for (const PriorityCell& entry : cells) {
    const GameTile* piece = board().getCrashElemOfPos(entry.cell);
    if (!piece || !fruit::isPlain(piece->getTileType())) continue;
    turnIntoLadybug(board(), *piece);
    if (++made == count) break;
  }
  holdBoardFor(made > 0 ? kHatchSeconds : 0);
}

// --- Ladybugs that get away

void LadybugLevelLayer::onMessage(BoardMessage message, int first, int second, GameTile* sender) {
  ModeLayer::onMessage(message, first, second, sender);
  if (message != BoardMessage::ladybugAtTop || !sender) return;
  Skeleton* flyer = createFlyingLadybug(sender->getTileType().kindNumber(), board().scale());
  if (!flyer) return;
  flyer->setPosition(convertTileToLayerPos(sender->getPos()));
  addChild(flyer, kFlyerZ, "escaped_ladybug");
  mPendingAttacks.push_back({sender->getPos(), flyer});
}

// Of the group that is drawn, the first element that the game knows comes down.
void LadybugLevelLayer::attackFruit(Cell from, Node& flyer) {
  const auto& groups = info().atkTypes;
  if (groups.empty()) return flyer.removeFromParent();
  const std::vector<std::string>& group = groups[randomIndexByRemainder(groups.size())];
  const std::vector<Cell> fruits = fruitsBelow(board(), from);
  if (group.empty() || fruits.empty()) return flyer.removeFromParent();

  for (const std::string& element : group) {
    const std::string type = getFruitTypeByName(element);
    if (type.empty()) continue;
    return flyAt(fruits[static_cast<size_t>(randomInt(0, static_cast<int>(fruits.size()) - 1))], type, flyer);
  }
  flyer.removeFromParent();
  holdBoardFor(kRestAfterAttack);
}

void LadybugLevelLayer::flyAt(Cell target, const std::string& type, Node& flyer) {
  const Vec2 end = convertTileToLayerPos(target);
  const float seconds = std::max(flyer.position().distanceTo(end) / 600, 1.f);
  const auto change = [this, target, type, end] {
    audio_ladybug_change();
    playEffect(*this, kFlyerZ + 1, "spine/zhtx_export/zhtx", "zhtx", end);
    board().touchChess();
    replaceTile(board(), target, type);
  };
  addTrail(flyer);
  flyer.run(sequence(
      {QMBezierTo::create(seconds, loopingCurve(flyer.position(), end)), call(change), removeSelf()}));
  holdBoardFor(seconds + kRestAfterAttack);
}
