/*
 * Fills a dialog with one prize or a row of them and waits for the first tap, which sends them
 * flying or just closes the dialog. Both forms check their items before load() builds the content,
 * and a list of one is passed on to the single form. The tap handlers keep their own copies of the
 * ids and counts, since they run long after init() has returned.
 */
#include "Classes/scene/lottery/turn_table_reward_tip.h"

#include "Classes/config/config_tool.h"
#include "Classes/scene/common/reward_looks.h"
#include "engine/stage/actions.h"
#include "framework/names/items.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr size_t kCells = 3;

const CfgToolInfo* itemOf(int id) { return ConfigTool::getInstance()->getToolInfoById(id); }
std::string cellName(size_t index) { return std::to_string(index + 1); }
// A position is relative to the parent, so the parent has to convert it.
Vec2 placeOf(const Node* node) { return node->parent()->worldPoint(node->position()); }

}  // namespace

bool TurnTableRewardTip::load() {
  setMaskAlpha(230);
  if (!BaseDialog::init()) return false;
  ui_ = loadContent("ui/xydzp_2");
  return true;
}

void TurnTableRewardTip::onFirstTap(std::function<void()> handler) {
  ui_.onClick("guard", [this, handler = std::move(handler)] {
    // The flag is set before the handler runs, so further taps during the flight cannot start a
    // second one.
    if (!std::exchange(tapped_, true)) handler();
  });
}

bool TurnTableRewardTip::init(int id, int count) {
  const CfgToolInfo* item = itemOf(id);
  if (!item || !load()) return false;
  ui_.show("Image_15");
  if (id == Item::diamond) {
    ui_.show("wp_zs");
    // Both texts are filled below, but only the one for the current language is made visible.
    ui_.show(Logic::isEn() ? "en" : "zs");
    ui_.setText("en/txt_sl", fillText("%d/", {count}));
    ui_.setText("zs/txt_sl", count);
  } else {
    ui_.show("qb");
    ui_.show("txt_dj");
    reward::showIcon(*ui_.image("wp"), id);
    ui_.setText("sl", fillText("/%d", {count}));
    ui_.setText("txt_dj", Logic::isEn() ? item->getEnname() : item->getCnName());
  }
  onFirstTap([this, id, count] { flyOne(id, count); });
  return true;
}

void TurnTableRewardTip::flyOne(int id, int count) {
  const bool isOfAnEvent = id > 200;
  content()->setVisible(false);
  if (from_ != 0 && backdrop()) backdrop()->run(fadeTo(isOfAnEvent ? 0.4f : 0.8f, 0));
  if (from_ == kFromStageChest) Logic::getInstance()->dispatchEventDelay(Event::stageRewardClosed, 0);
  const int mode = id == Item::diamond || id == Item::fruit ? FlightTo::counter : FlightTo::bag;
  // Each single prize starts from the place of "wp_zs", even where that picture was not shown;
  // hiding a node does not move it.
  get_anim(id, count, placeOf(ui_.find("wp_zs")), mode, 0, 0, isOfAnEvent, 1);
  run(sequence({wait(2), removeSelf()}));
}

bool TurnTableRewardTip::init(std::vector<int> ids, std::vector<int> counts, bool flyOut) {
  if (ids.size() != counts.size() || ids.size() > kCells || !std::ranges::all_of(ids, itemOf)) return false;
  // flyOut has no effect on a single prize: it always flies on the tap.
  if (ids.size() == 1) return init(ids.front(), counts.front());
  if (!load()) return false;
  for (size_t i = 0; i < ids.size(); ++i) {
    const Ui cell = ui_.part(cellName(i));
    cell.root()->setVisible(true);
    reward::showIcon(*cell.image("daoju"), ids[i]);
    cell.setText("txt_sl", fillText("/%d", {counts[i]}));
  }
  onFirstTap([this, ids, counts, flyOut] {
    if (!flyOut) return closeLayer();
    // Three prizes get 0, 0.5 and 1 here, so they leave one after another; the dialog closes 3.5
    // seconds after the tap.
    for (size_t i = 0; i < ids.size(); ++i)
      get_anim(ids[i], counts[i], placeOf(ui_.find(cellName(i))), FlightTo::bag, 0.5f * static_cast<float>(i),
               1, i != 0);
    scheduleOnce("TurnTableRewardTip_close", 3.5f, [this] { closeLayer(); });
  });
  return true;
}
