/*
 * Sends popsicles from the ice to the seal and keeps a panel with an icon, a count and a frame for
 * each kind wanted. removeOneIce() finds the target, counts the popsicle as sent and starts its
 * flight, whose end calls countArrival(). Targets and panel are always built together, and the
 * index of a target is also part of the names of its nodes, by which removeOneCall() finds the
 * frame. freshTargets() replaces both for the next layer of ice. A tagged wait on the seal keeps
 * popsicles in quick succession from restarting its meal.
 */
#include "Classes/scene/modes/customer_popsicles.h"

#include <algorithm>

#include "Classes/scene/modes/order_bubble.h"
#include "Classes/scene/modes/pop_in.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/pictures.h"
#include "engine/base/text_format.h"
#include "engine/draw/label.h"
#include "engine/files/file_source.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

constexpr int kBlow = 20;
constexpr int kFirstBiteTag = 303;  // of a wait: meanwhile a further popsicle does not begin the meal anew

std::string frameName(int index) { return fillText("CountBG%d", {index}); }

// It bounces on the spot for 1.25 s, then flies to the seal's mouth and is gone.
Action* popsicleFlight(Vec2 from, float width) {
  const auto lift = [from](float seconds, float height) { return moveTo(seconds, from + Vec2{0, height}); };
  const auto shape = [](float seconds, float x, float y) {
    return scaleTo(seconds, kBoardScale * x, kBoardScale * y);
  };
  // The path first swings outwards, away from x 320: a start at (200, 400) bends through (150,
  // 475).
  const Vec2 bend = from + Vec2{from.x < 320 ? -50.0f : 50.0f, 75};
  // Three tracks run side by side and must agree in time. Each spends 1.25 s on the spot (for the
  // movement 0.2 + 0.2 + 0.15 + 0.4 + 0.3) and 0.8 s in flight; the shape then takes another 0.1 s
  // to vanish, 2.15 s in all. The scale 36 / width makes any picture 36 wide at the mouth: one of
  // 120 ends at 0.3.
  return together({
      sequence({lift(0.2f, -16), lift(0.2f, 64), lift(0.15f, 0), wait(0.4f), lift(0.3f, -13),
                splineTo(0.8f, {from, bend, {295, fromTop(925)}})}),
      sequence({shape(0.2f, 0.21f, 0.21f), shape(0.2f, 1.06f, 1.06f), shape(0.15f, 0.87f, 1.04f),
                shape(0.15f, 1.06f, 0.94f), shape(0.15f, 1, 1.06f), shape(0.1f, 1, 1), wait(0.3f),
                scaleTo(0.8f, 36 / width), scaleTo(0.1f, 0)}),
      sequence({wait(1.25f), rotateTo(0.8f, 30)}),
  });
}

}  // namespace

CustomerPopsicles* CustomerPopsicles::create(const BaseLevelInfo* level,
                                             const std::vector<std::string>& types, BaseGameLayer* layer) {
  return createWith<CustomerPopsicles>(level, types, layer);
}

bool CustomerPopsicles::init(const BaseLevelInfo* level, const std::vector<std::string>& types,
                             BaseGameLayer* playLayer) {
  static constexpr Clip kClips[] = {
      {received, "finish"}, {arrive, "stand1"}, {idle, "stand1"},
      {fidget, "stand2"},   {win, "win"},       {lose, "lose_start", 1, 205, "lose_loop"},
      {kBlow, "bfxdh1"},    {kBlow, "bfxdh2"},
  };
  // buildPanel() asks the layer for the icons, so it has to be set first.
  layer = playLayer;
  initKind(*level, {"7", "spine/animal/seal", kClips});
  buildPanel(types, 0.7f);
  return true;
}

// --- The panel

void CustomerPopsicles::buildPanel(const std::vector<std::string>& types, float countScale) {
  if (targetPanel) targetPanel->removeFromParent();
  // There are backgrounds for one to three kinds; no types at all use the first, and more than
  // three use the third.
  targetPanel = addPicture(*this, fillText("ui/fuxian/qp0%d.png", {std::clamp<size_t>(types.size(), 1, 3)}),
                           {30, 50}, 2);
  targetPanel->setAnchor({0, 0.5f});
  targetPanel->setName("CollectBG");
  targetPanel->setCascadesOpacity(true);
  targetPanel->setVisible(false);

  // The old entries refer to icons and labels of the panel that has just been removed.
  targets.clear();
  for (int i = 0; const std::string& type : types) {
    Sprite* icon = layer->getSpriteByType(type);
    // An empty sprite stands in for a missing picture, because showTargets() and removeOneCall()
    // use the icon of a target without a check.
    if (!icon) icon = Sprite::create();
    icon->setPosition(70 * static_cast<float>(i) + 45, 49);
    icon->setScale(0.68f);
    targetPanel->addChild(icon, 1, fillText("SpTarget%d", {i}));
    Label* label = addDigits(*targetPanel, kSmallDigits, 0, icon->position() + Vec2{29, 19}, 3);
    label->setScale(countScale);
    label->setName(fillText("Count%d", {i}));
    Sprite* frame = addPicture(*targetPanel, kCountFramePicture, label->position(), 2);
    frame->setScale(0.7f);
    // The index moves on only here, after the icon, the count and the frame have all been named
    // with it.
    frame->setName(frameName(i++));
    targets.push_back({TileType(type), icon, label});
  }
}

