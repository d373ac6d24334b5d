/*
 * Runs a real board on a test stage and drives it as a player would. load() writes the drawn board
 * as a map file, creates the board from it and connects the refill queue and the recorder; play()
 * adds a timer that calls the rules. From then on time passes only through frames, which
 * seconds(), settle() and press() run. The timings are globals shared by all tests, so they are
 * put back before and after each one. The recorder also steers settle(), through its note that no
 * move is left.
 */
#include "tests/board/board_fixture.h"

#include <cstdlib>
#include <stdexcept>

#include "Classes/splash/action_tags.h"
#include "Classes/splash/board_timings.h"
#include "engine/base/log.h"
#include "engine/base/random.h"

namespace {

constexpr unsigned kSeed = 1;
constexpr int kFramesOfAMinute = 3600;
constexpr char kMapFile[] = "TileMap/test.tmx";
constexpr char kRulesTimer[] = "rules";

// Noted before any test has run.
const struct Timing {
  // The order of the two fields matters: builtIn is copied through the reference while the table
  // is set up, and restoreTimings() later writes that copy back.
  float& value;
  float builtIn = value;
} kTimings[] = {{DURATION_CRASH},        {DURATION_TRANSFORM},       {DURATION_DELAY_RAINBOW},
                {DURATION_CHANGE_COLOR}, {DURATION_CONVEY},          {DURATION_CONVEY_DELAY},
                {DURATION_TREE},         {DURATION_ACTION_GUOZHIHU}, {DURATION_FALL_UNIT},
                {ACCELERATION_FALL}};

void restoreTimings() {
  for (const Timing& timing : kTimings) timing.value = timing.builtIn;
}

std::string textOf(Cell cell) { return std::to_string(cell.x) + ',' + std::to_string(cell.y); }
std::string textOf(const GameTile* tile) {
  return tile ? tile->getType() + " at " + textOf(tile->getPos()) : "nothing";
}
template <class Enum>
std::string numberOf(Enum value) {
  return std::to_string(static_cast<int>(value));
}

// Letters are looked up here, so an unknown one throws while the board is loading and not in the
// middle of a fall.
std::function<std::string()> refillOf(const BoardText& text) {
  std::vector<std::string> types;
  for (char letter : text.refill)
    if (letter != ' ') types.push_back(typeOfLetter(letter, text.legend));
  const auto given = std::make_shared<size_t>(0);  // all copies draw from one queue
  // "R G" gives fruit_01_01, fruit_02_01, fruit_01_01 and so on. The test for an empty list also
  // keeps the remainder from dividing by zero.
  return [types, given] { return types.empty() ? "" : types[(*given)++ % types.size()]; };
}

bool isAnythingCrushed(const GameManage& board) {
  for (const char* layer : {"surface", "surfacecollect", "object", "top"})
    for (const GameTile* tile : *board.getGameTileList(layer))
      if (tile->runs(kCrushTag)) return true;
  return false;
}

}  // namespace

// A plain comparison of prefixes: to find crashes of kind 1 alone, ask for "crash 1 " with the
// space, or kinds from 10 on would match too.
std::vector<std::string> RecordingDelegate::startingWith(const std::string& start) const {
  std::vector<std::string> found;
  for (const std::string& report : reports)
    if (report.starts_with(start)) found.push_back(report);
  return found;
}

void RecordingDelegate::onMoveStep() { reports.push_back("move"); }

void RecordingDelegate::onCrash(CrashKind kind, GameTile* tile, const std::string& cause) {
  // The report keeps text and no pointer, so it can still be read when the tile is gone.
  reports.push_back("crash " + numberOf(kind) + ' ' + textOf(tile) + (cause.empty() ? "" : " by " + cause));
}

void RecordingDelegate::onCollect(GameTile* tile, int amount) {
  reports.push_back("collect " + textOf(tile) + (amount == 1 ? "" : " x" + std::to_string(amount)));
}

void RecordingDelegate::onShapeCrash(Shape shape, int pieces) {
  reports.push_back("shape " + numberOf(shape) + " of " + std::to_string(pieces));
}

void RecordingDelegate::onSwapEffectCrash(GameTile* first, GameTile* second) {
  const auto typeOf = [](const GameTile* tile) { return tile ? tile->getType() : "nothing"; };
  reports.push_back("combine " + typeOf(first) + ' ' + typeOf(second));
}

void RecordingDelegate::onNoMoves(bool deadEnd) {
  reports.push_back(deadEnd ? "dead end" : "no moves");
  // Without this note settle() would wait in vain, as a board without moves need not become
  // touchable.
  outOfMoves = true;
}

void RecordingDelegate::onConvey(GameConveyor* belt, Cell destination, bool throughPortal) {
  reports.push_back("convey " + textOf(belt->getPos()) + " to " + textOf(destination) +
                    (throughPortal ? " by portal" : ""));
}

void RecordingDelegate::onConveyPath(GameConveyor* grid, Cell destination, const std::vector<Cell>&) {
  reports.push_back("path " + textOf(grid->getPos()) + " to " + textOf(destination));
}

