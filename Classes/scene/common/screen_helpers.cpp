/*
 * Lends screens a button action, an edit box background, a node's rectangle in world space and a
 * timer that hides list rows which are out of sight. The timer compares the rows in sight with
 * those it saw last, so a list at rest costs little more than a few divisions a tick.
 */
#include <cmath>
#include <utility>

#include "Classes/scene/common/evt_layer.h"
#include "engine/draw/nine_slice.h"
#include "engine/stage/actions.h"
#include "engine/widgets/list_view.h"

namespace {

struct RowsInSight {
  int first = 0, shown = 0, ofAll = 0;
  bool operator==(const RowsInSight&) const = default;
};

// Goes through the rows only when others have come into sight since the last time.
void hideRowsOutOfSight(engine::ListView& list, RowsInSight& last) {
  const int count = list.count();
  if (!list.isVisible() || count == 0) return;
  const engine::Node& inner = *list.inner();
  const float rowHeight = inner.size().height / count;
  if (rowHeight <= 0) return;
  const float viewHeight = list.size().height;
  const int shown = static_cast<int>(std::floor(viewHeight / rowHeight));
  // For 20 rows of 100 in a view of 500, the inner node stands at y = -1500 when the top shows: 20
  // - 2000 / 100 = 0. At y = 0 the last rows show and the result is 15, which is also the cap,
  // count - shown.
  const int first = std::min(static_cast<int>(count + (inner.y() - viewHeight) / rowHeight), count - shown);
  const RowsInSight now{first, shown, count};
  if (std::exchange(last, now) == now) return;

  constexpr int kSpare = 2;
  int index = 0;
  for (const engine::Held<engine::Node>& row : list.rows()) {
    row->setVisible(index >= first - kSpare && index <= first + shown + kSpare);
    ++index;
  }
}

}  // namespace

engine::Action* EvtLayer::getNormalBtnAction(float scale) {
  using namespace engine;
  return repeatForEver(sequence({scaleTo(0.8f, scale * 1.03f, scale * 0.94f), scaleTo(0.8f, scale)}));
}

engine::NineSlice* EvtLayer::getEditBoxBgS9sp() {
  return engine::NineSlice::create("ui/trans.png", {1, 1, 1, 1});
}

engine::Rect EvtLayer::getNodeRect(const engine::Node* node) {
  if (!node || !node->parent()) return {};
  const float scale = node->worldScale().x;
  const float width = node->size().width * scale, height = node->size().height * scale;
  engine::Vec2 origin = node->parent()->worldPoint(node->position());
  // The position is that of the anchor, so with an anchor x of 0.5 the left edge lies half the
  // scaled width before it. A node that ignores its anchor already stands at its corner.
  if (!node->ignoresAnchorForPosition()) origin -= {node->anchor().x * width, node->anchor().y * height};
  return {origin.x, origin.y, width, height};
}

// A second call with the same key replaces the timer, and a null list only stops it. The timer
// holds the list, which therefore lives at least as long as the timer does.
void EvtLayer::fixList(engine::ListView* list, const std::string& key) {
  unschedule(key);
  if (!list) return;
  schedule(
      key, engine::TimerPlan::every(0.02f),
      [held = engine::Held(list), last = RowsInSight()](float) mutable { hideRowsOutOfSight(*held, last); });
}
