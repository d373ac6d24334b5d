#pragma once

#include "engine/widgets/look.h"
#include "engine/widgets/widget.h"

namespace engine {

// A picture of which a share shows, from the left.
class LoadingBar : public Widget {
 public:
  static LoadingBar* create(const std::string& file = {});
  bool init() override { return Widget::init(); }

  bool load(const std::string& file);  // takes its size, unless it is a nine-slice bar
  // See Look. The bar is then not cut off but shortened, and keeps both its ends.
  void setNineSlice(const Rect& middle = {}) { look_.setNineSlice(middle); }
  float percent() const { return percent_; }
  void setPercent(float percent);  // clamped to 0 to 100

  void draw(Painter& painter, const Transform& toWorld, float opacity) override;

 protected:
  Widget* makeAlike() const override { return create(); }
  void copyFrom(const Widget& other) override;

 private:
  Look look_;
  float percent_ = 100;
};

}  // namespace engine
