// A turn of the capsule machine, in the order in which it happens. Actions move the capsules through their
// tube, physics in the globe and at the outlet, and actions again when the prize hops out.
#include <numbers>

#include "Classes/scene/common/confirmed_change.h"
#include "Classes/scene/common/tap_guard.h"
#include "Classes/scene/lottery/nnd_layer.h"
#include "engine/physics/body.h"
#include "engine/skeleton/skeleton.h"
#include "framework/views/actions.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr float kPi = std::numbers::pi_v<float>;
constexpr float kPathSpeed = 300, kBlowerSpeed = 1400;  // points a second
constexpr float kUntilBlower = 1, kBlowerSeconds = 5, kHopSeconds = 0.7f;
constexpr Material kBouncy{0.1f, 0.8f, 0.1f}, kDull{1, 0, 1};

Body& bodyOf(const Node& capsule) { return *Body::of(capsule); }
// The sign is dropped, so ways to the left or down also give a positive time: 150 points either
// way take 0.5 s.
float secondsFor(float way) { return std::abs(way) / kPathSpeed; }

}  // namespace

// Taps that come too soon, a missing network and too little play allowance each end here without
// cost. The submitted record already has the juice taken off; the player's own juice is paid in
// start, right before the turn begins.
void NndLayer::askForTurn(NndType kind) {
  if (!passesTapGuard()) return;
  logic().up_click("tap_eventlevel", statisticsLabel(kind));
  if (!Logic::ifHaveNet()) return;
  const int machine = static_cast<int>(kind), cost = Logic::getNdjCost(machine);
  if (!logic().canNdjPlay(machine)) return showtip3(getzhstr("activity_nnn"), this);
  const auto start = [this, kind, cost] {
    logic().costActivityJuice(cost);
    pull(kind);
  };
  confirmChange(
      SubmitState::juiceEvent, [cost] { logic().nt_subtmitActivity(logic().ac_costActivityJuice(cost)); },
      start, this);
}

void NndLayer::pull(NndType kind) {
  if (kind == NndType::left) world_.setGravity({0, -4000});
  createGoodsIndexByPb(side(kind).weights);
  onDrawn(goodsIndex, kind);  // the player may leave the game before the capsule opens
  // Both buttons and the close button stay out of use until handOver() rebuilds the screen. So
  // there is one turn at a time, and goodsIndex and currentType_ can't change under it.
  for (NndType either : kKinds) ui_.widget(names(either).button)->setTouchEnabled(false);
  ui_.hide("btnz_guanbi");
  side(kind).button->play(0, "anniu_start", false);
  side(kind).button->setCompleteListener([this, kind](int, int) {
    // Set before the capsules start, because each later step of the turn finds its side through
    // it.
    currentType_ = kind;
    setSolid("wallcenter", false);
    setSolid(names(kind).farWall, true);
    runBallAction(kind);
    side(kind).knob->play(0, names(kind).knobOpens, false);
    for (const Side& either : sides_) {
      either.button->setToSetupPose();
      either.button->play(0, "anniu", true);
    }
    // Without this, the end of each "anniu" loop would call the listener again and send the
    // capsules off once more. It stands last, as it may destroy the lambda that is running.
    side(kind).button->setCompleteListener(nullptr);
  });
}

// --- Through the tube

void NndLayer::runBallAction(NndType kind) {
  for (Node* capsule : side(kind).capsules) {
    // Every capsule checks the entrance on arrival, but only that of slot 0 starts the timers, so
    // they start once a turn.
    const auto arrive = [this, isFirst = capsule == side(kind).capsules.front()] {
      if (isFirst) runBallTimer();
      judgeToBigBall();
    };
    capsule->run(sequence({getBallAction(*capsule, kind), call(arrive)}));
  }
}

// Up the side, round the bend, along the top and down into the globe: from wherever the capsule waits.
Action* NndLayer::getBallAction(const Node& capsule, NndType kind) const {
  constexpr float kNear = 3;
  const Names& tube = names(kind);
  const Vec2 from = capsule.position(), centre = placeOf(tube.curveCentre), entry = placeOf(tube.curveEntry);
  const Vec2 end = placeOf("leftbezierballendp"), globe = placeOf("tobigpanel");
  const auto bend = [&](float degrees) {
    // A bend takes the same time whatever its angle. The right side turns the other way.
    return CircleBy::create(secondsFor(kPi * widthOf("cirlleftpanel")), centre,
                            kind == NndType::left ? degrees : -degrees);
  };
  const auto alongTop = [end](float fromX) { return moveTo(secondsFor(end.x - fromX), end); };
  Action* drop = moveTo(secondsFor(globe.y - end.y), globe);
  const float exit = placeOf(tube.curveExit).x;

  // Three cases by where the capsule waits: on the straight side it does the whole way, level with
  // the top it skips the bend, and anywhere else it is taken to be in the bend. Up to 3 points of
  // difference still count as on the line.
  if (std::abs(from.x - placeOf(tube.pathStart).x) < kNear)
    return sequence({moveTo(secondsFor(entry.y - from.y), entry), bend(90), alongTop(exit), drop});
  if (std::abs(from.y - end.y) < kNear) return sequence({alongTop(from.x), drop});
  // The part of the quarter circle already behind it. A capsule 30 points beside the centre and 30
  // above it has done 45 degrees, so 45 remain. The absolute values let one formula serve both
  // sides.
  const float done = std::atan2(std::abs(from.y - centre.y), std::abs(centre.x - from.x)) * 180 / kPi;
  return sequence({bend(90 - done), alongTop(exit), drop});
}

