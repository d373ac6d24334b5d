/*
 * Fills a dialog of three tabs from Logic and sends the player's requests and invitations back
 * through it. init() builds the widgets, shows a tab and asks for proposals, and evtListener()
 * adds what arrives later. The social tab is rebuilt as a whole by initFbList(): socialTicks_
 * holds the check boxes on show, while selection_ holds the chosen keys and outlasts a rebuild.
 * Requests are marked as sent in Logic, so initList() passes over those players.
 */
#include "Classes/scene/friends/hy_add_scene.h"

#include "Classes/scene/common/edit_box.h"
#include "Classes/scene/entry/load_data_scene.h"
#include "Classes/scene/friends/rank_row.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "engine/widgets/check_box.h"
#include "engine/widgets/list_view.h"
#include "framework/names/share_kinds.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "net/file_names.h"
#include "source/pelora/core/sys_config.h"

using namespace engine;

namespace {

struct Page {
  int tab;
  const char* button;
  const char* panel;
};
constexpr Page kPages[] = {{HyAddScene::kById, "btn_an", "idtj"},
                           {HyAddScene::kProposed, "btn_liang", "tjhy"},
                           {HyAddScene::kSocial, "btn_fend", "fb"}};

void copyOwnId() {
  pelora::SysConfig::getInstance()->setClipboardText(logic().player.getId());
  EvtLayer::showtip("set_copy_tip");
}

// In the place of the tip that the request was sent.
void tellThatListIsFull() {
  if (Scene* scene = SceneManager::getInstance()->getRunningScene()) scene->removeChildByName("tipbox");
  EvtLayer::showtip("hy_limittip2");
}

}  // namespace

void HyAddScene::open(int z) {
  if (HyAddScene* dialog = create(kSocial)) addToScene(dialog, z, 0);
}

bool HyAddScene::init(int tab) {
  const bool isFull = std::ssize(logic().friends.starOrder) >= logic().get_hy_limit(0);
  if (isFull || !Logic::ifHaveNet()) {
    showtip(isFull ? "hy_limittip" : "activity_enter");
    return false;
  }
  if (!BaseDialog::init()) return false;
  initUI();
  // The social tab needs both the edition and is_share(); without them a call for kSocial, as from
  // open(), ends on kById.
  showTab(tab == kSocial && !(Logic::isEn() && logic().is_share()) ? kById : tab);
  // initList() appends without clearing, so the event is listened to only when Logic holds no
  // proposals yet. With proposals at hand, the answer to the request below does not touch this
  // dialog's list.
  if (!initList()) {
    listenTo({Command::proposedFriends});
    Node* nobody = ui_.find("wutjhy");  // waits, since the answer mostly comes first
    nobody->setOpacity(0);
    nobody->run(sequence({wait(2), fadeTo(0.2f, 255)}));
  }
  logic().nt_autofriendlist({}, false);
  return true;
}

HyAddScene::~HyAddScene() { logic().nt_wxlogin_callback_cancel(); }

void HyAddScene::initUI() {
  setTouchEnabled(true);
  ui_ = loadContent("ui/hyadd");
  ui_.onClick("close", [this] { closeLayer(); });
  for (const Page& page : kPages) ui_.onClick(page.button, [this, tab = page.tab] { showTab(tab); });
  if (!Logic::isEn()) {  // only that edition's platform tells of friends
    ui_.hide("btn_fend");
    ui_.find("tabs")->setX(ui_.find("btn_fend")->size().width / 2);
  }

  idBox_ = EditBox::replace(ui_.find<TextField>("input_0"), {.extra = {30, 0}, .limit = 20});
  ui_.onClick("yq", [this] { askTypedId(); });
  ui_.show("gshy", logic().is_share());
  ui_.onClick("gshy", [] { logic().nt_wxshare_url(ShareLink::ownId, {}); });
  ui_.setText("myid", logic().player.getId());
  ui_.onClick("btn_fz", copyOwnId);

  ui_.onClick("btn_facebook", [] { logic().nt_wxlogin(&LoadDataScene::followSocialLogin); });
  ui_.find<CheckBox>("btn_zrkj_0")->setChangeHandler([this](CheckBox*, bool all) { fbHySelect(all); });
  ui_.onClick("fs", [this] { inviteSelection(); });
  scheduleUpdate();
}

void HyAddScene::initEvt() { listenTo({Event::friendListFull, Event::socialFriendsLoaded}); }

int HyAddScene::evtListener(int event, int value, int, const std::string&) {
  if (event == Command::proposedFriends) initList();
  if (event == Event::friendListFull) tellThatListIsFull();
  if (event == Event::socialFriendsLoaded && value == 0) initFbList();
  return event == Command::proposedFriends;
}

void HyAddScene::showTab(int tab) {
  for (const Page& page : kPages) {
    ui_.widget(page.button)->setEnabled(page.tab != tab);
    ui_.show(page.panel, page.tab == tab);
  }
  // Built on first sight of the tab, and tried again on each later one while nobody is listed.
  if (tab == kSocial && socialTicks_.empty()) initFbList();
}

// --- By id

