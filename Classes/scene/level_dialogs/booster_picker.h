#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "Classes/scene/common/ui.h"

namespace engine {
class Skeleton;
}

// The three boosters that can be taken into a level, in the <booster-cells> of a dialog: one that the player
// owns is used up, any other costs fruit. Nothing is taken before pay(). It must live as long as the cells.
class BoosterPicker {
 public:
  // After three failures the boosters beckon more. Where there is a way to watch a video, the first one can
  // be earned by it.
  BoosterPicker(const Ui& cells, int failures, std::function<void()> watchVideo = {});
  BoosterPicker(const BoosterPicker&) = delete;
  BoosterPicker& operator=(const BoosterPicker&) = delete;

  const std::vector<int>& chosen() const { return chosen_; }  // kinds of StartBooster, as they were tapped
  int fruitCost() const;
  bool checkFruit() const;              // false: the player lacks some, and is offered more
  void pay(const std::string& reason);  // the reason is reported with the fruit; no tap counts afterwards
  void chooseEarned();                  // the first booster, which the video has just brought

 private:
  struct Slot {
    Ui cell;
    engine::Skeleton* picture = nullptr;
    int owned = 0;
    bool isForVideo = false;
    bool isCharged = false;  // chosen, and not as the tutorial's gift
  };

  Slot& slot(int kind) { return slots_[static_cast<size_t>(kind - 1)]; }
  bool isChosen(int kind) const;
  void takeStock(int kind);
  void onTap(int kind);
  void draw(int kind);

  std::array<Slot, 3> slots_;
  std::vector<int> chosen_;
  const int variant_;
  const std::function<void()> watchVideo_;
  bool isPaid_ = false;
};