void NndLayer::judgeToBigBall() {
  const Rect zone = ui_.find("tobigpanel")->box();
  for (Node* capsule : side(currentType_).capsules) {
    // Those still in the tube, or already further down in the globe, are left alone.
    if (!zone.contains(capsule->position())) continue;
    const Ui parts(capsule);
    parts.hide("numlabel");
    bodyOf(*capsule).enabled = true;
    bodyOf(*capsule).velocity = {randomReal() * 200 - 100, -300};
    // From here the physics move the capsule, and a leftover action would pull against them. It
    // must come before the scaling, which it would otherwise stop too.
    capsule->stopAllActions();
    // Grows until the glass is as wide as "bigballimage". The lower bound of 1 avoids a division
    // by zero when the glass has no picture.
    capsule->run(scaleTo(0.02f, widthOf("bigballimage") / std::max(parts.find("boli")->size().width, 1.0f)));
  }
}

// --- In the globe

void NndLayer::runBallTimer() {
  side(currentType_).knob->play(0, names(currentType_).knobCloses, false);
  world_.setGravity({0, -1000});
  // Counted from the arrival of slot 0's capsule: the blower starts after 1 s and stops after 6.
  scheduleOnce("beganrunball", kUntilBlower, [this] { runBall(true); });
  scheduleOnce("endbeganrunball", kUntilBlower + kBlowerSeconds, [this] { runBall(false); });
}

void NndLayer::runBall(bool run) {
  // Closes the globe, so the capsules must have dropped in by now.
  setSolid("cirlpanel", true);
  isBlowing_ = run;
  pointer_->setSpeed(1);
  pointer_->play(0, "zhizhen_start", run);
  const Shape shape = Shape::circle(widthOf("bigballimage") / 2 * kShareInGlobe, run ? kBouncy : kDull);
  for (Node* capsule : side(currentType_).capsules) bodyOf(*capsule).setShapes({shape});
  // The capsule of the drawn slot comes out wherever it lies. at() throws for an index outside the
  // list.
  if (!run) deliver(*side(currentType_).capsules.at(goodsIndex));
}

void NndLayer::judgeRunBall() {
  const Rect zone = ui_.find("runpanel")->box();
  // Replaces the velocity instead of adding to it, so a capsule in this zone loses its sideways
  // motion and shoots straight up.
  for (Node* capsule : side(currentType_).capsules)
    if (zone.contains(capsule->position())) bodyOf(*capsule).velocity = {0, kBlowerSpeed};
}

// --- Out of the machine

void NndLayer::deliver(Node& capsule) {
  const auto dropIntoOutlet = [this, &capsule] {
    bodyOf(capsule).dynamic = true;
    capsule.setPosition(placeOf("holeballp"));
    capsule.setRotation(0);
    Ui(&capsule).show("numlabel");
  };
  capsule.stopAllActions();
  // Otherwise gravity and the other capsules would disturb the move to the outlet. dropIntoOutlet
  // hands it back to the physics for the last 0.3 s.
  bodyOf(capsule).dynamic = false;
  capsule.run(sequence({moveTo(0.5f, placeOf("ballpendp")), wait(1), call(dropIntoOutlet), wait(0.3f),
                        call([this, &capsule] { goodsJump(capsule); })}));
}

void NndLayer::goodsJump(Node& capsule) {
  const Node& machine = *ui_.find("machine");
  // From the machine's coordinates to this layer's, since the capsule changes its parent below.
  const auto onLayer = [&](Vec2 place) { return ownPoint(machine.worldPoint(place)); };
  // Keeps the capsule alive between removeFromParent() and addChild(), while no parent holds it.
  const Held<Node> alive = &capsule;
  bodyOf(capsule).enabled = false;
  capsule.removeFromParent();
  capsule.setPosition(onLayer(capsule.position()));
  addChild(&capsule, 10);
  Skeleton* burst = createSpineSk();
  // Cancels the capsule's scale at this moment: at 0.5 the burst gets 2 and appears in its own
  // size.
  burst->setScale(1 / capsule.scale());
  capsule.addChild(burst, 10, "paopaop");

  std::vector<Action*> hops;
  // The screen file sets the number of hops: points are looked up from 1 upwards until one is
  // missing.
  while (const Node* point = ui_.tryFind("jumppanel/ballpjumpp" + std::to_string(hops.size() + 1)))
    hops.push_back(jumpTo(kHopSeconds, onLayer(point->position()), 150, 1));
  const auto open = [&capsule, burst] {
    Ui(&capsule).hide("boli");
    burst->play(0, "paopaop", false);
  };
  // Three actions run side by side: growing, hopping and opening. With two points, growing and
  // hopping take 1.4 s.
  capsule.run(scaleTo(kHopSeconds * static_cast<float>(hops.size()), 1.8f));
  capsule.run(sequence(std::move(hops)));
  // The capsule opens after the first hop, at 0.7 s, and handOver() follows at 1.4 s, ending
  // whatever still runs on it.
  capsule.run(sequence({wait(kHopSeconds), call(open), wait(kHopSeconds), call([this] { handOver(); })}));
}

// The prize is announced while goodsIndex and currentType_ still belong to this turn. Then all
// children go, including any that the callback added to this layer, and initUI() brings back full
// racks, open walls and working buttons.
void NndLayer::handOver() {
  prizeCallback(goodsIndex, currentType_);
  removeAllChildren();
  initUI();
}
