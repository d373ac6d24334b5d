#pragma once

#include <array>
#include <map>

#include "Classes/scene/tree/crown.h"

// The crown of the player's own tree. A tap harvests it when it is ripe, and else tells how long that takes;
// Logic credits the fruit.
class TreeCrown : public Crown {
 public:
  static TreeCrown* create() { return engine::createWith<TreeCrown>(); }
  bool init() override;
  void update(float seconds) override;

  void setFruit(int units);
  void setSkin();                                        // takes the one that is on show
  void setPreview(bool preview) { preview_ = preview; }  // on: a tap only shakes it
  void stopVideo();                                      // its sounds

  void startRotate() override;
  void stopRotate() override;

 private:
  void onTap() override;
  bool holdsFruit() const override { return slots_.total() > 0; }
  void subFruit() override;
  void onTimedOut() override { stopShakeSound(); }

  void hangFruit();
  void showSlot(int slot);
  void fall_down(int slot);
  void startFullAnima();
  void stopGrabSound();

  struct Hanging {
    engine::Node* fruit = nullptr;  // null when the skeleton has no place for it
    float rotation = 0;             // at rest
  };
  std::map<std::string, engine::Node*> branches_;  // each turns with the bone of its name
  std::array<Hanging, CrownSlots::kCount> hanging_{};
  size_t wiggling_ = 0;
  bool preview_ = false;
  int grabSound_ = 0;
};
