// The main screen's buttons: how they are built, what a tap does, and how they slide away.
#include "Classes/ext/skeleton_animation_ex.h"
#include "Classes/scene/common/feature_switch.h"
#include "Classes/scene/common/pop_window_manager.h"
#include "Classes/scene/common/tap_guard.h"
#include "Classes/scene/hub/hub_screens.h"
#include "Classes/scene/hub/main_scene.h"
#include "Classes/scene/hub/map_buttons.h"
#include "Classes/scene/hub/slide_left_menu.h"
#include "Classes/scene/hub/star_reward_scene.h"
#include "Classes/scene/sign_in/continue_login_layer.h"
#include "engine/stage/actions.h"
#include "engine/stage/stage.h"
#include "framework/names/ad_positions.h"
#include "framework/names/child_tags.h"
#include "framework/names/switches.h"
#include "logic/logic.h"
#include "source/pelora/core/notices.h"
#include "source/pelora/core/update.h"
#include "xyxmenu/menu_item_ad.h"

using namespace engine;

namespace {

constexpr float kSlideSeconds = 0.3f;
constexpr float kOffScreen = 200;
// The side menu and the star reward panel move by this much. hidemenu and showmenu must use the
// same distance, because both move them relative to where they are.
constexpr float kTogglesOffScreen = 170;

void onTap(Widget* button, std::function<void()> handler) {
  // Switches touch on itself, so that it also works for a plain picture such as the icon of the
  // login rewards.
  button->setTouchEnabled(true);
  button->setClickHandler([handler = std::move(handler)](Widget*) { handler(); });
}

void onGatedTap(Widget* button, std::function<void()> handler) {
  // The gate is asked at each tap, not when the button is built, so a button follows the tutorial
  // without being set up again.
  onTap(button, [handler = std::move(handler)] {
    if (isBtnCanTouch()) handler();
  });
}

// The button becomes transparent, and an animation its companion. It must have its name by now.
Skeleton* coverWithAnimation(Button& button, const std::string& file, int z) {
  Skeleton* animation = SkeletonAnimationEx::getInstance()->create(file + ".json", file + ".atlas", 1);
  // The place is copied once, so the button must already stand where fitPanels puts it. The
  // animation becomes its sibling, named for instance but_3_1 for but_3.
  animation->setPosition(button.position());
  button.parent()->addChild(animation, z, button.name() + "_1");
  // An opacity of zero leaves the button visible to the engine, so it goes on taking the taps. As
  // a sibling, the animation isn't hidden along with it: code that hides one has to see to the
  // other.
  button.setOpacity(0);
  return animation;
}

// A hint shows now and then, and nudges four times.
void bob(Node& hint, Vec2 nudge, float rest) {
  hint.setOpacity(0);
  // Each nudge goes out and back, so the hint ends where it began and doesn't drift. With a rest
  // of 5 a round takes 3 + 0.5 + 4 x 0.8 + 0.5 + 5 = 12.2 seconds.
  hint.run(repeatForEver(
      sequence({wait(3), fadeIn(0.5f), repeat(sequence({moveBy(0.4f, nudge), moveBy(0.4f, nudge * -1)}), 4),
                fadeOut(0.5f), wait(rest)})));
}

Node* addHint(Node& animation, const char* picture, Vec2 place, Vec2 nudge) {
  Image* hint = Image::create(picture);
  hint->setPosition(place);
  // As a child of the animation the hint is placed relative to it, and disappears when the
  // animation is hidden.
  animation.addChild(hint);
  bob(*hint, nudge, 5);
  return hint;
}

// Moves the currencies on the left by the given way and those of the coin panel by its opposite,
// so +200 brings both in and -200 sends both out. The moves are relative: showing and hiding must
// take turns, or the pieces end up out of place.
void slideCurrencies(const Ui& left, const Ui& coins, float inwards, TimedAction* (*eased)(TimedAction*)) {
  const auto slide = [eased](Node* node, float way) {
    // A layout may lack some of these pieces, which are then passed over.
    if (node) node->run(eased(moveBy(kSlideSeconds, {way, 0})));
  };
  for (const char* name : {"zhuanshi", "zsnum", "frame_4", "but_zsjia"})
    slide(left.root()->childByName(name), inwards);
  for (const char* name : {"sjw", "sgnum", "but_sgjia", "frame_3"})
    slide(coins.root()->childByName(name), -inwards);
}

}  // namespace

