#pragma once

#include <cstdint>
#include <memory>

#include "Classes/scene/play/booster_bar.h"

class BaseDialog;
class BaseGameLayer;

// The boosters of a level: which the player may use, what a use costs, and what is offered to one who has
// none. They go by their items; booster_shows.h has what they do on the board.
class Boosters {
 public:
  explicit Boosters(BaseGameLayer& level);

  void startTutorialGuide();  // in the levels that teach one, its first use is free
  void flushGoodsNum();       // all badges
  void updateToolNums(int tool);
  void recommendFor(int steps);      // after a move
  void stopRecommending(int steps);  // moves were added, to so many

  void onClicked(int tool);
  void useTool(int id);  // also a timed twin. Those that need a cell are only armed
  bool isArmed() const { return mSelectedTool != 0; }
  bool useToolEffect(engine::Vec2 location);  // false: nothing there for it, and it stays armed
  int usedCount() const { return mUsedTools; }

 private:
  bool isGift(int tool) const;
  void charge(int tool, int recordedId);
  void arm(int tool);
  void addThreeMoves();
  void shuffle(int id);

  bool remove1001(int tool);  // closes the offer of another one; false when that of this one is open
  void offer(int tool);
  void showOffer(BaseDialog& dialog, int tool, int tag);
  void useWhenBought(int tool, const char* timerKey);
  template <class Callable>
  auto whileInLevel(Callable callable);

  BaseGameLayer& mLevel;
  BoosterBar mBar;
  int mSelectedTool = 0;
  int mOfferedTool = 0;
  int mUsedTools = 0;
  int mFreeShuffles = 0;
  bool mToolGuide = false;  // the booster that this level teaches is still free
  int64_t mLastToolClick = 0;
  std::shared_ptr<void> mAlive = std::make_shared<char>();
};
