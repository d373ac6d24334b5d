/*
 * Records how levels end, tells the statistics and the server about it, and hands out rewards for
 * stars. A finished main line level goes from pass_stage through keepResult into passList, then
 * into the star total, the save files and nt_passup. Each record carries a sending state that
 * decides whether nt_submitdata sends it again. The flag dataChanged lets unforced submissions
 * pass only when there is something new.
 */
#include <algorithm>

#include "Classes/config/config_fu_xian.h"
#include "Classes/config/config_stage_reward.h"
#include "Classes/config/config_star_reward.h"
#include "Classes/config/level_info.h"
#include "engine/base/text_format.h"
#include "engine/stage/node.h"
#include "framework/game_tj.h"
#include "framework/numbers.h"
#include "logic/logic.h"
#include "logic/one_save.h"
#include "logic/reported_score.h"
#include "logic/until_answered.h"
#include "logic/uploads.h"
#include "net/requests/progress_requests.h"

// The results of the levels. Only those of the main line are kept and earn stars; the others have
// their own records, and are known here for their statistics alone.

namespace {

using Attributes = std::unordered_map<std::string, std::string>;

bool isOfJuiceEvent(int id) { return id >= 3000001 && id <= 3999999; }
bool isOfSideLine(int id) { return id > 4000000; }

LevelClassify kindOf(int id) {
  if (isOfJuiceEvent(id)) return LevelClassify::juiceEvent;
  return isOfSideLine(id) ? LevelClassify::sideLine : LevelClassify::mainLine;
}

std::string numbered(const char* name, int number) { return name + std::to_string(number); }

// The level that the statistics say was finished or lost.
std::string levelOf(const Logic& logic, LevelClassify kind, int id) {
  // For the juice event the number comes from the current level, not from the id.
  if (kind == LevelClassify::juiceEvent) return numbered("eventlv", logic.getCurrentLevel());
  if (kind == LevelClassify::sideLine)
    return numbered("extralv_", ConfigFuXian::getInstance()->getLvNumByID(id));
  return numbered("level", id);
}

// Keeps the best of each. False when the tree is too small for a result this good.
bool keepResult(Logic& logic, int id, int star, int score) {
  // Score and stars are compared separately, so the record can join two runs: 3 stars with 9000
  // and then 2 stars with 12000 leave 3 stars with 12000.
  if (PassRec* known = logic.passList.findPassrec(id)) {
    known->setScore(std::max(known->getScore(), score));
    known->setStar(std::max(known->getStar(), star));
    known->setPassNumb(sumWithin(known->getPassNumb(), 1));
    known->setisUp(PassRec::toBeSent);
    return true;
  }
  // This applies to a level's first result only; a level already in the list has returned above.
  if (star >= 4 && logic.getLvLimit() < id) return false;
  auto rec = engine::Held<PassRec>::adopt(new PassRec);
  rec->setLv(id);
  rec->setScore(score);
  rec->setStar(star);
  rec->setPassNumb(1);
  logic.passList.records.emplace(id, std::move(rec));
  // Skins and the reported user level follow the highest level, so filling a gap below it changes
  // neither.
  if (logic.player.getToplv() < id) {
    logic.player.setToplv(id);
    logic.skinInfo.unlockByLevel(id);
    GameTJ::setUserLevel(static_cast<unsigned>(id));
  }
  return true;
}

// Counts all stars afresh from the records. The star count event goes out only if the total
// differs, the star reward event each time.
void countStars(Logic& logic) {
  const int before = logic.player.getStar();
  logic.player.setStar(logic.genstarnumb(0));
  if (logic.canshowup()) logic.dispatchEventDelay(Event::treeUpgradeAvailable, 0);
  logic.dispatchEventDelay(Event::starRewardsChanged, 0);
  if (logic.player.getStar() != before) logic.dispatchEventDelay(Event::starCountChanged, 0);
}

}  // namespace

void Logic::start_stage(int id, LevelClassify classify) {
  const auto report = [](const std::string& level, const std::string& event) {
    GameTJ::beginLevel(level);
    GameTJ::event(event, Attributes{{"level_data", "1"}});
  };
  if (classify == LevelClassify::sideLine) {
    report(numbered("extralv_", id), numbered("extralv_", id));
  } else if (classify == LevelClassify::juiceEvent) {
    report(numbered("eventlv", getCurrentLevel()), numbered("eventlv_", getCurrentLevel()));
  } else {
    report(numbered("level", id), numbered("level_", id));
  }
}

