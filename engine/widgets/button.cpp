/*
 * Draws a button with one of three looks and lets it grow while it is pressed. shownState() picks
 * the look, and pressScale() derives the growth from the time of the last press or release. That
 * growth is applied in one of two places: in visit(), where it takes the children along, or in
 * draw(), for the picture alone.
 */
#include "engine/widgets/button.h"

#include "engine/base/clock.h"

namespace engine {
namespace {

// One switch for all buttons, not a setting of a single one.
bool childrenGrow = false;
constexpr float kGrowMillis = 50;

}  // namespace

Button* Button::create(const std::string& normal, const std::string& pressed, const std::string& notBright) {
  Button* button = createWith<Button>();
  if (!button) return nullptr;
  button->load(State::normal, normal);
  button->load(State::pressed, pressed);
  button->load(State::notBright, notBright);
  return button;
}

bool Button::init() {
  if (!Widget::init()) return false;
  setTouchEnabled(true);
  return true;
}

bool Button::load(State state, const std::string& file) {
  Look& look = looks_[static_cast<size_t>(state)];
  if (!look.load(file)) return false;
  // Only the normal picture sets the size, and not after stretch(), whose size must survive a
  // change of picture.
  if (state == State::normal && !stretched_) setSize(look.pictureSize());
  return true;
}

void Button::setNineSlice(const Rect& middle) {
  for (Look& look : looks_) look.setNineSlice(middle);
}

void Button::stretch(Size size) {
  stretched_ = true;
  setSize(size);
}

void Button::setChildrenGrow(bool grow) { childrenGrow = grow; }

Button::State Button::shownState() const {
  State state = State::normal;
  if (!isBright()) {
    state = State::notBright;
  } else if (isPressed() && pressedLook_) {
    state = State::pressed;
  }
  // A look without a picture falls back to the normal one.
  return looks_[static_cast<size_t>(state)].isEmpty() ? State::normal : state;
}

// Worked out from the clock when it is drawn, so that a press needs neither an action nor a timer.
float Button::pressScale() const {
  if (!pressedLook_) return 1;
  // With a zoom_ of 0.1, the scale is 1.05 after 25 ms of pressing and stays at 1.1 from 50 ms on;
  // a release runs it back.
  const float passed = std::min(1.0f, static_cast<float>(uptimeMillis() - pressChanged()) / kGrowMillis);
  return 1 + zoom_ * (isPressed() ? passed : 1 - passed);
}

Transform Button::growth() const {
  const float scale = pressScale();
  // Shifts by half the difference to keep the center in place: 100 wide at scale 1.2 reaches from
  // -10 to 110.
  return {scale, 0, 0, scale, size().width * (1 - scale) / 2, size().height * (1 - scale) / 2};
}

void Button::visit(Painter& painter, const Transform& parentToWorld, float parentOpacity) {
  if (!childrenGrow || pressScale() == 1) return Widget::visit(painter, parentToWorld, parentOpacity);
  // The inverse cancels the toParent() that follows when the node is placed, which leaves the
  // growth in the button's own coordinates.
  Widget::visit(painter, parentToWorld * toParent() * growth() * toParent().inverse(), parentOpacity);
}

void Button::draw(Painter& painter, const Transform& toWorld, float opacity) {
  const Look& normal = looks_[0];
  const Look& look = looks_[static_cast<size_t>(shownState())];
  // A picture of another size than the normal one keeps its proportion to it.
  Rect area{0, 0, size().width, size().height};
  const Size base = normal.pictureSize();
  if (!look.isNineSlice() && base.width > 0 && base.height > 0) {
    // With a normal picture 100 wide and a pressed one 110, a button 200 wide draws the latter 220
    // wide, from -10.
    area.width *= look.pictureSize().width / base.width;
    area.height *= look.pictureSize().height / base.height;
    area.x = (size().width - area.width) / 2;
    area.y = (size().height - area.height) / 2;
  }
  // With childrenGrow, toWorld already contains the growth, and applying it here would double it.
  look.draw(painter, childrenGrow ? toWorld : toWorld * growth(), opacity, area, color());
}

void Button::copyFrom(const Widget& other) {
  Widget::copyFrom(other);
  // The cast is unchecked, so the other widget must be a Button.
  const auto& button = static_cast<const Button&>(other);
  looks_ = button.looks_;
  zoom_ = button.zoom_;
  stretched_ = button.stretched_;
  pressedLook_ = button.pressedLook_;
}

}  // namespace engine
