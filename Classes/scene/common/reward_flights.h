#pragma once

#include <optional>
#include <string>

#include "engine/base/geometry.h"

namespace engine {
class Node;
}

// The three ways in which a reward's icon flies over a layer. Each raises the event that a reward has
// arrived, with its kind, unless the layer goes first, and leaves nothing behind. Which way a reward takes,
// where to and when is the caller's rule: EvtLayer::get_anim() is one.
namespace reward {

struct Flyer {
  int kind = 0;  // kLives, diamonds or fruit for all that counts as those, else the id itself
  int count = 0;
  std::string picture;
  std::string type;  // in the item table; empty for kMedal and for lives, diamonds and fruit themselves

  // An item of the table that goes straight to one of the three counters.
  bool isCounterItem() const { return type == "lives" || type == "fruits" || type == "diamonds"; }
};
std::optional<Flyer> flyerFor(int id, int count);  // nothing for an unknown id
engine::Vec2 counterOf(int kind);                  // of lives, diamonds or fruit; else (0, 0)

// Times are seconds. The icon is hidden until "start", then rests for "pause". A curve is 0, 1 or 2.

// A wide curve of 1 s. Shortly before its end the amount rises there, and the event comes.
struct ToBag {
  engine::Vec2 to;
  float start = 0;
  float pause = 0;
  int curve = 0;
  bool showsBag = true;
  float bagStays = 0;  // longer than usual
};

// A straight line, with the amount beside the icon.
struct Straight {
  enum class Amount { fades, stays, none };
  engine::Vec2 to;
  float start = 0;
  float pause = 0;
  float travel = 1;
  Amount amount = Amount::fades;
  float fadesAfter = 0;  // from the take-off
};

// A curve of 0.6 s without an amount.
struct ToCounter {
  engine::Vec2 to;
  float start = 0;
  int curve = 0;
  float eventAfter = 0;  // from the landing
};

// All give false, and do nothing, when the picture is missing.
bool fly(engine::Node& layer, const Flyer& flyer, engine::Vec2 from, const ToBag& flight);
bool fly(engine::Node& layer, const Flyer& flyer, engine::Vec2 from, const Straight& flight);
bool fly(engine::Node& layer, const Flyer& flyer, engine::Vec2 from, const ToCounter& flight);

}  // namespace reward
