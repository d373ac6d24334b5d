/*
 * Shows an item's name, description and, where it expires, a countdown, and can use one piece of
 * it. init() copies the facts it is given and lays the bubble out from them; countDown() then
 * lowers the copied seconds at each tick. Both running out and a successful use dispatch
 * Event::bagChanged, so that a listening bag can redraw.
 */
#include "Classes/scene/shop/bag_item_detail.h"

#include "Classes/config/config_tool.h"
#include "engine/stage/actions.h"
#include "logic/logic.h"

bool BagItemDetail::init(const Facts& facts) {
  using namespace engine;
  const CfgToolInfo* item = ConfigTool::getInstance()->getToolInfoById(facts.itemId);
  if (!item || !EvtLayer::init()) return false;
  facts_ = facts;
  setTouchEnabled(true);

  ui_ = Ui::load("ui/bbag_detail", this);
  // Held by its lower edge when it stands above the point, by its upper edge when it hangs below.
  ui_.root()->setAnchor({0.5f, facts.bgFlipY ? 0.f : 1.f});
  ui_.root()->setPosition(facts.detailPos);
  ui_.setText("name", item->getName());
  ui_.setText("info", item->getMess());
  ui_.setPicture("picture", item->getPath());
  ui_.show("picture", !facts.usable && facts.leftSeconds < 1);
  ui_.show("btn_use", facts.usable);
  ui_.onClick("btn_use", [this] { use(); });
  ui_.find("bg")->setScale(facts.bgFlipX ? -1 : 1, facts.bgFlipY ? -1 : 1);
  if (facts.bgFlipY)
    for (const char* name : {"btn_use", "info", "time", "picture"})
      ui_.find(name)->setY(ui_.find(name)->y() + 20);

  ui_.show("time", facts.leftSeconds >= 1);
  if (facts.leftSeconds >= 1) {
    showTimeLeft();
    schedule("schedule_detail", TimerPlan::every(1), [this](float) { countDown(); });
  }
  ui_.root()->run(sequence({ease::in(scaleTo(0.15f, 1.1f), 0.3f), scaleTo(0.08f, 1)}));
  return true;
}

bool BagItemDetail::onTouchBegan(const engine::Touch&) {
  removeFromParent();
  return false;
}

void BagItemDetail::showTimeLeft() {
  const int seconds = facts_.leftSeconds;
  // 3725 seconds give 1, 2 and 5.
  ui_.fill("time", {seconds / 3600, seconds % 3600 / 60, seconds % 60});
}

void BagItemDetail::countDown() {
  // Tests the value before lowering it: with 1 left it shows zero, and the next tick closes the
  // bubble.
  if (facts_.leftSeconds-- > 0) return showTimeLeft();
  Logic::getInstance()->dispatchEvent(Event::bagChanged, 0);
  removeFromParent();
}

void BagItemDetail::use() {
  Logic& logic = *Logic::getInstance();
  std::string refusal;
  if (!logic.usetool(facts_.itemId, 1, &refusal, 0)) {
    showtip(refusal);
    return removeFromParent();
  }
  logic.addFeeTool(FeeTool::props, facts_.itemId, logic.getCurrentLevel(), 0, 0);
  logic.dispatchEvent(Event::bagChanged, 0);
  // Stays open while pieces are left, so the player can use several in a row.
  if (logic.gettoolnum(facts_.itemId) <= 0) removeFromParent();
}
