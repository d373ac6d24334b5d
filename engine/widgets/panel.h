#pragma once

#include <optional>

#include "engine/widgets/look.h"
#include "engine/widgets/widget.h"

namespace engine {

// A box for other nodes, with a ground of a colour, a picture, both or none.
class Panel : public Widget {
 public:
  static Panel* create(Size size = {});
  bool init() override { return Widget::init(); }

  void setGroundColor(Color color) { groundColor_ = color; }
  void clearGroundColor() { groundColor_.reset(); }
  bool setGroundPicture(const std::string& file) { return ground_.load(file); }
  void setGroundNineSlice(const Rect& middle = {}) { ground_.setNineSlice(middle); }
  // Cuts off what its children draw outside of the box; there they can't be touched either.
  bool clips() const { return clips_; }
  void setClips(bool clips) { clips_ = clips; }

  void visit(Painter& painter, const Transform& parentToWorld, float parentOpacity) override;
  void draw(Painter& painter, const Transform& toWorld, float opacity) override;
  bool showsChildrenAt(Vec2 world) const override;

 protected:
  Widget* makeAlike() const override { return create(); }
  void copyFrom(const Widget& other) override;

 private:
  std::optional<Color> groundColor_;
  Look ground_;
  bool clips_ = false;
};

}  // namespace engine
