/*
 * Takes the player from the main screen into one of three events, does one thing there and gives
 * up quietly if the event's screen does not come or he has no life left. Each event has a helper
 * that enters it, clears what lies in the way and tells whether he has arrived. Rewards of a past
 * event need one that has ended, so those deeds first bring that about if nothing is owed. Only a
 * bought side-line life and an activity's score are noted in the ledger here; deeds() adds the
 * table at the end to its own.
 */
#include "tests/ledger/event_deeds.h"

#include "Classes/scene/activity/activity_account.h"
#include "Classes/scene/activity/activity_get_life.h"
#include "Classes/scene/activity/activity_rank_layer.h"
#include "Classes/scene/activity/activity_scene.h"
#include "Classes/scene/common/loading_layer.h"
#include "Classes/scene/juice_event/action_exchange.h"
#include "Classes/scene/juice_event/action_over_layer.h"
#include "Classes/scene/juice_event/action_ready_layer.h"
#include "Classes/scene/juice_event/action_scene.h"
#include "Classes/scene/mail/msg_scene.h"
#include "Classes/scene/side_line/fu_xian_energy_tip.h"
#include "Classes/scene/side_line/fu_xian_scene.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "framework/names/commands.h"
#include "logic/logic.h"
#include "logic/owed_rewards.h"
#include "tests/Classes/scene/first_hour/newcomer.h"
#include "tests/host/server/rival.h"
#include "tests/ledger/home.h"
#include "tests/story/levels.h"
#include "tests/story/main_screen.h"

