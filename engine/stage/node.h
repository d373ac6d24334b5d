#pragma once

#include <functional>
#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/counted.h"
#include "engine/base/geometry.h"
#include "engine/stage/action.h"
#include "engine/stage/timers.h"

namespace engine {

class Painter;

// A thing on the stage: it has a place in its parent, children, actions and timers.
//
// Place: a point q of its own space, counted from the lower left corner of its content box,
// lands in the parent at position + turn(scale(q - anchor * size)). Children count from that
// corner. A node that ignores its anchor for its position stands on its lower left corner but
// still turns and scales about the anchor.
//
// Life: created, init() (which may already start actions and timers: they wait), onEnter() when
// it comes on stage, onExit() when it leaves, cleanUp() when it is removed for good, destroyed
// when nobody holds it any more. It may come back on stage after each of these but the last.
// Subclasses override the calls and call the base at a place of their choice.
//
// Everything here is for the engine thread only, but for constructing and destroying. A node may
// do all of it inside its own callbacks: remove itself, its parent or all children, start and
// stop actions and timers. It lives until the callback has returned.
class Node : public Counted {
 public:
  static constexpr int kNoTag = -1;

  static Node* create();
  Node();
  ~Node() override;
  Node(const Node&) = delete;
  Node& operator=(const Node&) = delete;
  virtual bool init() { return true; }

  // --- Place
  Vec2 position() const { return position_; }
  virtual void setPosition(Vec2 position);
  void setPosition(float x, float y) { setPosition(Vec2{x, y}); }
  float x() const { return position_.x; }
  float y() const { return position_.y; }
  void setX(float x) { setPosition({x, position_.y}); }
  void setY(float y) { setPosition({position_.x, y}); }
  virtual Vec2 anchor() const { return anchor_; }  // a skeleton's does not shift it
  virtual void setAnchor(Vec2 anchor);             // the position stays, so the picture jumps
  bool ignoresAnchorForPosition() const { return ignoresAnchor_; }
  void setIgnoresAnchorForPosition(bool ignores);
  Size size() const { return size_; }
  virtual void setSize(Size size);
  float scaleX() const { return scale_.x; }
  float scaleY() const { return scale_.y; }
  float scale() const { return scale_.x; }
  virtual void setScale(float x, float y);
  void setScale(float factor) { setScale(factor, factor); }
  void setScaleX(float x) { setScale(x, scale_.y); }
  void setScaleY(float y) { setScale(scale_.x, y); }
  float rotation() const { return rotation_; }  // degrees, clockwise
  virtual void setRotation(float degrees);

  const Transform& toParent() const;
  Transform toWorld() const;
  Vec2 worldPoint(Vec2 own) const { return toWorld().apply(own); }
  Vec2 ownPoint(Vec2 world) const { return toWorld().inverse().apply(world); }
  // The same, counted from the anchor in place of the lower left corner.
  Vec2 worldPointFromAnchor(Vec2 own) const;
  Vec2 ownPointFromAnchor(Vec2 world) const;
  Rect box() const;         // in the parent's space
  Rect worldBox() const;    // also of a hidden node
  Vec2 worldScale() const;  // the product of all scales, its own included

  // --- Looks
  bool isVisible() const { return visible_; }  // its own flag
  bool isVisibleWithParents() const;
  virtual void setVisible(bool visible);
  int opacity() const { return opacity_; }  // 0 to 255
  virtual void setOpacity(int opacity);
  // What shows in the end: the product with the parents whose opacity cascades.
  int shownOpacity() const;
  bool cascadesOpacity() const { return cascades_; }
  void setCascadesOpacity(bool cascades) { cascades_ = cascades; }
  Color color() const { return color_; }
  virtual void setColor(Color color);

  // --- Family. Children are drawn by z, then in the order of adding; z below 0 behind the
  // node's own picture.
  void addChild(Node* child) { addChild(child, child ? child->z() : 0); }
  void addChild(Node* child, int z);
  void addChild(Node* child, int z, int tag);
  void addChild(Node* child, int z, std::string name);
  // Removing twice does nothing. Without clean-up, actions and timers of the whole subtree
  // survive and go on under the next parent.
  void removeFromParent(bool cleanUp = true);
  void removeChild(Node* child, bool cleanUp = true);
  void removeChildByTag(int tag, bool cleanUp = true);
  void removeChildByName(std::string_view name, bool cleanUp = true);
  void removeAllChildren(bool cleanUp = true);
  Node* parent() const { return parent_; }
  std::vector<Held<Node>> children() const;  // in drawing order, a copy
  int childCount() const { return static_cast<int>(children_.size()); }
  // The first direct child in drawing order, or null.
  Node* childByTag(int tag) const;
  Node* childByName(std::string_view name) const;
  // Anywhere below, depth first; never this node itself.
  Node* findByName(std::string_view name) const;
  Node* findByTag(int tag) const;
  Node* childByPath(std::string_view path) const;  // "a/b"

  int z() const { return z_; }
  void setZ(int z);
  // Among equal z. Unset it is the order of adding, counted from 0.
  int drawingOrder() const { return order_ == kOrderOfAdding ? arrival_ : order_; }
  void setDrawingOrder(int order);
  // Above 0: drawn after everything else inside the tiled map that holds the node.
  float globalZ() const { return globalZ_; }
  void setGlobalZ(float z) { globalZ_ = z; }
  int tag() const { return tag_; }
  void setTag(int tag) { tag_ = tag; }
  const std::string& name() const { return name_; }
  void setName(std::string name) { name_ = std::move(name); }

