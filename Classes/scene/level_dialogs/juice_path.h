#pragma once

#include "Classes/config/level_groups.h"
#include "Classes/scene/common/ui.h"

namespace engine {
class Skeleton;
}

// The five stages of a run in the juice event, as the dialogs before and within its levels show them: a
// trail, the juice that each stage brings, and the player's head on his stage. Stages count from 1.
class JuicePath {
 public:
  static constexpr int kStages = kStagesOfAJuiceRun;

  // Builds it on the file's "page", so much lower than usual, and shows the run's juice in "lj". The cells of
  // the stages before this one are hidden. Neither trail nor marker moves yet.
  JuicePath(const Ui& ui, int stage, float lowered = 0);

  // Its animations are "loop1" to "loop5", "wrong1" to "wrong5", and "1start2" to "4start5" between two
  // stages.
  engine::Skeleton* trail() const { return trail_; }
  engine::Node* marker() const { return marker_; }
  engine::Node* cell(int stage) const;
  engine::Vec2 cellPlace(int stage) const;  // on the page
  engine::Vec2 markerPlace(int stage) const;

  static void bob(engine::Node& marker);  // for ever
  static std::string randomTipKey();      // of a text on the event

 private:
  engine::Node* page_;
  engine::Vec2 shift_;
  engine::Skeleton* trail_;
  engine::Node* marker_;
};