namespace {

using Argument = const std::string&;

// In seconds. The loops below count in steps of one and stop as soon as the thing has come, so
// this is the longest wait, not the usual one.
constexpr float kUntilConfirmed = 11;  // or not

// The jump starts from the main scene, so he must be at home when this is called.
bool enterJuiceEvent(Player& player) {
  MainScene::find()->jumpToScene("gzkh");
  player.wait(1.5f);
  if (player.showing<ActionOverLayer>()) tapIfThere(player, {"btn_guanbi"});  // how the last event has ended
  player.wait(0.5f);
  return player.showing<ActionScene>() != nullptr;
}

// Leaves him in the midst of the run. Whatever needs him at home next has to bring him out of it.
void startJuiceRun(Player& player, Ledger&, Argument) {
  levels::useStandInMode();
  if (!enterJuiceEvent(player) || logic().actionInfo.getLife() == 0) return;
  player.tap("btn_qg");
  player.wait(0.5f);
  if (player.showing<ActionReadyLayer>()) player.tap("btn_go");
}

// Ends a run without playing one: the level and the juice are set by hand, then the event is sent
// that a finished level would send. Both must be set before it, as the closing dialog follows from
// it.
void endJuiceRunWith(Player& player, int juice) {
  if (!enterJuiceEvent(player)) return;
  logic().setCurrentLevel(2);  // till then there is nothing but juice
  logic().setJuiceCounts(juice);
  logic().dispatchEventDelay(Event::juiceLevelEnded, 0);
  player.waitFor<ActionOverLayer>();
  player.tap("btn_go");
}

void endJuiceRun(Player& player, Ledger&, Argument) { endJuiceRunWith(player, 60); }

void takeJuiceTiers(Player& player, Ledger&, Argument) {
  if (!enterJuiceEvent(player)) return;
  player.open(ActionExchange::create());
  // The button is found through the parent that it shares with txt_duan, so it is the one that
  // belongs to that text.
  player.tapAt(Player::middleOf(player.node("txt_duan")->parent()->childByName("btn_claim")));
}

// They wait in the mail box, before all else there: one for his rank, one for the tiers that he has not
// taken.
void takeLastJuiceReward(Player& player, Ledger& ledger, Argument) {
  // More than a question: each call lets a minute pass for the first requests and brings him home
  // before it looks for a juice reward in state 0.
  const auto isOwed = [&] {
    constexpr int kUntilFirstRequests = 60;
    player.letPass(kUntilFirstRequests);
    comeHome(player, ledger);
    return std::ranges::any_of(logic().xtRewards, [](const XtReward& reward) {
      return OwedBy(reward.getId()) == OwedBy::juiceEvent && reward.getState() == 0;
    });
  };
  // If nothing is owed, he earns 300 juice and stays away until the event is over. With 7200
  // seconds left, he leaves for 10800, an hour beyond the end. If still nothing is owed then, the
  // deed gives up.
  if (!isOwed()) {
    constexpr int kHour = 3600;
    endJuiceRunWith(player, 300);
    player.wait(2);
    leave(player, ledger, logic().actionInfo.getTime() + kHour);
    comeHome(player, ledger);
    if (!isOwed()) return;
  }
  player.open(MsgScene::create(), 0)->showPage(MsgScene::rewards, false);
  player.frame();
  // One tap takes one reward. If both wait, the other stays for a later deed.
  if (player.sees("pass_0")) player.tapAt(Player::middleOf(player.all("pass_0").front()));
}

// Until the answers are there or the busy page gives up. It teaches whoever comes for the first time.
template <class Screen>
bool enter(Player& player, const char* screen) {
  // Tries for up to eleven seconds. Whether he is there is asked again at the very end, because a
  // lesson may have led him to another screen meanwhile.
  MainScene::find()->jumpToScene(screen);
  for (float time = 0; time < kUntilConfirmed && !player.showing<Screen>(); ++time) player.wait(1);
  player.wait(1);
  if (FTUEManager::getInstance()->isDoingFTUE()) Newcomer(player).comeToRest();
  return player.showing<Screen>() != nullptr;
}

bool enterSideLine(Player& player) { return enter<FuXianScene>(player, "fuxian"); }

void openSideChest(Player& player, Ledger&, Argument) {
  // With 5 side maps passed he stays at home, with 6 he goes on. The count is asked first, so that
  // he doesn't enter for nothing.
  if (logic().player.getFxtoplv() <= 5 || !enterSideLine(player)) return;
  auto* chest = static_cast<engine::Widget*>(player.node("Button_Bonus5"));
  // A disabled button is not tapped, so the deed may end without a request for the chest.
  if (chest->isEnabled()) player.tapAt(Player::middleOf(chest));
}

void buySideLife(Player& player, Ledger& ledger, Argument) {
  // Right after a merge he still sees those of the other account.
  const bool isTold = ledger.bookings().knowsSideLine();
  const int livesOnTheWay = logic().fxBase.getLife();
  const bool isThere = enterSideLine(player);
  // Two counts are kept, since entering may replace the first. Say he has 3 lives before and 2
  // after: if the server's side-line record was known, at least 4 are expected of it, otherwise 3.
  // Whether he has paid is measured against the 2 in both cases, as that is what he sees when he
  // buys.
  const int ownLives = logic().fxBase.getLife(), livesBefore = isTold ? livesOnTheWay : ownLives;
  // Read before the purchase, because it is booked afterwards, when the game may already ask
  // another price.
  const int price = logic().fxBase.getDiamondPrice();
  if (!isThere || logic().player.getDiamond() < price) return;
  player.open(FuXianEnergyTip::create());
  tapIfThere(player, {"btn_hq"});
  const auto isPaid = [ownLives] { return logic().fxBase.getLife() > ownLives; };
  for (float time = 0; time < kUntilConfirmed && !isPaid(); ++time) player.wait(1);
  if (player.server().heldRequests() > 0) {  // he pays with the answer, however late
    // Lets the held requests through and gives their answers some frames, so that the count below
    // is final.
    player.server().mend();
    player.frame(20);
  }
  // Only a risen count proves the purchase. Without it neither the diamonds nor the life are
  // booked.
  if (!isPaid()) return;
  ledger.earn({{"diamonds", -price}});
  ledger.expect({.command = Command::sideLineData, .key = "life", .value = livesBefore + 1});
}

// --- The server's activity

bool enterActivity(Player& player) {
  // Settled before the ranking is closed, as that dialog only lies over the activity's screen.
  const bool isThere = enter<ActivityScene>(player, "activity");
  if (player.showing<ActivityRankLayer>()) tapIfThere(player, {"close"});  // how yesterday has ended
  player.wait(0.5f);
  return isThere;
}

// Does not look whether the try was bought, but waits out the whole time, so that an answer can
// come before the next deed.
void buyActivityTry(Player& player, Ledger&, Argument) {
  if (!enterActivity(player)) return;
  player.open(ActivityGetLife::create());
  tapIfThere(player, {"tool1/btn_go"});
  player.wait(kUntilConfirmed);
}

void startActivityLevel(Player& player, Ledger&, Argument) {
  // Chosen before he enters, since a lesson on the way may already start the level.
  levels::useStandInMode();
  if (!enterActivity(player) || logic().actionData.getLife() == 0) return;
  if (!player.showing<LoadingLayer>()) player.tap("tbn_tz");  // the lesson may have had him do it
  for (float time = 0; time < kUntilConfirmed && !player.showing<BaseGameLayer>(); ++time) player.wait(1);
}

// Goes on with a level that an earlier deed has started, or goes home and starts one. An ordinary
// level doesn't count: getSceneJion must say that this one belongs to the activity.
void winActivityLevel(Player& player, Ledger& ledger, Argument) {
  const auto isInLevel = [&player] {
    return player.showing<BaseGameLayer>() && logic().getSceneJion() == SCENE_JION_ACTIVITY;
  };
  if (!isInLevel()) {
    comeHome(player, ledger);
    startActivityLevel(player, ledger, "");
  }
  if (!isInLevel()) return;
  levels::waitForStart(player);
  levels::win(player);
  player.waitFor<ActivityAccount>(levels::kUntilDialog);
  // The score is read from the closing dialog and bound to the current cycle, so that it isn't
  // looked for in another one.
  ledger.expect({.command = Command::submitActivityScore,
                 .key = "score",
                 .value = std::stoi(player.text("df")),
                 .cycle = logic().getHd_Id()});
}

// Of the day before, in which somebody else was better: the first one's prize is no item.
void takeActivityReward(Player& player, Ledger& ledger, Argument) {
  // Looks at the cycle before the current one: in cycle 4 at the ranking of 3. In cycle 1 that
  // would be 0, for which no ranking is asked. A missing ranking, no rank or a reward already
  // taken all mean that nothing is owed.
  const auto isOwed = [] {
    const int cycle = logic().getHd_Id() - 1;
    const ActionRankData* ranking = cycle > 0 ? logic().getHdRank(cycle) : nullptr;
    return ranking && ranking->getMyRankLevel() > 0 && !logic().actionData.rewardIfGet(cycle);
  };
  if (!isOwed()) {
    // Dan's score comes first so that he leads. The frames after the win give the player's own
    // score time to reach the server before a day passes and the cycle becomes the last one.
    host::Rival(player.server(), "Dan", {.device = "dan"}).scoreInActivity(10'000'000);
    winActivityLevel(player, ledger, "");
    player.frame(20);
    leave(player, ledger, 86400);
    comeHome(player, ledger);
  }
  // On the first day of the next activity there is no ranking to open yet.
  if (!enterActivity(player) || logic().getHd_Id() < 2) return;
  player.open(ActivityRankLayer::create());
  player.wait(2);
  tapIfThere(player, {"btn_lqjl"});
}

}  // namespace