void MainScene::loadMenuLayer() {
  menuLayer_ = Ui::load("ui/main", this);
  leftPanel_ = menuLayer_.part("left");
  rightPanel_ = menuLayer_.part("right");
  topBar_ = menuLayer_.part("up");
  bottomBar_ = menuLayer_.part("down");
  // The order matters. fitPanels goes first because the animations copy their buttons' positions,
  // and the load methods fill the groups of layout_ before resetButtonPos arranges them.
  fitPanels();
  loadCounters();
  loadPanels();
  loadLeft();
  loadRight();
  loadBottom();
  resetButtonPos();
  setTip();
}

void MainScene::fitPanels() {
  const Size window = windowSize();
  const bool hasFixedWidth = Stage::get().fit() == Fit::fixedWidth;
  // The layout is drawn for 640 x 1136. With a fixed width the extra height lifts the side panels,
  // so a window 1280 high gives 144, less the height of a notch. Otherwise the width is what
  // varies, and 768 gives 128 more for the right panel.
  const float up = (hasFixedWidth ? window.height - 1136 : 0) - logic().getBangHeight();
  const float wider = hasFixedWidth ? 0 : window.width - 640;
  // The four positions kept here are where showmenu brings the panels back to, so they must be
  // read before anything slides.
  topBarPos_ = topBar_.root()->position();
  topBar_.find("shade")->setY(window.height - topBarPos_.y);  // to the very edge, also beside a notch
  bottomBarPos_ = bottomBar_.root()->position();
  leftPanelPos_ = leftPanel_.root()->position() + Vec2{0, up};
  rightPanelPos_ = rightPanel_.root()->position() + Vec2{wider, up};
  leftPanel_.root()->setPosition(leftPanelPos_);
  rightPanel_.root()->setPosition(rightPanelPos_);

  // Spreads the lower buttons over the width: in a window of 768 the factor is 1.2, and a button
  // at 200 moves to 240. but_1 keeps its place.
  const float stretch = window.width / 640;
  for (const char* name : {"but_2", "but_3", "but_4", "but_5"})
    bottomBar_.find(name)->setX(bottomBar_.find(name)->x() * stretch);
  Node* ground = bottomBar_.find("tbdi");
  // The ground grows with a wide window but doesn't shrink in a narrow one. Half of the extra
  // width keeps it centred.
  ground->setScale(std::max(stretch, 1.f));
  ground->setX(ground->x() + wider / 2);
}

void MainScene::loadPanels() {
  slideLeftMenu_ = layout_.sideMenu = SlideLeftMenu::create();
  // Starts just beyond the left edge, by its own width.
  slideLeftMenu_->setPosition(-SlideLeftMenu::kWidth, 0);
  addChild(slideLeftMenu_);
  // These buttons belong to the side menu, but layout_ arranges them together with the others.
  layout_.sideButtons = slideLeftMenu_->menuButtons();

  starRewardPanel_ = StarRewardScene::create();
  starRewardPanel_->setPosition(windowSize().width - StarRewardScene::kClosedFromRight, 0);
  addChild(starRewardPanel_);
  starRewardPanel_->setBtnCallFunc([this] { slideLeftMenu_->hideMenu(); });
  starRewardPanel_->setCallFunc([this](StarRewardScene::Jump jump) {
    // The jump comes before the tutorial step is finished, because jumpToCloud and jumpToCrown
    // still ask whether the tutorial is running.
    if (jump == StarRewardScene::Jump::cloud) jumpToCloud();
    if (jump == StarRewardScene::Jump::top) jumpToCrown();
    if (jump == StarRewardScene::Jump::trunk) skiptotrunk(true, 0.5f);
    finishTutorialStep();
  });
}