void RecordingDelegate::onMessage(BoardMessage message, int, int, GameTile* sender) {
  reports.push_back("message " + numberOf(message) + ' ' + textOf(sender));
}

BoardTest::BoardTest() {
  engine::setLogLevel(engine::LogLevel::info);
  std::srand(kSeed);
  engine::seedRandom(kSeed);
  // A static member outlives the board, so its value would otherwise carry over from one test to
  // the next.
  GameChessLayer::diagonalTurn = 0;
  restoreTimings();
  folder.put("config/GameChess.cfg", "<plist><dict/></plist>");  // tuning the game changes no test
}

BoardTest::~BoardTest() {
  // The board has to go first, while the scene and the recorder still exist.
  dropBoard();
  engine::drainAutoreleased();
  restoreTimings();
  engine::setLogLevel(engine::LogLevel::debug);
}

void BoardTest::dropBoard() {
  // Stopped even when there is no board. Otherwise the timer of an earlier play() would run the
  // rules on a board that load() puts in its place.
  scene->unschedule(kRulesTimer);
  if (!board) return;
  board->setCrashDelegate(nullptr);
  board->removeFromParent();
  board = nullptr;
}

void BoardTest::load(const BoardText& text) {
  dropBoard();
  heard.reports.clear();
  heard.outOfMoves = false;
  legend_ = text.legend;
  folder.put(kMapFile, mapFileOf(text));
  // The legend and the file must be in place by now: the board reads the file here, and rows()
  // needs the legend later.
  board = GameManage::create(kMapFile, text.elements);
  if (!board) throw std::runtime_error("the board can't be loaded");

  const auto refill = refillOf(text);
  board->setGenarateFunction(refill);
  board->setGenarateFunctionEx([refill](const FallParam&) { return refill(); });
  board->setCrashDelegate(&heard);
  scene->addChild(board.get());
}

void BoardTest::play(const BoardText& text) {
  load(text);
  scene->schedule(kRulesTimer, engine::TimerPlan::every(0), [this](float seconds) {
    if (!board) return;
    // Cleared before the rules run, so a "no moves" reported during this update is still noted
    // when settle() looks after the frame.
    if (RecordingDelegate* recorder = listener(); recorder && !board->getGameRecord()->getLock())
      recorder->outOfMoves = false;
    board->updateLogic(seconds);
  });
}

RecordingDelegate* BoardTest::listener() const {
  // Null for no delegate and for one of another class, so callers have to test the result.
  return dynamic_cast<RecordingDelegate*>(board->getCrashDelegate());
}

// Rounded, not cut off: at 3600 frames a minute 0.1 seconds are 6 frames, even if the division
// gives 5.9999.
void BoardTest::seconds(float seconds) { frames(static_cast<int>(std::lround(seconds / kFrame))); }

bool BoardTest::isSettled() const {
  if (isAnythingCrushed(*board) || board->hasLockedCells()) return false;
  // Without the rules timer nobody makes the board touchable, so after load() an unlocked board is
  // enough.
  if (!scene->isScheduled(kRulesTimer)) return !board->isLock();
  return board->isTouchAble() || (listener() && listener()->outOfMoves);
}

void BoardTest::settle() {
  for (int waited = 0; waited < kFramesOfAMinute; ++waited) {
    // One frame runs before the first look, so that something just started has a chance to show.
    frames(1);
    if (isSettled()) return;
  }
  // FAIL() leaves only this function; the calling test goes on unless it checks for a fatal
  // failure.
  FAIL() << "the board does not come to rest: " << testing::PrintToString(rows());
}

// A touch makes the rules look at the board once more, and only then does a moving finger count.
bool BoardTest::press(Cell cell) {
  const bool wanted = board->touchBegan(board->spritePositionAt(cell, GameChessLayer::kMiddle));
  for (int waited = 0; wanted && waited < kFramesOfAMinute; ++waited) {
    frames(1);
    // A lock ends the wait as well, since the touch itself may have set something going.
    if (board->isTouchAble() || board->isLock()) break;
  }
  return wanted;
}

void BoardTest::drag(Cell from, Cell to) {
  // A touch that the board refuses ends here without a message, so the test has to notice that
  // nothing moved.
  if (!press(from)) return;
  board->touchMove(board->spritePositionAt(to, GameChessLayer::kMiddle));
  board->touchEnd(board->spritePositionAt(to, GameChessLayer::kMiddle));
}

void BoardTest::tap(Cell cell) {
  if (press(cell)) board->touchEnd(board->spritePositionAt(cell, GameChessLayer::kMiddle));
}

void BoardTest::move(Cell from, Cell to) {
  settle();
  drag(from, to);
  settle();
}

Rows BoardTest::rows(const std::string& layer) const { return rowsOf(*board, layer, legend_); }

std::string BoardTest::typeAt(Cell cell, const std::string& layer) const {
  const GameTile* tile = board->getGameTileOf(layer, cell);
  return tile ? tile->getType() : "";
}
