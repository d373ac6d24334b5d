/*
 * Shows the mail box as six pages in two groups, letters from friends and system mail, each with a
 * list of its own. Setup clones the lists, fills them from the logic's messages and opens the
 * first page that has rows. An answered or claimed cell is hidden, not removed, so what counts
 * everywhere is the number of visible cells. closeCell() and then listReSet() follow each answer:
 * they close the gap, renew the badges and leave a page that has run empty. Most changes of view
 * end in showPage(), which keeps page_, tabs, lists and arrow in step.
 */
#include "Classes/scene/mail/msg_scene.h"

#include <algorithm>

#include "Classes/scene/common/action_touch_layer.h"
#include "Classes/scene/lives/enegy_help.h"
#include "engine/stage/actions.h"
#include "engine/widgets/list_view.h"
#include "framework/names/share_kinds.h"
#include "logic/claims.h"
#include "logic/logic.h"

namespace {

// Indexed by Page, so the order has to be that of the pages.
constexpr const char* kTabs[MsgScene::kPages] = {"btn_hysq", "btn_tlqq", "btn_hylw",
                                                 "btn_bmjs", "btn_xtgg", "btn_hdjl"};
constexpr engine::Size kSystemListSize{546, 642};  // it takes the room of the batch bar too

}  // namespace

bool MsgScene::init() {
  if (!BaseDialog::init()) return false;
  initUI();
  // With no pending message the box is still shown, and is filled again when a mail list arrives.
  if (!initList()) refillWhenMailComes();
  updateUI();
  return true;
}

void MsgScene::initEvt() {
  onEvent(Command::answerMails, [this](int) { onAllAnswered(); });
  addEvtListener(Event::claimPaid, 0, "", [this](int, int paidBy, int kind, const std::string& id) {
    if (kind == Claim::systemMail && closeCell(lists_[rewards]->rowByName(id))) listReSet(rewards);
    // The sender may stay empty because the page of given lives has no tip that names one.
    // closeCell() fails for a cell that is closed already, so a repeated event shows no second
    // reward.
    if (kind == Claim::letter && paidBy == claims::serversState) onAnswered(livesGiven, id, "", Msg::accept);
    return 0;
  });
}

void MsgScene::initUI() {
  ui_ = loadContent("ui/msg");
  ui_.onClick("close", [this] { closeLayer(); });
  ui_.onClick("btn_hyxj", [this] { showGroup(friendRequests, treeHelp); });
  ui_.onClick("btn_tjhy", [this] { showGroup(posts, rewards); });
  ui_.onClick("btn_qbty", [this] { passall(); });
  ui_.onClick("btn_qbhl", [this] { refuseall(); });
  ui_.onClick("pass", [] { askForLivesOrAddFriends(0); });
  ui_.onClick("Button_87", [] { logic().nt_wxshare_url(ShareLink::energyMail, nullptr); });

  for (int i = 0; i < kPages; ++i) {
    const auto* model = ui_.find<engine::ListView>(isSystem(Page(i)) ? "list_enegy" : "list_hy");
    lists_[i] = static_cast<engine::ListView*>(model->clone());
    if (isSystem(Page(i))) lists_[i]->setSize(kSystemListSize);
    ui_.find("lists")->addChild(lists_[i], 0, engine::fillText("list_%d", {i}));
  }
  // Has to come before the first showPage(), which uses tabs_.
  initPageBtn();
  addChild(ActionTouchLayer::create(
               {.left = whileOpen([this] { moveLeft(); }), .right = whileOpen([this] { moveRight(); })}),
           5);
}

void MsgScene::initPageBtn() {
  const Ui bar = ui_.part("btanniulan");
  for (int i = 0; i < kPages; ++i) {
    tabs_[i] = bar.widget(kTabs[i]);
    bar.onClick(kTabs[i], [this, i] { showPage(Page(i), true); });
  }
}

bool MsgScene::initList() {
  // Cleared first, because a later mail list fills the same lists again.
  for (engine::ListView* list : lists_) list->removeAllRows();
  listLetters();
  listSystemMail();
  updateMsgNum();
  return std::ranges::any_of(logic().msgList.messages,
                             [](const auto& message) { return message->handled == Msg::pending; });
}

void MsgScene::refillWhenMailComes() {
  constexpr size_t kSlowToList = 6;
  addEvtListener(Command::mailList, 0, "", [this](int, int, int, const std::string&) {
    const bool isSlow = logic().msgList.messages.size() >= kSlowToList;
    if (isSlow) logic().pageLoading(true);
    // The rows are built in a later callback, after the loading sign was asked for. isSlow is
    // captured so that the sign is taken down exactly when it was put up, even if the number of
    // messages has changed.
    scheduleOnce("updateMsg", 0, [this, isSlow] {
      if (isSlow) logic().pageLoading(false);
      initList();
      updateUI();
    });
    return 1;
  });
}

// --- Pages

int MsgScene::getVisibleCell(Page page) const {
  // Closed cells remain rows of their list, so count() would be too high here.
  return std::ranges::count_if(lists_[page]->rows(), [](const auto& cell) { return cell->isVisible(); });
}

