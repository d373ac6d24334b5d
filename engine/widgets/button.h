#pragma once

#include <array>

#include "engine/widgets/look.h"
#include "engine/widgets/widget.h"

namespace engine {

// A push button: a normal picture, and perhaps one for pressed and one for "not bright" (which
// also marks the chosen one of several tabs). A missing one is replaced by the normal picture.
//
// While pressed it is drawn a little larger. Only the drawing grows: the node's scale, its children's
// scales and its actions are its owner's, so a button may be tapped while it pops in or pulses.
class Button : public Widget {
 public:
  enum class State { normal, pressed, notBright };

  static Button* create(const std::string& normal = {}, const std::string& pressed = {},
                        const std::string& notBright = {});
  bool init() override;

  // The normal picture gives the button its size, unless it was stretched.
  bool load(State state, const std::string& file);
  const std::string& file(State state) const { return looks_[static_cast<size_t>(state)].file(); }
  void setNineSlice(const Rect& middle = {});
  void stretch(Size size);  // keeps this size, whatever picture comes

  // How much it grows while pressed, as a share; 0 is none.
  float zoom() const { return zoom_; }
  void setZoom(float zoom) { zoom_ = zoom; }
  // Off: a press changes neither picture nor size.
  void setPressedLook(bool shows) { pressedLook_ = shows; }
  // For all buttons: whether children grow with their pressed button.
  static void setChildrenGrow(bool grow);

  // What shows now.
  State shownState() const;
  float pressScale() const;

  void visit(Painter& painter, const Transform& parentToWorld, float parentOpacity) override;
  void draw(Painter& painter, const Transform& toWorld, float opacity) override;

 protected:
  Widget* makeAlike() const override { return create(); }
  void copyFrom(const Widget& other) override;
  bool answersClicks() const override { return true; }

 private:
  Transform growth() const;  // about the button's middle

  std::array<Look, 3> looks_;
  float zoom_ = 0.1f;
  bool stretched_ = false;
  bool pressedLook_ = true;
};

}  // namespace engine
