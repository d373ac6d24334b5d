/*
 * Runs the bonus after a win as a chain of timed steps on the level. delayWin and convertMove call
 * each other until no counted step is left, each round sending a spark that turns one fruit into a
 * line piece. finishConverting then unlocks the board and starts crashAllEffectFruit, which sets
 * off one row of special fruits after another. mWinDelayed is true from the first wait until
 * finishConverting.
 */
#include "Classes/scene/play/win_bonus.h"

#include "Classes/audio/audio.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/fruit.h"
#include "Classes/game/skeletons.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/board_pieces.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/splash/action_tags.h"
#include "Classes/splash/board_timings.h"
#include "engine/base/random.h"
#include "engine/base/text_format.h"
#include "engine/draw/particles.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

constexpr float kSecondsPerMove = 0.25f;
constexpr float kSecondsPerRow = 0.15f;

// From the lowest row up. Not those under a cover, nor those that are going off already.
Tiles specialFruitsOn(const GameManage& board) {
  // The piece is looked up again by its place, since what a crash would hit there may be something
  // else, such as a cover. The cast then gives null and the place is passed over.
  Tiles specials;
  for (const GameObject* piece : board.getAllObjects()) {
    auto* target = dynamic_cast<Fruit*>(board.getCrashElemOfPos(piece->getPos()));
    if (target && target->getTileType().variant() != fruit::kPlain && !target->runs(kCrushTag))
      specials.emplace_back(target);
  }
  return specials;
}

}  // namespace

bool WinBonus::crashAllEffectFruit() {
  GameManage& board = mLevel.board();
  const Tiles specials = specialFruitsOn(board);
  if (specials.empty()) {
    board.unlock();
    return false;
  }
  // Something goes off now, so new fruits may come and the moves that are left can be tried again.
  mStuck = false;
  board.touchChess();
  board.lock();
  // This relies on the order from the lowest row up: the last entry has the highest row.
  const int topRow = specials.back()->getPosY();
  for (const auto& special : specials)
    if (special->getPosY() == topRow) board.crashElem(special.get(), DURATION_CRASH, CrashKind::effect, "");

  // With specials in rows 2, 5 and 5, both in row 5 go off first and a new round follows after
  // 0.15 seconds. The list is made afresh each time, as a crash may have set off others. Only the
  // round that finds a single row unlocks the board.
  if (specials.front()->getPosY() < topRow)
    mLevel.run(sequence({wait(kSecondsPerRow), call([this] { crashAllEffectFruit(); })}));
  else
    mLevel.scheduleOnce("crashAllEffectFruit", DURATION_CRASH, [this] { mLevel.board().unlock(); });
  return true;
}

void WinBonus::delayWin() {
  if (mLevel.getCountedSteps() < 1) return finishConverting();
  mWinDelayed = true;
  mLevel.run(sequence({wait(kSecondsPerMove), call([this] { convertMove(); })}));
}

void WinBonus::convertMove() {
  if (mLevel.getCountedSteps() >= 1) {
    if (!createLineFruit()) return runOutOfFruits();
    mLevel.setCountedSteps(mLevel.getCountedSteps() - 1);
    mLevel.board().lock();
    mLevel.board().touchChess();
  }
  if (mLevel.getCountedSteps() >= 1) return delayWin();
  // A spark flies for 0.2 seconds and this waits 0.25, so the last fruit has turned before the
  // special ones are collected.
  mLevel.run(
      sequence({wait(kSecondsPerMove), call([this] { delayWin(); })}));  // the last spark is on its way
}

// What goes off now makes room for new fruits, and then the rest of the moves has its turn. On a board on
// which nothing went off, none will ever come.
void WinBonus::runOutOfFruits() {
  // The old value tells the cases apart. The first time it is false and the moves are kept; if it
  // is still true, no crash came in between, and the moves are dropped so that the chain can end.
  if (std::exchange(mStuck, true)) mLevel.setCountedSteps(0);
  mLevel.scheduleOnce("createLineFruit_error", 0.3f, [this] { finishConverting(); });
}

void WinBonus::finishConverting() {
  mWinDelayed = false;
  // The lock from the conversion has to go first; crashAllEffectFruit takes its own if it finds
  // anything.
  mLevel.board().unlock();
  crashAllEffectFruit();
}

bool WinBonus::createLineFruit() {
  const Tiles fruits = getNormalFruitTiles(mLevel.board());
  if (fruits.empty()) return false;
  // The 0.0001 keeps the index inside the list even for a share of 1: ten fruits give at most
  // 9.9999, cut to 9.
  const Held<GameTile> chosen =
      fruits[static_cast<size_t>(randShare() * (static_cast<double>(fruits.size()) - 0.0001))];
  reserveFruit(*chosen);

  const Vec2 goal = mLevel.convertTileToLayerPos(chosen->getPos());
  Particles* spark = Particles::createFromFile("particle/fashelizi.plist");
  spark->setPosition(80, 1050 + screenMargin().y);
  spark->run(sequence({moveTo(0.2f, goal), call([=, this] { makeLinePiece(*chosen, goal); }), removeSelf()}));
  mLevel.addChild(spark, LevelZ::effects);
  audio_step_special();
  return true;
}

void WinBonus::makeLinePiece(const GameTile& fruit, Vec2 position) {
  const char* line = randShare() > 0.5 ? fruit::kColumn : fruit::kRow;
  turnFruitInto(mLevel.board(), fruit, fruit.getTileType().withVariant(line).name());

  // The pieces bring 2000, 3000, 4000 and then 5000 each, so five moves are worth 19000.
  const int thousands = std::min(mLineFruitCount++ + 2, 5);
  mLevel.setScore(mLevel.getScore() + 1000 * thousands);
  constexpr int kPointsTrack = 1;
  Skeleton* flash = createSkeleton("spine/bsxh_Export/bsxh", position);
  flash->play(0, "zd", false);
  flash->queue(kPointsTrack, fillText("%dk", {thousands}), false);
  // Both tracks report their end here, and only that of the points removes the flash. The short
  // wait keeps it from being removed inside its own listener.
  flash->setEndListener([flash](int track) {
    if (track == kPointsTrack) flash->run(sequence({wait(0.01f), removeSelf()}));
  });
  mLevel.addChild(flash, LevelZ::effects + 1);
}
