/*
 * Plays one level after another with a bot, on an engine whose time moves only when a frame is
 * drawn. launchHeadless must come before the first playGame. playGame opens a level, hands its
 * layer to playToTheEnd and then leaves the level's scene again. All waiting goes through
 * waitUntil, which draws the frames itself, so nothing here sleeps.
 */
#include "host/level_report/bot_game.h"

#include <filesystem>
#include <stdexcept>

#include "Classes/config/level_info.h"
#include "Classes/game/game_manage.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/game_scene.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/files/file_source.h"
#include "engine/stage/scene.h"
#include "engine/stage/stage.h"
#include "framework/scene_manager.h"
#include "host/level/direct_level.h"
#include "host/level_report/bot.h"
#include "logic/logic.h"
#include "logic/ticker.h"

namespace host {
namespace {

constexpr int64_t kSomeMorning = 1772589600'000;  // ms since 1970
constexpr int kMostTimesTheMoves = 5;
constexpr float kPatience = 120;  // seconds
constexpr float kThinking = 1;    // before each move: pieces arrive meanwhile, and customers change
constexpr float kLastFlights = 5;

void frame() {
  engine::Stage& stage = engine::Stage::get();
  // The clock takes whole milliseconds: 10 frames a second make steps of 100, while 60 make 17 for
  // a stage that moves by 16.67.
  engine::advanceTestClock(std::lround(stage.frameInterval() * 1000));
  stage.frame(stage.frameInterval());
}

// The condition hears for how many seconds it has been asked.
void waitUntil(const std::string& what, const std::function<bool(float)>& holds) {
  // The condition is asked once before any frame is drawn, so one that holds already costs no
  // time. The patience is in seconds of the game, not of the wall clock.
  for (float waited = 0; !holds(waited); waited += engine::Stage::get().frameInterval()) {
    if (waited > kPatience) throw std::runtime_error("waited in vain until " + what);
    frame();
  }
}

// False when the level is over.
bool waitForTurn(BaseGameLayer& level) {
  const auto isOver = [&level] { return level.getGameState() != GameState::playing || level.isFrozen(); };
  float lastBusy = 0;
  waitUntil("the board takes a move", [&](float now) {
    // Each busy frame starts the count again, so the calm must be unbroken: a board last busy at
    // 2.0 is ready at 3.0. With no moves left it gets five seconds, in which what is still under
    // way may yet win.
    if (!level.hasBegun() || !level.waitsForMove()) lastBusy = now;
    return isOver() || now - lastBusy >= (level.getLeftValue() > 0 ? kThinking : kLastFlights);
  });
  return !isOver();
}

GameResult playToTheEnd(BaseGameLayer& level) {
  const int given = level.getLevelInfo().getStep();
  int moves = 0;
  for (; waitForTurn(level); ++moves) {
    // With 20 moves given it stops after 100, and the empty result keeps kNever.
    if (moves == kMostTimesTheMoves * given) return {};
    // At least 2 are shown, so that a move which uses one up never leaves the level without any.
    // Of 20 given, the twentieth move starts from 2 instead of 1.
    level.setCountedSteps(std::max(given - moves, 2));
    const std::optional<Swap> swap = bestSwap(level);
    if (!swap) throw std::runtime_error("the board waits for a move, but has none");
    swipe(level, *swap);
    const int before = level.getSteps();
    // Without this the next turn could begin on a board that has not yet taken the swipe. A win is
    // asked for too, as it may come without a change in the steps.
    waitUntil("the move counts",
              [&](float) { return level.getSteps() != before || isWon(level.getGameState()); });
  }
  if (!isWon(level.getGameState())) return {};  // a dead end

  // What is really left, now without the floor of 2: 5 after 15 of 20 moves, 0 after 23.
  level.setCountedSteps(std::max(given - moves, 0));
  waitUntil("the bonus is over", [&level](float) { return level.getGameState() == GameState::won; });
  return {moves, level.getScore(), level.getStars()};
}

}  // namespace

void launchHeadless(const std::string& dataFolder, int framesPerSecond) {
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  engine::setLogLevel(engine::LogLevel::warning);
  engine::setTestClock(kSomeMorning);
  Logic::deviceUptime = engine::uptimeMillis;
  Ticker::stepByHand();
  std::filesystem::create_directories(dataFolder);
  // The assets are looked for in the current folder, so the program must be started where they
  // lie.
  engine::setFileSource(engine::looseFiles(dataFolder, {std::filesystem::absolute("assets/")}));

  engine::Stage::get().setFrameInterval(1.f / static_cast<float>(framesPerSecond));
  // This empty scene stays beneath the levels, and popScene in playGame comes back to it.
  SceneManager::getInstance()->runWithScene(engine::Scene::create(), kSceneMain);
  Logic::getInstance()->init();
  FTUEManager::getInstance()->resetAllLocalProgress();
  frame();
}

GameResult playGame(const BaseLevelInfo& level, unsigned seed) {
  // Both generators and the static turn are set anew, so that a game depends on its seed and not
  // on the games before it.
  std::srand(seed);
  engine::seedRandom(seed);
  GameChessLayer::diagonalTurn = 0;
  const TaskTarget target = level.getTaskTarget();
  openLevel(level, {}, level.getClassify() == LevelClassify::teamTask ? &target : nullptr);
  waitUntil("the level is built", [](float) { return GameScene::playLayer() != nullptr; });
  const GameResult result = playToTheEnd(*GameScene::playLayer());
  SceneManager::getInstance()->popScene();
  waitUntil("the level is left", [](float) { return GameScene::playLayer() == nullptr; });
  frame();
  return result;
}

}  // namespace host
