#pragma once

#include <string>

#include "engine/base/geometry.h"

namespace engine {
class Action;
class DigitText;
class Image;
class Node;
class Sprite;
}  // namespace engine

// What the reward popup and the flights of rewards have in common.

// Where the main screen keeps each kind of goods, in a window of 640 x 1136.
namespace epos {
constexpr engine::Vec2 lives{32, 1052};
constexpr engine::Vec2 fruit{500, 1110};
constexpr engine::Vec2 diamonds{40, 1110};
constexpr engine::Vec2 bag{90, 250};
constexpr engine::Vec2 medal{95, 1110};
constexpr engine::Vec2 eventLives{255, 60};
constexpr engine::Vec2 sideLineLives{400, 60};
constexpr engine::Vec2 decorations{572, 50};
constexpr engine::Vec2 juice{80, 1110};
}  // namespace epos

// The usual modes of EvtLayer::get_anim()
namespace FlightTo {
enum : int { counter = 1, bag = 2 };
}

namespace reward {

// Beside the ids of the item table
constexpr int kMedal = -1;
constexpr int kLives = 0;

constexpr const char* kLivesPicture = "ui/tlbc/TB_tili.png";
constexpr const char* kSmallDiamondPicture = "ui/home/zjm_zs.png";
constexpr int kFlightZ = 10000;

// An item's picture, with the badge when it lasts only a day. Null when there is no such picture.
engine::Sprite* createIcon(int id, const std::string& picture);
// The same in an image of a screen file. False, and nothing changes, for an id that the item table lacks.
bool showIcon(engine::Image& view, int id);
// "x3" in small digits, for the lower right corner of an icon; put there.
engine::DigitText* addCount(engine::Node& icon, int count);

// "+3" in large digits.
engine::DigitText* createAmount(int count);
// At a place, or as near to it as the window shows all of the amount once it has risen.
void placeAmount(engine::DigitText& amount, engine::Vec2 place);
// Lets a transparent amount appear and jump up; 0.1 s.
engine::Action* amountRises();
// Whether the amount starts below its counter, since that stands at the upper edge.
bool isCountedAtTheTop(int id);

// The bag fades in at a place, swells after a while, stays, shrinks away and is removed; then comes the
// last action, if any.
void showBag(engine::Node& layer, engine::Vec2 place, float untilSwell, float stay,
             engine::Action* last = nullptr);

}  // namespace reward
