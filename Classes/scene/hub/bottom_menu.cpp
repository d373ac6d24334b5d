/*
 * Draws the bar, enlarges its own tab and puts the bubble behind it. Taps leave as events through
 * Logic, and the mail dot follows Logic's count, read once at the start and again after each
 * answered mail request.
 */
#include "Classes/scene/hub/bottom_menu.h"

#include "logic/logic.h"

namespace {

// The order must match Tab, since init takes the name at tab - 1.
constexpr const char* kTabNodes[] = {"btn_hy", "btn_yj", "btn_bb", "btn_sz", "btn_dhm"};  // by Tab, from 1

}  // namespace

bool BottomMenu::init(int id) {
  if (!EvtLayer::init()) return false;
  id_ = id;
  engine::Node* ground = Ui::load("ui/btm_bg", this).root();
  setSize(ground->size());
  tabs_ = Ui::load("ui/btm");
  ground->addChild(tabs_.root(), 100);
  tabs_.root()->setPosition(36, -20);

  engine::Node* bubble = tabs_.find("paopao");
  // Parked off the bar, where it stays if the id is none of the five tabs.
  bubble->setPosition(-100, -100);
  for (int tab = friends; tab <= giftCode; ++tab) {
    const char* name = kTabNodes[tab - 1];
    tabs_.find(name)->setScale(tab == id ? 1 : 0.8f);
    if (tab == id) bubble->setPosition(tabs_.find(name)->position());
    tabs_.onClick(name, [this, tab] { gotoclick(tab); });
  }
  tabs_.show("btn_dhm", Logic::is_dhm() && !Logic::isEn());
  showMailDot();
  return true;
}

void BottomMenu::initEvt() {
  for (const int answered : {Command::answerMail, Command::answerMails})
    onEvent(answered, [this](int) { showMailDot(); });
}

void BottomMenu::gotoclick(int id) const {
  if (id != id_) Logic::getInstance()->dispatchEvent(Event::bottomTabTapped, 0, id, "");
}

void BottomMenu::showMailDot() const { tabs_.show("btn_yj/red", Logic::getInstance()->rpnumb_msg() != 0); }
