/*
 * Lists the stages of the present tree level whose pass record shows one or two stars, four to a
 * row, and opens a stage when its cell is tapped. init() first asks which of the two star counts
 * occur, since that picks the layout: two lists if both do, otherwise a single one.
 */
#include "Classes/scene/tree/treeup_star.h"

#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/tree/stage_markers.h"
#include "engine/widgets/list_view.h"
#include "logic/logic.h"

namespace {

std::vector<int> getStarLevel(int stars) {
  const Logic& logic = *Logic::getInstance();
  const int treeLevel = logic.player.getTreeLv();
  std::vector<int> levels;
  for (int level = firstStageOf(treeLevel); level <= lastStageOf(treeLevel); ++level) {
    const PassRec* result = logic.passList.findPassrec(level);
    if (result && result->getStar() == stars) levels.push_back(level);
  }
  return levels;
}

void fillList(const Ui& holder, int stars) {
  constexpr size_t kInRow = 4;
  const std::vector<int> levels = getStarLevel(stars);
  Ui row;
  // Runs on past the last level until the row is full, so that the spare cells get hidden: 6
  // levels take i up to 7 and hide image3 and image4 of the second row. No levels, no row.
  for (size_t i = 0; i < levels.size() || i % kInRow != 0; ++i) {
    if (i % kInRow == 0) {
      row = Ui::load("ui/fruit_single");
      holder.find<engine::ListView>("list")->append(row.root());
    }
    const std::string name = "image" + std::to_string(i % kInRow + 1);
    row.show(name, i < levels.size());
    if (i >= levels.size()) continue;
    const Ui cell = row.part(name);
    cell.hide("star_dark1");
    cell.show("star_dark2", stars < 2);
    cell.setText("label_level", levels[i]);
    row.onClick(name,
                [level = levels[i]] { EvtLayer::addToScene(GameReadyLayer::create(level, 0, 0), 0, 0); });
  }
}

}  // namespace

bool TreeupStar::init() {
  if (!BaseDialog::init()) return false;
  const bool hasOneStar = !getStarLevel(1).empty();
  const bool hasBoth = hasOneStar && !getStarLevel(2).empty();
  const Ui ui = loadContent(hasBoth ? "ui/dssj_xx1" : "ui/dssj_xx2");
  ui.onClick("close", [this] { closeLayer(); });
  if (hasBoth) {
    fillList(ui.part("image_di1"), 1);
    fillList(ui.part("image_di2"), 2);
  } else {
    // If neither count occurs, this is the two-star layout with an empty list.
    fillList(ui.part("image_di"), hasOneStar ? 1 : 2);
    ui.hide(hasOneStar ? "txt2" : "txt1");
  }
  return true;
}
