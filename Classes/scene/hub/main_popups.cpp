// What the main screen opens by itself: the popups of a login, the calendars, offers and invitations.
#include "Classes/audio/audio.h"
#include "Classes/scene/common/feature_switch.h"
#include "Classes/scene/common/pop_window_manager.h"
#include "Classes/scene/common/pw_manager.h"
#include "Classes/scene/common/tip_box.h"
#include "Classes/scene/entry/bind_wx_layer.h"
#include "Classes/scene/hub/hub_screens.h"
#include "Classes/scene/hub/m_comment_layer.h"
#include "Classes/scene/hub/main_scene.h"
#include "Classes/scene/hub/map_buttons.h"
#include "Classes/scene/hub/slide_left_menu.h"
#include "Classes/scene/sign_in/continue_login_layer.h"
#include "Classes/scene/sign_in/sign_requests.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/files/key_value_store.h"
#include "framework/csv_parser.h"
#include "framework/names/ad_positions.h"
#include "framework/names/child_tags.h"
#include "framework/names/switches.h"
#include "framework/numbers.h"
#include "framework/qm_user_default.h"
#include "logic/logic.h"
#include "source/pelora/core/dates.h"

namespace {

using Order = PopWindowManager::PopWindowOrder;

// Holds the day on which the calendars were last queued, as text. checkDailyLogin compares it with
// today's, so they come by themselves once a day at most.
constexpr char kCalendarsQueuedOn[] = "Pop_Continue_Date";
constexpr int kSkinsPage = 1, kVisitsPage = 2;  // for Logic::getPageOpenState()

// Whether there is such a window.
bool queue(EvtLayer* window, Order order, bool bringsNext = true) {
  // A screen that could not be built arrives here as null. The result lets the calendars tell
  // whether they have anything to offer.
  if (!window) return false;
  // Set before the window is queued, so that closing it brings the next one. Without this the
  // queue rests after the window.
  if (bringsNext) window->popNextWindows();
  PopWindowManager::getInstance()->addWindowToMainScene(window, order, 1, 1);
  return true;
}

void askForReviewOnThirdDay() {
  // The mark is stored when the layer was really shown, not merely when the third day has come.
  if (logic().get_signdays() == 3 && MCommentLayer::show(false))
    QMUserDefault::getInstance()->setIntegerForKey("pop_mcomment", 1);
}

void queueBindPrompt() {
  constexpr int kFromLevel = 11;
  // Level 10 is still too low, 11 is enough.
  if (logic().player.getToplv() < kFromLevel || !BindWxLayer::isPromptDue()) return;
  BindWxLayer::notePrompted();
  queue(hub_screens::bindAccount(), Order::bindAccount);
}

bool queueRunOfLogins() { return queue(hub_screens::loginRewards(), Order::loginCalendar); }

// Whether there are any for today. A run that begins anew joins them later.
bool queueCalendars(bool isNewRun) {
  // For a run that begins anew this is true without queueing anything: the || stops before
  // queueRunOfLogins. The window would still show the old count, so checkDailyLogin queues it
  // after the server has confirmed the reset.
  const bool offersRun = !logic().is_continueSign() && (isNewRun || queueRunOfLogins());
  const bool offersMonth =
      (offersRun || !logic().is_sign()) && queue(hub_screens::monthlySignIn(false), Order::monthlySignIn);
  // Without a window the date isn't stored, so a later check on the same day may still offer one.
  if (!offersRun && !offersMonth) return false;
  engine::settings().setText(kCalendarsQueuedOn, pelora::getTodayString());
  engine::settings().save();
  return true;
}

bool wasAwayTooLong() {
  const CSVParser table(ContinueLoginLayer::kTable);
  const CSVParser::Row* limits = table[0];
  constexpr size_t kMostDaysAway = 4;
  // The limit is the fifth value of the first row. A table that is missing or too short means that
  // nobody was away too long.
  if (!limits || limits->size() <= kMostDaysAway) return false;
  const uint64_t lastLogin = logic().player.getLastLoginTime();
  engine::log("lastLoginDateString " + ContinueLoginLayer::l2time(lastLogin));
  // Compares whole days and has to exceed the limit. If that were 7, a last login on day 100 would
  // still count on day 107 and begin a new run on day 108.
  return ContinueLoginLayer::dayOf(logic().serverClock) - ContinueLoginLayer::dayOf(lastLogin) >
         leadingInt((*limits)[kMostDaysAway]);
}

}  // namespace

