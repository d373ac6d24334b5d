/*
 * Shows up to three rankings, one at a time, in tables that all exist from init() on. kSources
 * ties a ranking to its event and place text, and kTabs says which buttons lead to it. A tap and
 * an event both end in build(), which takes the lines from linesOf() if the board is still empty;
 * the table then draws its rows from those stored lines through setCell().
 */
#include "Classes/scene/friends/hy_rank.h"

#include "Classes/scene/common/rank_table.h"
#include "Classes/scene/friends/rank_row.h"
#include "logic/logic.h"

namespace {

using Line = HyRank::Line;

struct Source {
  RANK_TYPE kind;
  int event;
  const char* placeText;
};
constexpr Source kSources[] = {{RANK_TYPE::friends, Event::friendsRankReady, "txt_hy"},
                               {RANK_TYPE::national, Event::nationalRankReady, "txt_qg"},
                               {RANK_TYPE::channel, Event::channelRankReady, "txt_sp"}};

struct Tab {
  const char* button;
  RANK_TYPE kind;
  std::array<bool, 3> isOfChannel;  // by Logic::isSpecialPck()
};
constexpr Tab kTabs[] = {
    {"btn_hyph", RANK_TYPE::friends, {true, false, false}},
    {"btn_qgph", RANK_TYPE::national, {true, false, false}},
    {"btn_hyph_1", RANK_TYPE::friends, {false, true, true}},
    {"btn_qgph_1", RANK_TYPE::national, {false, true, true}},
    {"btn_qdph", RANK_TYPE::channel, {false, true, false}},
    {"btn_qdph_2", RANK_TYPE::channel, {false, false, true}},
};

// A friend without a record keeps his place, as an empty line.
std::vector<Line> linesOf(RANK_TYPE kind) {
  std::vector<Line> lines;
  if (kind == RANK_TYPE::friends) {
    for (const std::string& id : logic().getHySortList()) {
      const PlayerInfo* person = id == logic().player.getId() ? &logic().player : logic().getHyById(id);
      // The empty line keeps the numbering true: if the second of three has no record, the third
      // still gets place 3.
      lines.push_back(person ? Line{id, person->getName(), person->getStar(), person->getToplv()} : Line{});
    }
    return lines;
  }
  RankList& list = kind == RANK_TYPE::national ? logic().rankList : logic().rankSpList;
  list.Sort();
  for (const RankInfo& entry : list.entries)
    lines.push_back({entry.getID(), entry.getName(), entry.getStar(), entry.getToplv()});
  return lines;
}

void setCell(const Ui& row, int place, const Line& line) {
  const bool isOwn = line.id == logic().player.getId();
  row.setPicture("di", rank_row::face(isOwn));
  row.show("filled", !line.id.empty());
  if (line.id.empty()) return;
  rank_row::showPlayer(row, line.id, isOwn ? EvtLayer::getzhstr("hy_myself") : line.name, "head", 98);
  rank_row::showPlace(row, place, isOwn);
  row.setText("star", line.stars);
  row.setText("gk_2", line.topLevel);
}

}  // namespace

bool HyRank::init() {
  if (!BaseDialog::init()) return false;
  setTouchEnabled(true);
  ui_ = loadContent("ui/phb_3_1");
  ui_.onClick("close", [this] { closeLayer(); });
  // Clamped because it indexes isOfChannel. With 2, for instance, btn_hyph_1, btn_qgph_1 and
  // btn_qdph_2 show and the other three hide.
  const auto channel = static_cast<size_t>(std::clamp(Logic::isSpecialPck(), 0, 2));
  for (const Tab& tab : kTabs) {
    ui_.show(tab.button, tab.isOfChannel[channel]);
    ui_.onClick(tab.button, [this, kind = tab.kind] { showBoard(kind); });
  }
  for (const Source& source : kSources) {
    // The table's callback keeps this reference, which holds because boards_ is an array inside
    // the dialog and its elements do not move.
    Board& each = board(source.kind);
    each.table =
        RankTable::create({560, 610}, rank_row::kSize, "ui/phb_4", [&each](const Ui& row, int place) {
          // Places count from 1, lines from 0.
          setCell(row, place, each.lines.at(static_cast<size_t>(place - 1)));
        });
    each.table->setPosition(centringOffset() + engine::Vec2{47, 281});
    ui_.root()->addChild(each.table, 10);
  }
  showBoard(RANK_TYPE::friends);
  return true;
}

void HyRank::initEvt() {
  for (const Source& source : kSources)
    onEvent(source.event, [this, kind = source.kind](int) { build(kind); });
}

void HyRank::showBoard(RANK_TYPE kind) {
  for (const Tab& tab : kTabs) ui_.widget(tab.button)->setEnabled(tab.kind != kind);
  for (const Source& source : kSources) {
    board(source.kind).table->setVisible(source.kind == kind);
    ui_.show(source.placeText, source.kind == kind);
  }
  build(kind);
}

void HyRank::build(RANK_TYPE kind) {
  auto& [table, lines] = board(kind);
  // A filled board is kept, so later events change nothing in it; an empty one is tried again at
  // each event and each showing.
  if (lines.empty()) {
    lines = linesOf(kind);
    const auto own = std::ranges::find(lines, logic().player.getId(), &Line::id);
    // The player at index 4 has place 5. Without a line of his own the number is one past the end,
    // and the other text is used.
    const int place = static_cast<int>(own - lines.begin()) + 1;
    ui_.setText(std::ranges::find(kSources, kind, &Source::kind)->placeText,
                own == lines.end() ? getzhstr("activity_rank_1")
                                   : Logic::getStringByInt(getzhstr("activity_rank_2"), place));
    table->reload(static_cast<int>(lines.size()));
  }
  // An event may fill a hidden board, which must not decide over the label of the one on show.
  if (table->isVisible()) ui_.show("nobody", lines.empty());
}
