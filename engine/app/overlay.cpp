/*
 * Builds and draws two things outside the stage's scenes: a message box on a dark sheet, and a
 * label with frame statistics. Both are kept in Held members, so they outlive the frame that
 * created them, and letting go of a member is what removes its picture. countFrame() gathers
 * frames and real time whether or not the label is shown.
 */
#include "engine/app/overlay.h"

#include <cmath>

#include "engine/base/text_format.h"
#include "engine/draw/color_layer.h"
#include "engine/draw/screen.h"
#include "engine/stage/stage.h"

namespace engine {
namespace {

Label* line(const std::string& text, float size, float width) {
  Label* label = Label::create(text, "", size);
  label->setTextColor({40, 40, 40});
  label->setBox({width, 0});
  label->setAlignment(Align::center, Align::start);
  return label;
}

}  // namespace

Overlay& Overlay::get() {
  static auto* overlay = new Overlay;
  return *overlay;
}

void Overlay::showMessage(const std::string& text, const std::string& title) {
  const Size window = Stage::get().windowSize();
  // Everything scales with the window's width. At 640 the unit is 1, the margin 30 and the box 520
  // wide, placed at x = 60 so that 60 are left on the right as well.
  const float unit = window.width / 640;
  const float margin = 30 * unit;
  const float width = window.width - 4 * margin;

  Label* heading = line(title, 32 * unit, width - 2 * margin);
  Label* body = line(text, 26 * unit, width - 2 * margin);
  // Three margins: below the body, between the texts and above the heading.
  const float height = heading->size().height + body->size().height + 3 * margin;
  ColorLayer* box = ColorLayer::create({245, 245, 245, 255}, {width, height});
  box->setPosition(2 * margin, (window.height - height) / 2);
  body->setPosition(width / 2, margin + body->size().height / 2);
  heading->setPosition(width / 2, height - margin - heading->size().height / 2);
  box->addChild(heading);
  box->addChild(body);
  message_ = ColorLayer::create({0, 0, 0, 160});
  message_->addChild(box);
}

void Overlay::tapMessage() {
  if (!messageStays_) message_ = nullptr;
}

void Overlay::clear() {
  message_ = nullptr;
  statistics_ = nullptr;
}

void Overlay::showStatistics(bool show) {
  // Asking for the present state changes nothing, so a label in use keeps its text.
  if (show == static_cast<bool>(statistics_)) return;
  statistics_ = show ? Label::create("", "", 20) : nullptr;
  if (!show) return;
  statistics_->setAnchor({0, 0});
  statistics_->setPosition(4, 4);
  statistics_->setOutline({0, 0, 0}, 1);
}

void Overlay::countFrame(float realSeconds) {
  ++frames_;
  seconds_ += realSeconds;
  // Averages over at least half a second, so the figures stay readable: 30 frames in 0.5 s show as
  // 60.0 / s.
  if (seconds_ < 0.5f) return;
  if (statistics_ && Screen::current()) {
    const auto [calls, corners] = Screen::current()->statistics();
    statistics_->setText(
        fillText("%.1f / s\n%d calls\n%d corners", {static_cast<float>(frames_) / seconds_, calls, corners}));
  }
  frames_ = 0;
  seconds_ = 0;
}

void Overlay::draw(Painter& painter) {
  // The statistics come first, so that the message lies over them.
  if (statistics_) statistics_->visit(painter, Transform{}, 1);
  if (message_) message_->visit(painter, Transform{}, 1);
}

}  // namespace engine
