#pragma once

class Logic;

// Makes one change of several: a price and its goods, or the items of a reward. Money saves the player's
// record at once and items don't, so a kill could keep the one and lose the other. While this lives, the
// record is not written; if anybody asked for that, it is written once at the end, whole.
class OneSave {
 public:
  explicit OneSave(Logic& logic);
  ~OneSave();
  OneSave(const OneSave&) = delete;
  OneSave& operator=(const OneSave&) = delete;

  static bool postpones();  // for Logic::saveplayer(): whether one lives, which then owes the save

 private:
  static inline OneSave* outermost_ = nullptr;

  Logic& logic_;
  bool owesSave_ = false;
};
