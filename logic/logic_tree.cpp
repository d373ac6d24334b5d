/*
 * Works out how fast the player's tree bears, how tall it is and how many stars it has, raises its
 * level, runs the rain, and sends the fruit requests. A rain takes two steps: rainstart() asks the
 * server and sets a fallback end, then rainrecv() replaces that end and counts the won fruit up in
 * parts. Such counting goes through addSlowly(), as does addfruitdelay(). The timers and counting
 * actions hang on timerNode and find each other by name or tag.
 */
#include <algorithm>
#include <cmath>
#include <limits>

#include "Classes/config/config_param.h"
#include "Classes/config/config_tree.h"
#include "Classes/config/level_groups.h"
#include "engine/stage/node.h"
#include "framework/action_tween_ext.h"
#include "framework/names/items.h"
#include "framework/names/tutorial_steps.h"
#include "framework/numbers.h"
#include "logic/claims.h"
#include "logic/logic.h"
#include "logic/rain.h"
#include "logic/screen_hooks.h"
#include "net/requests/tree_requests.h"

namespace {

constexpr int kRainTween = 1200;

// Null when the config has no such level, so each caller tests it before use.
const CfgTreeinfo* levelOfTree(int treeLevel) { return ConfigTree::getInstance()->getTreeinfo(treeLevel); }

// Gives the player an amount bit by bit. It only adds, so what else happens to the balance meanwhile
// stays; and as saves meanwhile lack the rest, another one follows at the end.
engine::Action* addSlowly(Logic& logic, float seconds, const char* name, int amount,
                          std::function<void(int part)> add) {
  // The running total lives in the mutable lambda, so each step adds only the difference. With an
  // amount of 10, a share of 0.25 gives 2 in all, and a share of 0.5 gives 5, which adds 3.
  const auto addUpTo = [&logic, amount, added = 0, add = std::move(add)](float share,
                                                                         const std::string&) mutable {
    // In float the product would lose units above 16777216; in double a share of 1 gives exactly
    // the amount.
    const int sum = static_cast<int>(std::floor(double{share} * amount));
    add(sum - added);
    added = sum;
    if (share == 1) logic.saveplayer();
  };
  return ActionTweenExt::create(seconds, name, 0, 1, addUpTo);
}

// The flashes are planned to outlast the rain, so they have to be taken off here.
void endRain(Logic& logic) {
  logic.dispatchEventDelay(Event::rainEnded, 0);
  logic.dispatchEvent(Event::treeFruitChanged, 0);
  logic.nt_fruitinfo("");
  logic.timerNode->unschedule("light");
}

}  // namespace

// --- Growth ---

int Logic::get_fruit_speed(int treeLevel) const {
  const CfgTreeinfo* level = levelOfTree(treeLevel);
  return level ? level->getProduct() : 0;
}

// Counts at least 6 seconds and carries the fraction over to the next call. At 900 an hour, 6
// seconds grow 1.5: the call returns 1 and leaves 0.5 in fruitlt.
int Logic::genfruits(float seconds) {
  constexpr float kLeast = 6;
  const int anHour = getIsFruit() ? fruitInfo.speed : get_fruit_speed(player.getTreeLv());
  const auto grown =
      static_cast<float>(getfruitlt() + double{std::max(seconds, kLeast)} * std::max(anHour, 0) / 3600);
  const float whole = std::floor(grown);
  setfruitlt(grown - whole);
  // Converting a float beyond the range of int is undefined, hence the limit before the cast.
  return static_cast<int>(std::min<double>(whole, std::numeric_limits<int>::max()));
}

// Each passed stage adds tenths by its stars, and only their sum is divided, so small heights are
// not rounded away one by one. With 37 tenths and a level height of 50 the result is 53.
int Logic::gentreeheight() const {
  const ConfigParam& param = *ConfigParam::getInstance();
  int tenths = 0;
  for (const auto& [lv, rec] : passList.records) {
    const int height = rec->getStar() == 3   ? param.getHeight3s()
                       : rec->getStar() == 2 ? param.getHeight2s()
                                             : param.getHeight1s();
    tenths = sumWithin(tenths, height);
  }
  const CfgTreeinfo* level = levelOfTree(player.getTreeLv());
  return (level ? level->getHeight() : 0) + tenths / 10;
}