void CustomerPopsicles::showTargets() {
  if (targetPanel->isVisible()) return;  // a new layer has come before the level's start
  popInFromCorner(*targetPanel);
  for (int i = 0; const Target& target : targets) {
    popInIcon(*target.icon);
    popInCount(*target.label);
    popInCount(*targetPanel->childByName(frameName(i++)));
  }
}

void CustomerPopsicles::freshTargets(const std::vector<std::string>& types, const std::vector<int>& ordered) {
  // The new panel starts hidden, which is what lets showTargets() past its first test. The counts
  // can be set only once the new targets exist.
  buildPanel(types, 0.6f);
  setCounts(ordered);
  showTargets();
}

int CustomerPopsicles::getTargetIdxByType(const std::string& text) const {
  // The search runs the other way round from usual: the type name is looked for inside the text.
  // If several names occur in it, the first target wins; -1 means none.
  const auto found = std::ranges::find_if(
      targets, [&text](const Target& target) { return text.find(target.type.name()) != std::string::npos; });
  return found == targets.end() ? -1 : static_cast<int>(found - targets.begin());
}

// --- Popsicles

bool CustomerPopsicles::removeOneIce(const std::string& picture, Vec2 from, float rotation) {
  const int index = getTargetIdxByType(picture);
  if (index < 0) return false;
  countSent(index);
  // Without a picture there is no flight to report the arrival, so it is counted at once and the
  // popsicle does not stay under way for ever.
  if (!fly(picture, from, rotation)) countArrival(picture);
  return true;
}

bool CustomerPopsicles::launch(const std::string& picture, Vec2 from, Vec2, int) {
  return fly(picture, from, 0);
}

bool CustomerPopsicles::fly(const std::string& picture, Vec2 from, float rotation) {
  Sprite* popsicle = files().exists(picture) ? Sprite::create(picture) : nullptr;
  if (!popsicle) return false;
  popsicle->setScale(kBoardScale);
  popsicle->setRotation(rotation);
  popsicle->run(
      sequence({popsicleFlight(from, popsicle->size().width),
                call([self = Held(this), picture] { self->countArrival(picture); }), removeSelf()}));
  addFlyer(popsicle, from);
  // The meal begins 0.5 s before the popsicle reaches the mouth at 2.05 s. This action runs on the
  // seal itself and needs no hold, unlike the one on the popsicle.
  run(sequence({wait(1.55f), call([this] { setAnimation(received, true); })}));
  return true;
}

void CustomerPopsicles::removeOneCall(int index, const std::string& type) {
  CustomerBase::removeOneCall(index, type);
  const Target& target = targets[static_cast<size_t>(index)];
  // The label is hidden together with the first tick, so its visibility tells whether the tick is
  // already there.
  if (getCountsByType(type) < 1 && target.label->isVisible()) {
    target.label->setVisible(false);
    targetPanel->childByName(frameName(index))->setVisible(false);
    Sprite* tick = addPicture(*targetPanel, kTickPicture, target.icon->position() + Vec2{15, -18}, 3);
    tick->setScale(0.6f);
    tick->setName(fillText("spriteGou%d", {index}));
  }
  if (isCompleteOrder()) targetPanel->run(fadeOut(0.3f));
}

// --- Animations

void CustomerPopsicles::blowPopsicles() { setAnimation(kBlow, false); }

bool CustomerPopsicles::accepts(int event) const {
  // Once the seal has lost with no steps left, only a win can still change its animation.
  if (event != win && animState == lose && steps < 1) return false;
  if (event == received && animState == received) return !actionByTag(kFirstBiteTag);
  return CustomerBase::accepts(event);
}

void CustomerPopsicles::setAnimation(int event, bool loops) {
  if (event == received && accepts(event)) {
    // Only an accepted meal starts the wait, so refused popsicles do not prolong it. An older wait
    // is stopped first, so that just one carries the tag.
    stopActionByTag(kFirstBiteTag);
    run(wait(1), kFirstBiteTag);
  }
  CustomerBase::setAnimation(event, loops);
}
