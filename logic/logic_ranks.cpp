/*
 * Provides rankings by stars, by level, by side-line level and by period of the activity. Three
 * helpers each describe a kind of board to RankCache: its map, its files, how to ask the server
 * and when a board is too old. The get, load and save methods build that description anew for each
 * call and pass the key on. The request methods only send; they return no board.
 */
#include <algorithm>

#include "engine/base/clock.h"
#include "engine/base/text_format.h"
#include "logic/logic.h"
#include "logic/packages.h"
#include "logic/rank_cache.h"
#include "net/requests/event_requests.h"
#include "net/requests/progress_requests.h"

namespace {

using engine::fillText;

constexpr int kFriends = 0;
constexpr auto always = [](const auto&) { return true; };
constexpr auto never = [](const auto&) { return false; };

// The country's best change slowly.
bool isTwoDaysOld(const LvRankRsp& board, const PlayerInfo& player) {
  constexpr int64_t kTwoDays = 172800;
  // Capped before the subtraction, so a huge unsigned value cannot turn into a negative time.
  const auto login = static_cast<int64_t>(std::min<uint64_t>(player.getloginTime(), UINT32_MAX));
  // Uses the later of the two times. A board from 1,000,000 is still good at 1,172,800 and too old
  // one second later.
  return std::max<int64_t>(player.getlogindays(), login) - board.time > kTwoDays;
}

RankCache<LvRankRsp> levelBoards(Logic& logic, int kind) {
  return {
      .logic = logic,
      .boards = kind == kFriends ? logic.lvRanks : logic.lvRanksGlobe,
      .folder = kind == kFriends ? "lvrank/" : "lvrank_globe/",
      .fileName = [](int level) { return fillText("%04d.dt", {level}); },
      .askServer = [&logic, kind](int level) { logic.nt_lvrank(level, kind); },
      .isOfThisKind = [kind](const LvRankRsp& board) { return board.rtype == kind; },
      .isOutOfDate =
          [&logic, kind](const LvRankRsp& board) {
            // Boards of friends count as out of date every time, those of the country only after
            // two days.
            return kind == kFriends || isTwoDaysOld(board, logic.player);
          },
  };
}

// The country's boards share a folder with those of the normal levels. The prefix keeps them
// apart: "fx0012.dt" beside "0012.dt". Both kinds count as out of date every time.
RankCache<FxRank> sideLineBoards(Logic& logic, int kind) {
  return {
      .logic = logic,
      .boards = kind == kFriends ? logic.fxRanks : logic.fxRanksB,
      .folder = kind == kFriends ? "fxlvrank/" : "lvrank_globe/",
      .fileName = [](int lv) { return fillText("fx%04d.dt", {lv}); },
      .askServer = [&logic, kind](int lv) { logic.nt_FxRankGet(lv, kind); },
      .isOfThisKind = [kind](const FxRank& board) { return board.type == kind; },
      .isOutOfDate = always,
  };
}

// Each answer about the activity looks for all rankings that are missing.
void askForActivityRank(Logic& logic, int period) {
  constexpr int64_t kMinute = 60'000;
  const int64_t now = engine::uptimeMillis();
  // try_emplace leaves an existing time alone, so the first request for a period passes at once
  // and later ones are measured against the last. Asked at 100,000 ms, a period is refused at
  // 159,999 and asked for again at 160,000.
  const auto [asked, isFirst] = logic.actionRanksAsked.try_emplace(period, now);
  if (!isFirst && now - asked->second < kMinute) return;
  asked->second = now;
  logic.nt_HdRankGet(period);
}

// Only periods that are over have a file.
RankCache<ActionRankData> activityBoards(Logic& logic) {
  return {
      .logic = logic,
      .boards = logic.actionRanks,
      .folder = "hdrank/",
      .fileName =
          [&logic](int period) {
            // The activity's id is part of the name, so period 3 of activity 12 is "hd12003.dt"
            // and does not meet period 3 of another one.
            return fillText("hd%d%03d.dt", {logic.action.config.getID(), period});
          },
      .askServer = [&logic](int period) { askForActivityRank(logic, period); },
      .isOfThisKind = always,
      .isOutOfDate = never,
  };
}

}  // namespace

// --- By stars ---

void Logic::nt_rankListQg(int num, const std::string& package) {
  RankListReq request;
  request.num = num;
  request.pckname = package;
  request.send(false);
}

void Logic::nt_rankListSp() {
  // A package without a ranking of its own sends nothing.
  if (const auto package = packageWithOwnRanking()) nt_rankListQg(99, *package);
}

// --- Of a level ---

LvRankRsp* Logic::getRankLv(int level, int kind) { return levelBoards(*this, kind).get(level); }
bool Logic::loadlvrank(int level, int kind) { return levelBoards(*this, kind).load(level); }
bool Logic::savelvrank(int level, int kind) { return levelBoards(*this, kind).save(level); }

void Logic::nt_lvrank(int level, int kind) {
  LvRankReq request;
  request.lv = level;
  // isOfThisKind compares a board's rtype with this same number.
  request.rtype = kind;
  request.send(false);
}

// --- Of the side line ---

FxRank* Logic::getFxRankLv(int lv, int kind) { return sideLineBoards(*this, kind).get(lv); }
bool Logic::loadFxlvrank(int lv, int kind) { return sideLineBoards(*this, kind).load(lv); }
bool Logic::saveFxlvrank(int lv, int kind) { return sideLineBoards(*this, kind).save(lv); }

void Logic::nt_FxRankGet(int lv, int kind) {
  FxRankReq request;
  request.lv = lv;
  request.type = kind;
  request.send(false);
}

// --- Of a period of the server's activity ---

ActionRankData* Logic::getHdRank(int period) { return activityBoards(*this).get(period); }
bool Logic::loadHdRank(int period) { return activityBoards(*this).load(period); }
// The running period is refused with false. Its ranking can still change, and as these boards
// never count as out of date, a saved one would be taken as final.
bool Logic::saveHdRank(int period) { return period != getHd_Id() && activityBoards(*this).save(period); }

void Logic::nt_HdRankGet(int period) {
  ActionRankInfo request;
  request.period = period;
  request.send(false);
}
