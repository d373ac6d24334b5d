/*
 * Runs the player's own board: two paged lists, a ranking and the buttons that open the composer.
 * initUI() loads the layout, builds the lists and shows a first tab from what logic() already
 * holds; open() follows a moment later, asks for the first pages that are missing and listens for
 * replies. A reply is handed to its list if that tab is showing, and showtab() then refreshes the
 * view. Taking a page also moves the read stamp, which messages and grabs share.
 */
#include "Classes/scene/visit/lyb_scene.h"

#include "Classes/game/skeletons.h"
#include "Classes/scene/common/feature_switch.h"
#include "Classes/scene/visit/board_rows.h"
#include "Classes/scene/visit/grab_rank.h"
#include "engine/widgets/list_view.h"
#include "framework/names/switches.h"
#include "logic/logic.h"

namespace {

constexpr const char* kFiles = "ui/liuyanban";
constexpr int kOnlyNewGrabs = 2;  // of Logic::haveNewMessage()

// The stamp never moves back: an older time is ignored, so a list with older entries can't undo
// what the other has stamped. boardRead goes out once nothing new is left.
void markReadUpTo(uint64_t time) {
  if (time < logic().player.getLybTime()) return;
  logic().player.setLybTime(time);
  logic().saveplayer();
  if (logic().haveNewMessage() == 0) logic().dispatchEventDelay(Event::boardRead, 0);
}

void askForMessages(int page) { logic().nt_lybget(0, logic().player.getId(), page, false); }
void askForGrabs(int page) { logic().nt_grabrecord(logic().player.getId(), page); }

}  // namespace

bool LybScene::init(const std::string& ownerId) {
  if (!BaseDialog::init()) return false;
  ownerId_ = ownerId;
  // The ranking is asked for only while none is held; open() hears the answer.
  if (logic().grabRank.entries.empty()) logic().nt_grabrank(ownerId);
  initUI();
  scheduleOnce("open", 0, [this] { open(); });
  return true;
}

void LybScene::initUI() {
  engine::Skeleton* rainbow = createSkeleton("skins/ch_export/ch", centringOffset() + engine::Vec2{29, 872});
  rainbow->play(0, "animation", true);
  content()->addChild(rainbow);

  ui_ = loadContent(kFiles);
  ui_.onClick("btn_guanbi", [this] { closeLayer(); });
  ui_.onClick("btn_zrly", [this] { showtab(Tab::messages); });
  ui_.onClick("btn_hyly", [this] { showtab(Tab::grabs); });
  ui_.onClick("btn_3", [this] { showtab(Tab::rank); });
  ui_.show("btn_hyly", isFeatureOn(Switch::boardGrabsTab));
  ui_.show("btn_3", isFeatureOn(Switch::boardRankTab));

  ui_.onClick("btn_kjly", [this] { compose(Composer::Kind::quick, "leavemessage_q"); });
  ui_.onClick("btn_ghyly", [this] { compose(Composer::Kind::typed, "leavemessage_f"); });
  ui_.show("btn_ghyly", isFeatureOn(Switch::boardFreeText));
  if (!isFeatureOn(Switch::boardFreeText)) ui_.find("btn_kjly")->setPosition(272, 49);

  // The lists must exist before showtab(), which takes their first pages.
  addLists();
  showtab(logic().haveNewMessage() == kOnlyNewGrabs ? Tab::grabs : Tab::messages);
}

void LybScene::addLists() {
  using Messages = PagedList<LybGetRsp>;
  messages_ = std::make_unique<Messages>(
      *ui_.find("frame_ly"),
      Messages::Source{.pages = &logic().lybPages,
                       .latest = &logic().lybGet,
                       .request = &askForMessages,
                       .taken =
                           [](int page) {
                             // Entries run from newest to oldest, so the front of page 1 has the
                             // latest time. PagedList calls this just for a page with entries,
                             // which front() relies on.
                             if (page == 1) markReadUpTo(logic().lybPages[1].entries.front().time);
                           }},
      Messages::Look{{10, 120, 533, 550}, kMessageRowHeight, [](const LybItem& item) {
                       return createMessageRow(kFiles, item);
                     }});

  using Grabs = PagedList<GrabRecordRsp>;
  // Grabs by people who aren't friends get no row. Their page still counts as taken, and its front
  // entry moves the stamp even if it isn't shown itself.
  grabs_ = std::make_unique<Grabs>(
      *ui_.find("frame_1"),
      Grabs::Source{
          .pages = &logic().grabRecordPages,
          .latest = &logic().grabRecord,
          .request = &askForGrabs,
          .shows = [](const GrabRecordItem& grab) { return logic().friends.has(grab.id); },
          .taken = [](int page) { markReadUpTo(logic().grabRecordPages[page].entries.front().time); }},
      Grabs::Look{{10, 20, 550, 640}, kGrabRowHeight, [](const GrabRecordItem& grab) {
                    return createGrabRow(kFiles, grab, isFeatureOn(Switch::visitFriends));
                  }});
}

