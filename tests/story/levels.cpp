/*
 * Finds levels in the game's tables, opens them and plays them through the player's taps and
 * drags. open waits only until a level is built, while enter goes on through waitForStart until
 * the board rests. Moves come from the autoplay's hint, and settle tells after each whether play
 * can go on. useStandInMode replaces entries of the global mode table and sets the shipped ones
 * aside until useShippedModes puts them back.
 */
#include "tests/story/levels.h"

#include "Classes/config/all_activity_info.h"
#include "Classes/config/all_level_info.h"
#include "Classes/config/config_fu_xian.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/processes/placing.h"
#include "Classes/scene/play/game_scene.h"
#include "Classes/scene/play/game_target_tip.h"
#include "Classes/scene/play/level_modes.h"
#include "Classes/splash/board_timings.h"
#include "engine/base/text_format.h"
#include "host/level/autoplay.h"
#include "host/level/direct_level.h"

namespace levels {
namespace {

int standInGoal = 0;
std::map<LevelModeType, LevelMode> shippedModes;  // while others stand in for them

// A mode whose goal no move brings nearer: what is left stays at standInGoal until the game state
// counts as won, then drops to 0.
class StandInMode : public BaseGameLayer {
 public:
  void initLevelMode(const BaseLevelInfo* level) override {
    BaseGameLayer::initLevelMode(level);
    setTargetValue(standInGoal);
  }
  int getLeftValue() override { return isWon(getGameState()) ? 0 : standInGoal; }
};

// Levels keep their table order, with the activity table last; the numbers given to ofLine count
// in this order.
std::vector<const BaseLevelInfo*> all(const std::function<bool(const BaseLevelInfo&)>& fits) {
  std::vector<const BaseLevelInfo*> found;
  for (const auto* table :
       {&AllLevelInfo::getInstance()->levels(), &AllActivityInfo::getInstance()->levels()})
    for (const auto& level : *table)
      if (fits(*level)) found.push_back(level.get());
  return found;
}

const BaseLevelInfo& existing(const BaseLevelInfo* level) {
  if (!level) throw std::out_of_range("the game has no such level");
  return *level;
}

// Numbers start at 1, so 3 reads found[2]. A number below 1 or past the end becomes null, which
// existing turns into an exception.
const BaseLevelInfo& ofLine(LevelClassify line, int number) {
  const auto found = all([line](const BaseLevelInfo& level) { return level.getClassify() == line; });
  return existing(number >= 1 && number <= std::ssize(found) ? found[static_cast<size_t>(number - 1)]
                                                             : nullptr);
}

void swipeHint(Player& player) {
  const std::optional<host::Swap> hint = host::hintedSwap(current(player));
  if (!hint) player.fail("the level has no move to make");
  swap(player, hint->from, hint->to);
}

}  // namespace

const BaseLevelInfo& mainLine(int number) { return ofLine(LevelClassify::mainLine, number); }
const BaseLevelInfo& teamTask(int number) { return ofLine(LevelClassify::teamTask, number); }
// Takes every second entry of the line: stage 1 is entry 1, stage 2 is entry 3 and stage 3 is
// entry 5.
const BaseLevelInfo& juiceStage(int number) { return ofLine(LevelClassify::juiceEvent, 2 * number - 1); }
const BaseLevelInfo& activity(int number) { return ofLine(LevelClassify::activity, number); }
const BaseLevelInfo& ofMap(const std::string& name) { return existing(host::levelOfMap(name)); }

const BaseLevelInfo& sideLine(int map, int place) {
  const int id = ConfigFuXian::getInstance()->getLvMapsByLevel(map).at(static_cast<size_t>(place - 1));
  return existing(AllLevelInfo::getInstance()->getBaseLevelInfoById(id));
}

std::vector<const BaseLevelInfo*> ofMode(LevelModeType mode) {
  return all([mode](const BaseLevelInfo& level) { return level.getLevelModeType() == mode; });
}

void useStandInMode(int leftValue) {
  if (shippedModes.empty()) shippedModes = levelModes();
  standInGoal = leftValue;
  // A mode added to the enum after bossForward would keep its shipped entry.
  for (int mode = 0; mode <= static_cast<int>(LevelModeType::bossForward); ++mode)
    levelModes()[static_cast<LevelModeType>(mode)] = LevelMode::of<StandInMode>();
}

void useShippedModes() {
  if (!shippedModes.empty()) levelModes() = shippedModes;
}

// --- Entering

BaseGameLayer& open(Player& player, const BaseLevelInfo& level, const Options& options) {
  host::openLevel(level, options.boosters, options.target);
  player.waitUntil("the level is built", [] { return GameScene::playLayer() != nullptr; });
  return current(player);
}

BaseGameLayer& enter(Player& player, const BaseLevelInfo& level, const Options& options) {
  open(player, level, options);
  return waitForStart(player);
}

// The second wait acts as well as looks: whenever its condition is checked while a GameTargetTip
// shows, it taps the tip away.
BaseGameLayer& waitForStart(Player& player) {
  player.waitUntil("a level runs", [&player] { return player.showing<BaseGameLayer>() != nullptr; });
  player.waitUntil("the level has begun", [&player] {
    if (player.showing<GameTargetTip>()) player.tapAt(windowCentre());
    return current(player).hasBegun();
  });
  settle(player);
  return current(player);
}

BaseGameLayer& current(Player& player) {
  BaseGameLayer* level = GameScene::playLayer();
  if (!level) player.fail("no level runs");
  return *level;
}

// --- Playing

bool settle(Player& player) {
  BaseGameLayer& level = current(player);
  // A frozen level counts as over even while its state is still playing, so settle gives false for
  // it too.
  const auto isOver = [&level] { return level.getGameState() != GameState::playing || level.isFrozen(); };
  // A mode may take the board again in its first idle frames.
  int idleFrames = 0;
  // The count must exceed 3, so four checks in a row have to find the level waiting; a single busy
  // one sets it back to 0.
  const auto rests = [&] { return (idleFrames = level.waitsForMove() ? idleFrames + 1 : 0) > 3; };
  player.waitUntil(
      "the board rests", [&] { return isOver() || rests(); }, 60);
  return !isOver();
}

void swap(Player& player, Cell from, Cell to) {
  const BaseGameLayer& level = current(player);
  player.drag(level.convertTileToLayerPos(from), level.convertTileToLayerPos(to), 0);
}

void tapCell(Player& player, Cell cell) { player.tapAt(current(player).convertTileToLayerPos(cell)); }

bool playHint(Player& player) {
  swipeHint(player);
  return settle(player);
}

int playToGoal(Player& player, int mostMoves) {
  BaseGameLayer& level = current(player);
  int moves = 0;
  for (; settle(player); ++moves) {
    if (moves == mostMoves)
      player.fail(engine::fillText("%d moves have left %d to do", {moves, level.getLeftValue()}));
    // Keeps two moves in hand, so that the swipe does not spend the last one and mostMoves alone
    // limits the attempt.
    if (level.getSteps() < 2) level.setCountedSteps(2);
    swipeHint(player);
  }
  if (!isWon(level.getGameState())) player.fail("the level has ended without a win");
  return moves;
}

void put(Player& player, Cell cell, const std::string& type) {
  replaceTile(current(player).board(), cell, type);
}

void calmBoard(Player& player) {
  // Collected first, because put replaces pieces on the board that is being walked through.
  std::vector<Cell> cells;
  for (const GameObject* piece : current(player).board().getAllObjects())
    if (piece->getTileType().isFruit()) cells.push_back(piece->getPos());
  // Equal ones are a knight's move apart.
  for (const Cell cell : cells)
    put(player, cell, engine::fillText("fruit_%02d_01", {(cell.x + 2 * cell.y) % 5 + 1}));
}

void crush(Player& player, Cell cell) {
  GameManage& board = current(player).board();
  GameTile* target = board.getCrashElemOfPos(cell);
  if (!target) player.fail("there is nothing to crush");
  board.touchChess();
  board.crashElem(target, DURATION_CRASH, CrashKind::effect, "");
  player.frame(2);
}

// --- To the end

void win(Player& player, int stars, int movesLeft) {
  BaseGameLayer& level = current(player);
  // Three stars read rank entry 2. The score is only ever raised to it, and with 0 stars it stays
  // as it is.
  if (stars > 0)
    level.setScore(
        std::max(level.getScore(), level.getLevelInfo().getRank().at(static_cast<size_t>(stars - 1))));
  level.setCountedSteps(movesLeft);
  if (level.setWillWin()) level.showPassAnimation();
}

// Leaves one counted move and lets the hinted swipe spend it. It returns without settling, so the
// caller has to wait for what follows.
void runOutOfMoves(Player& player) {
  if (!settle(player)) player.fail("the level is over already");
  current(player).setCountedSteps(1);
  swipeHint(player);
}

}  // namespace levels
