/*
 * Turns the rankings that Logic keeps for a level into sorted rows for the board, one list for
 * friends and one for the nation. Both lists pass the stored ranking through raiseOwnScore()
 * before reading it, so a better score from this layer is in place when the rows are built. That
 * step also sets isChanged_, on which the destructor saves.
 */
#include "Classes/scene/level_dialogs/lv_rank_layer.h"

#include "logic/logic.h"

LvRankLayer::~LvRankLayer() {
  if (isChanged_) logic().savelvrank(level_, rankKind_);
}

int LvRankLayer::arrivalEvent() const {
  return rankKind_ == kNation ? Event::levelNationalRankReady : Event::levelFriendsRankReady;
}

void LvRankLayer::raiseOwnScore(LvRankRsp& ranking) {
  if (ranking.rank.score >= score_) return;
  ranking.rank.id = logic().player.getId();
  ranking.rank.score = score_;
  isChanged_ = true;
}

LvRankLayer::Entries LvRankLayer::friendsEntries() {
  LvRankRsp* ranking = logic().getRankLv(level_, kFriends);
  // Without a score now or an own id in the stored ranking, the player has no row to show and the
  // list stays empty.
  if (score_ < 1 && (!ranking || ranking->rank.id.empty())) return {};
  if (!ranking) {
    ranking = &logic().lvRanks[level_];
    ranking->lv = level_;
  }
  raiseOwnScore(*ranking);

  Entries entries;
  for (const LvRank& entry : ranking->entries)
    if (const PlayerInfo* known = logic().friends.get(entry.id))
      entries.push_back({entry.id, known->getName(), entry.score});
  entries.push_back({logic().player.getId(), "", ranking->rank.score});
  sortByScore(entries);
  return entries;
}

int LvRankLayer::ownPlaceAsLastOf(int count) {
  int& place = logic().lvRanks[level_].rank.rankid;
  // The place only moves down the list: a stored 7 with a count of 10 becomes 10, while 25 stays
  // 25.
  return place = std::max(place, count);
}

LvRankLayer::Entries LvRankLayer::nationalEntries() {
  LvRankRsp* ranking = logic().getRankLv(level_, kNation);
  if (!ranking || ranking->entries.empty()) return {};
  raiseOwnScore(*ranking);

  Entries entries;
  for (const LvRank& entry : ranking->entries) entries.push_back({entry.id, entry.name, entry.score});
  const int best = ranking->rank.score;
  // The player may already be in the list, and a second row would count them twice, so an existing
  // row is raised instead. Otherwise a row is added only when the score beats the last one. back()
  // is valid because empty lists returned above.
  if (const auto own = std::ranges::find(entries, logic().player.getId(), &Entry::id); own != entries.end())
    own->score = std::max(own->score, best);
  else if (entries.back().score < best)
    entries.push_back({logic().player.getId(), "", best});
  sortByScore(entries);
  return entries;
}
