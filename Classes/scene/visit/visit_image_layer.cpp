/*
 * Runs the panel of a visit to a friend, which slides between two heights and has three tabs: the
 * feed, the messages and the grabs. Replies from the server go to the two paged lists. What the
 * player writes or grabs himself is added here to both the feed and the matching list, so that it
 * shows without waiting for a page. These paths end in showTip(), which picks the hint for an
 * empty tab.
 */
#include "Classes/scene/visit/visit_image_layer.h"

#include "Classes/scene/visit/board_rows.h"
#include "engine/stage/actions.h"
#include "framework/numbers.h"
#include "logic/logic.h"

namespace {

constexpr const char* kFiles = "ui/zfliuyanban";
// The panel is 1136 high, of which so much shows.
constexpr float kRaisedY = 910 - 1136;
// That is -756, against -226 when raised, so the panel slides by 530.
constexpr float kLoweredY = 380 - 1136;

}  // namespace

bool VisitImageLayer::init() {
  if (!EvtLayer::init()) return false;
  // Kept so that later requests and messages go to the friend whose panel this is, whatever
  // hyPlayer holds by then.
  friendId_ = logic().hyPlayer.getId();
  setPosition(0, kLoweredY);
  ui_ = Ui::load(kFiles, this);
  ui_.onClick("btn_down", [this] { slide(!isUp_); });
  for (const auto& [button, tab] :
       {std::pair{"btn_dt", Tab::feed}, {"btn_ly", Tab::messages}, {"btn_jl", Tab::grabs}}) {
    ui_.onClick(button, [this, chosen = tab] {
      showTab(chosen);
      if (!isUp_) MoveUp();
    });
  }
  ui_.onClick("btn_kjly", [this] { compose(Composer::Kind::quick, "leavemessage_q"); });
  ui_.onClick("btn_gtly", [this] { compose(Composer::Kind::typed, "leavemessage_f"); });
  feed_ = VisitFeed(ui_.part("dongtai"));
  addLists();
  // Comes last, because showTab() uses the table of grabs_ and, through showTip(), feed_.
  showTab(Tab::feed);
  return true;
}

void VisitImageLayer::addLists() {
  using Messages = PagedList<LybGetRsp>;
  // A private message gets a row only if the player wrote it. Neither list has a taken callback,
  // so reading a friend's board leaves the player's own read stamp alone.
  messages_ = std::make_unique<Messages>(
      *ui_.find("liuyan"),
      Messages::Source{
          .pages = &logic().hyLybPages,
          .latest = &logic().hyLybGet,
          .request = [this](int page) { logic().nt_lybget(0, friendId_, page, false); },
          .shows = [](const LybItem& item) { return !item.priv || item.id == logic().player.getId(); }},
      Messages::Look{{15, 20, 544, 545}, kMessageRowHeight, [](const LybItem& item) {
                       return createMessageRow(kFiles, item);
                     }});

  using Grabs = PagedList<GrabRecordRsp>;
  grabs_ = std::make_unique<Grabs>(
      *ui_.find("Image_2"),
      Grabs::Source{.pages = &logic().hyGrabRecordPages,
                    .latest = &logic().hyGrabRecord,
                    .request = [this](int page) { logic().nt_grabrecord(friendId_, page); }},
      Grabs::Look{{35, 65, 544, 635}, kGrabRowHeight, [](const GrabRecordItem& grab) {
                    return createGrabRow(kFiles, grab, false);
                  }});
  // Shows the first pages if they have come already; otherwise onReply() takes them when they do.
  messages_->takeFirstPage();
  grabs_->takeFirstPage();
}

// Both lists hear their replies whichever tab is showing. onReply() takes only the page that is
// next in turn, so a repeated reply adds nothing.
void VisitImageLayer::initEvt() {
  onEvent(Command::boardPage, [this](int) {
    messages_->onReply();
    showTip();
  });
  onEvent(Command::grabRecords, [this](int) {
    grabs_->onReply();
    showTip();
  });
  onEvent(Event::grabRecorded, [this](int) { addRecording(); });
}