  Counted* userObject() const { return userObject_.get(); }
  void setUserObject(Counted* object) { userObject_ = object; }
  void* userData() const { return userData_; }
  void setUserData(void* data) { userData_ = data; }

  // Small objects that other modules hang on a node and find again by their type: its touch
  // listeners, its action number. They go when the node is destroyed.
  void addComponent(Counted* component) { components_.emplace_back(component); }
  void removeComponent(const Counted* component) { std::erase(components_, component); }
  template <class T>
  T* component() const {
    for (const Held<Counted>& held : components_)
      if (auto* found = dynamic_cast<T*>(held.get())) return found;
    return nullptr;
  }

  // --- Life
  bool isOnStage() const { return onStage_; }
  virtual void onEnter();
  virtual void onExit();
  virtual void cleanUp();
  // Run at the start of the base's onExit, while the node still has its parent. One slot; it
  // stays installed and may replace or empty itself.
  const std::function<void()>& exitCallback() const { return exitCallback_; }
  void setExitCallback(std::function<void()> callback) { exitCallback_ = std::move(callback); }
  // Run each time the node has entered.
  const std::function<void()>& enterCallback() const { return enterCallback_; }
  void setEnterCallback(std::function<void()> callback) { enterCallback_ = std::move(callback); }

  // --- Actions; see Actions for their rules
  Action* run(Action* action);
  Action* run(Action* action, int tag);
  void stopAction(Action* action);
  void stopActionByTag(int tag);
  void stopAllActions();
  Action* actionByTag(int tag) const;
  int runningActions() const;

  // --- Timers; see Timers for their rules. They rest while the node is off stage.
  void schedule(std::string_view key, TimerPlan plan, Timers::Callback callback);
  void scheduleOnce(std::string_view key, float delay, std::function<void()> callback);
  void unschedule(std::string_view key);
  void unscheduleAll();  // the per-frame update too
  bool isScheduled(std::string_view key) const;
  virtual void update(float) {}
  void scheduleUpdate(int priority = 0, float interval = 0);  // on twice is once
  void unscheduleUpdate();

  // Stops and lets go the node's actions and timers, apart from being off stage: entering does
  // not lift a pause, and resume() also starts those of a node that is off stage.
  void pause();
  void resume();
  bool rests() const { return !running_; }  // paused, or off stage and not resumed there

  // --- Drawing
  // Draws children with z below 0, the node itself, the other children. Overridden by nodes that
  // draw their children in a way of their own.
  virtual void visit(Painter& painter, const Transform& parentToWorld, float parentOpacity);
  // Draws the node's own picture; opacity is the shown one, 0 to 1.
  virtual void draw(Painter&, const Transform& /*toWorld*/, float /*opacity*/) {}

 protected:
  // What a tiled map does in its visit(): as Node::visit, but every node below it with a global z
  // above 0 is drawn after everything else, the lowest first.
  void visitRaisingGlobalZ(Painter& painter, const Transform& parentToWorld, float parentOpacity);

  // For subclasses whose picture depends on place or size.
  void placeChanged() { transformDirty_ = true; }

 private:
  friend class Actions;
  friend class Scenes;
  friend class Timers;
  static constexpr int kOrderOfAdding = std::numeric_limits<int>::min();

  bool isBelow(const Node* other) const;  // or the same
  bool takeIn(Node* child);
  void attach(Node* child, int z);
  void detach(size_t index, bool cleanUp);
  bool belongsOnStage() const;
  void enter();
  void leave();
  void letRun(bool runs);
  static bool isDrawnBefore(const Node& a, const Node& b);
  void sortChildren() const;

  Vec2 position_;
  Vec2 anchor_;
  Size size_;
  Vec2 scale_{1, 1};
  float rotation_ = 0;
  mutable Transform toParent_;
  mutable bool transformDirty_ = true;
  bool ignoresAnchor_ = false;
  bool visible_ = true;
  bool cascades_ = false;
  bool onStage_ = false;
  bool paused_ = false;        // by code
  bool running_ = false;       // actions and timers go on
  bool stageRoot_ = false;     // a scene that may be on stage
  bool leaving_ = false;       // its onExit() is under way
  bool removing_ = false;      // it is being taken off its parent, whose child it no longer is
  bool childrenClean_ = true;  // nothing below it needs a clean-up
  mutable bool hasTimers_ = false;
  mutable bool childrenDirty_ = false;  // to be sorted
  uint8_t opacity_ = 255;
  Color color_;
  int z_ = 0;
  int order_ = kOrderOfAdding;
  int arrival_ = 0;  // as which child of its parent it was added
  int nextArrival_ = 0;
  float globalZ_ = 0;
  int tag_ = kNoTag;
  std::string name_;
  Node* parent_ = nullptr;
  mutable std::vector<Held<Node>> children_;
  mutable ActionRun* firstRun_ = nullptr;  // its actions, in the order in which they were started
  mutable ActionRun* lastRun_ = nullptr;
  std::vector<Held<Counted>> components_;
  Held<Counted> userObject_;
  void* userData_ = nullptr;
  std::function<void()> exitCallback_;
  std::function<void()> enterCallback_;
};

}  // namespace engine
