#pragma once

// Whether the rules have locked the board, and for how many seconds the player has left it alone.
class GameRecord {
 public:
  bool getLock() const { return locked_; }
  void setLock(bool locked) { locked_ = locked; }
  float getUnTouchClock() const { return unTouchClock_; }
  void setUnTouchClock(float seconds) { unTouchClock_ = seconds; }
  void updateUnTouchClock(float seconds) { unTouchClock_ += seconds; }

 private:
  bool locked_ = false;
  float unTouchClock_ = 0;
};
