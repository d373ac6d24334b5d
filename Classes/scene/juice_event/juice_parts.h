#pragma once

#include <string>

#include "Classes/scene/common/evt_layer.h"

// What the screens of the juice event have in common.
namespace juice_event {

inline constexpr int kMedalLevels = 5;

// The time until the event ends, in "time_frame". Once that is over, the labels stay as they are.
void showCountdown(const Ui& ui);

// The player's way from one medal level to the next. The highest level keeps the last stretch.
struct MedalProgress {
  int medals = 0;
  int from = 0;
  int to = 1;

  int span() const { return to - from; }
  int done() const { return (medals < to ? medals : to) - from; }
};
MedalProgress showMedalBar(const Ui& ui);  // in a <medal-bar>
std::string medalPicture(int level);       // level 0 is none yet

// Lays a screen file over a layer, on a dark ground that takes all touches. Gives that ground.
Ui addOverlay(engine::Node& parent, int z, int darkness, const std::string& file);

// To its counter, or else into the bag.
void flyReward(EvtLayer& layer, int id, int count, engine::Vec2 from);

void returnToEvent(engine::Node& dialog);  // a new main screen of the event replaces the dialog's scene

}  // namespace juice_event
