// Where a node stands, how it looks, and how it is drawn.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/stage/node.h"

namespace engine {

void Node::setPosition(Vec2 position) {
  position_ = position;
  // Only this node's own matrix goes stale: it leads no further than the parent, and toWorld()
  // multiplies up the chain anew, so no child has to be marked.
  transformDirty_ = true;
}

void Node::setAnchor(Vec2 anchor) {
  anchor_ = anchor;
  transformDirty_ = true;
}

void Node::setIgnoresAnchorForPosition(bool ignores) {
  ignoresAnchor_ = ignores;
  transformDirty_ = true;
}

void Node::setSize(Size size) {
  size_ = size;
  transformDirty_ = true;
}

void Node::setScale(float x, float y) {
  scale_ = {x, y};
  transformDirty_ = true;
}

void Node::setRotation(float degrees) {
  rotation_ = degrees;
  transformDirty_ = true;
}

const Transform& Node::toParent() const {
  if (!transformDirty_) return toParent_;
  transformDirty_ = false;
  float cosine = 1, sine = 0;
  if (rotation_ != 0) {
    // Negated because rotation_ counts clockwise: 90 degrees give cosine 0 and sine -1, which
    // makes the x axis point down.
    const float radians = -rotation_ * std::numbers::pi_v<float> / 180;
    cosine = std::cos(radians);
    sine = std::sin(radians);
  }
  const Vec2 pivot{anchor_.x * size_.width, anchor_.y * size_.height};
  toParent_ = {cosine * scale_.x, sine * scale_.x, -sine * scale_.y, cosine * scale_.y, 0, 0};
  // toParent_ has no shift yet, so apply() only scales and turns the pivot. With size 100 x 50,
  // anchor 0.5, 0.5, scale 2 and position 200, 100 the pivot 50, 25 becomes 100, 50 and the corner
  // lands at 100, 50; ignoring the anchor adds the pivot, which gives 150, 75.
  const Vec2 corner = position_ + (ignoresAnchor_ ? pivot : Vec2{}) - toParent_.apply(pivot);
  toParent_.tx = corner.x;
  toParent_.ty = corner.y;
  return toParent_;
}

Transform Node::toWorld() const {
  Transform transform = toParent();
  for (const Node* node = parent_; node; node = node->parent_) transform = node->toParent() * transform;
  return transform;
}

Vec2 Node::worldPointFromAnchor(Vec2 own) const {
  return worldPoint(own + Vec2{anchor_.x * size_.width, anchor_.y * size_.height});
}
Vec2 Node::ownPointFromAnchor(Vec2 world) const {
  return ownPoint(world) - Vec2{anchor_.x * size_.width, anchor_.y * size_.height};
}

Rect Node::box() const { return toParent().boxOf({0, 0, size_.width, size_.height}); }
Rect Node::worldBox() const { return toWorld().boxOf({0, 0, size_.width, size_.height}); }

Vec2 Node::worldScale() const {
  Vec2 scale{1, 1};
  for (const Node* node = this; node; node = node->parent_) {
    scale = {scale.x * node->scale_.x, scale.y * node->scale_.y};
  }
  return scale;
}

bool Node::isVisibleWithParents() const {
  const Node* node = this;
  while (node && node->visible_) node = node->parent_;
  return !node;
}

void Node::setVisible(bool visible) { visible_ = visible; }
// Clamped before it is narrowed, or 300 would wrap round to 44.
void Node::setOpacity(int opacity) { opacity_ = static_cast<uint8_t>(std::clamp(opacity, 0, 255)); }
void Node::setColor(Color color) { color_ = color; }

int Node::shownOpacity() const {
  float shown = opacity_;
  // Ends at the first parent that does not cascade, just as visit() hands down 1 there. Opacity
  // 128 below a cascading parent of 128 gives 128 * 128 / 255, rounded to 64.
  for (const Node* node = parent_; node && node->cascades_; node = node->parent_) {
    shown *= static_cast<float>(node->opacity_) / 255;
  }
  return static_cast<int>(std::lround(shown));
}

// --- Drawing

namespace {

// Nodes with a global z that wait until the rest of their tiled map is drawn. Maps may nest, so
// each counts from where it began. Kept between frames for its memory.
struct Raised {
  struct Entry {
    Node* node;
    Transform parentToWorld;
    float parentOpacity;
  };
  std::vector<Entry> waiting;
  bool collects = false;
};

Raised& raised() {
  static auto& instance = *new Raised;
  return instance;
}

}  // namespace

void Node::visit(Painter& painter, const Transform& parentToWorld, float parentOpacity) {
  if (!visible_) return;
  sortChildren();
  const Transform world = parentToWorld * toParent();
  const float shown = parentOpacity * static_cast<float>(opacity_) / 255;
  const float handedDown = cascades_ ? shown : 1;
  const auto visitChild = [&](Node& child) {
    if (child.globalZ_ > 0 && raised().collects) {
      // World and opacity are stored because the child is drawn after this walk has moved on.
      raised().waiting.push_back({&child, world, handedDown});
    } else {
      child.visit(painter, world, handedDown);
    }
  };
  size_t i = 0;
  // The children are sorted by z, so this stops at the first one with z 0 or more; the second loop
  // goes on from the same i.
  for (; i < children_.size() && children_[i]->z_ < 0; ++i) visitChild(*children_[i]);
  draw(painter, world, shown);
  for (; i < children_.size(); ++i) visitChild(*children_[i]);
}

void Node::visitRaisingGlobalZ(Painter& painter, const Transform& parentToWorld, float parentOpacity) {
  std::vector<Raised::Entry>& waiting = raised().waiting;
  const size_t first = waiting.size();
  const bool outer = std::exchange(raised().collects, true);
  Node::visit(painter, parentToWorld, parentOpacity);
  // Off before the waiting nodes are drawn, so that a raised node below another raised one is
  // drawn among its siblings and not queued again.
  raised().collects = false;
  const auto own = waiting.begin() + static_cast<std::ptrdiff_t>(first);
  const auto isLower = [](const auto& a, const auto& b) { return a.node->globalZ_ < b.node->globalZ_; };
  if (!std::is_sorted(own, waiting.end(), isLower))
    std::stable_sort(own, waiting.end(), isLower);  // allocates
  for (size_t i = first; i < waiting.size(); ++i) {
    // A copy, since a map nested in this node may push entries and move the vector's storage.
    const Raised::Entry entry = waiting[i];
    entry.node->visit(painter, entry.parentToWorld, entry.parentOpacity);
  }
  // Entries before first belong to an enclosing map and stay; restoring collects lets that map go
  // on gathering.
  waiting.resize(first);
  raised().collects = outer;
}

}  // namespace engine