void MsgScene::updateUI() {
  const auto filled = std::ranges::find_if(lists_, [](const auto* list) { return list->count() > 0; });
  showPage(filled == lists_.end() ? page_ : Page(filled - lists_.begin()), false);
}

void MsgScene::showGroup(Page first, Page last) {
  // The first page of the group with something to see wins; if all are empty, the first page shows
  // its empty view.
  for (int i = first; i <= last; ++i)
    if (getVisibleCell(Page(i)) > 0) return showPage(Page(i), false);
  showPage(first, false);
}

void MsgScene::showPage(Page page, bool animate) {
  page_ = page;
  // The button of the group on show is disabled, and only that group's tabs are visible.
  ui_.widget("btn_hyxj")->setEnabled(isSystem(page));
  ui_.widget("btn_tjhy")->setEnabled(!isSystem(page));
  for (int i = 0; i < kPages; ++i) {
    tabs_[i]->setVisible(isSystem(Page(i)) == isSystem(page));
    tabs_[i]->setEnabled(i != page);
    lists_[i]->setVisible(i == page);
  }

  engine::Node* arrow = ui_.find("btanniulan/jt");
  const engine::Vec2 place{tabs_[page]->x(), arrow->y()};
  // Ends a move that is still under way, which would otherwise carry the arrow on to the earlier
  // tab.
  arrow->stopAllActions();
  if (animate) {
    arrow->run(engine::moveTo(0.1f, place));
  } else {
    arrow->setPosition(place);
  }

  if (page == posts) markPostsRead();
  updateEmptyView();
  updateMsgNum();
}

void MsgScene::moveLeft() {
  // A swipe to the left goes to the next page, but stops at the last page of either group.
  if (page_ != treeHelp && page_ != rewards) showPage(Page(page_ + 1), true);
}

void MsgScene::moveRight() {
  if (page_ != friendRequests && page_ != posts) showPage(Page(page_ - 1), true);
}

void MsgScene::updateMsgNum() {
  for (int i = 0; i < kPages; ++i) {
    // The page on show needs no badge, and posts never get one. Of the others, 7 cells use the
    // small badge, 12 the one for two digits, and 0 hides both.
    const int count = i == page_ || i == posts ? 0 : getVisibleCell(Page(i));
    const Ui tab(tabs_[i]);
    tab.show("tishi_hy1", count >= 1 && count <= 9);
    tab.show("tishi_hy2", count >= 10);
    tab.setText(count >= 10 ? "tishi_hy2/txt" : "tishi_hy1/txt", count);
  }
}

void MsgScene::updateEmptyView() {
  const bool isEmpty = getVisibleCell(page_) == 0;
  const bool lacksLetters = isEmpty && !isSystem(page_);
  const bool isOfLives = page_ == livesAsked || page_ == livesGiven;
  const std::pair<const char*, bool> parts[] = {
      {"xuxian", !isEmpty && !isSystem(page_)},
      {"Image_89", lacksLetters},
      {"Image_91", lacksLetters},
      {"Button_87", lacksLetters && logic().is_share()},
      {"Panel_tjhy", lacksLetters && page_ == friendRequests},
      {"Panel_qz", lacksLetters && page_ != friendRequests},
      {"ask/pass", lacksLetters && page_ != friendRequests},
      {"txt_hy", page_ == friendRequests},
      {"txt_0", isOfLives},
      {"txt_yj", isOfLives},
      {"txt_1", page_ == treeHelp},
      {"txt_yj_1", page_ == treeHelp},
      {"wxxts", isEmpty && isSystem(page_)},
      {"txt_gg", page_ == posts},
      {"txt_jl", page_ == rewards},
  };
  // Each part is set on every call, shown or hidden, so nothing is left over from the page before.
  for (const auto& [name, shows] : parts) ui_.show(name, shows);
  ui_.setText("txt_yj", getzhstr(page_ == livesGiven ? "mail_no_gifts" : "mail_no_lives"));
}

// --- Cells that leave

bool MsgScene::closeCell(engine::Node* cell) {
  // False for a cell that is missing or closed already, so callers act once for each letter.
  if (!cell || !cell->isVisible()) return false;
  // Without a size the row leaves no gap after the next layout. Keeping it in the list lets
  // onAllAnswered() close cells while it walks through the rows.
  cell->setSize({0, 0});
  cell->setVisible(false);
  return true;
}

// The list itself keeps what shows at its top in place. The player may have turned to another page while the
// server answered; he is then left there.
void MsgScene::listReSet(Page page) {
  lists_[page]->forceLayout();
  if (page == page_ && getVisibleCell(page) == 0) {
    // Done before turning, because turnToNextPage() stays here when no page has anything left.
    updateEmptyView();
    turnToNextPage(page);
  }
  updateMsgNum();
}

void MsgScene::turnToNextPage(Page emptied) {
  const int firstOfGroup = isSystem(emptied) ? posts : friendRequests;
  for (int i = 0; i < kPages; ++i) {
    // The search starts at the group's first page and wraps round: after rewards ran empty, posts
    // come first and then the friends' pages. The arrow glides only within a group, as the other
    // group has different tabs.
    const auto page = Page((firstOfGroup + i) % kPages);
    if (getVisibleCell(page) > 0) return showPage(page, isSystem(page) == isSystem(emptied));
  }
}
