// EvtLayer::get_anim(): which flight a reward takes, where to and when.
#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/common/reward_flights.h"
#include "Classes/scene/common/reward_looks.h"
#include "framework/names/items.h"

namespace {

constexpr int kStraightToPoint = 10;
constexpr int kStraightQuickly = 12;
constexpr int kLastStraight = 19;

// Some types of items are kept at a button of their own.
std::optional<engine::Vec2> ownPlaceOf(const reward::Flyer& flyer) {
  if (flyer.type == "event") return epos::eventLives;
  if (flyer.type == "extra") return epos::sideLineLives;
  if (flyer.type == "decorations") return epos::decorations;
  return std::nullopt;
}

// The item may overrule the mode asked for. Items of the three counters go to their counter
// whatever was asked, but plain diamonds are only turned away from the bag: asked for 12, they
// keep 12. Items with a button of their own take the bag's flight, and get_anim() then puts that
// button in the bag's place.
int modeOf(const reward::Flyer& flyer, int asked) {
  if (flyer.isCounterItem() || (flyer.kind == Item::diamond && asked == FlightTo::bag))
    return FlightTo::counter;
  return ownPlaceOf(flyer) ? FlightTo::bag : asked;
}

}  // namespace

void EvtLayer::get_anim(int id, int count, engine::Vec2 from, int mode, float delay, float hold, bool noBag,
                        int style, engine::Vec2 to) {
  using namespace reward;
  const std::optional<Flyer> flyer = flyerFor(id, count);
  if (!flyer) return;
  mode = modeOf(*flyer, mode);
  const bool isMedal = id == kMedal;
  const engine::Vec2 counter = counterOf(flyer->kind);

  if (mode == FlightTo::bag) {
    const engine::Vec2 place = isMedal ? epos::medal : ownPlaceOf(*flyer).value_or(epos::bag);
    fly(*this, *flyer, from,
        ToBag{.to = place,
              .start = delay,
              .pause = 0.5f,
              .curve = style,
              .showsBag = !noBag && !isMedal,
              .bagStays = hold});
  } else if (mode == kStraightToPoint) {
    // Here the delay counts flights, not seconds: with 2, the icon starts at 0.6, just as the one
    // with delay 1 lands.
    fly(*this, *flyer, from,
        Straight{.to = to, .start = 0.3f * delay, .travel = 0.3f, .amount = Straight::Amount::none});
  } else if (mode > kStraightToPoint && mode <= kLastStraight) {
    const float travel = mode == kStraightQuickly ? 0.6f : 1;
    // Again a delay in flights, after a rest of 1 s. Mode 12 with delay 2 shows the icon at 1.2,
    // lets it take off at 2.2 and lands it at 2.8, when the one with delay 3 takes off.
    fly(*this, *flyer, from, Straight{.to = counter, .start = travel * delay, .pause = 1, .travel = travel});
  } else {
    fly(*this, *flyer, from,
        ToCounter{.to = isMedal ? epos::medal : counter, .start = delay, .curve = style, .eventAfter = 0.2f});
  }
}