void MainScene::loadLeft() {
  ButtonLayout::Group& column = layout_.left;
  column.panel = leftPanel_.root();
  column.add(taskButton_ = leftPanel_.button("but_1"), ButtonId::tasks);
  column.add(inviteButton_ = leftPanel_.button("but_2"), ButtonId::invite);
  // Slots 0 and 2 lie on the left, 1 and 3 on the right. The layout gets the holders and not the
  // buttons, since the gift code shows and hides a button's parent.
  giftButtons_[0] = leftPanel_.button("gift_1/but_gglb");
  giftButtons_[2] = leftPanel_.button("gift_2/but_xinslb");
  column.add(leftPanel_.find("gift_1"), ButtonId::leftGift1);
  column.add(leftPanel_.find("gift_2"), ButtonId::leftGift2);
  column.add(updateButton_ = leftPanel_.button("but_3"), ButtonId::update);

  taskButton_->setVisible(Logic::switchOfTask());
  // The dot means a new day's tasks or a finished task.
  Ui(taskButton_).show("red", logic().taskDaily.getNewDay() != 0 || logic().judgeOfTaskComplet());
  onGatedTap(taskButton_, [this] { openTaskBook(); });

  inviteSpine_ = coverWithAnimation(*inviteButton_, "spine/yqjl_export/yqjl", 0);
  inviteSpine_->play(0, "stand", true);
  // Button and animation are siblings, so each needs the same visibility.
  inviteSpine_->setVisible(offersInvitations());
  inviteButton_->setVisible(offersInvitations());
  onTap(inviteButton_, [this] {
    if (inviteSpine_->isVisible() && isBtnCanTouch()) reportMapTap("invitereward");
    jumpToScene("hyyq");
  });

  constexpr int kMustUpdate = 1, kMayUpdate = 2;
  // With flag 2 the player may update and gets a button. With flag 1 the button stays hidden, and
  // the page is put into the queue of windows right away.
  const int update = Logic::getUpdateInfo().flag;
  updateButton_->setVisible(update == kMayUpdate);
  Ui(updateButton_).show("red", logic().getNewVersion());
  onGatedTap(updateButton_, [this] { gameUpdatePage(false); });
  if (update == kMustUpdate) gameUpdatePage(true);
}

void MainScene::loadRight() {
  ButtonLayout::Group& column = layout_.right;
  column.panel = rightPanel_.root();
  // This node holds the icon. It is the one that is shown, hidden and arranged, while the icon
  // inside takes the taps.
  Node* loginRewards = rightPanel_.find("but_2");
  continueSignIcon_ = rightPanel_.image("but_2/qrqd");
  giftButtons_[1] = rightPanel_.button("gift_1/but_xslb");
  giftButtons_[3] = rightPanel_.button("gift_2/but_czjl");
  column.add(signButton_ = rightPanel_.button("but_1"), ButtonId::signIn);
  column.add(loginRewards, ButtonId::loginRewards);
  column.add(rightPanel_.find("gift_1"), ButtonId::rightGift1);
  column.add(rightPanel_.find("gift_2"), ButtonId::rightGift2);
  column.add(freeDiamondButton_ = rightPanel_.button("but_3"), ButtonId::freeDiamonds);

  // Both stay hidden until the sign-in state is known; onSignInState shows them when the answer
  // comes later.
  signButton_->setVisible(logic().signInfo.isKnown);
  loginRewards->setVisible(logic().signInfo.isKnown && ContinueLoginLayer::canShow());
  onGatedTap(signButton_, [this] { tapSignIn(SignDialog::monthly); });
  onGatedTap(continueSignIcon_, [this] { tapSignIn(SignDialog::continuous); });
  showSignInDots();

  // The pulse is relative to the scale from the layout: 0.8 swings between 0.76 and 0.88. scaleTo
  // takes absolute values, so the start has to be read once, before the animation runs.
  const float scale = freeDiamondButton_->scale();
  freeDiamondButton_->run(
      repeatForEver(sequence({scaleTo(0.5f, scale * 0.95f), scaleTo(0.5f, scale * 1.1f), wait(0.9f)})));
  // This is the state while the screen is built. tapFreeDiamonds asks again, as the video may be
  // gone by the time of the tap.
  freeDiamondButton_->setVisible(logic().isVedioAdReady(AdPosition::homeVideo));
  onGatedTap(freeDiamondButton_, [this] { tapFreeDiamonds(); });

  noticeButton_ = rightPanel_.tryFind<Button>("but_4");
  // Not every layout has this button. The method ends here without it, so code for other buttons
  // belongs above.
  if (!noticeButton_) return;
  column.add(noticeButton_, ButtonId::notice);
  noticeButton_->setVisible(!pelora::getNoticeHeadline().empty());
  onGatedTap(noticeButton_, pelora::openNotice);
}