void HyAddScene::update(float) {
  // Called each frame by scheduleUpdate(); the comparison hands a text to judgeOfInput() once, not
  // again and again until it changes.
  if (idBox_->text() == lastTyped_) return;
  lastTyped_ = idBox_->text();
  Logic::judgeOfInput(lastTyped_);
}

void HyAddScene::askTypedId() {
  const std::string id = idBox_->text();
  if (!Logic::judgeOfInput(id)) return;
  if (id.empty()) return showtip("addhy_empty");
  if (id == logic().player.getId()) return showtip("addhy_error");
  if (logic().friends.has(id)) return showtip("addhy_exit");
  logic().nt_addfriend(id);
  showtip("already_send");
}

// --- Proposed by the server

bool HyAddScene::initList() {
  for (const auto& [id, person] : logic().autoFriends.playerMap) {
    // setsendadd() marks a player before the reply takes him out of the proposals, so he can be in
    // both; such a one gets no row.
    if (logic().issendadd(id)) continue;
    const Ui row = Ui::load("ui/hyaddcell");
    row.root()->setName(id);
    rank_row::showPlayer(row, id, person->getName(), "head", 98);
    row.setText("starnum", person->getStar());
    row.fill("guan", {person->getToplv()});
    // The id is copied because the reply erases the map entry from which this reference comes.
    row.onClick("add", [this, id = id, row] { askProposed(id, row); });
    ui_.find<ListView>("tjhy/list")->append(row.root());
    ui_.hide("wutjhy");
  }
  // True also when every proposed player was skipped above as already asked: what counts is that
  // proposals are there, not that a row was made.
  return !logic().autoFriends.playerMap.empty();
}

// The reply's event names no player, so each row waits for its own request.
void HyAddScene::askProposed(const std::string& id, const Ui& row) {
  logic().setsendadd(id);
  logic().nt_addfriend(id, whileOpen([id, row](int) {
                         if (logic().autoFriends.playerMap.erase(id) == 0) return;
                         logic().autoFriends.sort();
                         logic().savefriends_auto();
                         row.hide("add");
                         row.show("yfs");
                       }));
}

// --- On the social platform

void HyAddScene::initFbList() {
  const bool needsLogin = !logic().isSetBindWx() && logic().is_bindwx();
  auto* list = ui_.find<ListView>("fb/list");
  ui_.show("fscebook", needsLogin);
  ui_.show("fb/di", !needsLogin);
  list->setVisible(!needsLogin);
  // The ticks point into the rows, so both are dropped together.
  socialTicks_.clear();
  list->removeAllRows();

  // A sorted copy, so that erasing the invited leaves Logic's own list whole.
  std::map invitable(logic().socialFriends.begin(), logic().socialFriends.end());
  for (const std::string& invited : logic().socialFriendIds) invitable.erase(invited);
  Ui row;
  for (const auto& [key, nameAndUrl] : invitable) {
    // fillSocialSlot() adds one tick per key, so the size counts the filled slots: five friends
    // give slots 0 to 4 and three rows, the last of which uses only cl1.
    const bool isLeft = socialTicks_.size() % 2 == 0;
    if (isLeft) {
      row = Ui::load("ui/hyadd_cell");
      list->append(row.root());
    }
    fillSocialSlot(row.part(isLeft ? "cl1" : "cl2"), key, nameAndUrl.first, nameAndUrl.second);
  }
  ui_.show("fb/nobody", !needsLogin && invitable.empty());
}

void HyAddScene::fillSocialSlot(const Ui& slot, const std::string& key, const std::string& name,
                                const std::string& url) {
  slot.root()->setVisible(true);
  slot.setText("name", name);
  const std::string picture = plainFileNameFor(key);
  logic().nt_download_head(picture, url);
  showHead(slot.image("head"), picture, static_cast<unsigned>(genIdHash(key)), 106);
  CheckBox* tick = socialTicks_[key] = slot.find<CheckBox>("CheckBox");
  // A rebuild makes new check boxes; the earlier choice comes back from selection_.
  tick->setTicked(selection_.contains(key));
  tick->setChangeHandler([this, key](CheckBox*, bool ticked) { select(key, ticked); });
}

void HyAddScene::select(const std::string& key, bool isSelected) {
  if (isSelected) {
    selection_.insert(key);
  } else {
    selection_.erase(key);
  }
}

void HyAddScene::fbHySelect(bool all) {
  // Also drops chosen keys that are no longer listed, which the loop over the ticks would miss.
  if (!all) selection_.clear();
  for (const auto& [key, tick] : socialTicks_) {
    tick->setTicked(all);
    select(key, all);
  }
}

void HyAddScene::inviteSelection() {
  if (selection_.empty()) return;
  const Logic::Ids keys(selection_.begin(), selection_.end());
  // Only the redraw is bound to the open dialog. The outer reply touches no member, so the invited
  // keys are noted in Logic even if the dialog was closed meanwhile; on a failure the selection
  // stays for another try.
  const auto redraw = whileOpen([this] {
    selection_.clear();
    ui_.find<CheckBox>("btn_zrkj_0")->setTicked(false);
    initFbList();
  });
  logic().nt_SocialInvite(keys, [keys, redraw](int result) {
    if (result != 0) return;
    logic().socialFriendIds.insert(logic().socialFriendIds.end(), keys.begin(), keys.end());
    redraw();
  });
}
