/*
 * Applies the replies about trees to the player's own data or to that of the visited player,
 * depending on whose id the reply carries. For the own tree the server's count replaces the local
 * one, and a harvest or a grab credits the player before the event or the next request follows.
 * The harvest lesson of the tutorial cuts across this: it ignores counts from the server while it
 * runs and can finish even on a refusal. Message boards and grab records are stored page by page,
 * and notes still on their way are put back on top of the first page. ofTrees hands out the
 * handlers for good replies and for failures.
 */
#include <algorithm>
#include <limits>

#include "framework/names/items.h"
#include "framework/names/tutorial_steps.h"
#include "framework/numbers.h"
#include "framework/qm_user_default.h"
#include "framework/scene_manager.h"
#include "logic/claims.h"
#include "logic/rain.h"
#include "logic/replies/common.h"
#include "logic/screen_hooks.h"
#include "logic/visited_tree.h"
#include "logic/waiting_notes.h"
#include "net/net.h"
#include "net/replies/result_replies.h"

// The trees: their fruit, skins, tree houses and message boards. Most of these replies are about the own tree
// or the visited one, by their "optid".

namespace replies {
namespace {

bool isOwn(const Logic& logic, const std::string& optid) { return optid == logic.player.getId(); }

// --- The tree house ---

void treeFriendReport(Logic& logic, const TreeFriendReportRsp& reply) { logic.treeReports[3] = reply; }

void fruitOfTreeFriend(Logic& logic, const TreeFruitRsp& reply) {
  // Zero or a negative number credits nothing.
  if (reply.getFruit() >= 1) logic.player.addFruit(reply.getFruit());
}

// "k_2" is what was reported, "k_1" all that the server has not confirmed.
void fruitReported(Logic& logic, const TreeFruitGrabRsp&) {
  QMUserDefault& settings = *QMUserDefault::getInstance();
  // With 10 pending and 6 reported, 4 remain. A negative "k_2" counts as 0, so it cannot raise the
  // pending amount. Since "k_2" is then set to 0, a second confirmation takes nothing more away.
  logic.pendingGrabFruit = sumWithin(logic.pendingGrabFruit, -std::max(settings.getIntegerForKey("k_2"), 0));
  settings.setIntegerForKey("k_2", 0);
  settings.setIntegerForKey("k_1", logic.pendingGrabFruit);
  settings.save();
}

// --- Fruit ---

// The tutorial fills the crown by itself.
bool isHarvestTaught() {
  // Both ends count, so the harvest step itself is included.
  for (int step = TutorialStep::harvestFirst; step <= TutorialStep::harvest; ++step)
    if (screenHooks().isDoingFTUE(step)) return true;
  return false;
}

// It holds all that has grown or rained.
void followServersCount(Logic& logic, const FruitInfo& tree) {
  // Local counting ends before the server's number is taken over; otherwise fruit that is already
  // in that number could be added again.
  stopCountingRain(logic);
  logic.setfruitlt(0);
  logic.fruitInfo = tree;
}

void ownFruit(Logic& logic, const FruitInfo& reply) {
  // During the lesson the whole reply is dropped, with its event and its timers, so that the crown
  // filled by the tutorial is not overwritten.
  if (isHarvestTaught()) return;
  logic.setIsFruit(true);
  followServersCount(logic, reply);
  logic.player.settreeFruit(reply.numb);
  logic.saveplayer();
  logic.dispatchEventDelay(Event::treeFruitRefreshed, 0);
  logic.setReqfruitdt(Logic::kFruitIsFreshFor);
  // A rain time of 0 becomes 2, while another value is used as it came.
  logic.setcloudDt(reply.raintime != 0 ? reply.raintime : 2);
  logic.setfruitDt(0);
}

void fruitInfo(Logic& logic, const FruitInfo& reply) {
  if (isOwn(logic, reply.optid)) return ownFruit(logic, reply);
  if (SceneManager::getInstance()->getSceneByTag(kSceneVisit)) return;  // it shows another tree already
  logic.hyZfInfo.addFruitInfo(reply);
  setVisitedFruit(logic, reply);
}

void fruitInfoFailed(Logic& logic, int) { logic.dispatchEventDelay(Event::treeFruitRequestFailed, 0); }

// Both ways to a harvest, the ordinary one and the lesson, end here. The tree is set to 0 in the
// same step as the credit, and harvested relies on that to recognise a repeated answer.
void takeHarvest(Logic& logic, int n) {
  logic.up_bonus_tool(Item::fruit, n, 0, "");
  logic.addfruitdelay(n, 0);
  logic.player.settreeFruit(0);
  claims::settle(logic, Claim::harvest);
  logic.nt_shouFruitTrue();
}

// The lesson's crown is ripe on this device alone. The server lets it pass once; when that answer was lost,
// any other means the same.
bool finishHarvestLesson(Logic& logic) {
  if (!screenHooks().isDoingFTUE(TutorialStep::harvest)) return false;
  screenHooks().finishFTUE();
  // The lesson pays the full crown and not a number from the server. The caller learns from true
  // that the harvest has been credited and must not credit it again.
  takeHarvest(logic, logic.player.getTreeFruitMax());
  return true;
}

Ending harvested(Logic& logic, const FruitShouRsp& reply) {
  // A tree with no fruit has nothing left to credit. An answer that comes twice ends here the
  // second time, because takeHarvest has set the count to 0.
  if (logic.player.gettreeFruit() < 1) return reply.result;
  // The lesson is tried before the result is looked at, so a refusal also completes it. Outside
  // the lesson a refusal credits nothing and sends the failure event.
  if (!finishHarvestLesson(logic)) {
    if (reply.result != 0) {
      logic.dispatchEventDelay(Event::harvestFailed, 0);
      return reply.result;
    }
    takeHarvest(logic, reply.numb);
  }
  followServersCount(logic, reply.info);
  return kDone;
}

void harvestFailed(Logic& logic, int error) {
  // Only an error above 0 can complete the lesson, and listeners are then told of a harvest with
  // result 0. With another error the lesson goes on and the failure is announced.
  if (error > 0 && finishHarvestLesson(logic)) return logic.dispatchEvent(Command::harvest, 0);
  logic.dispatchEventDelay(Event::harvestFailed, 0);
}
void harvestConfirmed(Logic& logic, const ShouFruitSureRsp&) { logic.nt_fruitinfo(""); }

// FruitInfo::cangrab of a friend's tree, and the server's errors for a grab
constexpr int kGrabbedAlready = 2;
constexpr int kGrabbedBare = 3;

Ending grabbed(Logic& logic, const FruitGrabRsp& reply) {
  constexpr int kMissed = 1;
  // A miss is a normal outcome of the attempt, so it is announced and counted here and ends
  // quietly. Other refusals are returned as they are.
  if (reply.result == kMissed) {
    logic.dispatchEventDelay(Event::grabRefused, 0);
    logic.up_click("stolen_fruit", "failed");
    return kQuiet;
  }
  if (reply.result != 0) return reply.result;

  logic.fruitGrab = reply;
  // The product is formed in 64 bits and then limited. Grabbing 20 three times gives 60, while
  // 100000 times 100000 gives 2147483647 instead of overflowing, and a negative product gives 0.
  const auto n = static_cast<int>(
      std::clamp<int64_t>(int64_t{reply.times} * reply.numb, 0, std::numeric_limits<int>::max()));
  logic.player.addFruit(n);
  logic.up_bonus_tool(Item::fruit, n, 0, "");
  FruitInfo& tree = logic.hyFruitInfo;
  // The tree and the list of tree times must agree that this friend has been grabbed from, so the
  // mark is set first and then copied into the list.
  tree.cangrab = kGrabbedAlready;
  logic.treeTime.setItem(tree.optid, tree.cangrab, tree.time);
  // The friend may not be in the list, in which case there is no entry to update.
  if (PlayerInfo* owner = logic.getHyById(logic.hyPlayer.getId())) owner->settreeFruit(tree.numb);
  logic.up_click("stolen_fruit", "successed");
  if (reply.times >= 2) logic.up_click("sf_additons", std::to_string(reply.times));
  return kDone;
}

void grabFailed(Logic& logic, int error) {
  // These two errors have the same numbers as the states of cangrab, so they can be stored
  // directly. Other errors leave the state alone, but the event goes out with the error in each
  // case.
  if (error == kGrabbedAlready || error == kGrabbedBare) logic.hyFruitInfo.cangrab = error;
  logic.dispatchEventDelay(Event::grabRefused, 0, error, "");
}

Ending rain(Logic& logic, const RainRsp& reply) {
  if (reply.result != 0) {
    logic.dispatchEventDelay(Event::rainEnded, 0);
    return reply.result;
  }
  logic.rain = reply;
  // The limit comes before the cast: -1 would otherwise turn into a huge unsigned number and the
  // rain would hardly end.
  logic.setrainDtMax(static_cast<unsigned>(std::max(reply.time, 0)));
  logic.rainrecv();
  return kDone;
}

Ending friendsTreeTimes(Logic& logic, const TreeTimeRsp& reply) {
  if (reply.result == 0) logic.treeTime = reply;
  return reply.result;
}

// --- Skins ---

void skins(Logic& logic, const SkinInfo& reply) {
  // The own skins are merged with those held already, then opened up by level, and saved last so
  // that the file has both changes. Skins of a visited tree are not saved here.
  if (isOwn(logic, reply.optid)) {
    logic.skinInfo.combine(reply, 0);
    logic.skinInfo.unlockByLevel(logic.player.getToplv());
    logic.saveSkinInfo();
  } else {
    logic.hyZfInfo.addSkinInfo(reply);
    setVisitedSkins(logic, reply);
  }
}

// --- The message board, and who grabbed fruit ---

// Only the first page has the newest entry.
void tellNews(Logic& logic, int page, int event) {
  // The page is checked first, so for later pages haveNewMessage is not called at all.
  if (page == 1 && logic.haveNewMessage() != 0) logic.dispatchEventDelay(event, 0);
}

// A page that comes while a note is still on its way to the server lacks that note.
void joinWaitingNotes(std::map<int, LybGetRsp>& pages) {
  const auto waiting = pages.find(kWaitingNotes);
  if (waiting == pages.end()) return;
  // Once no request to write is awaited, the notes have no further use and their entry is removed
  // from the map.
  if (!Net::getInstanse()->awaits(Command::writeOnBoard)) return void(pages.erase(waiting));
  std::vector<LybItem>& newest = pages[1].entries;
  // The notes go in front of the newest entries in their own order. Their entry stays in the map,
  // so that a first page loaded again before the answer can get them too. Creating page 1 does not
  // invalidate the iterator, as a std::map keeps its iterators on insertion.
  newest.insert(newest.begin(), waiting->second.entries.begin(), waiting->second.entries.end());
}

void boardPage(Logic& logic, const LybGetRsp& reply) {
  const bool isOwnBoard = isOwn(logic, reply.optid);
  if (isOwnBoard) {
    logic.lybGet = reply;
    logic.addLybPageInfo(reply.page, reply);
  } else {
    logic.hyLybGet = reply;
    logic.addHyLybPageInfo(reply.page, reply);
    logic.setHyMessage(true);
  }
  // This must follow the storing above, because the notes are inserted into the stored page and
  // not into the reply.
  if (reply.page == 1) joinWaitingNotes(isOwnBoard ? logic.lybPages : logic.hyLybPages);
  tellNews(logic, reply.page, Event::boardHasNews);
  fetchHeads(logic, reply.entries, &LybItem::id, &LybItem::wxhead);
}

void grabRecords(Logic& logic, const GrabRecordRsp& reply) {
  if (isOwn(logic, reply.optid)) {
    logic.grabRecord = reply;
    logic.addGrabPageInfo(reply.page, reply);
    logic.setGrabGet(true);
    tellNews(logic, reply.page, Event::visitRecordsHaveNews);
  } else {
    logic.hyGrabRecord = reply;
    logic.addHyGrabPageInfo(reply.page, reply);
    logic.setHyGrab(true);
  }
  fetchHeads(logic, reply.entries, &GrabRecordItem::id, &GrabRecordItem::wxhead);
}

void grabRank(Logic& logic, const GrabRankRsp& reply) {
  (isOwn(logic, reply.optid) ? logic.grabRank : logic.hyGrabRank) = reply;
}

// The three tree house commands share tellResult, as nothing of their replies is stored here.
constexpr Handler kGood[] = {
    {Command::inviteToTreeHouse, with<tellResult>},
    {Command::cancelTreeHouseInvitation, with<tellResult>},
    {Command::removeFromTreeHouse, with<tellResult>},
    {Command::treeFriendReport, with<treeFriendReport>},
    {Command::treeFruit, with<fruitOfTreeFriend>},
    {Command::takeTreeFruit, with<fruitReported>},
    {Command::fruitInfo, with<fruitInfo>},
    {Command::harvest, with<harvested>},
    {Command::confirmHarvest, with<harvestConfirmed>},
    {Command::grabFruit, with<grabbed>},
    {Command::rain, with<rain>},
    {Command::friendsTreeTimes, with<friendsTreeTimes>},
    {Command::skins, with<skins>},
    {Command::boardPage, with<boardPage>},
    {Command::grabRecords, with<grabRecords>},
    {Command::grabRank, with<grabRank>},
};

constexpr FailureHandler kFailed[] = {
    {Command::fruitInfo, fruitInfoFailed},
    {Command::grabFruit, grabFailed},
    {Command::harvest, harvestFailed},
};

}  // namespace

Family ofTrees() { return {kGood, kFailed}; }

}  // namespace replies
