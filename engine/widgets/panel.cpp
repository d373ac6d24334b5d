/*
 * Draws a coloured ground with a picture over it and, while clips_ is set, limits both the drawing
 * and the touching of its children to its box.
 */
#include "engine/widgets/panel.h"

#include "engine/draw/painter.h"

namespace engine {

Panel* Panel::create(Size size) {
  Panel* panel = createWith<Panel>();
  if (panel) panel->setSize(size);
  return panel;
}

void Panel::visit(Painter& painter, const Transform& parentToWorld, float parentOpacity) {
  if (!clips_) return Widget::visit(painter, parentToWorld, parentOpacity);
  if (!isVisible()) return;
  // boxOf() gives an upright rectangle, so a rotated panel is clipped to the box around it. Each
  // push needs the popRect() below, so a hidden panel returns before it.
  painter.pushRect((parentToWorld * toParent()).boxOf({0, 0, size().width, size().height}));
  Widget::visit(painter, parentToWorld, parentOpacity);
  painter.popRect();
}

void Panel::draw(Painter& painter, const Transform& toWorld, float opacity) {
  const Rect area{0, 0, size().width, size().height};
  if (groundColor_) {
    const Color color = tinted(*groundColor_, {}, opacity);
    const auto corner = [&](float x, float y) { return Vertex{toWorld.apply({x, y}), {}, color}; };
    painter.quad(nullptr, {corner(0, 0), corner(area.width, 0), corner(0, area.height),
                           corner(area.width, area.height)});
  }
  ground_.draw(painter, toWorld, opacity, area, color());
}

bool Panel::showsChildrenAt(Vec2 world) const {
  // Tested in the panel's own coordinates, so a rotated panel is judged by its true outline.
  return !clips_ || Rect{0, 0, size().width, size().height}.contains(ownPoint(world));
}

void Panel::copyFrom(const Widget& other) {
  Widget::copyFrom(other);
  const auto& panel = static_cast<const Panel&>(other);
  groundColor_ = panel.groundColor_;
  ground_ = panel.ground_;
  clips_ = panel.clips_;
}

}  // namespace engine
