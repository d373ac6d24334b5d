/*
 * Asks for a yes or no, reports the choice, closes, and only then passes it to the caller.
 */
#include "Classes/scene/offers/tip_rmb_box.h"

#include "logic/logic.h"

bool TipRmbBox::init(int id, int kind, Answer answer) {
  if (!BaseDialog::init()) return false;
  const Ui ui = Ui::load("ui/gmdj_cell");
  ui.root()->setAnchor({0.5f, 0.5f});
  ui.root()->setPosition(320, 568);
  addChild(ui.root());

  const auto choose = [this, id, kind, answer](bool confirmed) {
    // Confirming with kind 0 reports the id and 1 as a diamond pack; cancelling with kind 1
    // reports 2 as a booster.
    const auto report = kind <= 0 ? &Logic::up_click_shop_diamond : &Logic::up_click_gametool;
    (Logic::getInstance()->*report)(id, confirmed ? 1 : 2);
    closeLayer();
    if (answer) answer(confirmed);
  };
  ui.onClick("but_dkwx", [choose] { choose(true); });
  ui.onClick("btn_quxiao", [choose] { choose(false); });
  return true;
}
