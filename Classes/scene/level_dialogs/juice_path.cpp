/*
 * Lays out the stages of a juice run on a dialog's page and gives the dialog the nodes it will
 * animate. The constructor places trail, marker and reward cells in one go; afterwards the place
 * functions give the same shifted coordinates, so later moves line up with what was built.
 */
#include "Classes/scene/level_dialogs/juice_path.h"

#include <cstdlib>

#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "engine/stage/actions.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr Vec2 kCells[] = {{63, 660}, {154, 712}, {264, 735}, {374, 712}, {466, 660}};
constexpr Vec2 kMarkers[] = {{69, 711}, {160, 760}, {272, 783}, {384, 760}, {475, 711}};
constexpr int kTagBeforeCells = 100;

// Stages out of range fall on the nearest end: 0 gives index 0 and 7 gives index 4.
int indexOf(int stage) { return std::clamp(stage, 1, JuicePath::kStages) - 1; }

}  // namespace

// The trail needs page_ and shift_, so these must stay declared before it. The marker lies above
// the trail and below the cells.
JuicePath::JuicePath(const Ui& ui, int stage, float lowered)
    : page_(ui.find("page")),
      shift_{0, -lowered},
      trail_(addSkeleton(*page_, "spine/xdt_export/xdt", shift_, 2)),
      marker_(Ui::load("ui/hd_cg_cell_2").root()) {
  const Logic& logic = *Logic::getInstance();
  marker_->setPosition(markerPlace(stage));
  page_->addChild(marker_, 3);
  EvtLayer::showHead(Ui(marker_).image("Image_8"), logic.player.getId(), logic.player.getIdHash(), 60);

  for (int each = 1; each <= kStages; ++each) {
    const Ui cell = Ui::load("ui/hd_cg_cell");
    const std::vector<int> reward = Logic::getActivityRewardById(each);
    // A stage without a reward shows 0.
    cell.setText("num", reward.empty() ? 0 : reward.front());
    cell.root()->setPosition(cellPlace(each) + Vec2{0, 50});
    cell.root()->setVisible(each >= stage);
    page_->addChild(cell.root(), 10, kTagBeforeCells + each);
  }
  ui.setText("lj/txt", logic.getJuiceCounts());
}

// Stage 3 has index 2 and so tag 103, the one the constructor gave it.
Node* JuicePath::cell(int stage) const { return page_->childByTag(kTagBeforeCells + 1 + indexOf(stage)); }
Vec2 JuicePath::cellPlace(int stage) const { return kCells[indexOf(stage)] + shift_; }
Vec2 JuicePath::markerPlace(int stage) const { return kMarkers[indexOf(stage)] + shift_; }

void JuicePath::bob(Node& marker) {
  marker.run(repeatForEver(sequence({moveBy(0.5f, {0, 10}), moveBy(0.5f, {0, -10})})));
}

std::string JuicePath::randomTipKey() { return fillText("activity_tip_%d", {std::rand() % 11 + 1}); }
