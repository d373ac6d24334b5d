/*
 * Turns an item id into a Flyer and lets its icon fly over a layer as one sequence of timed
 * actions. flyerFor() settles the kind, which then decides the counter, the icon's scale and what
 * the arrival event reports. The three fly() overloads share the hidden icon and differ in path,
 * timing and amount. Nothing is kept between calls: the nodes remove themselves at the end of
 * their own actions.
 */
#include "Classes/scene/common/reward_flights.h"

#include <algorithm>

#include "Classes/config/config_tool.h"
#include "Classes/scene/common/reward_looks.h"
#include "engine/draw/sprite.h"
#include "engine/stage/actions.h"
#include "engine/widgets/text.h"
#include "framework/names/events.h"
#include "framework/names/items.h"
#include "logic/logic.h"

namespace reward {

using namespace engine;

namespace {

constexpr const char* kSmallFruitPicture = "ui/home/zjm_cm.png";

Sprite* addHiddenIcon(Node& layer, const Flyer& flyer, Vec2 from) {
  Sprite* icon = createIcon(flyer.kind, flyer.picture);
  if (!icon) return nullptr;
  if (flyer.kind == kLives || flyer.kind == Item::fruit) icon->setScale(0.6f);
  icon->setPosition(from);
  icon->setVisible(false);
  layer.addChild(icon, kFlightZ, "flyer");
  return icon;
}

// The kind is captured by value, since the action runs long after the caller's Flyer may be gone.
Action* tellArrival(int kind) {
  return call([kind] { Logic::getInstance()->dispatchEvent(Event::rewardArrived, 0, kind, ""); });
}

// Keeps a control point within the 640 wide window, so that the curve does not swing out at the
// sides; the height stays as it is. An x of -180 becomes 0.
Vec2 onScreen(Vec2 point) { return {std::clamp(point.x, 0.f, 640.f), point.y}; }

// Shape 2 rises gently along the way, with control points at one and two thirds of the horizontal
// distance. Shape 1 swings 200 to 400 to the left, and any other shape up to 200 to either side,
// first up and then down. With a share of 0.5, shape 1 goes 300 aside: from x 320, both control
// points are at x 20.
BezierCurve curveToBag(Vec2 from, Vec2 to, int shape) {
  const auto share = static_cast<float>(randShare());
  if (shape == 2) {
    const float third = (to.x - from.x) / 3;
    return {to, onScreen(from + Vec2{third, 100}), onScreen(from + Vec2{2 * third, 150})};
  }
  const float aside = shape == 1 ? -200 - 200 * share : -200 + 400 * share;
  return {to, onScreen(from + Vec2{aside, 200}), onScreen(from + Vec2{aside, shape == 1 ? 200.f : -200.f})};
}

// Both control points are the same. For shape 2 that is the middle between start and target, which
// makes the path a straight line.
BezierCurve curveToCounter(Vec2 from, Vec2 to, int shape) {
  const Vec2 swing{from.x < to.x ? 200.f : -100.f, shape == 0 ? -200.f : shape == 1 ? 200.f : 0.f};
  const Vec2 control = onScreen(shape == 2 ? (from + to) / 2 : from + swing);
  return {to, control, control};
}

}  // namespace

std::optional<Flyer> flyerFor(int id, int count) {
  if (id == kMedal) return Flyer{id, count, "ui/hdgq/hd_gz.png", ""};
  if (id == kLives) return Flyer{id, count, kLivesPicture, ""};
  if (id == Item::diamond) return Flyer{id, count, kSmallDiamondPicture, ""};
  if (id == Item::fruit) return Flyer{id, count, kSmallFruitPicture, ""};

  const CfgToolInfo* row = ConfigTool::getInstance()->getToolInfoById(id);
  if (!row) return std::nullopt;
  const std::string& type = row->getType();
  // A table item of type "lives" shows its row's effect as the amount instead of the count passed
  // in. Diamond items below keep their own picture, though they count as diamonds.
  if (type == "lives") return Flyer{kLives, row->getEffect(), kLivesPicture, type};
  if (type == "fruits") return Flyer{Item::fruit, count, kSmallFruitPicture, type};
  return Flyer{type == "diamonds" ? Item::diamond : id, count, row->getPath(), type};
}

Vec2 counterOf(int kind) {
  if (kind == kLives) return epos::lives;
  if (kind == Item::diamond) return epos::diamonds;
  return kind == Item::fruit ? epos::fruit : Vec2{};
}

bool fly(Node& layer, const Flyer& flyer, Vec2 from, const ToBag& flight) {
  Sprite* icon = addHiddenIcon(layer, flyer, from);
  if (!icon) return false;
  // With start and pause at 0.5 each, the icon takes off at 1.0 and lands at 2.0. The amount and
  // the event come at 1.9, and the bag swells from 1.8 to 2.0, so it is at its largest as the icon
  // lands.
  const float takeOff = flight.start + flight.pause;
  icon->run(
      sequence({wait(flight.start), show(), wait(flight.pause),
                bezierTo(1, curveToBag(from, flight.to, flight.curve)), scaleTo(0.2f, 0), removeSelf()}));

  DigitText* amount = createAmount(flyer.count);
  amount->setOpacity(0);
  // amountRises() lifts the amount by 100, so one that starts 100 below its counter ends level
  // with it.
  placeAmount(*amount, flight.to + Vec2{0, isCountedAtTheTop(flyer.kind) ? -100.f : 20.f});
  layer.addChild(amount, kFlightZ);
  amount->run(sequence(
      {wait(takeOff + 0.9f), together({amountRises(), tellArrival(flyer.kind)}), wait(0.5f), removeSelf()}));

  if (flight.showsBag) showBag(layer, flight.to, takeOff + 0.8f, flight.bagStays + 0.1f);
  return true;
}

bool fly(Node& layer, const Flyer& flyer, Vec2 from, const Straight& flight) {
  Sprite* icon = addHiddenIcon(layer, flyer, from);
  if (!icon) return false;
  // The amount is a child of the icon and would shrink with it, so the 0.6 of lives and fruit is
  // undone here.
  icon->setScale(1);
  if (flight.amount != Straight::Amount::none) {
    DigitText* amount = createAmount(flyer.count);
    amount->setAnchor({0, 0.5f});
    amount->setPosition(icon->size().width, icon->size().height / 2);
    icon->addChild(amount, kFlightZ);
    if (flight.amount == Straight::Amount::fades)
      amount->run(sequence({wait(flight.start + flight.pause + flight.fadesAfter), fadeOut(0.4f)}));
  }
  icon->run(sequence({wait(flight.start), show(), wait(flight.pause), moveTo(flight.travel, flight.to),
                      removeSelf(), tellArrival(flyer.kind)}));
  return true;
}

bool fly(Node& layer, const Flyer& flyer, Vec2 from, const ToCounter& flight) {
  Sprite* icon = addHiddenIcon(layer, flyer, from);
  if (!icon) return false;
  // After landing, the hidden icon lives on only to time the event. With start 1 and eventAfter
  // 0.2 it lands at 1.6 and the event comes at 1.8.
  icon->run(
      sequence({wait(flight.start), show(), bezierTo(0.6f, curveToCounter(from, flight.to, flight.curve)),
                hide(), wait(flight.eventAfter), removeSelf(), tellArrival(flyer.kind)}));
  return true;
}

}  // namespace reward