// From its first frame on it hears replies.
void LybScene::open() {
  // The pages live in logic() and may be left from an earlier opening. A page that came empty
  // doesn't count as there, so it is asked for again.
  if (!messages_->hasFirstPage()) askForMessages(1);
  if (!grabs_->hasFirstPage()) askForGrabs(1);

  onEvent(Command::boardPage, [this](int) {
    // A reply for a hidden tab isn't lost: showtab() takes a first page when the tab is opened,
    // and a touch on the topmost row finds a later one in the map.
    if (curTab_ == Tab::messages) messages_->onReply();
    showtab(curTab_);
  });
  onEvent(Command::grabRecords, [this](int) {
    if (curTab_ == Tab::grabs) grabs_->onReply();
    // Checked after onReply(), which may just have stamped the news as read. That doesn't matter,
    // since the grabs tab is then the current one anyway.
    const bool bringsNews = logic().grabRecord.page == 1 && logic().haveNewMessage() == kOnlyNewGrabs;
    showtab(bringsNews ? Tab::grabs : curTab_);
  });
  onEvent(Command::grabRank, [this](int) { showtab(curTab_); });
  onEvent(Event::friendTreeReady, [](int) { logic().dispatchEventDelay(Event::openVisit, 0); });
}

// Also the way to refresh: the replies call it with the tab that is already showing. A list that
// has its first page is left as it is.
void LybScene::showtab(Tab tab) {
  struct Nodes {
    Tab tab;
    const char *button, *page;
  };
  constexpr Nodes kTabs[] = {{Tab::messages, "btn_zrly", "frame_ly"},
                             {Tab::grabs, "btn_hyly", "frame_1"},
                             {Tab::rank, "btn_3", "frame"}};
  curTab_ = tab;
  for (const Nodes& each : kTabs) {
    ui_.button(each.button)->setEnabled(each.tab != tab);
    ui_.show(each.page, each.tab == tab);
  }

  EmptyList empty = EmptyList::none;
  if (tab == Tab::messages) {
    messages_->takeFirstPage();
    if (messages_->isEmpty()) empty = EmptyList::messages;
  } else if (tab == Tab::grabs) {
    grabs_->takeFirstPage();
    if (grabs_->isEmpty()) empty = EmptyList::grabs;
  } else if (auto* list = ui_.find<engine::ListView>("frame/list"); list->count() == 0) {
    // fillGrabRank() appends, so it may run only on an empty list, or the rows would double. While
    // the list stays empty, each call tries again.
    fillGrabRank(*list);
    if (list->count() == 0) empty = EmptyList::grabs;
  }
  showEmptyHint(ui_, empty);
}

void LybScene::compose(Composer::Kind kind, const char* statistic) {
  logic().up_click("tap_messageboard", statistic);
  // With no message left to write, nothing opens. The tip names the quota and is left out while
  // that isn't positive.
  if (!logic().lyNum.lyHave(logic().player.getId())) {
    if (const int quota = logic().lybGet.maxnum; quota > 0) showtip(getzhstr("ly_tip2"), quota);
    return;
  }
  // As a child the composer goes when this dialog goes, so the callback can use this directly.
  // VisitImageLayer hangs its composer beside itself and wraps the callback in whileOpen().
  addChild(Composer::create(kind, QuickFamily::ownBoard, ownerId_,
                            [this](const LybItem& copy) {
                              messages_->addNewest(copy);
                              showEmptyHint(ui_, EmptyList::none);
                            }),
           1000);
}