void VisitImageLayer::slide(bool up) {
  using namespace engine;
  // This also drops the closing call of a slide that is still under way, so each slide has to
  // bring its own. Until that runs, isUp_ keeps the old value and the button stays disabled.
  stopAllActions();
  ui_.button("btn_down")->setEnabled(false);
  run(sequence({ease::backOut(moveTo(0.6f, {0, up ? kRaisedY : kLoweredY})), call([this, up] {
                  isUp_ = up;
                  ui_.button("btn_down")->setEnabled(true);
                  ui_.show("up", !up);
                  ui_.show("down", up);
                })}));
}

void VisitImageLayer::moveAway() {
  stopAllActions();
  run(engine::moveTo(0.5f, {0, -windowSize().height}));
}

void VisitImageLayer::showTab(Tab tab) {
  curTab_ = tab;
  ui_.button("btn_dt")->setEnabled(tab != Tab::feed);
  ui_.button("btn_ly")->setEnabled(tab != Tab::messages);
  ui_.button("btn_jl")->setEnabled(tab != Tab::grabs);
  ui_.show("dongtai", tab == Tab::feed);
  ui_.show("liuyan", tab == Tab::messages);
  // The grabs have no page node that is switched here: their table hangs on "Image_2", so the
  // table itself is shown or hidden.
  grabs_->table()->setVisible(tab == Tab::grabs);
  showTip();
}

void VisitImageLayer::showTip() {
  // Only the current tab counts. The feed has a hint of its own, the two lists share
  // showEmptyHint().
  ui_.show("ctzwly_0", curTab_ == Tab::feed && feed_.isEmpty());
  showEmptyHint(ui_, curTab_ == Tab::messages && messages_->isEmpty() ? EmptyList::messages
                     : curTab_ == Tab::grabs && grabs_->isEmpty()     ? EmptyList::grabs
                                                                      : EmptyList::none);
}

void VisitImageLayer::compose(Composer::Kind kind, const char* statistic) {
  logic().up_click("tap_messageboard", statistic);
  if (!logic().lyNum.lyHave(friendId_)) return showtip("ly_tip1");
  // The composer is a child of the parent and may outlast this panel, hence whileOpen() around a
  // callback that uses this.
  const auto sent = whileOpen([this](const LybItem& copy) {
    feed_.addDynamic(ZfDynamicInfo::getSigalFromLyb(copy.name, copy.info, copy.time));
    messages_->addNewest(copy);
    showTip();
  });
  // Beside the panel, not in it: so it darkens the whole screen, and no swipe gets past it.
  parent()->addChild(Composer::create(kind, QuickFamily::friendsBoard, friendId_, sent), 10001);
}

// The player's own grab, which the pages from the server don't have yet.
void VisitImageLayer::addRecording() {
  const PlayerInfo& player = logic().player;
  GrabRecordItem grab;
  grab.id = player.getId();
  grab.name = player.getName();
  grab.wxhead = player.getWxHead();
  grab.time = static_cast<uint64_t>(logic().getAutotime());
  grab.numb = logic().fruitGrab.numb;
  // Multiplied in 64 bits and then capped: 30 fruit 5 times give 150, while 1500000000 twice would
  // not fit an int and becomes 2147483647.
  grab.numdb =
      static_cast<int>(std::clamp<int64_t>(int64_t{grab.numb} * logic().fruitGrab.times, 0, INT32_MAX));

  grabs_->addNewest(grab);
  feed_.addDynamic(ZfDynamicInfo::getSigalFromJl(grab.name, grab.numb, grab.time));
  // The feed, the count and the ranking take the plain amount; the multiplied one is just in the
  // grab record.
  feed_.countMyGrab(grab.numb);
  // A player who isn't in the friend's ranking yet is not added to it.
  std::vector<GrabItem>& rank = logic().hyGrabRank.entries;
  if (const auto mine = std::ranges::find(rank, grab.id, &GrabItem::id); mine != rank.end())
    mine->numb = sumWithin(mine->numb, grab.numb);
  showTip();
}