int Logic::pass_stage(int id, int star, int score, int stageEnegy, int stageFruit, int stepFinish,
                      int scoreFinish, int propNum, int juice, int addMoves) {
  failCount = 0;
  setStageEnegy(sumWithin(getStageEnegy(), stageEnegy));
  setStageFruit(sumWithin(getStageFruit(), stageFruit));

  // Either value at 0 or above marks a run of the juice event, whatever the id says. Callers with
  // other levels must pass negative numbers for both.
  const bool hasJuice = juice >= 0 || addMoves >= 0;
  const LevelClassify kind = hasJuice ? LevelClassify::juiceEvent : kindOf(id);
  if (kind == LevelClassify::mainLine) {
    // A refused result is neither saved, sent nor reported. The energy and fruit added above stay,
    // and the fail count is already back at 0.
    if (!keepResult(*this, id, star, score)) return 0;
    __savefile(SaveKind::passList);
    // Stars are counted after the record is in the list and before the player is saved, so that
    // the save holds the new total.
    countStars(*this);
    saveplayer();
    nt_passup(id, star, score);
    nt_submitdata(false, false);
  }
  GameTJ::completeLevel(levelOf(*this, kind, id));

  Attributes result{{"score_finish", inThousands(scoreFinish)},   {"score_final", inThousands(score)},
                    {"star_num", std::to_string(star)},           {"step_finish", std::to_string(stepFinish)},
                    {"prop_num_finish", std::to_string(propNum)}, {"level_data", "2"}};
  if (kind == LevelClassify::juiceEvent) {
    result["collect_juice"] = std::to_string(juice);
    result["prop_add5moves"] = std::to_string(addMoves);
  }
  const char* name = kind == LevelClassify::juiceEvent ? "lv_"
                     : kind == LevelClassify::sideLine ? "extralv_"
                                                       : "level_";
  GameTJ::event(numbered(name, id), result);
  return 0;
}

void Logic::nopass_state(int id, int stepRetry, int target, int propNum) {
  const LevelClassify kind = kindOf(id);
  GameTJ::failLevel(levelOf(*this, kind, id), "");

  Attributes result{{"prop_num_fail", std::to_string(propNum)}};
  // A retry reports its steps and target under the retry names; level_data 3 goes only with a loss
  // that has no retry steps.
  if (stepRetry != 0) {
    result["target_num_retry"] = std::to_string(target);
    result["step_retry"] = std::to_string(stepRetry);
  } else {
    result["target_num_fail"] = std::to_string(target);
    result["level_data"] = "3";
  }
  const std::string event = kind == LevelClassify::juiceEvent ? numbered("lv_", id)
                            : kind == LevelClassify::sideLine ? numbered("extralv_", getCurrentLevel())
                                                              : numbered("level_", id);
  GameTJ::event(event, result);

  constexpr int kLastToCount = 9999;
  // Counts losses in a row on levels without a record. Three losses on a new level 40 give 3; a
  // loss on a level already passed sets it back to 0.
  failCount = id > kLastToCount || passList.findPassrec(id) ? 0 : failCount + 1;
}

void Logic::task_stage(int, bool, int r1, int r2, int r3) {
  setTaskrst1(r1);
  setTaskrst2(r2);
  setTaskrst3(r3);
  dispatchEventDelay(Event::teamLevelEnded, 0);
}

int Logic::getstarnumb(int from, int to) const {
  int sum = 0;
  // Both ends count, and levels without a record add nothing. The early stop depends on the
  // records being sorted by level.
  for (auto rec = passList.records.lower_bound(from); rec != passList.records.end() && rec->first <= to;
       ++rec)
    sum = sumWithin(sum, rec->second->getStar());
  return sum;
}

// Gives the three kinds of level separate number ranges. Side line level 12 with inner level 3
// becomes 10123, juice event level 5 becomes 9005, and main line level 5 stays 5. Inner levels
// must stay below 10, or they run into the keys of the next level.
int Logic::levelKey() const {
  if (getSceneJion() == SCENE_JION_SIDE_LINE) return 10000 + getCurrentLevel() * 10 + getFxLevelInner();
  return getSceneJion() == SCENE_JION_JUICE_EVENT ? 9000 + getCurrentLevel() : getCurrentLevel();
}

// --- What the server is told and asked ---

