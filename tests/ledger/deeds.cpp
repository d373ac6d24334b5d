/*
 * Acts out named deeds on the running game and tells the ledger what they must leave the player
 * with. The table in deeds() ties a name to its function; deedOf finds the row for a written deed,
 * argumentOf cuts off what follows the name, and secondsOf reads that as a time. An act whose
 * conditions are not met returns before it books a gain or a loss. The claims book nothing
 * themselves. Since a session may end with a request, several acts look where the player is before
 * they go on.
 */
#include "tests/ledger/deeds.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include "Classes/config/config_tree.h"
#include "Classes/scene/common/feature_switch.h"
#include "Classes/scene/entry/bind_wx_layer.h"
#include "Classes/scene/entry/fm_scene.h"
#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "Classes/scene/mail/msg_scene.h"
#include "Classes/scene/play/game_target_tip.h"
#include "Classes/scene/side_line/side_progress.h"
#include "Classes/scene/sign_in/continue_login_layer.h"
#include "Classes/scene/sign_in/login_award_month_layer.h"
#include "Classes/scene/skins/skins_layer.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/base/text_format.h"
#include "framework/names/items.h"
#include "framework/names/switches.h"
#include "framework/names/tutorial_steps.h"
#include "host/level/direct_level.h"
#include "logic/logic.h"
#include "tests/Classes/scene/first_hour/newcomer.h"
#include "tests/host/server/rival.h"
#include "tests/ledger/event_deeds.h"
#include "tests/ledger/home.h"
#include "tests/ledger/social_deeds.h"
#include "tests/ledger/troubles.h"
#include "tests/ledger/wins.h"
#include "tests/story/levels.h"
#include "tests/story/main_screen.h"
#include "tests/story/phone.h"

using namespace std::string_literals;

