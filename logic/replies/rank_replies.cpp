/*
 * Stores the ranking replies in Logic and announces them with a delayed event, so that a listener
 * finds the new board in place. Boards of levels, main and side line, are first merged with the
 * one held before, because a reply may know a lower score of the player's own. The other rankings
 * simply replace what was there. Where pictures are needed, fetchHeads is given the entries that
 * have just arrived. The table at the end ties the functions to their commands, and ofRanks hands
 * it out with no failure handlers.
 */
#include <algorithm>

#include "logic/replies/common.h"

// All rankings. A board may be older than the player's last result, so his better score stays.

namespace replies {
namespace {

void starRank(Logic& logic, const RankList& reply) {
  const auto take = [&](RankList& board, int saveKind, int event) {
    board = reply;
    logic.__savefile(saveKind);
    fetchHeads(logic, reply.entries, &RankInfo::id, &RankInfo::wxhead);
    logic.dispatchEventDelay(event, 0);
  };
  // A type other than 1 or 2 changes no board and sends no event.
  if (reply.getType() == 1) take(logic.rankList, SaveKind::nationalRank, Event::nationalRankReady);
  if (reply.getType() == 2) take(logic.rankSpList, SaveKind::channelRank, Event::channelRankReady);
}

Ending levelRank(Logic& logic, LvRankRsp& reply) {
  if (reply.getResult() != 0) return reply.getResult();
  // With no entries and a score below 1 there is nothing to show, so the stored board stays and no
  // event goes out. An empty list with a score of 500 is still stored.
  if (reply.entries.empty() && reply.rank.score < 1) return kDone;
  const bool amongFriends = reply.rtype == 0;
  const auto [board, isNew] = (amongFriends ? logic.lvRanks : logic.lvRanksGlobe).try_emplace(reply.lv);
  reply.rank.id = logic.player.getId();
  // This has to precede the assignment below, which overwrites the old score. With 1200 stored and
  // 900 in the reply, the reply is raised to 1200 and then stored. A board that was only just
  // created has no score to compare.
  if (!isNew) reply.rank.score = std::max(reply.rank.score, board->second.rank.score);
  board->second = reply;
  logic.dispatchEventDelay(amongFriends ? Event::levelFriendsRankReady : Event::levelNationalRankReady, 0);
  logic.savelvrank(reply.lv, reply.rtype);
  return kDone;
}

Ending sideLevelRank(Logic& logic, FxRank& reply) {
  if (reply.result != 0) return reply.result;
  // Here an empty list ends it, whatever else the reply holds.
  if (reply.entries.empty()) return kDone;
  const bool amongFriends = reply.type == 0;
  FxRank& board = (amongFriends ? logic.fxRanks : logic.fxRanksB)[reply.lv];
  const auto own = reply.getMyRank();
  if (const auto before = board.getMyRank(); before && own)
    own->setScore(std::max(own->getScore(), before->getScore()));
  board = reply;
  logic.dispatchEventDelay(amongFriends ? Event::sideLineFriendsRankReady : Event::sideLineNationalRankReady,
                           0);
  logic.saveFxlvrank(reply.lv, reply.type);
  return kDone;
}

void juiceRank(Logic& logic, const ActivityRankRsp& reply) {
  // The member pointer picks the same list in the store and in the reply, so the other two
  // rankings keep their contents.
  const auto take = [&](auto ActivityRankList::*ranking, int event) {
    logic.activityRanks.*ranking = reply.list.*ranking;
    if (ranking != &ActivityRankList::friends)  // theirs came with the list of friends
      fetchHeads(logic, reply.list.*ranking, &ActivityRankInfo::userid, &ActivityRankInfo::wxhead);
    logic.dispatchEventDelay(event, 0);
  };
  if (reply.type == 1) take(&ActivityRankList::friends, Event::juiceFriendsRankReady);
  if (reply.type == 2) take(&ActivityRankList::country, Event::juiceNationalRankReady);
  if (reply.type == 3) take(&ActivityRankList::channel, Event::juiceChannelRankReady);
}

void activityRank(Logic& logic, const ActionRankData& reply) {
  if (reply.result != 0) return;
  // Only the activity that Logic has as its current one updates these two values; a reply about
  // another is still stored under its own id.
  if (reply.id == logic.getHd_Id()) {
    logic.setHd_HightScore(reply.score);
    logic.setHd_HightRank(reply.rank);
  }
  logic.actionRanks[reply.id] = reply;
  fetchHeads(logic, reply.entries, &ActionRankItem::id, &ActionRankItem::head);
  logic.dispatchEventDelay(Event::activityRankReady, 0);
  logic.saveHdRank(reply.id);
  logic.addFruitReward();
}

constexpr Handler kGood[] = {
    {Command::starRank, with<starRank>},           {Command::levelRank, with<levelRank>},
    {Command::sideLevelRank, with<sideLevelRank>}, {Command::juiceRank, with<juiceRank>},
    {Command::activityRank, with<activityRank>},
};

}  // namespace

Family ofRanks() { return {kGood, {}}; }

}  // namespace replies
