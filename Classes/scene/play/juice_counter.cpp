/*
 * Animates a collected glass and keeps a counter panel on the level, found again by its tag. Each
 * call slides the panel in and sends off a glass; when that lands, countGlass raises the number
 * and lets the panel slide out.
 */
#include "Classes/scene/play/juice_counter.h"

#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/pictures.h"
#include "Classes/scene/play/piece_flight.h"
#include "engine/draw/label.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr char kGlass[] = "ui/gq/pic_guozhi.png";
constexpr int kPanelTag = 12345;
constexpr int kNumberTag = 1;
constexpr int kSlideOutTag = 999;
constexpr float kShownX = 54;
constexpr float kHiddenX = -60;

float panelHeight() { return 780 + 1.5f * screenMargin().y; }

Node* addPanel(Node& level, int count) {
  Node* panel = addPicture(level, "ui/gq/frame.png", {kHiddenX, panelHeight()}, LevelZ::flights, kPanelTag);
  const float middle = panel->size().height / 2;
  Node* glass = addPicture(*panel, kGlass, {});
  glass->setPosition(glass->size().width / 2 + 5, middle + 5);
  addDigits(*panel, {"ui/gq/num.png", {18, 25}, '0'}, count, {75, middle}, 1, kNumberTag);
  return panel;
}

void countGlass(Node& level) {
  Node* panel = level.childByTag(kPanelTag);
  auto* number = panel ? dynamic_cast<Label*>(panel->childByTag(kNumberTag)) : nullptr;
  if (!number) return;
  // Counts on from the text, not from Logic, which already includes glasses in flight: with 5
  // shown and two on the way Logic has 7, but the first landing makes it 6.
  number->setText(std::to_string(std::atoi(number->text().c_str()) + 1));
  number->run(sequence({scaleTo(0.1f, 1.2f), wait(0.1f), scaleTo(0.1f, 1)}));
  panel->run(sequence({wait(0.5f), moveTo(0.3f, {kHiddenX, panelHeight()})}), kSlideOutTag);
}

}  // namespace

void doCollectJuiceAction(Node& level, Vec2 position) {
  Logic& logic = *Logic::getInstance();
  Node* panel = level.childByTag(kPanelTag);
  // A new panel starts with the count before this glass, so it has to be made before the count is
  // raised.
  if (!panel) panel = addPanel(level, logic.getJuiceCounts());
  logic.setJuiceCounts(logic.getJuiceCounts() + 1);

  const Vec2 goal{30, panelHeight() + 5};
  // At least 0.2 seconds, so that scaleSeconds below can't become negative.
  const float seconds = std::max(flightSeconds(position.distanceTo(goal)), 0.2f);
  Action* flight = hopAndFly({.wait = 0.2f,
                              .path = bezierTo(seconds, swingingCurve(position, goal)),
                              .endScale = 0.66f,
                              .scaleSeconds = seconds - 0.2f,
                              .turnSeconds = seconds});
  addPicture(level, kGlass, position, LevelZ::flights)
      ->run(sequence({flight, wait(0.2f), scaleTo(0.15f, 1.2f), call([&level] { countGlass(level); }),
                      wait(0.15f), scaleTo(0.15f, 1), removeSelf()}));

  // Also cancels the slide-out of an earlier glass, so the panel stays for this one.
  panel->stopAllActions();
  panel->run(sequence({wait(0.15f), moveTo(0.35f, {kShownX, panelHeight()})}));
}
