/*
 * Fills the side panel with buttons from one table and keeps their order, visibility and red dots
 * up to date. init() records where the buttons stand as slots, and sortButtons() may later replace
 * the list that fills them. updateButtons() decides which of the panel's own buttons are offered,
 * packs the visible ones into the slots and ends in updateTips(), whose last step sets the
 * toggle's dot from theirs. Server answers, events and timers lead back into these two methods.
 */
#include "Classes/scene/hub/slide_left_menu.h"

#include <algorithm>

#include "Classes/scene/hub/button_layout.h"
#include "Classes/scene/hub/map_buttons.h"
#include "engine/stage/actions.h"
#include "framework/names/ad_positions.h"
#include "framework/names/switches.h"
#include "logic/logic.h"
#include "source/pelora/channel/mm_chnl_manager.h"
#include "source/pelora/pay/pay_manager.h"
#include "source/pelora/redeem/web_view.h"

using namespace engine;
using pelora::pay::PayManager;

namespace {

// The size of a button at rest; addNodeToFrame() and the end of the opening animation both use it.
constexpr float kButtonScale = 0.85f;

float frameHeightFor(size_t buttons) {
  // Two buttons stand in a row, rounded up: 5 buttons make 3 rows and a height of 389, while up to
  // 4 keep the least height of 259.
  const size_t rows = (buttons + 1) / 2;
  return rows <= 2 ? 259 : 89 + 100 * static_cast<float>(rows);
}

bool hasBadge(const Node* button) {
  // A hidden button never counts, whatever its dots say. The buttons name their dots differently,
  // so all names are tried and missing ones skipped.
  return button->isVisible() && std::ranges::any_of(std::array{"tishi_yj", "tishi_yj_0", "tishi_dzp", "red"},
                                                    [button](const char* name) {
                                                      const Node* badge = button->childByName(name);
                                                      return badge && badge->isVisible();
                                                    });
}

}  // namespace

struct SlideLeftMenu::Entry {
  // When a tap is counted. The first kind counts even while the tutorial blocks the button, and
  // otherwise after opening; the other two count only taps that are let through.
  enum Reported { always, beforeOpening, afterOpening };

  const char* node;
  const char* id;
  std::string_view route;  // for jumpToScene(); empty for the two that the SDK opens
  const char* label;       // for the statistics
  Reported reported = always;
};

bool isTurntableOffered() {
  return pelora::MMChnlManager::getInstance()->getMMChnl()->fields().lottery != 0 &&
         !logic().turntable.entries.empty();
}

bool SlideLeftMenu::init() {
  // Static, because the click handlers keep references to the entries long after init() has
  // returned. The order of the rows is also the order of the slots.
  static constexpr Entry kEntries[] = {
      {"btn_mail", ButtonId::mail, "msg", "mail"},
      {"btn_hy", ButtonId::friends, "hy", "friends"},
      {"btn_set", ButtonId::settings, "setting", "settings"},
      {"btn_sgsc", ButtonId::fruitShop, "sgsc", "fruitshop", Entry::afterOpening},
      {"btn_dzp", ButtonId::turntable, "dzp", "luckywheel"},
      {"btn_bag", ButtonId::bag, "bag", "bag"},
      {"btn_gdyx", ButtonId::moreGames, "", "moregame"},
      {"btn_dhm", ButtonId::giftCode, "dhm", "auction"},
      {"btn_sq", ButtonId::community, "", "sq"},
      {"btn_lyb", ButtonId::messageBoard, "lyb", "messageboard", Entry::afterOpening},
      {"btn_phb", ButtonId::ranking, "phb", "phb", Entry::beforeOpening},
      {"btn_zfhy", ButtonId::visitFriends, "hy", "btn_zf"},
  };
  if (!SlidingPanel::init()) return false;
  const Ui ui = Ui::load("ui/main_cell_1", this);
  setGround(ui.widget("Image_1"));
  for (const Entry& entry : kEntries) {
    ui.onClick(entry.node, [this, &entry] { tap(entry); });
    Node* node = ownButtons_.emplace_back(ui.find(entry.node));
    // The node is looked up by its name in the file first; from here on button() finds it by its
    // ButtonId.
    node->setName(entry.id);
    slotPositions_.push_back(node->position());
  }
  // Holds until sortButtons() brings another order.
  menuButtons_ = ownButtons_;
  toggleButton_ = ui.part("btn");
  ui.onClick("btn", [this] {
    if (isBtnCanTouch()) doAction();
  });

  button(ButtonId::friends).hide("tishi_hy");
  button(ButtonId::community).hide("red");
  button(ButtonId::moreGames).root()->setVisible(PayManager::isMoreGame());
  button(ButtonId::messageBoard).show("red", logic().haveNewMessage() != 0);
  updateButtons();
  // This timer only lights the dot; updateTips() is what puts it out.
  schedule("schedule_update_dzp_video", TimerPlan::every(5), [this](float) {
    if (logic().isVedioAdReady(AdPosition::turntableVideo)) button(ButtonId::turntable).show("tishi_dzp");
  });
  schedule("tips", TimerPlan::every(3), [this](float) { updateTips(); });
  return true;
}