namespace {

using Argument = const std::string&;

// --- Winning and buying

// A session that has ended takes him to the title with the next request.
bool isStillHome(Player& player) {
  // This request is only a probe; the frames let its answer arrive and change the scene before the
  // scene is looked at.
  logic().nt_msglist();
  player.frame(20);
  return player.showing<MainScene>() != nullptr;
}

// Before the level, in it, or with what it brings
bool teaches(int level) {
  // When this is true, win leaves the level to Newcomer in the shipped modes, as a lesson expects
  // its own taps.
  return FTUEManager::getInstance()->willDoFTUE({TutorialStep::ofLevel(level), TutorialStep::harvestFirst});
}

// False when a request that was still on its way has told him that his session is over.
bool enterLevel(Player& player, const BaseLevelInfo& level) {
  levels::useStandInMode();
  host::openLevel(level, {}, nullptr);
  const auto isAtTitle = [&player] { return player.showing<FmScene>() != nullptr; };
  // The title counts as an end of the wait too, or a session that ends here would leave it waiting
  // for a level that never begins. The target tip covers the level until it is tapped away.
  player.waitUntil("the level has begun", [&] {
    if (player.showing<GameTargetTip>()) player.tapAt(windowCentre());
    return isAtTitle() || (player.showing<BaseGameLayer>() && levels::current(player).waitsForMove());
  });
  return !isAtTitle();
}

// Plays the level after the highest one: with 7 won, that is level 8. Nothing happens when his
// tree does not allow that level yet.
void win(Player& player, Ledger& ledger, Argument) {
  const int next = logic().player.getToplv() + 1;
  if (next > ConfigTree::getInstance()->getMaxStageByLv(logic().player.getTreeLv())) return;
  const BaseLevelInfo& level = levels::mainLine(next);
  const bool learns = teaches(next);
  if (learns) {
    if (!Logic::ifHaveNet() || !isStillHome(player)) return;
    levels::useShippedModes();
    Newcomer(player).playThrough(next);
    ledger.read(player.server().takeAnswers());
    ledger.noteLesson();
  } else {
    if (!enterLevel(player, level)) return;
    levels::win(player);
    // The title may come in place of the dialog. The win is noted in both cases, since noteWins
    // follows without asking which it was.
    const auto isOver = [&player] { return player.showing<GameStateLayer>() || player.showing<FmScene>(); };
    player.waitUntil("the level is over", isOver, levels::kUntilDialog);
  }
  // The number kept from before the level is passed on, because the player's highest level may
  // have moved by now.
  noteWins(ledger, next);
  if (learns) ledger.forgetLives();  // who knows how often he has tried
}

// Takes five lives at once without playing. With unlimited lives the subtraction is not even
// tried, and a result other than 0 means that it was refused, so the ledger changes only when the
// lives are really gone.
void lose(Player&, Ledger& ledger, Argument) {
  constexpr int kLives = 5;
  if (logic().isUnlimitEnegy() || logic().stage_sub_enegy(kLives) != 0) return;
  ledger.addLives(-kLives);
}

// The ledger counts this apart, because goodsOf leaves unlimited lives out of the goods.
void getUnlimitedLives(Player&, Ledger& ledger, Argument) {
  logic().addtool(Item::unlimitedEnergy1h, 1, true, 0);
  ledger.addUnlimitedLives(1);
}

// Plays his highest side map, or map 1 if he has none: map 3 gives a score of 3000. The name
// booked must be spelled as in goodsOfPlayer, or the two would never meet in a comparison.
void winSideMap(Player&, Ledger& ledger, Argument) {
  const int map = std::max(logic().player.getFxtoplv(), 1), score = 1000 * map;
  if (map > side_line::mapCount()) return;
  FxLvScore& result = logic().fxLvData.levels[map];
  result.lv = map;
  result.score = score;
  // Stored as not submitted and saved before the request leaves, so the score is on the device
  // whatever becomes of that request.
  result.submited = 0;
  logic().saveFxlvdata();
  logic().nt_FxPassSubmit(map, score);
  side_line::passMap(map);
  ledger.earn({{"score on side map " + std::to_string(map), score}});
}

// The node "skin4/btn_money" and the booked "skin 4 of kind 1" repeat the numbers of the constants
// as text, so they must change together.
void buySkin(Player& player, Ledger& ledger, Argument) {
  constexpr int kFruit = 1, kSkin = 4, kPrice = 88;
  SkinItem* skin = logic().skinInfo.getSkinItem(kFruit, kSkin);
  const bool isOffered = isFeatureOn(Switch::decorations) && skin && skin->isLock();
  // The probe stands last, because it sends a request and lets frames pass, which is of no use
  // when the skin can't be bought anyway.
  if (!isOffered || logic().player.getDiamond() < kPrice || !isStillHome(player)) return;
  player.tap(ButtonId::decorations);
  player.waitFor<SkinsLayer>();
  player.wait(1);
  player.tap("btn_shuding");
  player.tap("skin4/btn_money");
  ledger.earn({{"diamonds", -kPrice}, {"skin 4 of kind 1", 1}});
  player.tap("btn_wc");
  player.waitUntilGone<SkinsLayer>();
}

// --- Paying. All goods here have one price point.

void order(Player& player, Ledger& ledger, Argument goods) {
  constexpr int kSixYuan = 1;
  const bool isDiamonds = goods == "60 diamonds";
  const int item = isDiamonds ? Item::diamond : Item::hammer, count = isDiamonds ? 60 : 1;
  // With the answers held, the order is still open when this deed ends. A later pay can release
  // it.
  phone::answerPayments(phone::Answer::held);
  // The ledger is given the same text that goes along with the payment: item and count, joined by
  // an underscore.
  const std::string userData = engine::fillText("%d_%d", {item, count});
  logic().orderPay(
      kSixYuan, [=](int) { logic().addtool(item, count, true, 0); }, userData, 0);
  player.frame(5);
  ledger.order(userData);
}

// Releases every answer that is held, not just its own. If two orders still wait from earlier, the
// loop closes three.
void pay(Player& player, Ledger& ledger, Argument goods) {
  order(player, ledger, goods);
  while (phone::releaseAnswer()) ledger.closeOrder(true);
}

// --- Claims

void harvest(Player& player, Ledger&, Argument) {
  // Without ripe fruit there is nothing to tap, and the deed ends at once.
  if (!logic().fruitInfo.isGrab()) return;
  main_screen::jumpTo(player, "top");
  if (!player.showing<MainScene>()) return;  // his session has ended
  player.tapAt(player.node("crown")->worldPoint({1280, 1150}));
}

// The frame after the page is chosen lets its rows appear. Only the first gift is taken, and an
// empty page is left untapped.
void takeGift(Player& player, Ledger&, Argument) {
  MsgScene* mail = player.open(MsgScene::create(), 0);
  mail->showPage(MsgScene::rewards, false);
  player.frame();
  if (player.sees("pass_0")) player.tapAt(Player::middleOf(player.all("pass_0").front()));
}

// Ann's life has to be with the server before isStillHome sends its request and the mail box
// opens. If she can't send another, the deed goes on with what is there.
void takeLife(Player& player, Ledger&, Argument) {
  try {
    host::Rival friendOfHis(player.server(), "Ann", {.device = "ann"});
    friendOfHis.befriend(logic().player.getId());
    friendOfHis.sendLife(logic().player.getId());
  } catch (const std::runtime_error&) {  // the last one still waits
  }
  if (!isStillHome(player)) return;
  MsgScene* mail = player.open(MsgScene::create(), 0);
  mail->showPage(MsgScene::livesGiven, false);
  player.frame();
  if (mail->getVisibleCell(MsgScene::livesGiven) > 0)
    player.tapAt(Player::middleOf(player.all("pass").front()));
}

// Unless its own requests find that his session has ended.
template <class Dialog>
void openAndTap(Player& player, Dialog* dialog, const char* button) {
  if (!dialog) return;
  EvtLayer::addToScene(dialog, 1, 0);
  // After this second the pointer is no longer used: if the title has come, the dialog went with
  // its scene, so the screen is asked instead.
  player.wait(1);
  if (player.showing<Dialog>()) tapIfThere(player, {button});
}
void signInOfMonth(Player& player, Ledger&, Argument) {
  openAndTap(player, LoginAwardMonthLayer::create(true), "btn_qd");
}
void signInOfWeek(Player& player, Ledger&, Argument) {
  openAndTap(player, ContinueLoginLayer::create(), "btn_go");
}

// --- Accounts

void bindAccount(Player& player, Ledger& ledger, Argument account) {
  // The phone's account and the ledger's note are set before the button is tapped, as the tap
  // starts the binding.
  if (logic().isBindedWx()) return;
  phone::setSocialAccount(account);
  ledger.noteBinding(account);
  openAndTap(player, BindWxLayer::create(), "btn_go");
}

// What the game uploads before it wipes the device is his again with the next login. Only trouble excuses it.
void logOut(Player& player, Ledger& ledger, Argument) {
  // Compares the requests that arrived during the logout with the answers that carry error 0. If
  // three arrived and three were taken, it is like a new phone; if only two were, or a request was
  // held before, the ledger notes a logout with trouble.
  host::TestServer& server = player.server();
  player.frame(40);  // until nothing is on its way
  ledger.read(server.takeAnswers());
  // Counted after the older answers have been taken out, so that both numbers cover the logout
  // alone.
  const auto before = std::ssize(server.arrivals());
  const bool isStuck = server.heldRequests() > 0;
  logic().logoutToFm();
  player.frame(20);
  const auto answers = server.takeAnswers();
  ledger.read(answers);
  // Records that are still there show that the device was not wiped, so there is no logout to
  // note.
  if (!logic().passList.records.empty()) return;
  const auto taken = std::ranges::count(answers, 0, &host::TestServer::Answer::error);
  const bool metTrouble = isStuck || taken != std::ssize(server.arrivals()) - before;
  metTrouble ? ledger.noteLogout() : ledger.noteNewPhone();
}

// --- Time

void stay(Player& player, Ledger&, Argument time) { player.letPass(secondsOf(time)); }
// leave notes a new day from 86400 seconds on: "50 min" is 3000 and brings none, "2 days" is
// 172800 and does.
void goAway(Player& player, Ledger& ledger, Argument time) { leave(player, ledger, secondsOf(time)); }

// Only the six seconds pass here. The named time serves just to tell whether a new day is to be
// noted.
void closeGame(Player& player, Ledger& ledger, Argument time) {
  player.wait(6);  // until all is saved
  if (time.ends_with("days")) ledger.noteNewDay();
}
// Answers that have already come are booked before the kill. Unlike closeGame, this does not wait
// for saving, so what is unsaved may be lost.
void beKilled(Player& player, Ledger& ledger, Argument) {
  ledger.read(player.server().takeAnswers());
  ledger.noteKill();
  player.kill();
}

}  // namespace

