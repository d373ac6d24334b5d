#pragma once

#include <array>

#include "Classes/scene/tree/stage_markers.h"

// Where the things of one tree level stand, counted from the lower left corner of its piece of the map.
struct StagePoints {
  static constexpr int kStagesOfFlower = 3;

  std::array<engine::Vec2, kStagesOfTreeLevel> stages;
  std::array<engine::Vec2, kStagesOfTreeLevel> chests;
  std::array<engine::Vec2, kStagesOfTreeLevel / kStagesOfFlower> flowers;

  // The first tree level stands on the base, all others on a piece of trunk.
  static const StagePoints& of(int treeLevel);
};
