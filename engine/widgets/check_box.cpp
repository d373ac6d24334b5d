/*
 * Flips ticked_ on a click, tells the handler the new state, and draws whichever of two pictures
 * ticked_ indexes.
 */
#include "engine/widgets/check_box.h"

namespace engine {

CheckBox* CheckBox::create(const std::string& unticked, const std::string& ticked) {
  CheckBox* box = createWith<CheckBox>();
  if (!box) return nullptr;
  box->load(false, unticked);
  box->load(true, ticked);
  return box;
}

bool CheckBox::init() {
  if (!Widget::init()) return false;
  setTouchEnabled(true);
  return true;
}

bool CheckBox::load(bool ticked, const std::string& file) {
  if (!looks_[ticked].load(file)) return false;
  // The ticked picture sets the size only while there is no unticked one, so either may be loaded
  // first.
  if (!ticked || looks_[0].isEmpty()) setSize(looks_[ticked].pictureSize());
  return true;
}

void CheckBox::onClick(const Touch&) {
  ticked_ = !ticked_;
  // The copy keeps the callable alive if the handler replaces itself through setChangeHandler().
  if (const auto handler = changed_) handler(this, ticked_);
}

void CheckBox::draw(Painter& painter, const Transform& toWorld, float opacity) {
  looks_[ticked_].draw(painter, toWorld, opacity, {0, 0, size().width, size().height}, color());
}

void CheckBox::copyFrom(const Widget& other) {
  Widget::copyFrom(other);
  const auto& box = static_cast<const CheckBox&>(other);
  looks_[0] = box.looks_[0];
  looks_[1] = box.looks_[1];
  ticked_ = box.ticked_;
}

}  // namespace engine