// The table is built at the first call and stays until the program ends, so the references that
// deedOf hands out remain valid.
const std::vector<Deed>& deeds() {
  static const std::vector<Deed> all = [] {
    std::vector<Deed> some{
        {.name = kNewcomer, .weight = 0, .act = [](Player&, Ledger&, Argument) {}, .needsHome = false},
        {.name = "win", .weight = 14, .request = "submitData", .act = win},
        {.name = "lose", .weight = 6, .act = lose},
        {.name = "get unlimited lives", .weight = 2, .act = getUnlimitedLives},
        {.name = "win a side map", .weight = 4, .request = "submitSideLevel", .act = winSideMap},
        {.name = "buy a skin", .weight = 4, .request = "buySkin", .act = buySkin},
        {.name = "pay for", .weight = 6, .arguments = {"60 diamonds", "a hammer"}, .act = pay},
        {.name = "order", .weight = 6, .arguments = {"60 diamonds", "a hammer"}, .act = order},
        {.name = "harvest", .weight = 10, .request = "harvest", .act = harvest, .isClaim = true},
        {.name = "take a gift", .weight = 10, .request = "takeMailReward", .act = takeGift, .isClaim = true},
        {.name = "take a friend's life",
         .weight = 6,
         .request = "answerMail",
         .act = takeLife,
         .isClaim = true},
        {.name = "sign in", .weight = 5, .request = "submitSignIn", .act = signInOfMonth, .isClaim = true},
        {.name = "sign in for the week",
         .weight = 5,
         .request = "submitSignIn",
         .act = signInOfWeek,
         .isClaim = true},
        {.name = "bind",
         .weight = 8,
         .request = "login",
         .arguments = {"robin", "robin", "maya", "finn"},
         .act = bindAccount},
        {.name = "log out", .weight = 4, .request = "submitData", .act = logOut},
        {.name = "stay",
         .weight = 6,
         .arguments = {"2 min", "12 min", "1 h"},
         .act = stay,
         .needsHome = false},
        {.name = "away",
         .weight = 8,
         .arguments = {"5 min", "50 min", "4 h", "2 days", "6 days"},
         .act = goAway,
         .needsHome = false},
        {.name = "closed",
         .weight = 8,
         .arguments = {"1 min", "2 h", "3 days"},
         .act = closeGame,
         .needsHome = false,
         .endsRun = true},
        {.name = "killed", .weight = 5, .act = beKilled, .needsHome = false, .endsRun = true},
    };
    // Names must differ across all these lists, since deedOf keeps the first of two equal names.
    for (const auto& more : {eventDeeds(), socialDeeds(), troubles::deeds()})
      some.insert(some.end(), more.begin(), more.end());
    return some;
  }();
  return all;
}

