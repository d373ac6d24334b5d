#pragma once

#include "engine/widgets/look.h"
#include "engine/widgets/widget.h"

namespace engine {

// Two pictures, one for ticked and one for not. A tap turns it over and tells its owner; code
// that sets it tells nobody.
class CheckBox : public Widget {
 public:
  static CheckBox* create(const std::string& unticked = {}, const std::string& ticked = {});
  bool init() override;

  bool load(bool ticked, const std::string& file);  // the unticked picture gives the size
  bool isTicked() const { return ticked_; }
  void setTicked(bool ticked) { ticked_ = ticked; }
  void setChangeHandler(std::function<void(CheckBox*, bool ticked)> handler) {
    changed_ = std::move(handler);
  }

  void draw(Painter& painter, const Transform& toWorld, float opacity) override;

 protected:
  Widget* makeAlike() const override { return create(); }
  void copyFrom(const Widget& other) override;
  bool answersClicks() const override { return true; }
  void onClick(const Touch& touch) override;

 private:
  Look looks_[2];
  bool ticked_ = false;
  std::function<void(CheckBox*, bool)> changed_;
};

}  // namespace engine
