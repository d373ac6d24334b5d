#pragma once

#include <functional>
#include <string>

#include "Classes/config/level_groups.h"
#include "Classes/config/task_target.h"
#include "Classes/scene/common/ui.h"

class BaseLevelInfo;
namespace engine {
class Action;
class DrawNode;
class Skeleton;
}  // namespace engine

// Small things that the dialogs around the levels of all lines have in common. Their screen files keep
// everything in a node "page" of 640 x 1136, which the window centres; what code adds there needs no offset.

void pulse(engine::Node* button);  // for ever

// "spine/tili/tili" names tili.json and tili.atlas. Never null.
engine::Skeleton* addSkeleton(engine::Node& parent, const std::string& files, engine::Vec2 place, int z = 0);

bool hasMapFile(const BaseLevelInfo& level);  // its first

// The number in a <level-title>. The English edition has a word and a label for each count of digits, whose
// names end in that count, behind the joint.
void showLevelTitle(const Ui& ui, int number, const std::string& joint = "");

// --- The animal that waits in a level of this mode, in its surroundings
engine::Skeleton* createModeHost(LevelModeType mode, int track);
// Puts a node in the place of "img_guankatu". What is drawn into the stencil that comes back is cut away; it
// counts from the picture's lower left corner.
engine::DrawNode* replaceLevelPicture(const Ui& ui, engine::Node* shown);

// --- The three levels of a side-line map, in a <stage-marks>. They count from 1.
constexpr float percentAtStage(int stage) { return stage > 1 ? 50.0f * static_cast<float>(stage - 1) : 0; }
void showStageMarks(const Ui& marks, int map, int current);  // those before the current one are cleared
void clearStageMark(const Ui& marks, int stage);
void showStageProgress(const Ui& marks, float percent);

// --- The life that pays for a level flies from the counter on the map to the start button
constexpr engine::Vec2 kLifeCounter{25, 1040};
struct LifeFlight {
  engine::Action* move;
  float seconds;
};
LifeFlight lifeFlightTo(const engine::Node& button, engine::Vec2 offset);

// --- The ad that the phone draws over a dialog's picture, centred; "top" counts down from the window's top
void openNativeAd(engine::Size size, float top);
void closeNativeAd();

// What follows a dialog's closing. When the dialog goes with its scene, as at the return to the title, it has
// no effect.
std::function<void()> inThisScene(std::function<void()> next);

// --- What a player is offered when he is short of something. All open on the running scene.
void openDiamondShop(std::function<void()> afterwards = {}, int tag = 0);  // a tag but 0 opens only one
void openLivesDialog();
void openFruitDialog(int needed);
