/*
 * Draws the friend list from Logic and unfolds the details of one tapped row at a time.
 * updataList() takes the order, and makeRow() builds a row from its id as things stand at that
 * moment, so a change of marks, times or the open row needs a reload. Row positions hold only
 * until the next updataList(), which therefore folds the open row. The buttons for adding,
 * deleting and asking for lives lead on through free functions that use nothing of this scene.
 */
#include "Classes/scene/friends/hy_scene.h"

#include "Classes/scene/common/tap_guard.h"
#include "Classes/scene/friends/hy_add_scene.h"
#include "Classes/scene/friends/hy_del_scene.h"
#include "Classes/scene/friends/rank_row.h"
#include "Classes/scene/hub/roads.h"
#include "Classes/scene/lives/enegy_help.h"
#include "engine/stage/actions.h"
#include "framework/names/switches.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr float kDetailsHeight = 137;

// A new friend wears a bubble for as long as the list is open the first time.
enum NewFriend { kKnown = 0, kShownNow = 2 };

void addFriends() {
  HyAddScene* dialog = HyAddScene::create(HyAddScene::kSocial);
  // When create() gives null it has shown its own tip, and the tap guard is not asked.
  if (dialog && passesTapGuard()) EvtLayer::addToScene(dialog, 0, 0);
}

void deleteFriends() {
  if (passesTapGuard()) EvtLayer::addToScene(HyDelScene::create(), 0, 0);
}

void askForLives() {
  if (passesTapGuard()) askForLivesOrAddFriends(0);
}

// Ends the bubbles of the last opening: 2 becomes 0, while a friend whose bubble has not been
// drawn yet keeps his mark.
void forgetShownBubbles() {
  for (const auto& [id, record] : logic().friends.playerMap)
    if (record->getIsNewFriend() == kShownNow) logic().friends.setNewFriend(id, kKnown);
  logic().savefriends();
}

void showBubble(const Ui& row, const PlayerInfo& person) {
  if (person.getIsNewFriend() == kKnown) return;
  row.show("pao_xin");
  // Rows are built again on each reload; a friend already at 2 still gets his bubble but needs no
  // second saving.
  if (person.getIsNewFriend() == kShownNow) return;
  logic().friends.setNewFriend(person.getId(), kShownNow);
  logic().savefriends();
}

// A hand when his fruit can be grabbed, and the minutes until then within the last hour.
void showGrabMark(const Ui& row, const std::string& id) {
  constexpr int kNothingToGrab = 2;
  const TreeTime* tree = logic().treeTime.getItem(id);
  if (!logic().buttonControl.isOpen(Switch::grabFruit) || !tree || tree->state == kNothingToGrab) return;
  if (tree->time < 1) {
    row.show("zq_di1");
    row.find("tb_shou")->run(repeatForEver(sequence({scaleTo(0.8f, 1.2f), scaleTo(0.8f, 1)})));
  } else if (tree->time >= 60 && tree->time < 3600) {
    row.show("zq_di2");
    // Rounded up: 61 gives 2', 120 also 2', and 3599 gives 60'.
    row.setText("Label_40", fillText("%d'", {(tree->time + 59) / 60}));
  }
}

}  // namespace

bool HyScene::init() {
  if (!FriendTable::init()) return false;
  ui_.onClick("close", [this] {
    closeLayer();
    if (saveFuncTimeOnClose_) logic().savefunctime();
  });
  ui_.onClick("btn_tjgy", addFriends);
  ui_.onClick("btn_schy", deleteFriends);
  ui_.onClick("btn_mftl", askForLives);
  for (const char* ofDeletion : {"btn_schy_0", "btn_qxsc"}) ui_.hide(ofDeletion);
  // Has to precede updataList(), whose rows mark new friends as shown; afterwards it would wipe
  // the marks just set.
  forgetShownBubbles();
  updataList();
  return true;
}

