/*
 * Shows two rankings, each in its own table, of which one is visible. An event from Logic marks a
 * tab stale, and updataList() turns the ranking into that tab's lines when it is the one shown.
 * The table then asks setCell() for its rows, which reads those lines and not the ranking itself.
 */
#include "Classes/scene/side_line/fx_rank_layer.h"

#include "Classes/scene/common/rank_table.h"
#include "Classes/scene/side_line/fu_xian_about.h"
#include "Classes/scene/side_line/side_progress.h"
#include "logic/logic.h"

using engine::fillText;

namespace {

constexpr engine::Size kView{564, 690}, kRow{542, 83};
constexpr int kCrowns = 3;
constexpr int kWholeSideLine = 0;  // in place of a map

}  // namespace

bool FxRankLayer::init() {
  if (!BaseDialog::init()) return false;
  ui_ = loadContent("ui/fx_phb");
  ui_.onClick("close", [this] { closeLayer(); });
  ui_.onClick("btn_bz", [this] { FuXianAbout::openOn(*this, FuXianAbout::AboutType::rank); });
  ui_.onClick("btn_hyxj", [this] { chooseTab(friends); });
  ui_.onClick("btn_tjhy", [this] { chooseTab(nation); });
  addTable(friends, "ui/fx_hyphb_cell", "cell_hy");
  addTable(nation, "ui/fx_phb_cell", "cell_qg");
  chooseTab(friends);
  return true;
}

void FxRankLayer::initEvt() {
  for (const Kind kind : {friends, nation}) {
    onEvent(kind == friends ? Event::sideLineFriendsRankReady : Event::sideLineNationalRankReady,
            [this, kind](int) {
              tabs_[kind].isStale = true;
              // The hidden tab only stays marked; chooseTab() fills it when it is opened.
              if (kind == shown_) updataList();
            });
  }
}

void FxRankLayer::addTable(Kind kind, const char* rowFile, const std::string& pin) {
  RankTable* table = tabs_[kind].table = RankTable::create(
      kView, kRow, rowFile, [this, kind](const Ui& row, int place) { setCell(row, place, kind); });
  table->setPins(
      {.atTop = ui_.find(pin + "_0"), .atBottom = ui_.find(pin), .upper = kView.height - kRow.height});
  table->setPosition(47, 225);
  ui_.find("page")->addChild(table, 3);
}

void FxRankLayer::chooseTab(Kind kind) {
  // Must come before updataList(), which works on the shown tab.
  shown_ = kind;
  ui_.widget("btn_hyxj")->setEnabled(kind != friends);
  ui_.widget("btn_tjhy")->setEnabled(kind != nation);
  for (const Kind each : {friends, nation}) tabs_[each].table->setVisible(each == kind);
  updataList();
}

void FxRankLayer::updataList() {
  Tab& tab = tabs_[shown_];
  FxRank* ranking = tab.isStale ? logic().getFxRankLv(kWholeSideLine, shown_) : nullptr;
  if (ranking && shown_ == friends) ranking->hySort();
  // An empty or absent ranking leaves the tab stale and its old lines in place, so the next call
  // tries again.
  if (ranking && !ranking->entries.empty()) {
    tab.isStale = false;
    tab.lines.clear();
    // Places count from 1; 0 tells that the player is not in the list.
    int ownPlace = 0;
    for (const engine::Held<FxRankBaseInfo>& entry : ranking->entries) {
      const bool isOwn = entry->id == logic().player.getId();
      // For the player's own line the local progress counts, as the ranking's may lag behind. With
      // topMap() at 8 that is 7 maps.
      tab.lines.push_back(
          {entry->id, entry->name, isOwn ? side_line::topMap() - 1 : entry->toplv, entry->star});
      if (isOwn) ownPlace = static_cast<int>(tab.lines.size());
    }
    tab.table->reload(static_cast<int>(tab.lines.size()), ownPlace);
  }
  ui_.show("nobody", tab.lines.empty());
}

void FxRankLayer::setCell(const Ui& row, int place, Kind kind) const {
  // The table counts places from 1, the lines from 0.
  const Line& line = tabs_[kind].lines.at(static_cast<size_t>(place - 1));
  const bool isOwn = line.id == logic().player.getId();
  row.find<engine::Panel>("bgup")->setGroundPicture(isOwn ? "ui/haoy/ty_tiao4.png" : "ui/haoy/ty_tiao5.png");
  setTxtName(row.text("name"), isOwn ? getzhstr("hy_myself") : line.name, line.id, 5);
  showHead(row.image("Image_114"), line.id, genIdHash(line.id), 80);

  // Places 1 to 3 get a crown in place of a number. From 4 on the number stands in one of two
  // labels, one for the player's own row and one for the others.
  row.show("crown", place <= kCrowns);
  if (place <= kCrowns) row.setPicture("crown", fillText("ui/haoy/hy_img_hg_%d.png", {place}));
  row.show("idn", place > kCrowns && isOwn);
  row.show("idn_zj", place > kCrowns && !isOwn);
  row.setText(isOwn ? "idn" : "idn_zj", place);

  // Capped, so that no row claims more maps than there are. Below 1 a text stands in for the
  // number and the medal is hidden.
  const int passed = std::min(line.mapsPassed, side_line::mapCount());
  row.setText("guans", passed < 1 ? getzhstr("activity_hy") : fillText(getzhstr("levelnum"), {passed}));
  row.show("medal", passed > 0);
  if (passed > 0) row.setPicture("medal", side_line::medalPicture(side_line::medalFor(passed)));
  if (kind == nation) row.setText("txt_sz", line.stars);
}
