/*
 * Draws a level's ranking as a friends' strip or a national podium with a list. A subclass
 * supplies the sorted entries, the arrival event and the player's place, while this code turns
 * each entry with a score into a copy of a hidden template. init loads the templates and the
 * layout, then draws; the arrival event runs the same updataUI again, so both drawing paths first
 * clear what they drew before. The friends' path keeps a timer for the pinned cells, the national
 * one a timer that adds its rows.
 */
#include "Classes/scene/level_dialogs/level_rank_board.h"

#include "Classes/scene/common/rank_table.h"
#include "Classes/scene/friends/hy_add_scene.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "engine/widgets/list_view.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr int kPodiumPlaces = 3;
constexpr int kNameLimit = 5;
// The distance between two cells of the strip, from which pinOwnCell works out where the player's
// cell lies. It must match the spacing in the list.
constexpr float kCellStep = 122;
constexpr char kFillTimer[] = "schedule_list";
constexpr char kPinTimer[] = "schedule_pos";

struct Templates {
  const char* cell;
  const char* ownRow;
  const char* otherRow;
};
constexpr Templates kNormalLook{"ui/phb_1", "ui/ksyx_cell2", "ui/ksyx_cell1"};
constexpr Templates kSideLineLook{"ui/fx_ph", "ui/fx_cell2", "ui/fx_cell1"};

bool isOwn(const std::string& id) { return id == Logic::getInstance()->player.getId(); }

// The pattern stays on the board as an invisible child, so it is there to be cloned at each
// redraw.
Widget* loadTemplate(Node& board, const char* file) {
  Node* root = Ui::load(file, &board).root();
  root->setVisible(false);
  return static_cast<Widget*>(root);
}

Ui copyFor(const Widget& pattern, const std::string& id, const std::string& name, int star, int headSize) {
  const Ui copy(pattern.clone());
  // The pattern is hidden, so the copy has to be made visible again.
  copy.root()->setVisible(true);
  copy.root()->setName(id);
  EvtLayer::setTxtName(copy.text("name"), isOwn(id) ? EvtLayer::getzhstr("hy_myself") : name, id, kNameLimit);
  EvtLayer::showHead(copy.image("head"), id, genIdHash(id), headSize);
  // Not each template has a text for stars, hence the lookup that may find nothing.
  if (auto* stars = copy.tryFind<AnyText>("Image_xingx/txt_sl")) stars->setText(std::to_string(star));
  return copy;
}

}  // namespace

bool LevelRankBoard::init(int level, int score, int rankKind, BoardType type) {
  // These are set before the first drawing, since the subclass needs them to choose and merge the
  // entries.
  level_ = level;
  score_ = score;
  rankKind_ = rankKind;
  if (!EvtLayer::init()) return false;

  const Templates& files = type == BoardType::sideLine ? kSideLineLook : kNormalLook;
  cellTemplate_ = loadTemplate(*this, files.cell);
  ownRowTemplate_ = loadTemplate(*this, files.ownRow);
  otherRowTemplate_ = loadTemplate(*this, files.otherRow);
  ui_ = Ui::load(rankKind == kNation ? "ui/phb_qg" : "ui/phb", this);
  list_ = ui_.find<ListView>("ListView");

  if (rankKind == kNation) {
    setCountryFlag(0);
    ui_.onClick("btn_yqhy", [this] {
      setCountryFlag(countryFlag_ == 0);
      if (slideCallback) slideCallback(countryFlag_);
    });
    // The pins are looked up only for friends and stay null on the national board, so code that
    // uses them must keep to the friends' path.
    fixList(list_, "lr_scheduleName");
  } else {
    leftPin_ = ui_.find("wjzj_diz");
    rightPin_ = ui_.find("wjzj_diy");
    ui_.onClick("btn_yqhy", [this] { invite(); });
  }
  // Comes last because drawing needs the templates, the list and the pins.
  updataUI();
  return true;
}

void LevelRankBoard::initEvt() {
  onEvent(arrivalEvent(), [this](int) { updataUI(); });
}

void LevelRankBoard::updataUI() { rankKind_ == kNation ? showNation() : showFriends(); }

void LevelRankBoard::sortByScore(Entries& entries) {
  // Stable, so entries with equal scores keep the order they came in.
  std::ranges::stable_sort(entries, std::greater(), &Entry::score);
}

Node* LevelRankBoard::makeCell(const Entry& entry, int place, int shownPlace) const {
  const Ui cell = copyFor(*cellTemplate_, entry.id, entry.name, entry.star, 98);
  cell.root()->setScale(0.85f);
  setTxtNumber(cell.text("Image/txt_fs"), entry.score);
  // Places 1 to 3 have badges of their own, and later ones share the fourth, which carries the
  // number. Place 2 shows "id2"; place 7 shows "id4" with shownPlace in it.
  for (int badge = 1; badge <= kPodiumPlaces + 1; ++badge)
    cell.show(fillText("id%d", {badge}), badge == std::min(place, kPodiumPlaces + 1));
  cell.setText("id4/sz", shownPlace);
  cell.show("own", isOwn(entry.id));
  if (Node* stars = cell.tryFind("Image_xingx")) stars->setVisible(rankKind_ == kNation);
  return cell.root();
}

// --- Among friends