void HyScene::initEvt() {
  for (const int listChanged : {Command::friendList, Command::deleteFriends})
    onEvent(listChanged, [this](int) { updataList(); });
  onEvent(Command::friendsTreeTimes, [this](int) {
    reloadInPlace();
    // The marks are read only when a row is built, so the list is rebuilt on a timer to follow the
    // times in Logic.
    schedule("grabTimeUpdate", TimerPlan::every(10), [this](float) { reloadInPlace(); });
  });
  // Saving waits for the close button, so several sendings of lives cost one save.
  onEvent(Event::livesSent, [this](int) { saveFuncTimeOnClose_ = true; });
  onEvent(Event::friendTreeReady, [](int) { logic().dispatchEventDelay(Event::openVisit, 0); });
  onEvent(Event::backFromVisit, [this](int) { reloadInPlace(); });
}

void HyScene::updataList() {
  const bool isFirstFill = rowIds_.empty();
  offersVisits_ = logic().buttonControl.isOpen(Switch::visitFriends);
  expandedRow_ = kNoRow;
  rowIds_ = logic().getHySortList();
  // Counts starOrder, not rowIds_, as the player's own row is no friend.
  showCount(logic().friends.starOrder.size());
  ui_.show("alone", logic().friends.starOrder.empty());
  isFirstFill ? reloadFromTop() : reloadInPlace();
}

float HyScene::rowHeight(int position) const {
  return rank_row::kSize.height + (position == expandedRow_ ? kDetailsHeight : 0);
}

// The rows above it stay where they are.
void HyScene::rowTouched(int position) {
  // expandedRow_ must change before the reload, as rowHeight() reads it. Opening a row adds 137 of
  // height and closing takes it away, which the lift evens out; from row 3 to row 5 the total
  // stays the same, so the lift is 0.
  const int before = std::exchange(expandedRow_, position == expandedRow_ ? kNoRow : position);
  reloadInPlace(before == kNoRow ? -kDetailsHeight : expandedRow_ == kNoRow ? kDetailsHeight : 0);
}

Ui HyScene::makeRow(int position) {
  const Ui row = Ui::load(offersVisits_ ? "ui/zfliuyanban_cell_5_2" : "ui/hylbcell_2");
  const std::string& id = rowIds_[static_cast<size_t>(position)];
  const bool isOwn = id == logic().player.getId();
  const PlayerInfo* person = isOwn ? &logic().player : logic().getHyById(id);
  if (!person) return row;

  rank_row::showPlayer(row, id, isOwn ? getzhstr("hy_myself") : person->getName(), "Image_114", 77);
  rank_row::showPlace(row, position + 1, isOwn);
  row.find<Panel>("bgup")->setGroundPicture(rank_row::face(isOwn));
  row.setText("star", person->getStar());
  if (!isOwn) showBubble(row, *person);
  if (offersVisits_ && !isOwn) {
    row.show("btn_zaofang");
    row.onClick("btn_zaofang", [id] { roads::prepareVisit(id); });
    showGrabMark(row, id);
  }
  if (position == expandedRow_) addDetails(row, *person, isOwn);
  return row;
}

void HyScene::addDetails(const Ui& row, const PlayerInfo& person, bool isOwn) const {
  // The row grows by 137 at its foot: coordinates count from the lower edge, so bgup goes up by
  // that much and the details take the space beneath.
  row.root()->setSize({rank_row::kSize.width, rowHeight(expandedRow_)});
  row.find("bgup")->setY(kDetailsHeight);
  const Ui details = Ui::load(offersVisits_ ? "ui/zfliuyanban_cell_5_1" : "ui/hylbcell_1");
  details.root()->setPosition(9, 1);
  row.root()->addChild(details.root(), 1, "bgdown");
  details.setText("gk_2", person.getToplv());
  details.setText("treelv2", person.getTreeLv());
  details.fill("treeht2", {person.getTreelength()});
  details.fill("treeage2", {person.getTreeage()});
  details.setText("lastlogin2", logic().get_subtime_desc(static_cast<int>(person.getloginTime())));
  details.setText("qmd2", person.getHearty());  // qin mi du: how close the two are
  for (const char* ofFriends : {"qmd", "qmd2"}) details.show(ofFriends, !isOwn);
}