// "win a side map" is no "win".
const Deed& deedOf(const std::string& text) {
  // The longest name that fits wins: "sign in for the week" fits "sign in" with 7 characters and
  // its own row with 20. The added space makes a name end at a word, and lets a deed without an
  // argument match too.
  const Deed* found = nullptr;
  for (const Deed& deed : deeds())
    if ((text + ' ').starts_with(deed.name + " "s) &&
        (!found || std::strlen(deed.name) > std::strlen(found->name)))
      found = &deed;
  if (!found) throw std::invalid_argument("there is no deed \"" + text + '"');
  return *found;
}

// For "pay for 60 diamonds" the name has 7 characters, so the text from position 8 is returned.
// For a bare "win", min keeps the start at 3, which gives "" where 4 would make substr throw.
std::string argumentOf(const std::string& text) {
  return text.substr(std::min(text.size(), std::string(deedOf(text).name).size() + 1));
}

int secondsOf(const std::string& time) {
  // What ends in neither "min" nor "h" is taken as days: "4 h" is 14400, "6 days" is 518400. Text
  // without a leading number gives 0 by way of atoi.
  const int number = std::atoi(time.c_str());
  if (time.ends_with("min")) return 60 * number;
  return (time.ends_with("h") ? 3600 : 86400) * number;
}
