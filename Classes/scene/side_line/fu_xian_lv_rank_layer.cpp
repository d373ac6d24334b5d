/*
 * Supplies the lines of the friends' and the national board for one side-line map. Both first
 * merge the score just played into the ranking that Logic keeps, and then copy it into entries for
 * the board. They change the shared ranking itself, and isChanged_ makes the destructor save it.
 */
#include "Classes/scene/side_line/fu_xian_lv_rank_layer.h"

#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "logic/logic.h"

using engine::Held;

namespace {

using Line = Held<FxRankBaseInfo>;

void addPlayer(FxRank& ranking, int score) {
  const Line own = Line::adopt(new FxRankBaseInfo);
  own->setID(logic().player.getId());
  own->setScore(score);
  ranking.entries.push_back(own);
}

// The stars go with the places. A player who has just climbed takes those of the one he has passed, and all
// below him move down by one.
void shiftStars(const std::vector<Line>& lines) {
  // An index past the end gives the last line, so that line is its own neighbour. The list must
  // not be empty, which nationalEntries() makes sure of.
  const auto at = [&lines](size_t index) { return lines[std::min(index, lines.size() - 1)].get(); };
  bool hasShifted = false;
  for (size_t index = 0; index < lines.size(); ++index) {
    // Going from the top, each line reads its neighbour before that one changes. If the player
    // enters second with 0 stars, as in 5, 0, 4, 3, he takes 4, the next takes 3 and the last
    // keeps its own: 5, 4, 3, 3.
    FxRankBaseInfo &line = *at(index), &next = *at(index + 1);
    if (line.id != logic().player.getId()) {
      if (hasShifted) line.star = next.star;
    } else if (line.star < next.star) {
      line.star = line.score == next.score ? at(index + 2)->star : next.star;
      hasShifted = true;
    }
  }
}

}  // namespace

FuXianLvRankLayer::~FuXianLvRankLayer() {
  if (isChanged_) logic().saveFxlvrank(level_, rankKind_);
}

std::unique_ptr<RankDock> FuXianLvRankLayer::dockAt(const Ui& dialog, engine::Node* picture, int map,
                                                    int score, float rise) {
  // The boards are made later, by kind, so the map and the score are captured by value.
  return std::make_unique<RankDock>(
      dialog,
      RankDock::Slide{.boardRise = rise,
                      .parts = {{"zjyidong", rise}, {"Panel_nr", rise}},
                      .frameShrinks = 336,
                      .ticks = 15,
                      .stencil = replaceLevelPicture(dialog, picture),
                      .mask = {-50, 0, 650, 480}},
      [map, score](int kind) { return create(map, score, kind, BoardType::sideLine); });
}

int FuXianLvRankLayer::arrivalEvent() const {
  return rankKind_ == kNation ? Event::sideLineNationalRankReady : Event::sideLineFriendsRankReady;
}

void FuXianLvRankLayer::mergeScore(FxRank& ranking, int scoreToBeat) {
  const Line own = ranking.getMyRank();
  // Only a higher score counts; an equal one leaves the ranking unchanged and unsaved.
  if (score_ <= (own ? own->score : scoreToBeat)) return;
  own ? own->setScore(score_) : addPlayer(ranking, score_);
  isChanged_ = true;
}

FuXianLvRankLayer::Entries FuXianLvRankLayer::friendsEntries() {
  FxRank* ranking = logic().getFxRankLv(level_, kFriends);
  // A negative score adds no line for the player, so with no ranking there is nothing to show.
  if (score_ < 0 && (!ranking || ranking->entries.empty())) return {};
  if (ranking) {
    mergeScore(*ranking, 0);
  } else {
    ranking = &logic().fxRanks[level_];
    ranking->lv = level_;
    addPlayer(*ranking, score_);
  }

  Entries entries;
  for (const Line& line : ranking->entries)
    if (logic().friends.has(line->id)) entries.push_back({line->id, line->name, line->score, line->star});
  // The player's own line is added apart, because the loop lets only friends through.
  if (const Line own = ranking->getMyRank()) entries.push_back({own->id, own->name, own->score, own->star});
  sortByScore(entries);
  return entries;
}

int FuXianLvRankLayer::ownPlaceAsLastOf(int count) {
  const Line own = logic().fxRanks[level_].getMyRank();
  // The stored place can only move back here: with 50 lines above, a rank of 40 becomes 50, while
  // 60 stays.
  return own ? own->rank = std::max(own->rank, count) : count;
}

FuXianLvRankLayer::Entries FuXianLvRankLayer::nationalEntries() {
  FxRank* ranking = logic().getFxRankLv(level_, kNation);
  if (!ranking || ranking->entries.empty()) return {};
  // A player without a line must beat the last one to get in.
  mergeScore(*ranking, ranking->entries.back()->score);
  // A new line is appended at the end, so the order has to be restored before shiftStars(), which
  // relies on it. As the sort is stable, a newcomer stands below those with the same score.
  std::ranges::stable_sort(ranking->entries, std::greater(), [](const Line& line) { return line->score; });
  shiftStars(ranking->entries);

  Entries entries;
  for (const Line& line : ranking->entries)
    entries.push_back({line->id, line->name, line->score, line->star});
  return entries;
}