void LevelRankBoard::showFriends() {
  // Reset first, as the player may be missing from the new entries; -1 then hides both pins and
  // starts no timer.
  ownIndex_ = -1;
  list_->removeAllRows();
  leftPin_->removeAllChildren();
  rightPin_->removeAllChildren();

  const Entries entries = friendsEntries();
  const auto count = static_cast<int>(entries.size());
  for (int place = 1; place <= count; ++place) {
    const Entry& entry = entries[static_cast<size_t>(place - 1)];
    // Entries come best first, so those without a score stand at the end. Skipping them there
    // keeps ownIndex_ equal to the row's index in the list.
    if (entry.score == 0) continue;
    const int shownPlace = isOwn(entry.id) && place == count ? ownPlaceAsLastOf(count) : place;
    if (isOwn(entry.id)) {
      ownIndex_ = place - 1;
      struct Pin {
        Node* node;
        float x;
        Vec2 towardsList;
      };
      // A node can have only one parent, so each pin gets a cell of its own besides the one in the
      // list.
      for (const auto& [pin, x, towardsList] : {Pin{leftPin_, 5, {1, 0}}, Pin{rightPin_, 20, {-1, 0}}}) {
        Node* copy = makeCell(entry, place, shownPlace);
        copy->setPosition(x, 34);
        putOnPaper(*copy, towardsList);
        pin->addChild(copy);
      }
    }
    list_->append(makeCell(entry, place, shownPlace));
  }

  list_->setVisible(list_->count() > 0);
  ui_.hide("btn_yqhy");
  ui_.hide("txt_ts_0");
  if (list_->count() == 0) showNobody();
  pinOwnCell();
  // Stops the timer of an earlier drawing before a new one is started. The position is polled,
  // because scrolling moves the list's inner node.
  unschedule(kPinTimer);
  if (ownIndex_ >= 0) schedule(kPinTimer, TimerPlan::every(0.02f), [this](float) { pinOwnCell(); });
}

// The file's own text asks a player without friends to find some.
void LevelRankBoard::showNobody() {
  Text* tip = ui_.find<Text>("txt_ts_0");
  tip->setVisible(true);
  if (Logic::getInstance()->friends.playerMap.empty()) return ui_.show("btn_yqhy");
  tip->setText(getzhstr("guanka_noone"));
  tip->setPosition(278, 108);  // the middle of what shows of the panel
  tip->setFontSize(32);
}

void LevelRankBoard::pinOwnCell() {
  // With ownIndex_ 4 and the inner node at 0 the cell lies at 488, past 440, so the right pin
  // shows. Scrolled to -500 it lies at -12, below -5, and the left pin shows. In between, both are
  // hidden.
  const float left =
      list_->inner()->x() + kCellStep * static_cast<float>(ownIndex_);  // of the cell, in the view
  leftPin_->setVisible(ownIndex_ >= 0 && left < -5);
  rightPin_->setVisible(ownIndex_ >= 0 && left > 440);
}

void LevelRankBoard::invite() {
  closeNativeAd();
  HyAddScene::open(invitationZ());
}

// --- In the nation

void LevelRankBoard::setCountryFlag(int flag) {
  countryFlag_ = flag;
  Node* arrow = ui_.find("btn_yqhy/Image_10");
  // Taking the absolute value first makes the result depend on the flag alone, so setting the same
  // flag twice does not turn the arrow back.
  arrow->setScaleY(std::abs(arrow->scaleY()) * (flag != 0 ? 1.0f : -1.0f));
}

// A hundred rows at once would stop the slide, so they come one by one.
void LevelRankBoard::showNation() {
  const Entries entries = nationalEntries();
  ui_.show("btn_yqhy", !entries.empty());
  ui_.show("txt_ts_0", entries.empty());
  ui_.show("podium", !entries.empty());
  list_->setVisible(!entries.empty());
  // An earlier filling may still be running. It must stop before the rows are cleared, or it would
  // add old entries to the new list.
  unschedule(kFillTimer);
  list_->removeAllRows();
  ui_.find("winners")->removeAllChildren();
  if (entries.empty()) return;

  // The timer owns a copy of the entries and its own position in them. That position is not
  // checked, so the number of ticks must not exceed the number of entries. A hundred entries take
  // about five seconds.
  schedule(kFillTimer, TimerPlan::times(static_cast<unsigned>(entries.size()), 0.05f),
           [this, entries, next = size_t{0}](float) mutable {
             const Entry& entry = entries[next++];
             // The index has already moved on, so it equals the place counted from 1: the first
             // entry gets place 1.
             if (entry.score > 0) addNationalRow(entry, static_cast<int>(next));
           });
}

// The first three places go onto the podium, set relative to its pictures, so the list itself
// begins with place 4.
void LevelRankBoard::addNationalRow(const Entry& entry, int place) {
  if (place <= kPodiumPlaces) {
    Node* cell = makeCell(entry, place, place);
    cell->setPosition(ui_.find(fillText("Image_%d", {place}))->position() + Vec2{-60, -80});
    return ui_.find("winners")->addChild(cell);
  }
  const Ui row =
      copyFor(isOwn(entry.id) ? *ownRowTemplate_ : *otherRowTemplate_, entry.id, entry.name, entry.star, 80);
  row.setText("txt_fs", entry.score);
  row.setText("qgph_ldi/pm_sz", place);
  list_->append(row.root());
}
