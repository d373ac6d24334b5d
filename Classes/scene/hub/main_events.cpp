// What the main screen does about the game's events. It hears them also while another scene covers it.
#include "Classes/scene/common/pop_window_manager.h"
#include "Classes/scene/hub/gong_gao_node.h"
#include "Classes/scene/hub/main_scene.h"
#include "Classes/scene/hub/map_buttons.h"
#include "Classes/scene/hub/roads.h"
#include "framework/call_helper.h"
#include "framework/game_tj.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

namespace {

void tellCommunityOfProfile() {
  const PlayerInfo& player = logic().player;
  // Filled in by the call, which demands it; the value isn't used here.
  int fromFile = 0;
  CallHelper::sqUpdataInfo(player.getName(),
                           EvtLayer::getHeadImgWritePath(player.getId(), player.getIdHash(), fromFile), 0);
}

void logInToCommunity() {
  if (!Logic::is_sq()) return;
  // The login goes first, so that the profile belongs to a player the community knows.
  CallHelper::sqLogin(logic().player.getId());
  tellCommunityOfProfile();
}

// The settings have shown the new name already.
void settleRename(int result) {
  constexpr int kForbiddenWord = 2;
  // Any other result accepts the name, which then becomes the one to fall back on at the next
  // rename.
  if (result != kForbiddenWord) return logic().setOldName(logic().player.getName());
  EvtLayer::showtip("rename_limited_keyword");
  // The old name has to be back before the player is saved and the community is told, or both
  // would get the forbidden one.
  logic().player.setName(logic().getOldName());
  logic().saveplayer();
  if (Logic::is_sq()) tellCommunityOfProfile();
}

}  // namespace

void MainScene::on(std::initializer_list<int> events, const std::function<void(const Heard&)>& reaction) {
  for (const int event : events) {
    // The reaction is copied into the listener, because the reference is gone by the time an event
    // comes. The event's first number is dropped; value, param and text are passed on.
    addEvtListener(event, 0, "", [reaction](int, int value, int param, const std::string& text) {
      reaction({value, param, text});
      return 0;
    });
  }
}

// For reactions that don't care what the event carries. Both forms register one listener for each
// event in the list.
void MainScene::on(std::initializer_list<int> events, const std::function<void()>& reaction) {
  on(events, [reaction](const Heard&) { reaction(); });
}

void MainScene::initEvt() {
  listenForGoods();
  listenForButtons();
  listenForMap();
  listenForScreens();
  listenForAccount();
}

void MainScene::listenForGoods() {
  // Brings only the diamonds and the fruit total up to date; the fruit in the tree has its own
  // events in the next line.
  on({Event::goodsChanged, Event::goodsGranted}, [this] { updataCoin(); });
  on({Command::harvest, Event::treeFruitChanged, Event::treeFruitRefreshed}, [this] { showTreeFruit(); });
  on({Event::unlimitedEnergyEnded}, [this] { showUnlimitedEnergy(false); });
  on({Event::refreshMainTips}, [this] { setTip(); });
  on({Event::bindRewardGranted},
     [this](const Heard& event) { showPendingDiamonds(event.param, kBonusSystem); });
  on({Event::diamondVideoWatched},
     [this](const Heard& event) { showPendingDiamonds(event.param, kBonusAd); });
  on({Event::rewardArrived}, [this](const Heard& event) { creditReward(event.param); });
  on({Event::notificationBonusGranted}, [this] { flyNotificationBonuses(); });
}

void MainScene::listenForButtons() {
  on({Event::signedIn}, [this] { Ui(signButton_).hide("red"); });
  // The mark is a sibling of the icon, so it is looked up from the parent.
  on({Event::loginRewardTaken}, [this] { Ui(continueSignIcon_->parent()).hide("red"); });
  on({Event::taskClaimable}, [this] { Ui(taskButton_).show("red"); });
  on({Event::noTaskClaimable}, [this] { Ui(taskButton_).hide("red"); });
  on({Event::juiceLifeAdded}, [this] { showJuiceEventHint(); });
  on({Event::juiceDataReady}, [this] { updateJuiceEventSpine(); });
  on({Event::sideLineDataReady}, [this] { updateSideLineSpine(); });
  on({Event::activityDataReady, Event::activityLifeSpent, Event::activityChanged},
     [this] { updateSpineAct(); });
  on({Command::switches}, [this] {
    updateTip();
    zfTipPage();
    zbTipPage();
    resetButtonPos();
  });
  on({Command::mainButtons, Event::channelChanged, Event::communityTipShown, Event::communityTipHidden},
     [this] { resetButtonPos(); });
  // The value, not the param, says which gift is meant.
  on({Event::giftWindowUsedUp}, [this](const Heard& event) { withdrawGift(event.value); });
  on({Command::notices}, [this] { noticeMarquee_->wake(); });

  on({Event::skinScreenOpened}, [this] {
    hidemenu();
    // Besides hiding the menu, the flag makes updataTreeFruit() return early, so its clock and its
    // requests rest until the skin screen closes.
    isMenuHidden_ = true;
  });
  on({Event::skinScreenClosed}, [this] {
    isMenuHidden_ = false;
    // Diamonds or fruit may have changed meanwhile, so the totals are set before the menu is back.
    updataCoin();
    showmenu();
    skiptotop(0.5f);
  });
  on({Event::showDiamondMenu}, [this] { showdiamondmenu(); });
  on({Event::hideDiamondMenu}, [this] { hidediamondmenu(); });
}

void MainScene::listenForScreens() {
  on({Command::teamTasks}, roads::followTeamTasks);
  on({Command::quitTeam}, roads::leaveTeam);
  on({Command::teamInvitation}, roads::showTeamInvitation);
  on({Event::visitAsked}, [](const Heard& event) { roads::prepareVisit(event.text); });
  on({Event::openVisit}, roads::openVisit);
  on({Event::treeHouseInvitation}, [this](const Heard& event) { promptInvitation(event.text); });
  on({Event::boardHasNews}, [this] { showBulletComments(); });
  on({Command::signInState}, [this] { onSignInState(); });
  on({Event::openSignIn}, [this] {
    // Does nothing until the sign-in state is known, since the dialog would have no days to show.
    if (logic().signInfo.isKnown) addSignDialog(SignDialog::monthly, true);
  });
  on({Event::sdkJumpAsked}, [this](const Heard& event) {
    // The event is heard under other scenes too, so a jump is made only when the main scene is
    // running and its buttons can be used.
    if (!isBtnCanTouch() || SceneManager::getInstance()->getRunningSceneTag() != kSceneMain) return;
    // Open windows are cleared before the jump, so that none is left over the place it leads to.
    PopWindowManager::getInstance()->clearWindows();
    jumpToScene(event.text);
  });
  on({Event::noticePreloaded}, [] {
    // The flag is set and its old value read in one step, so only the first preloaded notice is
    // opened and later ones are ignored.
    if (!std::exchange(openedNotice, true)) Logic::nt_show_notice();
  });
}

void MainScene::listenForAccount() {
  on({Command::login}, logInToCommunity);
  on({Event::headDownloaded}, [](const Heard& event) {
    // Heads of other players are downloaded as well; only the player's own one changes the
    // profile.
    if (event.text == logic().player.getId()) tellCommunityOfProfile();
  });
  on({Command::rename}, [](const Heard& event) { settleRename(event.value); });
  on({Event::socialLoginSucceeded}, [] { is_first_entry = true; });
  on({Command::getData}, [this](const Heard& event) {
    // A value other than 0 leaves the tree as it stands.
    if (event.value == 0) rebuildTree();
  });
}
