#pragma once

#include <string>
#include <vector>

#include "Classes/config/level_info.h"
#include "Classes/scene/play/base_game_layer.h"
#include "tests/story/player.h"

// Levels in stories: straight into one, moves with a real finger, and short cuts to its end.
//
//   levels::enter(player, levels::mainLine(3));
//   levels::playHint(player);
//   levels::win(player);
//   player.waitFor<GameStateLayer>(levels::kUntilDialog);
namespace levels {

inline constexpr float kUntilDialog = 40;  // seconds, from a win or a last move, with every cascade

// --- The shipped levels, counted from 1. To play a changed one, copy it into a static.
const BaseLevelInfo& mainLine(int number);
const BaseLevelInfo& sideLine(int map, int place);
const BaseLevelInfo& teamTask(int number);
const BaseLevelInfo& juiceStage(int number);
const BaseLevelInfo& activity(int number);
const BaseLevelInfo& ofMap(const std::string& name);           // "main_12"
std::vector<const BaseLevelInfo*> ofMode(LevelModeType mode);  // of all lines

// For stories that are not about a mode: from now on every level is played by a small class that has so much
// left to do, until win() is called. It starts faster, too.
void useStandInMode(int leftValue = 10);
void useShippedModes();  // again

// --- Entering, over the scene that runs. No life is taken. Logic learns the side map or the juice stage.
struct Options {
  std::vector<int> boosters{};  // kinds of StartBooster
  const TaskTarget* target = nullptr;
};
BaseGameLayer& open(Player& player, const BaseLevelInfo& level,
                    const Options& options = {});  // the tip is due
BaseGameLayer& enter(Player& player, const BaseLevelInfo& level,
                     const Options& options = {});  // and waitForStart
// For a level that is opening, by whatever way: sends the target tip off, and waits until board, buttons and
// keys listen.
BaseGameLayer& waitForStart(Player& player);
BaseGameLayer& current(Player& player);

// --- Playing
// Until the board takes a move: true; or until the goal is reached, the moves are used up or a dialog has
// stopped the level: false.
bool settle(Player& player);
void swap(Player& player, Cell from, Cell to);  // only the swipe
void tapCell(Player& player, Cell cell);
bool playHint(Player& player);  // the best hint, then settle()
// Hints, with moves added as they run short, until the goal is reached. Gives the moves made.
int playToGoal(Player& player, int mostMoves = 300);

// Sets the board up, without a crush and without a look for matches.
void put(Player& player, Cell cell, const std::string& type);
// Plain fruits on all cells that have a fruit, so that no match stands and none is one swap away: put() a
// move before the board is next checked, or it is reshuffled. The kind is (x + 2y) % 5 + 1.
void calmBoard(Player& player);
// As a hammer's blow, free of charge.
void crush(Player& player, Cell cell);

// --- To the end. Both return at once; the dialog follows within kUntilDialog.
// As if the goal had just been reached, with the score for that many stars and so many moves for the bonus.
void win(Player& player, int stars = 3, int movesLeft = 0);
void runOutOfMoves(Player& player);  // leaves one move, and makes it

}  // namespace levels
