#pragma once

#include "engine/widgets/look.h"
#include "engine/widgets/widget.h"

namespace engine {

// A picture as a widget. It may be empty.
class Image : public Widget {
 public:
  static Image* create(const std::string& file = {});
  bool init() override { return Widget::init(); }

  // Shows a file and takes its size; a nine-slice image takes only that of its first. False, and
  // nothing changes, for an empty path or a missing picture.
  bool load(const std::string& file);
  const std::string& file() const { return look_.file(); }
  // See Look; a new size then stretches only the middle.
  void setNineSlice(const Rect& middle = {}) { look_.setNineSlice(middle); }

  void draw(Painter& painter, const Transform& toWorld, float opacity) override;

 protected:
  Widget* makeAlike() const override { return create(); }
  void copyFrom(const Widget& other) override;

 private:
  Look look_;
};

}  // namespace engine