// The first window shows before the calendars join the queue. Where there was none, they are the first.
void MainScene::showEntryPopups() {
  askForReviewOnThirdDay();
  // A newcomer gets none of the windows below.
  if (isInTutorial()) return;
  for (const int kind : {GiftKind::pack, GiftKind::item})
    PWManager::getInstance()->show(kind, GiftPosition::mainStart, 0, true);
  initLogin();
  queueBindPrompt();
  showQueuedWindowSoon();
  if (!openedNotice) logic().nt_preload_notice();
}

// It waits while a dialog lies there, such as the wheel, or one that the player has opened.
void MainScene::showQueuedWindowSoon() { PopWindowManager::getInstance()->showOneWindowSoon(*parent()); }

// --- Signing in

void MainScene::initLogin() {
  if (!logic().signInfo.isKnown) logic().nt_getSignInfo(false);
  // Gives the answer about the sign-in state a moment to arrive, as the check does nothing without
  // it.
  scheduleOnce("mainscene_delay_showcontinuelogin", 0.7f, [this] { checkDailyLogin(); });
}

void MainScene::checkDailyLogin() {
  if (isInTutorial() || childByTag(ChildTag::signIn) || !isFeatureOn(Switch::loginRewards) ||
      !logic().signInfo.isKnown || engine::settings().text(kCalendarsQueuedOn) == pelora::getTodayString())
    return;
  // Worked out before anything is queued, because it decides whether the run of logins may join
  // now or has to wait for the server.
  const bool isNewRun = wasAwayTooLong();
  // While the dialog before a level is open, queueCalendars isn't called at all. The date
  // therefore isn't stored either, and the calendars can come later that day.
  if (!parent()->childByTag(ChildTag::levelReady) && queueCalendars(isNewRun)) showQueuedWindowSoon();
  if (!isNewRun) return;
  sign_requests::send([] { logic().nt_newsign_data(false, -1, -1, -1, 0, logic().serverClock, -1); },
                      [offerNewRun = whileOpen([this] {
                         if (queueRunOfLogins()) showQueuedWindowSoon();
                       })](bool isConfirmed) {
                        // Without a confirmation the old count stays and no window is offered, so
                        // that device and server agree. With one, the count goes to zero before
                        // the window is built and reads it.
                        if (!isConfirmed) return;
                        logic().signInfo.weeklycount = 0;
                        logic().signInfo.weeklytime = logic().serverClock;
                        offerNewRun();
                      });
}

void MainScene::addSignDialog(SignDialog kind, bool quietly) {
  // Both calendars share one tag, so just one of them can be open at a time. The quiet way exists
  // for the monthly one alone.
  if (kind == SignDialog::none || childByTag(ChildTag::signIn)) return;
  EvtLayer* dialog =
      kind == SignDialog::monthly ? hub_screens::monthlySignIn(quietly) : hub_screens::loginRewards();
  if (dialog) addChild(dialog, 100, ChildTag::signIn);
}

void MainScene::onSignInState() {
  signButton_->setVisible(true);
  if (ContinueLoginLayer::canShow()) continueSignIcon_->parent()->setVisible(true);
  showSignInDots();
  resetButtonPos();
  // The exchange empties the pending choice as it is used, so a later answer from the server
  // doesn't open the dialog again.
  if (!childByTag(ChildTag::signIn)) addSignDialog(std::exchange(pendingSignDialog_, SignDialog::none));
}

// --- Introductions and offers. The switches of both features also ask for the player's level.