void MainScene::loadBottom() {
  ButtonLayout::Group& row = layout_.bottom;
  row.panel = bottomBar_.root();
  Button* shopButton = bottomBar_.button("but_1");
  row.add(shopButton, ButtonId::shop);
  row.add(decorationButton_ = bottomBar_.button("but_2"), ButtonId::decorations);
  row.add(juiceEventButton_ = bottomBar_.button("but_3"), ButtonId::juiceEvent);
  row.add(sideLineButton_ = bottomBar_.button("but_4"), ButtonId::sideLine);
  row.add(activityButton_ = bottomBar_.button("but_5"), ButtonId::activity);

  onGatedTap(shopButton, [this] { openFeature("shop", "shop"); });
  // The badge is optional in the layout. It shows while the recharge price is zero or less and its
  // own switch is on.
  if (Node* freeBadge = bottomBar_.tryFind("free")) {
    freeBadge->setVisible(logic().getRechagePrice() <= 0 && isFeatureOn(Switch::shopFreeHint));
    bob(*freeBadge, {0, 10}, 12);
  }
  decorationButton_->setVisible(isFeatureOn(Switch::decorations));
  onGatedTap(decorationButton_, [this] {
    // While getTouch() is false the tap isn't even reported, unlike one that the gate in
    // openFeature stops.
    if (logic().getTouch()) openFeature("zb", "decoration");
  });

  juiceEventSpine_ = coverWithAnimation(*juiceEventButton_, "spine/kh_export/UI_KH", 10);
  // Sits to the left of the animation and nudges sideways. It is kept as a member because hidemenu
  // hides it and showJuiceEventHint decides about its return.
  juiceEventGoSprite_ = addHint(*juiceEventSpine_, "ui/hdgq/go.png", {-115, 0}, {10, 0});
  juiceEventGoSprite_->setScale(0.8f);
  juiceEventButton_->setVisible(isFeatureOn(Switch::juiceEvent));
  juiceEventSpine_->setVisible(isFeatureOn(Switch::juiceEvent));
  onTap(juiceEventButton_, [this] {
    // With the animation hidden, a tap is counted but opens nothing.
    juiceEventSpine_->isVisible() ? openFeature("gzkh", "btn_gzkh") : reportMapTap("btn_gzkh");
  });
  updateJuiceEventSpine();
  showJuiceEventHint();

  sideLineSpine_ = coverWithAnimation(*sideLineButton_, "spine/hlzl_export/hlzl", 10);
  sideLineSpine_->setVisible(isFeatureOn(Switch::sideLine));
  // The button is transparent already, so switching the feature off hides the animation and
  // disables the button, which would otherwise still take taps.
  sideLineButton_->setEnabled(isFeatureOn(Switch::sideLine));
  onTap(sideLineButton_, [this] { openFeature("fuxian", "btn_fuxian"); });
  updateSideLineSpine();

  activitySpine_ = coverWithAnimation(*activityButton_, "activity/spine/sgj_export/sgj", 10);
  activityTipSprite_ = addHint(*activitySpine_, "activity/tip.png", {0, 70}, {0, 10});
  activitySpine_->setVisible(offersActivity());
  // Handled like the side line's button: disabled and not hidden.
  activityButton_->setEnabled(offersActivity());
  onTap(activityButton_, [this] { openFeature("activity", "btn_activity"); });
  updateSpineAct();
}

// Must follow each change to which buttons are visible, since the others move up or make room.
void MainScene::resetButtonPos() { layout_.arrange(logic().buttonState, homeXYXItem_); }

// --- Taps

// The tap is reported also while the tutorial keeps the feature shut.
void MainScene::openFeature(const char* route, const char* label) {
  // This has to stay ahead of the gate for that reason.
  reportMapTap(label);
  if (isBtnCanTouch()) jumpToScene(route);
}

void MainScene::openTaskBook() {
  if (!passesTapGuard()) return;
  // Without a network the player gets a tip in place of the book.
  if (Logic::getNetState() == 0) return showtip("activity_enter");
  const auto open = whileOpen([this] {
    // The dot stays while a finished task is waiting. The new day's mark is cleared before the
    // save, so that the dot doesn't return at the next start.
    if (!logic().judgeOfTaskComplet()) Ui(taskButton_).hide("red");
    logic().taskDaily.changeNewDay(0);
    logic().saveDailyTaskData();
    logic().touchChange();
    EvtLayer* book = hub_screens::taskBook();
    if (book) book->setName("tasklayer");
    addToScene(book, 0, ChildTag::taskBook);
  });
  if (logic().JoinTaskPage()) return open();
  // The tasks aren't there yet: the state is set to waiting first, then activityProcess receives
  // the waiting page and the function that opens the book.
  logic().setActivitySumbit(SubmitState::waiting);
  logic().activityProcess(logic().activityWaitPage(nullptr), open, SubmitState::tasks);
}

