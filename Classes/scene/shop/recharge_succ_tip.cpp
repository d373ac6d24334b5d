/*
 * Turns a list of items into flights that start one after the other. show() puts the layer on a
 * parent and calls get_anim(), which chooses for an item between the bag, a straight line and its
 * counter. straightFlight() works out target and times for the straight ones.
 */
#include "Classes/scene/shop/recharge_succ_tip.h"

#include "Classes/scene/common/reward_flights.h"
#include "Classes/scene/common/reward_looks.h"
#include "framework/names/items.h"
#include "logic/grants.h"

using namespace reward;

namespace {

// Lies outside the range from kDart to kLastStraight, so it falls to the last branch of
// get_anim(), as do modes that no other branch takes.
constexpr int kToCounter = 1;
constexpr int kDart = 10;  // to the point, without an amount
constexpr int kToPointWithAmount = 13;
constexpr int kToPoint = 14;
constexpr int kLastStraight = 19;
constexpr double kBetweenItems = 0.15;

// "mode" is this item's, "asked" that of the whole list.
Straight straightFlight(int kind, int mode, int asked, float start, engine::Vec2 point) {
  // get_anim() gives diamonds the mode kStraight whatever was asked, so the list's own mode has to
  // be looked at here. A point at the origin counts as none given.
  const bool diamondsGoToPoint = kind == Item::diamond && point != engine::Vec2{} && asked != kToPoint;
  Straight flight{.to = diamondsGoToPoint ? point : counterOf(kind), .pause = 1, .travel = 1};
  if (mode == kDart) {
    flight = {.to = point, .travel = 0.3f, .amount = Straight::Amount::none};
  } else if (mode == RechargeSuccTip::kStraight) {
    flight.travel = 0.6f;
    if (asked == kToPoint) flight.pause = 0.1f;
  } else if (mode == kToPointWithAmount || mode == kToPoint) {
    flight = {.to = point, .pause = 0.1f, .travel = 0.7f};
    if (mode == kToPointWithAmount) flight.amount = Straight::Amount::stays;
  }
  // Must follow the branches, since some of them replace the whole flight. The start is scaled by
  // the travel time: the third item with a delay of 0.2 has 0.2 + 2 * 0.15 = 0.5, which at a
  // travel of 0.6 becomes 0.3.
  flight.start = start * flight.travel;
  flight.fadesAfter = 0.2f;
  return flight;
}

}  // namespace

void RechargeSuccTip::show(engine::Node& parent, const std::vector<int>& ids, const std::vector<int>& counts,
                           int mode, float delay) {
  RechargeSuccTip* tip = create();
  parent.addChild(tip, 100);
  tip->get_anim(ids, counts, windowCentre(), mode, delay, 0, false, 0, {});
}

void RechargeSuccTip::get_anim(const std::vector<int>& ids, const std::vector<int>& counts, engine::Vec2 from,
                               int asked, float delay, float stay, bool noBag, int curve, engine::Vec2 to) {
  int index = 0;
  for (const auto [id, count] : pairItems(ids, counts)) {
    const std::optional<Flyer> flyer = id != kMedal ? flyerFor(id, count) : std::nullopt;
    if (!flyer) return;
    // The asked mode holds just for items that are neither diamonds nor shown on a counter.
    const int mode = id == Item::diamond ? kStraight : flyer->isCounterItem() ? kToCounter : asked;
    const auto start = static_cast<float>(delay + kBetweenItems * index++);
    bool flies;
    if (mode == kToBag) {
      flies =
          fly(*this, *flyer, from,
              ToBag{.to = epos::bag, .start = start, .curve = curve, .showsBag = !noBag, .bagStays = stay});
    } else if (mode >= kDart && mode <= kLastStraight) {
      flies = fly(*this, *flyer, from, straightFlight(flyer->kind, mode, asked, start, to));
    } else {
      flies =
          fly(*this, *flyer, from,
              ToCounter{.to = counterOf(flyer->kind), .start = start, .curve = curve, .eventAfter = 0.4f});
    }
    if (!flies) return;
  }
}