void Logic::nt_getdata() {
  sendUntilAnswered(*this, "getdata", [](Done done) { GetDataReq().send(std::move(done), false); });
}

void Logic::nt_passup(int id, int star, int score) {
  PassUpReq request;
  request.setlv(id);
  request.setstar(star);
  request.setscore(score);
  // The record is marked and saved before the request leaves, so the file already shows it as
  // under way while the answer is pending.
  if (PassRec* rec = passList.findPassrec(id)) rec->setisUp(PassRec::onItsWay);
  __savefile(SaveKind::passList);
  request.send(Done(Upload{.playerId = player.getId(), .results = {{id, {star, score}}}}), false);
}

void Logic::nt_submitdata(bool force, bool all) {
  if (!force && !dataChanged) return;
  // Cleared before sending, so a change made while the request is under way raises it again and is
  // sent next time.
  dataChanged = false;

  SubmitDataReq request;
  request.setTreeLv(player.getTreeLv());
  request.setTreelength(player.getTreelength());
  request.setTreeage(player.getTreeage());
  request.setTreespeed(player.getToplv());
  request.setGold(player.getGold());
  request.setDiamond(player.getDiamond());
  request.setFruit(player.getFruit());
  request.setStarreward(player.getStarreward());
  // The tools are encoded first, because the request takes the text that getTools returns.
  player.encodetools();
  request.setTools(player.getTools());

  Upload upload{.playerId = player.getId(), .goods = goodsOf(*this)};
  std::string results;
  for (const auto& [lv, rec] : passList.records) {
    // Results still on their way are sent again too; only accepted ones are left out, unless all
    // are wanted.
    if (rec->getisUp() == PassRec::accepted && !all) continue;
    if (!results.empty()) results += ',';
    // Results are joined as level#stars#score with commas between, for example
    // 12#3#9000,13#2#8000.
    results += engine::fillText("%d#%d#%d", {rec->getLv(), rec->getStar(), rec->getScore()});
    // With all set, accepted records also go back to this state until they are answered again.
    rec->setisUp(PassRec::toBeSent);
    upload.results[lv] = {rec->getStar(), rec->getScore()};
  }
  request.setPassrec(results);
  request.send(Done(upload), false);
}

// --- Star rewards ---

CfgStarRewardinfo Logic::get_starreward() const {
  const auto& steps = ConfigStarReward::getInstance()->records();
  if (steps.empty()) return {};
  const int count = static_cast<int>(steps.size());
  const int taken = player.getStarreward();
  const int next = taken < count ? taken + 1 : count;
  // The first step that is still ahead of the player, or the last of all.
  const auto ahead = std::ranges::find_if(
      steps, [this](const CfgStarRewardinfo& step) { return step.getStar() > player.getStar(); });
  const int due = ahead == steps.end() ? count : ahead->getId();
  // The earlier of the next untaken step and the step still ahead is chosen. With 5 steps, 1 taken
  // and stars enough for step 3, next is 2 and due is 4, so step 2 is returned. This needs ids
  // that count from 1 in the order of the list.
  return steps[static_cast<size_t>(std::max(1, std::min(next, due)) - 1)];
}

int Logic::fetch_starreward(bool testOnly) {
  dataChanged = true;
  const CfgStarRewardinfo step = get_starreward();
  // Once all steps are taken get_starreward keeps returning the last one, which the first
  // condition refuses.
  if (step.getId() <= player.getStarreward() || player.getStar() < step.getStar()) return 0;
  if (testOnly) return 1;

  const OneSave whole(*this);
  const bool hasItem = !step.rewardIds.empty() && !step.rewardCounts.empty();
  if (hasItem) addtool(step.rewardIds[0], step.rewardCounts[0], false, 0);
  // The step is noted as taken before the player is saved, so the item and the mark reach the save
  // together.
  player.setStarreward(step.getId());
  saveplayer();
  dispatchEventDelay(Event::starRewardsChanged, 0);
  if (hasItem) up_bonus_tool(step.rewardIds[0], step.rewardCounts[0], 0, "");
  nt_submitdata(false, false);
  return 1;
}

void Logic::setStartReward(int stage) {
  // Marks only stages that have a reward in the settings, up to and including the given one; later
  // stages keep their state.
  for (const auto& [ofStage, reward] : ConfigStageReward::getInstance()->records())
    if (ofStage >= 1 && ofStage <= stage) stageReward.set(ofStage, 1);
  saveStageReward();
}