// Winning an activity's level is the one deed here that does not need him at home: coming home
// first would take him out of the level he has started.
std::vector<Deed> eventDeeds() {
  return {
      {.name = "start a juice run", .weight = 4, .request = "submitJuiceData", .act = startJuiceRun},
      {.name = "end a juice run", .weight = 4, .request = "submitJuiceData", .act = endJuiceRun},
      {.name = "take juice tiers",
       .weight = 4,
       .request = "submitJuiceData",
       .act = takeJuiceTiers,
       .isClaim = true},
      {.name = "take the last event's reward",
       .weight = 4,
       .request = "takeJuiceReward",
       .act = takeLastJuiceReward,
       .isClaim = true},
      {.name = "open a side chest",
       .weight = 4,
       .request = "submitSideLineData",
       .act = openSideChest,
       .isClaim = true},
      {.name = "buy a side-line life", .weight = 4, .request = "submitSideLineData", .act = buySideLife},
      {.name = "start an activity's level",
       .weight = 3,
       .request = "submitActivityData",
       .act = startActivityLevel},
      {.name = "win an activity's level",
       .weight = 3,
       .request = "submitActivityScore",
       .act = winActivityLevel,
       .needsHome = false},
      {.name = "buy an activity's try", .weight = 3, .request = "submitActivityData", .act = buyActivityTry},
      {.name = "take an activity's reward",
       .weight = 4,
       .request = "submitActivityData",
       .act = takeActivityReward,
       .isClaim = true},
  };
}
