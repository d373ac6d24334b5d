#include <cmath>

#include "Classes/scene/common/evt_layer.h"
#include "engine/draw/nine_slice.h"
#include "engine/stage/actions.h"
#include "engine/widgets/list_view.h"

namespace {

void hideRowsOutOfSight(engine::ListView& list) {
  const int count = list.count();
  if (!list.isVisible() || count == 0) return;
  const float rowHeight = list.innerSize().height / count;
  if (rowHeight <= 0) return;
  const float viewHeight = list.size().height;
  const int shown = static_cast<int>(std::floor(viewHeight / rowHeight));
  const int first =
      std::min(static_cast<int>(count + (list.inner()->y() - viewHeight) / rowHeight), count - shown);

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
  if (!node->ignoresAnchorForPosition()) origin -= {node->anchor().x * width, node->anchor().y * height};
  return {origin.x, origin.y, width, height};
}

void EvtLayer::fixList(engine::ListView* list, const std::string& key) {
  unschedule(key);
  if (!list) return;
  schedule(key, engine::TimerPlan::every(0.02f),
           [held = engine::Held(list)](float) { hideRowsOutOfSight(*held); });
}