void SlideLeftMenu::initEvt() {
  for (const int event : {Command::turntable, Command::switches})
    onEvent(event, [this](int) { updateButtons(); });
  for (const int event : {Command::mailList, Command::answerMail, Command::answerMails})
    onEvent(event, [this](int) { updateTips(); });
  onEvent(Event::systemMailChanged, [this](int) { updateTips(); });
  // Registers each pair of events, news and no news, with one body. The board's dot reaches the
  // toggle with the next run of the 3 second timer, the community's at once.
  for (const bool news : {true, false}) {
    onEvent(news ? Event::communityTipShown : Event::communityTipHidden, [this, news](int) {
      button(ButtonId::community).show("red", news);
      updateTips();
    });
    onEvent(news ? Event::boardHasNews : Event::boardRead,
            [this, news](int) { button(ButtonId::messageBoard).show("red", news); });
  }
}

Ui SlideLeftMenu::button(const char* id) const {
  // The id must be one from the table in init(), as the search result is used directly. It looks
  // through the panel's own buttons, so it also finds one that has been moved to another parent.
  return Ui(*std::ranges::find(ownButtons_, id, &Node::name));
}

void SlideLeftMenu::tap(const Entry& entry) {
  const std::string_view id = entry.id;
  // While the tutorial blocks the buttons nothing opens, and the tap is at most counted.
  if (!isBtnCanTouch()) return entry.reported == Entry::always ? reportMapTap(entry.label) : void();
  // Without a network the shop gives a tip instead, and the tap is not counted.
  if (id == ButtonId::fruitShop && Logic::getNetState() == 0) return showtip("fruit_shop_nettip");

  if (entry.reported == Entry::beforeOpening) reportMapTap(entry.label);
  if (id == ButtonId::moreGames) {
    PayManager::openMoreGame();
  } else if (id == ButtonId::community) {
    pelora::openWebView(logic().player.getId());
  } else {
    jumpToScene(std::string(entry.route));
  }
  if (entry.reported != Entry::beforeOpening) reportMapTap(entry.label);
}

void SlideLeftMenu::addNodeToFrame(Node* node, int slot) {
  // Slots count from 1, so slot 12 is the last position, index 11.
  if (!node || slot < 1 || slot > std::ssize(slotPositions_)) return;
  moveToParent(*node, *frame());
  node->setPosition(slotPositions_[slot - 1]);
  node->setScale(kButtonScale);
}

void SlideLeftMenu::sortButtons(std::vector<Node*> buttons) {
  menuButtons_ = std::move(buttons);
  // An empty list leaves the layout as it stands. The nodes must not be null, since
  // updateButtons() dereferences each.
  if (!menuButtons_.empty()) updateButtons();
}

void SlideLeftMenu::updateButtons() {
  const ButtonControlRsp& switches = logic().buttonControl;
  const std::pair<const char*, bool> optional[] = {
      {ButtonId::community, Logic::is_sq()},
      {ButtonId::giftCode, Logic::is_dhm()},
      {ButtonId::turntable, isTurntableOffered()},
      {ButtonId::fruitShop, switches.isOpen(Switch::fruitShop)},
      {ButtonId::messageBoard, switches.isOpen(Switch::messageBoard)},
      {ButtonId::visitFriends, switches.isOpen(Switch::visitFriends)},
  };
  // Must come before the packing below, which skips hidden buttons.
  for (const auto& [id, offered] : optional) button(id).root()->setVisible(offered);

  size_t taken = 0;
  // A hidden button uses up no slot: if the first is hidden, the second takes its place. Buttons
  // beyond the last slot are not moved.
  for (Node* node : menuButtons_)
    if (isSeen(*node) && taken < slotPositions_.size()) placeWithCompanion(*node, slotPositions_[taken++]);
  frame()->setSize({frame()->size().width, frameHeightFor(taken)});
  updateTips();
}

void SlideLeftMenu::updateTips() {
  button(ButtonId::turntable).show("tishi_dzp", logic().isVedioAdReady(AdPosition::turntableVideo));
  const int unread = logic().rpnumb_msg();
  const Ui mail = button(ButtonId::mail);
  // Both badges are hidden first, since the count may have crossed from one to the other: 99 uses
  // the first, 100 the second.
  mail.hide("tishi_yj");
  mail.hide("tishi_yj_0");
  if (unread > 0) {
    const Ui badge = mail.part(unread < 100 ? "tishi_yj" : "tishi_yj_0");
    badge.root()->setVisible(true);
    badge.setText("txt", unread);
  }
  // Comes last, because it reads the dots that were set above.
  toggleButton_.show("red", std::ranges::any_of(menuButtons_, hasBadge));
}

void SlideLeftMenu::onSlide(bool opening) {
  Node* arrow = toggleButton_.find("Image_44");
  // Mirrors the arrow relative to its present state, so it is right only while opening and closing
  // alternate.
  arrow->setScaleX(-arrow->scaleX());

  constexpr float kApart = 0.03f;
  const auto count = static_cast<int>(menuButtons_.size());
  for (int i = opening ? 0 : 1; i < count; ++i) {
    Node* node = menuButtons_[i];
    // Drops a slide that is still running, so that a quick second tap does not leave two
    // animations pulling at one scale.
    node->stopAllActions();
    node->setScale(opening ? 0 : kButtonScale);
    // Opening starts at the front: the first button waits 0.2 s, the third 0.26 s, and each
    // overshoots a little before it rests. Closing runs from the back: of 12 buttons the last
    // shrinks at once and the second after 0.3 s.
    node->run(opening ? sequence({wait(0.2f + kApart * i), scaleTo(0.25f, kButtonScale), scaleTo(0.05f, 0.9f),
                                  scaleTo(0.05f, 0.8f), scaleTo(0.05f, kButtonScale)})
                      : sequence({wait(kApart * (count - 1 - i)), scaleTo(0.2f, 0)}));
  }
}