// Level 0 stands for all stages, by way of the whole range of int.
int Logic::genstarnumb(int treeLevel) const {
  if (treeLevel == 0) return getstarnumb(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
  const CfgTreeinfo* level = levelOfTree(treeLevel);
  return level ? getstarnumb(level->getStageA(), level->getStageB()) : 0;
}

// --- The tree's next level ---

bool Logic::canshowup() const {
  return passList.findPassrec(ConfigTree::getInstance()->getMaxStageByLv(player.getTreeLv())) != nullptr;
}

// Levels count from 1: level 2 covers the stages from kStagesOfTreeLevel + 1 to twice that
// constant.
int Logic::starNumOfTreeUp() const {
  const int last = player.getTreeLv() * kStagesOfTreeLevel;
  return getstarnumb(last - kStagesOfTreeLevel + 1, last);
}

int Logic::starNeedOfTreeup() const {
  const CfgTreeinfo* level = levelOfTree(player.getTreeLv());
  return level ? level->getUnlockStar() : 0;
}

// Mode 1 only returns the cost and changes nothing. Otherwise the tree goes up and the result is
// 1, or -1 when the config lacks the current level. No price is taken here.
int Logic::treeup(int mode) {
  constexpr int kOnlyAsk = 1;
  const CfgTreeinfo* level = levelOfTree(player.getTreeLv());
  if (!level) return -1;
  if (mode == kOnlyAsk) return level->getUpCost();

  dataChanged = true;
  // The level rises first, because the new branch and the height are worked out from it; the saves
  // and the reports to the server follow once all is set.
  player.lvup();
  branchList.addbranch(player.getTreeLv());
  player.setTreelength(gentreeheight());
  player.setStar(genstarnumb(0));
  savetime();
  saveplayer();
  __savefile(SaveKind::passList);
  __savefile(SaveKind::branches);
  nt_submitdata(true, false);
  nt_fruitinfo("");
  return 1;
}

// --- Rain ---

void Logic::rainstart() {
  RainReq().send(false);
  const auto betweenFlashes = static_cast<float>(getrainDtMax() / 4);
  timerNode->schedule("light", engine::TimerPlan::times(21, betweenFlashes),
                      [this](float) { dispatchEventDelay(Event::lightning, 0, 0, ""); });
  constexpr float kLongestWithoutReply = 40;
  // Should no reply come, this ends the rain. rainrecv() takes it off and uses the same name for
  // the regular end.
  timerNode->scheduleOnce("rainstop", kLongestWithoutReply, [this] {
    dispatchEventDelay(Event::rainEnded, 0);
    timerNode->unschedule("light");
  });
  dispatchEventDelay(Event::rainStarted, 0);
  setcloudSt(0);
  setcloudDt(static_cast<int>(getcloudDtMax()));
  savetime();
}

void Logic::rainrecv() {
  timerNode->unschedule("rainstop");
  // A rain that brings nothing ends at once, flashes included.
  if (rain.numb == 0) return endRain(*this);

  const auto seconds = static_cast<float>(getrainDtMax());
  timerNode->scheduleOnce("rainstop", seconds, [this] { endRain(*this); });
  // The shown number starts from the server's, and an earlier count is stopped before the new one
  // runs; otherwise both would add their parts.
  player.settreeFruit(fruitInfo.numb);
  stopCountingRain(*this);
  timerNode->run(addSlowly(*this, seconds, "rainfruit", rain.numb,
                           [this](int part) {
                             fruitInfo.numb = sumWithin(fruitInfo.numb, part);
                             player.settreeFruit(sumWithin(player.gettreeFruit(), part));
                           }),
                 kRainTween);
}

// Parts not yet added are dropped, and so is the save at the end of the count.
void stopCountingRain(Logic& logic) { logic.timerNode->stopActionByTag(kRainTween); }

// Until it is counted it waits with what levels have won, so every save has it, and whoever credits that
// credits this too.
void Logic::addfruitdelay(int n, float) {
  constexpr float kSeconds = 2;
  setStageFruit(sumWithin(getStageFruit(), n));
  timerNode->run(addSlowly(*this, kSeconds, "addfruitdelay", n, [this](int part) {
    // Others may have credited the waiting fruit meanwhile. If only 2 still wait when a part of 3
    // is due, 2 move over, so nothing is credited twice.
    const int waiting = std::min(part, getStageFruit());
    setStageFruit(getStageFruit() - waiting);
    player.setFruit(sumWithin(player.getFruit(), waiting));
    dispatchEvent(Event::goodsChanged, 0);
  }));
}

// --- What the server is told and asked ---

void Logic::nt_fruitinfo(const std::string& playerId) {
  FruitInfoReq request;
  request.optid = playerId.empty() ? player.getId() : playerId;
  request.send(false);
}

// Set before sending, the counter holds back further requests until it is 0 again. Returns whether
// one went out.
bool Logic::nt_fruitinfo_if() {
  if (getReqfruitdt() != 0) return false;
  setReqfruitdt(kFruitIsFreshFor);
  nt_fruitinfo("");
  return true;
}

void Logic::nt_fruitshou(const std::string&) {
  const auto harvest = [](Done done) { FruitShouReq().send(std::move(done), false); };
  if (screenHooks().isDoingFTUE(TutorialStep::harvest)) return harvest({});  // never ripe at the server
  claims::send(*this, {.kind = Claim::harvest, .goods = {{Item::fruit, fruitInfo.numb}}}, harvest);
}
void Logic::nt_shouFruitTrue() { ShouFruitSureReq().send(false); }

void Logic::nt_grabfruit(int n) {
  const auto& seats = treeState.seats;
  TreeFruitGrabReq request;
  request.setNumb(n);
  // A free seat has an empty id but keeps its place between the commas, as in "7,,9".
  request.setOptid(seats[0].getId() + "," + seats[1].getId() + "," + seats[2].getId());
  request.send(false);
}
