#pragma once

#include <functional>
#include <string>

#include "engine/skeleton/skeleton.h"

class BaseLevelInfo;

// An animal that a level serves: what Customer and CustomerBase have in common. It is a child of the play
// layer, and hidden until it arrives.
//
// Each animation plays on the track of its own number, so that its end tells which one it was.
class Guest : public engine::Node {
 public:
  static constexpr int kZ = -15;  // on the play layer: behind the counter

  engine::Skeleton* getSkeleton() const { return skeleton; }  // null until the animal is chosen
  bool getExitFlag() const { return exitFlag; }
  void setExitFlag(bool leaves) { exitFlag = leaves; }  // off: it stays and cheers when it is served
  bool getWinFlag() const { return winFlag; }
  void setWinFlag(bool won) { winFlag = won; }  // it cheers from the end of what it is doing

  // It goes when the level has asked for that and it has walked off, whichever comes later.
  void callRemove();
  void setRemoveAllFunc(std::function<void(engine::Vec2 place)> gone) { removeAllFunc = std::move(gone); }
  // Hears that the last piece of an order has arrived.
  void setDownFunCall(std::function<void()> served) { downFunCall = std::move(served); }

 protected:
  enum class Stage { waiting, arrived, served };

  void initGuest(const BaseLevelInfo& level, std::string key);
  void addSkeleton(const std::string& files, int z);
  virtual void onAnimationEnd(int track, int passes) = 0;
  void vanish(std::function<void()> then);  // at the end of its last animation

  void notePieceSent();
  void reportOrderFilled() const;                      // to the daily tasks
  std::string countText(int left, int ordered) const;  // a team's level shows "arrived/ordered"

  engine::Skeleton* skeleton = nullptr;
  int animState = 0;  // the number of the animation that plays
  Stage stage = Stage::waiting;
  bool bubbleShown = false;  // its arrival is over
  bool exitFlag = true;
  bool winFlag = false;
  // A piece was sent while it fidgeted. Its mood waits for that piece.
  bool hitFlag = false;
  int steps = -1;      // the moves left, once it was told
  int lastSteps = -1;  // those when it last got a piece, or more if moves were added since
  engine::Vec2 homePos;
  std::function<void(engine::Vec2)> removeAllFunc;
  std::function<void()> downFunCall;

 private:
  std::string modeKey;
  bool isForTeam = false;
  bool removeArmed = false;
};
