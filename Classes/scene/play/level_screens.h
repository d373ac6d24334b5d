#pragma once

#include <functional>

class BaseDialog;
class BaseGameLayer;
namespace engine {
class Node;
}

// The screens of other features that a level opens. Those that are handed back have no parent yet, and are
// null when they can't be made; the others add themselves to the running scene.
namespace level_screens {

// The states of GameStateLayer. Nothing opens the question before quitting.
enum class State {
  outOfMoves = 0,
  won = 1,
  paused = 2,
  quitting = 3,
  juiceOutOfMoves = 4,
  sideLost = 8,
  sideOutOfMoves = 9,
  lost = -1
};

BaseDialog* stateDialog(BaseGameLayer& level, State state);
BaseDialog* winDialog(BaseGameLayer& level, int fruit, int energy);
void openStart(int level);

// Both call back when the player returns from buying diamonds.
BaseDialog* boosterOffer(int tool, int kind, std::function<void()> afterShop);
engine::Node* itemShop(std::function<void()> afterShop);

bool askForReview();  // whether the question shows
engine::Node* shareOffer(int code, int level, int score);

void openSideStart(int map);
void openSideNext(BaseGameLayer& level);
void openSideWin(BaseGameLayer& level);

enum class JuiceEnd { outOfMoves = 1, quitting = 2, allWon = 5 };
void openJuiceStart(int level);
void openJuiceResult(JuiceEnd end);

enum class ActivityNews { firstScore = 0, none = 1, betterScore = 2, betterRank = 3 };
engine::Node* activityResult(int score, ActivityNews news);

}  // namespace level_screens
