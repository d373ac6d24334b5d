#pragma once

#include "engine/widgets/layout.h"
#include "engine/widgets/scroll_view.h"

namespace engine {

// Rows one below the other, or side by side, in a scrolling view. The rows are the children of
// inner(), in the order in which they were added; each takes the room of its size, so a hidden row
// keeps its room unless its size is 0 × 0.
//
// The rows are put in order before a frame is drawn, and before anybody asks for the inner container
// or jumps. A row moves only when its place in the list changes: between that it may be moved by
// actions. Rows far outside the view are not drawn; what sticks out of a row by less than its length is safe.
class ListView : public ScrollView, private LaidOut {
 public:
  static ListView* create(Size size = {}, Direction direction = Direction::vertical);
  bool init() override { return ScrollView::init(); }

  void append(Node* row);
  void insert(Node* row, int index);
  void removeRow(int index);
  void removeAllRows();
  int count() const { return container()->childCount(); }
  std::vector<Held<Node>> rows() const { return container()->children(); }
  Node* row(int index) const;  // null when there is none; the same for the next two
  Node* rowByName(std::string_view name) const { return container()->childByName(name); }
  Node* rowByTag(int tag) const { return container()->childByTag(tag); }

  float gap() const { return gap_; }
  void setGap(float gap) { gap_ = gap; }
  // A glide ends with a row at the view's upper or left edge.
  void setMagnetic(bool magnetic) { magnetic_ = magnetic; }

  Node* inner() override;
  void forceLayout();  // puts every row back in its place

  void onEnter() override;
  void onExit() override;

 protected:
  Widget* makeAlike() const override { return create(); }
  void copyFrom(const Widget& other) override;
  Vec2 restingPlace(Vec2 place) const override;
  void visitInner(Painter& painter, const Transform& toWorld, float opacity) override;

 private:
  // All that the rows' places were last worked out from. As long as it holds, there is nothing to arrange.
  struct Arrangement {
    struct Row {
      Held<Node> node;
      Size size;
      int z, order;
    };
    std::vector<Row> rows;
    Size view, inner;
    float gap = 0;
    Direction direction = Direction::vertical;
  };

  void layOut() override { arrange(false); }
  bool isArranged() const;
  void arrange(bool all);

  Arrangement arranged_;
  float gap_ = 0;
  bool magnetic_ = false;
};

}  // namespace engine
