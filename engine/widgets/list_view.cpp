/*
 * Places rows in a line inside the scrolling container and visits only those near the view.
 * layOut() and inner() lead to arrange(), which returns at once while isArranged() finds
 * everything as arranged_ recorded it. Otherwise it resizes the container and gives each row a
 * corner, remembered in a Place component on the row itself. restingPlace() reads those corners to
 * snap a glide, and visitInner() reads arranged_ to skip distant rows.
 */
#include "engine/widgets/list_view.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

// The lower left corner that a row was given, and by which list.
struct Place : Counted {
  // Only compared, never followed, so it may outlast the list it names.
  const ListView* list = nullptr;
  Vec2 corner;
};

}  // namespace

ListView* ListView::create(Size size, Direction direction) {
  ListView* list = createWith<ListView>();
  if (!list) return nullptr;
  list->setSize(size);
  list->setDirection(direction);
  return list;
}

void ListView::append(Node* row) {
  if (!row) return;
  const Node* last = this->row(count() - 1);
  container()->addChild(row, 0);
  // After an insertion the rows are numbered, and this one follows them.
  if (last && last != row && row->drawingOrder() < last->drawingOrder()) {
    row->setDrawingOrder(last->drawingOrder() + 1);
  }
}

void ListView::insert(Node* row, int index) {
  if (!row) return;
  container()->addChild(row, 0);
  std::vector<Held<Node>> order = rows();
  // A row that is already here is taken out first, so it moves instead of appearing twice. The
  // index is then clamped: among three others, 9 means the end and -1 the front.
  std::erase(order, row);
  order.insert(order.begin() + std::clamp(index, 0, static_cast<int>(order.size())), row);
  for (size_t i = 0; i < order.size(); ++i) order[i]->setDrawingOrder(static_cast<int>(i));
}

void ListView::removeRow(int index) {
  // Lets go of the recorded rows, which would otherwise still be held after their removal.
  arranged_ = {};
  if (Node* gone = row(index)) gone->removeFromParent();
}

void ListView::removeAllRows() {
  arranged_ = {};
  container()->removeAllChildren();
}

Node* ListView::row(int index) const {
  const std::vector<Held<Node>> all = rows();
  return index >= 0 && index < static_cast<int>(all.size()) ? all[static_cast<size_t>(index)].get() : nullptr;
}

Node* ListView::inner() {
  arrange(false);
  return container();
}

void ListView::forceLayout() { arrange(true); }

void ListView::onEnter() {
  ScrollView::onEnter();
  if (isOnStage()) startLayouts();  // a row that entered may have taken the list off again
}

void ListView::onExit() {
  stopLayouts();
  ScrollView::onExit();
}

// Positions aren't compared, so a row that an action moves doesn't set off a new arrangement.
bool ListView::isArranged() const {
  const auto isAsItWas = [parent = container()](const Arrangement::Row& row) {
    const Node& node = *row.node;
    return node.parent() == parent && node.size() == row.size && node.z() == row.z &&
           node.drawingOrder() == row.order;
  };
  return arranged_.view == size() && arranged_.inner == container()->size() && arranged_.gap == gap_ &&
         arranged_.direction == direction() && std::ssize(arranged_.rows) == count() &&
         std::ranges::all_of(arranged_.rows, isAsItWas);
}

void ListView::arrange(bool all) {
  if (!all && isArranged()) return;
  const bool vertical = direction() != Direction::horizontal;
  const std::vector<Held<Node>> list = rows();
  float length = 0;
  for (const Held<Node>& row : list) {
    const float room = vertical ? row->size().height : row->size().width;
    // A row without length adds no gap either: lengths 100, 0 and 50 with gap 10 make 160. In a
    // vertical view no taller than that, their corners then lie at 60, 50 and 0.
    if (room > 0) length += room + (length > 0 ? gap_ : 0);
  }
  const Size wanted = vertical ? Size{size().width, std::max(length, size().height)}
                               : Size{std::max(length, size().width), size().height};
  if (container()->size() != wanted) resizeInner(wanted);

  arranged_ = {{}, size(), wanted, gap_, direction()};
  for (const Held<Node>& row : list)
    arranged_.rows.push_back({row, row->size(), row->z(), row->drawingOrder()});

  float passed = 0;  // from the top or the left
  for (const Held<Node>& row : list) {
    const Size room = row->size();
    const Vec2 corner = vertical ? Vec2{0, wanted.height - passed - room.height} : Vec2{passed, 0};
    const float taken = vertical ? room.height : room.width;
    if (taken > 0) passed += taken + gap_;

    Place* place = row->component<Place>();
    if (!place) {
      const auto fresh = Held<Place>::adopt(new Place);
      row->addComponent(fresh.get());
      place = fresh.get();
    } else if (!all && place->list == this && place->corner == corner) {
      // This list already gave it this corner, so whatever an action has done to it since is left
      // alone.
      continue;
    }
    place->list = this;
    place->corner = corner;
    row->setPosition(row->ignoresAnchorForPosition()
                         ? corner
                         : corner + Vec2{row->anchor().x * room.width, row->anchor().y * room.height});
  }
}

void ListView::visitInner(Painter& painter, const Transform& toWorld, float opacity) {
  const Node& content = *container();
  // Without clipping any row may be seen, and with another count arranged_ is out of date; then
  // all are visited the usual way.
  if (!clips() || !content.isVisible() || std::ssize(arranged_.rows) != count())
    return ScrollView::visitInner(painter, toWorld, opacity);

  const bool vertical = direction() != Direction::horizontal;
  const Rect view = content.toParent().inverse().boxOf({0, 0, size().width, size().height});
  const float low = vertical ? view.y : view.x, high = vertical ? view.top() : view.right();
  const Transform world = toWorld * content.toParent();
  const float handedDown =
      content.cascadesOpacity() ? opacity * static_cast<float>(content.opacity()) / 255 : 1;
  for (const Arrangement::Row& row : arranged_.rows) {
    const float place = vertical ? row.node->y() : row.node->x();
    // One length for wherever its anchor is, and one to spare. Of a row without a size nothing is known.
    const float reach = 2 * (vertical ? row.size.height : row.size.width);
    // For a row 50 long reach is 100, so with a view from 0 to 200 it is visited while its
    // position lies between -100 and 300.
    const bool isNear = reach <= 0 || (place > low - reach && place < high + reach);
    // One row may have left while another came, which keeps the count equal, hence the parent
    // test.
    if (isNear && row.node->parent() == &content) row.node->visit(painter, world, handedDown);
  }
}

Vec2 ListView::restingPlace(Vec2 place) const {
  if (!magnetic_) return place;
  const bool vertical = direction() != Direction::horizontal;
  Vec2 best = place;
  float nearest = INFINITY;
  for (const Held<Node>& row : rows()) {
    const Place* given = row->component<Place>();
    if (!given) continue;
    // The container position that brings the row's upper edge to the view's: a view 100 high and a
    // row 50 high at corner 60 give -10. letGo() clamps the result.
    const Vec2 candidate = vertical ? Vec2{place.x, size().height - given->corner.y - row->size().height}
                                    : Vec2{-given->corner.x, place.y};
    const float distance = candidate.distanceTo(place);
    if (distance < nearest) {
      nearest = distance;
      best = candidate;
    }
  }
  return best;
}

void ListView::copyFrom(const Widget& other) {
  const auto& list = static_cast<const ListView&>(other);
  gap_ = list.gap_;
  magnetic_ = list.magnetic_;
  ScrollView::copyFrom(other);
}

}  // namespace engine
