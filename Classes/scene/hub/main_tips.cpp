// Which of the main screen's buttons show, their red dots and their animations.
#include "Classes/config/config_param.h"
#include "Classes/scene/common/feature_switch.h"
#include "Classes/scene/hub/counter_texts.h"
#include "Classes/scene/hub/main_scene.h"
#include "Classes/scene/sign_in/continue_login_layer.h"
#include "engine/skeleton/skeleton.h"
#include "framework/game_zone.h"
#include "framework/names/ad_positions.h"
#include "framework/names/share_kinds.h"
#include "framework/names/switches.h"
#include "logic/logic.h"
#include "source/pelora/core/notices.h"

namespace {

// An invited friend has reached a tier whose reward was not taken. A tier without a flag counts as taken.
bool inviteRewardWaits() {
  // Tiers and flags are paired by index, and the loop ends with the shorter of the two lists.
  const std::vector<int>& tiers = ConfigParam::getInstance()->getInviteLvs();
  return std::ranges::any_of(logic().inviteFriends.friends, [&tiers](const auto& invited) {
    const std::vector<int>& taken = invited->getStates();
    // A friend qualifies one level below the tier's number. With tiers 10 and 20 and flags 1 and
    // 0, a friend whose highest level is 19 has the second reward waiting: 19 >= 20 - 1, and its
    // flag is 0.
    for (size_t tier = 0; tier < std::min(tiers.size(), taken.size()); ++tier)
      if (invited->getMaxlevel() >= tiers[tier] - 1 && taken[tier] == 0) return true;
    return false;
  });
}

}  // namespace

bool MainScene::offersInvitations() {
  return logic().getShareControlFlag(ShareKind::inviteButton) && logic().is_share();
}

bool MainScene::offersActivity() { return isFeatureOn(Switch::activity) && !Logic::isEn(); }

// A feature that has shown stays, but for the invitations and the video.
void MainScene::updateTip() {
  bool changed = false;
  // Only ever shows a node. It returns true just when the node was hidden until now, and notes
  // that in changed, so that the buttons are laid out again only when something appeared.
  const auto reveal = [&changed](engine::Node* node, bool offered) {
    if (!offered || node->isVisible()) return false;
    node->setVisible(true);
    return changed = true;
  };
  showSignInDots();
  reveal(decorationButton_, isFeatureOn(Switch::decorations));
  if (reveal(juiceEventButton_, isFeatureOn(Switch::juiceEvent))) juiceEventSpine_->setVisible(true);
  reveal(taskButton_, Logic::switchOfTask());
  // Here the animation is what gets revealed, and its transparent button is enabled along with it,
  // once. The activity below works the same way.
  if (reveal(sideLineSpine_, isFeatureOn(Switch::sideLine))) sideLineButton_->setEnabled(true);
  if (reveal(activitySpine_, offersActivity())) activityButton_->setEnabled(true);
  reveal(continueSignIcon_->parent(), ContinueLoginLayer::canShow());

  if (offersInvitations()) {
    reveal(inviteSpine_, true);
    inviteButton_->setVisible(true);
    if (showInviteReward()) return;
  } else {
    // Must be noted before the animation is hidden, or the gap that it leaves would go unseen.
    changed |= inviteSpine_->isVisible();
    inviteSpine_->setVisible(false);
  }
  const bool hasVideo = logic().isVedioAdReady(AdPosition::homeVideo);
  reveal(freeDiamondButton_, hasVideo);
  // reveal() cannot hide, so this line takes the button away when no video is ready.
  freeDiamondButton_->setVisible(hasVideo);
  if (noticeButton_) reveal(noticeButton_, !pelora::getNoticeHeadline().empty());
  if (changed) resetButtonPos();
}

// Whether one waits.
bool MainScene::showInviteReward() {
  const bool waits = inviteRewardWaits();
  const char* animation = waits ? "tishi" : "stand";
  // updateTip() comes here every 5 seconds. Playing the same animation again would restart its
  // loop, so it is changed only when the state does.
  if (inviteSpine_->currentAnimation(0) != animation) inviteSpine_->play(0, animation, true);
  return waits;
}

void MainScene::showSignInDots() {
  // Until the server has told the state, both dots stay hidden rather than ask for a reward that
  // may be taken already.
  const bool isKnown = logic().signInfo.isKnown;
  Ui(signButton_).show("red", isKnown && !logic().is_sign());
  Ui(continueSignIcon_->parent()).show("red", isKnown && !logic().is_continueSign());
}

// While today's reward is taken, its button counts down to the next one.
void MainScene::continueLoginChange() {
  // Runs with each tick of update(), so the clock moves by the second. The text is set even while
  // it is hidden, and is therefore right as soon as it shows.
  const auto untilTomorrow = static_cast<int>(game_zone::leftOfDay(logic().currentTime()));
  const Ui button(continueSignIcon_->parent());
  button.setText("su_zj", clockText(untilTomorrow, '/'));
  button.show("su_zj", untilTomorrow > 0 && logic().is_continueSign() && ContinueLoginLayer::canShow());
}

void MainScene::updateSpineAct() {
  const bool canPlay = logic().isHdCanPlay();
  activitySpine_->play(1, canPlay ? "sgj2" : "sgj1", true);
  activityTipSprite_->setVisible(canPlay);
}

void MainScene::updateJuiceEventSpine() {
  juiceEventSpine_->play(1, logic().haveActivityChance() ? "daiji2" : "daiji1", true);
}

void MainScene::updateSideLineSpine() {
  sideLineSpine_->play(1, logic().fxBase.getLife() >= 1 ? "hlzl1" : "hlzl2", true);
}

void MainScene::showJuiceEventHint() {
  constexpr int kFromLevel = 24;
  // Both conditions must hold: at level 23 the hint stays hidden even for a player who is new to
  // the event.
  juiceEventGoSprite_->setVisible(logic().isActivityNewHand() && logic().player.getToplv() >= kFromLevel);
}