void MainScene::zfTipPage() {
  // Shown until its page counts as opened. It is queued without popNextWindows, unlike the
  // introduction of the skins below.
  if (!logic().getPageOpenState(kVisitsPage) && isFeatureOn(Switch::visitFriends))
    queue(hub_screens::visitIntroduction(), Order::visitIntroduction, false);
}

void MainScene::zbTipPage() {
  if (!logic().getPageOpenState(kSkinsPage) && isFeatureOn(Switch::decorations))
    queue(hub_screens::skinsIntroduction(), Order::skinsIntroduction);
}

void MainScene::offerTurntable(bool onEntering) {
  constexpr int kPercent = 30, kAfterLevel = 23;
  // Cuts the random share down to a whole number: 0.3 gives 29 and wins, 0.31 gives 30 and loses.
  const auto isDrawn = [] { return static_cast<int>(engine::randShare() * 99.9999) < kPercent; };
  const auto isReady = [] {
    return isTurntableOffered() && logic().isVedioAdReady(AdPosition::turntableVideo);
  };
  // Looks at the scene when it runs, not when it is scheduled, since a dialog may have opened
  // during the delay.
  const auto offer = [this] {
    if (!holdsRealDialog(*parent()) && !isGuarded(*parent())) jumpToScene("dzp");
  };
  if (!onEntering) {
    if (isReady() && isDrawn()) offer();
  } else if (isDrawn() && isReady() && logic().player.getToplv() > kAfterLevel) {
    scheduleOnce("mainscene_showrotary", 0.3f, offer);
  }
}

void MainScene::gotoPop(Pop kind) {
  const int number = static_cast<int>(kind);
  // The number does two jobs: it is the tag that blocks a second window, and the z of the new one.
  // Taps are reported even when the place is taken.
  const bool isFree = !parent() || !parent()->childByTag(number);  // a queued window bears the tag 1
  switch (kind) {
    case Pop::addFruit:
      reportMapTap("fruit");
      if (isFree) addToScene(hub_screens::addFruit(), number, ChildTag::addFruit);
      break;
    case Pop::shop:
      reportMapTap("diamond");
      if (isFree) jumpToScene("shop");
      break;
    case Pop::addEnergy:
      reportMapTap("life");
      if (isFree) addToScene(hub_screens::addEnergy(), number, ChildTag::addEnergy);
      break;
    case Pop::treeUpgraded:
      audio_treelvup();
      if (isFree) addToScene(hub_screens::treeUpgraded(), number, ChildTag::treeUpgraded);
      break;
    case Pop::freeDiamonds:
      playDiamondVideo();
      logic().up_click("pigeon_gift", "2");
      break;
  }
}

// Shared by the button and by gotoPop, so that both ways in do the same bookkeeping and send the
// same report.
void MainScene::playDiamondVideo() {
  constexpr int kVideoForDiamonds = 3;
  logic().showAd(kVideoForDiamonds);
  logic().recXgSt();
  logic().savetime();
  reportMapTap("pigeon_gift");
}

// --- What friends have sent

// Every list of mail tells of the invitation again.
void MainScene::promptInvitation(const std::string& messageId) {
  const Msg* message = logic().getMsgById(messageId);
  const std::string name = "invitation_" + messageId;
  // The prompt's name contains the message's id, for instance invitation_57, so one that is still
  // open isn't added twice. A message that Logic doesn't know is passed over.
  if (!message || !parent() || parent()->childByName(name)) return;
  if (EvtLayer* prompt = hub_screens::treeHouseInvitation(messageId, message->getOptid()))
    parent()->addChild(prompt, 0, name);
}

void MainScene::showBulletComments() {
  const std::string id = logic().player.getId();
  // The loaded board must be the player's own; after a visit it may still be that of a friend.
  if (!isFeatureOn(Switch::messageBoard) || logic().lybGet.optid != id ||
      childByTag(ChildTag::bulletComments))
    return;
  if (EvtLayer* comments = hub_screens::bulletComments(id))
    addChild(comments, 10000, ChildTag::bulletComments);
  // Set back and saved even when there was no layer to show.
  logic().setDmTime(id, 0);
  logic().savefunctime();
}
