/*
 * Runs the crown of a friend's tree: it deals the host's fruit over the slots, turns a tap into a
 * grab request or a refusal, and sends fruit flying once a grab succeeds. A tap on ripe fruit sets
 * grabInFlight_ and asks the server; startFall(), stopRotate() or the timeout clears the flag
 * again, and until then further taps are ignored. The state of the fruit is read from the shared
 * hyFruitInfo, whose waiting time is also counted down here.
 */
#include "Classes/scene/visit/visit_tree_crown.h"

#include <cstdlib>

#include "Classes/audio/audio.h"
#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/skins/skins.h"
#include "engine/draw/sprite.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"
#include "framework/names/switches.h"
#include "logic/logic.h"

namespace {

// FruitInfo::cangrab
constexpr int kUnripe = 0;
constexpr int kGrabbedAlready = 2;
constexpr int kGrabbedBare = 3;

// The curve of each slot's fruit: its control points from where it hung, and where it lands.
struct Flight {
  // The control points are offsets from the start, while endX is a place on the screen. In slot 0,
  // a fruit starting at (300, 600) is steered by (200, 800) and (300, 400) and lands at (270,
  // 140), before the centring offset is added.
  engine::Vec2 first, second;
  float endX;
};
constexpr float kLandingY = 140;
constexpr Flight kFlights[CrownSlots::kCount] = {
    {{-100, 200}, {0, -200}, 270},  {{-100, 200}, {0, -200}, 280},    {{-100, 200}, {0, -200}, 280},
    {{-100, 200}, {0, -200}, 290},  {{-100, 200}, {0, -200}, 310},    {{-50, 200}, {0, -200}, 320},
    {{20, 200}, {0, -200}, 340},    {{0, 200}, {0, -200}, 350},       {{80, 200}, {0, -200}, 360},
    {{100, 200}, {0, -200}, 380},   {{70, 200}, {0, -200}, 370},      {{-150, 200}, {-200, 200}, 360},
    {{100, 200}, {-200, 200}, 320}, {{100, 300}, {0, -200}, 320},     {{-100, 300}, {-100, -200}, 340},
    {{100, 300}, {100, -200}, 340}, {{-100, 300}, {-100, -200}, 360}, {{-200, 300}, {-200, -200}, 370},
};

}  // namespace

bool VisitTreeCrown::init() {
  if (!Crown::init()) return false;
  slots_.deal(logic().hyPlayer.gettreeFruit(), logic().hyPlayer.getTreeFruitMax());
  for (int slot = 0; slot < CrownSlots::kCount; ++slot) {
    // Slots that were dealt nothing are listed too; fall_down() gives them a sound but no flying
    // picture.
    onTree_.push_back(slot);
    showSlot(slot);
  }
  schedule("ripen", engine::TimerPlan::every(1), [](float) {
    FruitInfo& fruit = logic().hyFruitInfo;
    // The time stops at 0, and cangrab is left as it is: reaching 0 does not make the fruit ripe
    // here.
    if (fruit.cangrab == kUnripe && fruit.time > 0) --fruit.time;
  });
  return true;
}

void VisitTreeCrown::showSlot(int slot) {
  if (engine::BonePose* bone = tree_->bone(fruitBone(slot)))
    bone->scale = {slots_.scale(slot), slots_.scale(slot)};
  // The skeleton's names count from 1, so slot 0 is "1gz1". A missing bone or slot is passed over.
  if (float* alpha = tree_->slotAlpha("1gz" + std::to_string(slot + 1)))
    *alpha = logic().hyFruitInfo.cangrab == kGrabbedAlready ? 0.5f : 1;
}

bool VisitTreeCrown::takesTaps() const { return logic().buttonControl.isOpen(Switch::grabFruit); }

void VisitTreeCrown::onTap() {
  if (grabInFlight_ || isFalling()) return;
  const FruitInfo& fruit = logic().hyFruitInfo;
  if (fruit.isGrab()) {
    grabInFlight_ = true;
    logic().dispatchEventDelay(Event::grabSent, 0);
    logic().nt_fruitgrab(logic().hyPlayer.getId());
    return awaitServer(30);
  }
  // A tap during a shake would repeat the message and start the shake anew.
  if (isShaking()) return;
  fruit.cangrab == kUnripe ? tellTimeLeft(fruit.time) : tellRefusal(fruit.cangrab);
  startRotate();
}

void VisitTreeCrown::tellRefusal(int reason) {
  if (reason == kGrabbedBare) EvtLayer::showtip("fruit_has_grab_full");
  // Picks one of three texts, numbered 1 to 3. A reason other than these two shows nothing.
  if (reason == kGrabbedAlready) EvtLayer::showtip("fruit_has_grab_%d", std::rand() % 3 + 1);
}

void VisitTreeCrown::stopRotate() {
  grabInFlight_ = false;
  Crown::stopRotate();
}

void VisitTreeCrown::startFall() {
  grabInFlight_ = false;
  Crown::startFall();
}

void VisitTreeCrown::onShakeEnded(bool wasPicked) {
  logic().dispatchEventDelay(Event::friendCrownShakeEnded, 0);
  if (wasPicked) logic().dispatchEventDelay(Event::grabShakeEnded, 0);
}

void VisitTreeCrown::subFruit() {
  if (onTree_.empty()) return;
  const auto chosen = onTree_.begin() + std::rand() % std::ssize(onTree_);
  fall_down(*chosen);
  // The slot is redrawn before the erase, which makes the iterator invalid. Once erased, the slot
  // cannot be chosen again.
  showSlot(*chosen);
  onTree_.erase(chosen);
}

void VisitTreeCrown::fall_down(int slot) {
  using namespace engine;
  Node* screen = this;  // above the tree's top, the map and its scroller
  // Climbs at most four parents and stops early at the root, so the loop never ends on null.
  for (int i = 0; i < 4 && screen->parent(); ++i) screen = screen->parent();
  Sprite* fruit = tree_->bone(fruitBone(slot)) ? Sprite::create(Skins::getInstance()->get_fruit()) : nullptr;
  if (!fruit) return;
  audio_treegrab();
  const float size = slots_.scale(slot);
  if (size == 0) return;

  const Vec2 from = fruitPlaceIn(*screen, slot);
  const Flight& flight = kFlights[slot];
  fruit->setPosition(from + kTakeOff);
  fruit->setScale(size * 0.6f);
  screen->addChild(fruit, 9999);
  const Vec2 end = centringOffset() + Vec2{flight.endX, kLandingY};
  // Both actions last one second, as 0.4 + 0.4 + 0.2 matches the curve, so the scaling is complete
  // when the fruit is removed. With a size of 0.8 the scale starts at 0.48 and goes through 0.5
  // and 0.7 to 0.6.
  fruit->run(sequence({bezierTo(1, {end, from + flight.first, from + flight.second}), removeSelf()}));
  fruit->run(sequence(
      {scaleTo(0.4f, size / 2 + 0.1f), scaleTo(0.4f, size / 2 + 0.3f), scaleTo(0.2f, size / 2 + 0.2f)}));
}