void MainScene::tapSignIn(SignDialog kind) {
  // A second tap on the icon is dropped here, before it is reported. For the monthly calendar
  // addSignDialog makes the same check.
  if (kind == SignDialog::continuous && childByTag(ChildTag::signIn)) return;
  if (logic().signInfo.isKnown) {
    addSignDialog(kind);
  } else {
    // The choice is remembered while the server is asked. onSignInState takes it up and opens the
    // dialog that was tapped.
    pendingSignDialog_ = kind;
    logic().nt_getSignInfo(true);
  }
  reportMapTap(kind == SignDialog::monthly ? "signin" : "signin_qrqd");
}

void MainScene::tapFreeDiamonds() {
  // Reported first, so taps that find no video are counted too.
  reportMapTap("btn_mfzs");
  if (!logic().isVedioAdReady(AdPosition::homeVideo)) return showtip("ad_not_ready");
  playDiamondVideo();
}

void MainScene::gameUpdatePage(bool queued) {
  // Looking at the page is enough to clear the mark, both on the button and in Logic. This happens
  // even when no page can be built.
  Ui(updateButton_).hide("red");
  logic().setNewVersion(false);
  EvtLayer* page = hub_screens::newVersion();
  if (!page) return;
  // A tap on the button shows the page at once. The queued kind waits its turn among the popups
  // and calls for the next window when it is done.
  if (!queued) return addChild(page, 10);
  page->popNextWindows();
  PopWindowManager::getInstance()->addWindowToMainScene(page, PopWindowManager::PopWindowOrder::newVersion, 1,
                                                        1);
}

// --- Making room for the decorations screen

float MainScene::hidemenu() {
  const std::pair<Ui, Vec2> ways[] = {{leftPanel_, {-kOffScreen, 0}},
                                      {rightPanel_, {kOffScreen, 0}},
                                      {topBar_, {0, kOffScreen}},
                                      {bottomBar_, {0, -kOffScreen}}};
  // Each panel leaves over its nearest edge. These moves are relative, but showmenu returns the
  // panels to fixed positions, so they come home exactly.
  for (const auto& [panel, way] : ways) panel.root()->run(ease::backIn(moveBy(kSlideSeconds, way)));
  slideLeftMenu_->run(moveBy(kSlideSeconds, {-kTogglesOffScreen, 0}));
  starRewardPanel_->run(moveBy(kSlideSeconds, {kTogglesOffScreen, 0}));
  juiceEventGoSprite_->setVisible(false);
  activityTipSprite_->setVisible(false);
  // The caller can wait this long before it uses the free space.
  return kSlideSeconds;
}

float MainScene::showmenu() {
  const std::pair<Ui, Vec2> homes[] = {{leftPanel_, leftPanelPos_},
                                       {rightPanel_, rightPanelPos_},
                                       {topBar_, topBarPos_},
                                       {bottomBar_, bottomBarPos_}};
  for (const auto& [panel, home] : homes) panel.root()->run(ease::backOut(moveTo(kSlideSeconds, home)));
  // Exactly undoes the relative move in hidemenu, so the two methods have to be called in pairs.
  slideLeftMenu_->run(moveBy(kSlideSeconds, {kTogglesOffScreen, 0}));
  starRewardPanel_->run(moveBy(kSlideSeconds, {-kTogglesOffScreen, 0}));
  // The two hints aren't simply switched on again: each is shown according to the state of its
  // event now.
  showJuiceEventHint();
  activityTipSprite_->setVisible(logic().isHdCanPlay());
  return kSlideSeconds;
}

float MainScene::showdiamondmenu() {
  // Relative like hidediamondmenu, its counterpart. The coin panel moves the opposite way.
  slideCurrencies(leftPanel_, coinBg_, kOffScreen, ease::backOut);
  return kSlideSeconds;
}

float MainScene::hidediamondmenu() {
  slideCurrencies(leftPanel_, coinBg_, -kOffScreen, ease::backIn);
  return kSlideSeconds;
}
