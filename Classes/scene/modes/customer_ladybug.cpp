/*
 * Flies ladybugs from the board to a sign that shows how many are still wanted. launch() creates
 * one, which takes off on the spot and then calls fly(); that chooses a side to swing to, notes it
 * in flightSides, and on arrival removes the note and calls countArrival(). Whatever its colour, a
 * ladybug counts for the single target at index 0. removeOneCall() makes the icon swell and, once
 * the count is used up, puts a tick in place of the number.
 */
#include "Classes/scene/modes/customer_ladybug.h"

#include <cstdlib>

#include "Classes/config/element_catalogue.h"
#include "Classes/scene/modes/flying_pieces.h"
#include "Classes/scene/modes/order_bubble.h"
#include "Classes/scene/modes/pop_in.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/pictures.h"
#include "Classes/scene/play/piece_flight.h"
#include "engine/draw/label.h"
#include "framework/views/actions.h"

using namespace engine;

namespace {

constexpr Digits kDigits{"ui/fuxian/pcddsz.png", {18, 29}, '0'};
constexpr char kTick[] = "spriteGou";

}  // namespace

CustomerLadybug* CustomerLadybug::create(const BaseLevelInfo* level) {
  return createWith<CustomerLadybug>(level);
}

bool CustomerLadybug::init(const BaseLevelInfo* level) {
  static constexpr Clip kClips[] = {
      {received, "finish"},
      {received, "finish2"},
      {arrive, "standby_1"},
      {idle, "standby_1"},
      {fidget, "standby_2"},
      {fidget, "standby_3"},
      {win, "win_start1", 1, 205, "win_loop1"},
      {win, "win_loop2"},
      {win, "win_start3", 1, 207, "win_loop3"},
      {lose, "lose", 1, 305, "lose_loop"},
  };
  initKind(*level, {"8", "spine/animal/Bbear", kClips});

  // It lies on a sign of the scenery, wherever the bear stands.
  targetPanel = Node::create();
  targetPanel->setSize({108, 70});
  // The position is worked out on entering because it depends on where the bear stands, and
  // whoever creates the bear can place it only after init() has returned.
  targetPanel->setEnterCallback([this] {
    targetPanel->setPosition(ownPoint({456, fromTop(946)}) + Vec2{screenMargin().x, 0});
  });
  addChild(targetPanel, 0);
  Label* label = addDigits(*targetPanel, kDigits, 0, {70, 35}, 2);
  label->setName("count");
  targets = {{TileType(special_ladybug_name),
              addPicture(*targetPanel, "ui/fuxian/piaochong.png", {30, 35}, 1), label}};
  return true;
}

bool CustomerLadybug::launch(const std::string& type, Vec2 from, Vec2 target, int) {
  // The callback runs after the take-off, long after this call has returned, so it holds the bear
  // and copies the type and both points.
  Skeleton* ladybug = createFlyingLadybug(
      TileType(type).kindNumber(), kBoardScale,
      [self = Held(this), type, from, target](Node& flyer) { self->fly(flyer, type, from, target); });
  if (ladybug) addFlyer(ladybug, from);
  return ladybug != nullptr;
}

// Away from the nearest ladybug that has started close by.
int CustomerLadybug::chooseSide(Vec2 from) const {
  // The side is random unless a noted flight started less than 120 away. Each closer start lowers
  // the limit, so the nearest one decides in whatever order the map is read: with starts at
  // distance 100 (side 1) and 50 (side -1), the result is 1.
  int side = std::rand() % 2 == 0 ? 1 : -1;
  float nearest = 120;
  for (const auto& [start, itsSide] : flightSides) {
    const float distance = from.distanceTo({start.first, start.second});
    if (distance >= nearest) continue;
    nearest = distance;
    side = -itsSide;
  }
  return side;
}

void CustomerLadybug::fly(Node& ladybug, const std::string& type, Vec2 from, Vec2 target) {
  addTrail(ladybug);
  const int side = chooseSide(from);
  // An entry already there for the same start keeps its side. The first of the two to arrive
  // erases it, and the second erase then finds nothing and does no harm. The key compares exactly
  // because the arrival uses the same copied point.
  flightSides.try_emplace({from.x, from.y}, side);
  const auto arrival = [self = Held(this), type, from] {
    self->flightSides.erase({from.x, from.y});
    self->countArrival(type);
  };
  const float seconds = flightSeconds(from.distanceTo(target));
  const float size = ladybug.scale();
  Action* stretch = sequence(
      {scaleTo(0.08f, size, 1.5f * size), scaleTo(0.0533333f, size), scaleTo(seconds, 0.48f * size)});
  // The stretch lasts 0.13 s longer than the movement, so the ladybug is already at the target
  // when it finishes shrinking, and only then is it counted.
  ladybug.run(sequence({wait(0.15f), together({SineMoveTo::create(seconds, from, target, 0, side), stretch}),
                        call(arrival), removeSelf()}));
}

void CustomerLadybug::removeOneCall(int index, const std::string& type) {
  // The base comes first, since the test below has to read the count that it leaves.
  CustomerBase::removeOneCall(index, type);
  const Target& target = targets.front();
  target.icon->run(swell());
  // Ladybugs can still arrive when the count is used up; finding the tick by its name prevents a
  // second one.
  if (getCountsByType(type) >= 1 || targetPanel->childByName(kTick)) return;
  target.label->setVisible(false);
  Sprite* tick = addPicture(*targetPanel, kTickPicture, target.label->position() + Vec2{8, 0}, 3);
  tick->setScale(0.68f);
  tick->setName(kTick);
}
