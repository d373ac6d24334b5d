/*
 * Runs the event's main screen, where a run is started, a life bought and the event's other
 * dialogs opened. updateBtn chooses the start buttons from the lives and offers in Logic, while
 * timeUpdate keeps the counters fresh. A start goes through play, buyLifeAndPlay or the entry page
 * to startRun, and whatever it costs is deducted in the callback given to confirmChange. The end
 * of a level comes back as an event, which may open the result page.
 */
#include "Classes/scene/juice_event/action_scene.h"

#include "Classes/audio/audio.h"
#include "Classes/scene/activity/activity_parts.h"
#include "Classes/scene/common/action_touch_layer.h"
#include "Classes/scene/common/confirmed_change.h"
#include "Classes/scene/common/tap_guard.h"
#include "Classes/scene/juice_event/action_exchange.h"
#include "Classes/scene/juice_event/action_get_life.h"
#include "Classes/scene/juice_event/action_medal.h"
#include "Classes/scene/juice_event/action_over_layer.h"
#include "Classes/scene/juice_event/action_rank_layer.h"
#include "Classes/scene/juice_event/action_ready_layer.h"
#include "Classes/scene/juice_event/juice_parts.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/lottery/action_twist.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "framework/names/child_tags.h"
#include "framework/names/items.h"
#include "framework/names/switches.h"
#include "framework/scene_manager.h"
#include "logic/juice_event.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr int kEntryPrice = 50;  // diamonds
constexpr float kRankPanelShows = 350;

void report(const char* button) { logic().up_click("tap_eventlevel", button); }

// Takes no life here: the dialog it opens does so in its go(), once the player really starts.
void startRun() {
  logic().setCurrentLevel(1);
  EvtLayer::addToScene(ActionReadyLayer::create(1, 0, 0), 0, 0);
}

}  // namespace

Scene* ActionScene::createScene() {
  audio_play_bg_map();
  Scene* scene = Scene::create();
  scene->addChild(create());
  return scene;
}

bool ActionScene::init() {
  if (!EvtLayer::init()) return false;
  // ui_ is loaded here, so this must come before the handlers are bound and the counters written.
  initUI();
  menuHandle();
  // Called once by hand so that the counters are right before the first tick.
  timeUpdate();
  schedule("timeUpdate", TimerPlan::every(0.1f), [this](float) { timeUpdate(); });
  return true;
}

void ActionScene::initUI() {
  activity::addBackground(*this, "ui/hdgq/bg.png");

  ui_ = Ui::load("ui/hd_zjm");
  addChild(ui_.root(), 3);
  for (const std::string figure : {"kiosk", "rabbit", "bear"})
    addSkeleton(*ui_.find(figure), "spine/juice_event/" + figure, {})->play(0, "idle", true);
  // Shifts the outer buttons from their places in the file towards the screen's edges. With an
  // offset of (40, 60) and a notch of 44, btn_tip moves by (-40, 16) and btn_jldh by (40, 60).
  const auto [dx, dy] = centringOffset();
  const float notch = logic().getBangHeight();
  const std::pair<const char*, Vec2> toTheEdges[] = {
      {"btn_tip", {-dx, dy - notch}}, {"frame1", {-dx, dy - notch}},
      {"btn_mrnd", {-dx, dy}},        {"btn_jldh", {dx, dy}},
      {"btn_xz", {dx, dy}},           {"btn_guanbi", {dx, dy - logic().getBangHeight2()}}};
  for (const auto& [name, shift] : toTheEdges)
    ui_.find(name)->setPosition(ui_.find(name)->position() + shift);

  ActionRankLayer* ranks = ActionRankLayer::create();
  ranks->setName("ranklayer");
  // In a window 1280 high the layer's y is 350 - 1280 = -930, so what lies above 930 in it is on
  // screen. The layer keeps this position; MoveUp and MoveDown slide the root inside it.
  ranks->setPosition(0, kRankPanelShows - windowSize().height);
  addChild(ranks, 4);
  addChild(
      ActionTouchLayer::create({.up = [ranks] { ranks->MoveUp(); }, .down = [ranks] { ranks->MoveDown(); }}),
      5);

  updateBtn();
  const bool hasMachine = logic().buttonControl.isOpen(Switch::juiceTwistMachine);
  ui_.show("btn_mrnd", hasMachine);
  ui_.show("frame1", hasMachine);
  ui_.show("btn_jldh", logic().buttonControl.isOpen(Switch::juiceExchange));
}

void ActionScene::menuHandle() {
  ui_.onClick("btn_guanbi", [] { SceneManager::getInstance()->popScene(); });
  ui_.onClick("btn_xz", [] {
    if (passesTapGuard()) addToScene(ActionMedal::create(), 0, 0);
  });
  ui_.onClick("btn_tip", [this] {
    if (buttonClock()) addToScene(ActionOverLayer::create(ActionOverLayer::kRules, 0), 0, 0);
  });
  ui_.onClick("btn_mrnd", [this] {
    // The network comes first, so a tap refused for want of it doesn't use up the second that
    // buttonClock allows.
    if (!logic().ifHaveNet() || !buttonClock()) return;
    addToScene(ActionTwist::create(), 0, 0);
    report("twistmachine");
  });
  ui_.onClick("btn_jldh", [this] {
    if (!logic().ifHaveNet() || !buttonClock()) return;
    addToScene(ActionExchange::create(), 0, 0);
    report("reward");
  });
  ui_.onClick("btn_qg", [this] { play(); });
  ui_.onClick("btn_zuanshi", [this] { buyLifeAndPlay(true); });
  ui_.onClick("btn_guozi", [this] { buyLifeAndPlay(false); });
  for (const char* name : {"btn_qg", "btn_zuanshi", "btn_guozi"}) pulse(ui_.find(name));
}

void ActionScene::updateBtn() {
  const ActionInfo& info = logic().actionInfo;
  const int forDiamonds = livesForDiamonds(info), forFruit = info.getFruitTime();
  // btn_qg also stands when lives are on offer for diamonds and for fruit at once, since play can
  // then open ActionGetLife. With no other way to a life, 2 for diamonds and 0 for fruit show
  // btn_zuanshi alone, 2 and 1 show btn_qg, and 0 and 0 show btn_hui.
  const bool plays = logic().canJoinAction() || info.getVideoTime() > 0 || info.getShareTime() > 0 ||
                     (forDiamonds > 0 && forFruit > 0);
  const auto offer = [&](const char* button, const char* note, int left, int price) {
    ui_.show(button, !plays && left > 0);
    ui_.show(note, !plays && left > 0);
    ui_.setText(note, fillText(getzhstr("activity_3"), {left}));
    if (left > 0) ui_.part(button).setText("txt_sl", fillText("/%d", {price}));
  };
  ui_.show("btn_qg", plays);
  offer("btn_zuanshi", "txt_zhuanshi", forDiamonds, logic().getPriceByDiamond());
  offer("btn_guozi", "txt_guozi", forFruit, logic().getPriceByGuise());
  ui_.show("btn_hui", !plays && forDiamonds < 1 && forFruit < 1);
}

void ActionScene::timeUpdate() {
  const ActionInfo& info = logic().actionInfo;
  juice_event::showCountdown(ui_);
  ui_.setText("frame1/num", info.getJuice());
  ui_.setText("cisu1/num", info.getLife());
  // With no life left the plus sign stands in for the number.
  ui_.show("cisu1/num", info.getLife() > 0);
  ui_.show("cisu1/add", info.getLife() < 1);
}

// Lets a tap through and then refuses further ones for a second; std::exchange reads and clears
// the flag in one step. The flag is shared, so a tap on btn_tip also holds off btn_qg. It must be
// the last condition tested, because asking it uses it up.
bool ActionScene::buttonClock() {
  if (!std::exchange(buttonsListen_, false)) return false;
  run(sequence({wait(1), call([this] { buttonsListen_ = true; })}));
  return true;
}

void ActionScene::play() {
  report("play");
  if (!logic().ifHaveNet()) return;
  // A player who may not join yet gets the entry page instead, and this branch leaves the button
  // clock alone.
  if (!logic().activityJoin()) return joinBuyPage();
  if (!buttonClock()) return;
  if (logic().canJoinAction()) return startRun();
  addChild(ActionGetLife::create(), 10);
}

void ActionScene::buyLifeAndPlay(bool forDiamonds) {
  report("play");
  if (!logic().ifHaveNet() || !buttonClock()) return;
  const int price = forDiamonds ? logic().getPriceByDiamond() : logic().getPriceByGuise();
  // Too little of the chosen currency leads to the place to get more; no life is asked for and
  // nothing is deducted.
  if (forDiamonds && logic().player.getDiamond() < price) return openDiamondShop();
  if (!forDiamonds && logic().player.getFruit() < price) return openFruitDialog(price);
  const int way = static_cast<int>(forDiamonds ? LifeWay::diamonds : LifeWay::fruit);
  // The price is carried by value from the tap, so the amount compared with the player's purse is
  // also the amount deducted, even if Logic's price has changed by the time this runs.
  const auto buy = [this, forDiamonds, price, way] {
    if (forDiamonds) {
      logic().addcoin(Item::diamond, -price);
      logic().up_use_tool(Item::diamond, price, "cost diamond");
    } else {
      logic().addfruit(-price, false);
      logic().up_use_tool(Item::fruit, price, "fruit tab event level");
    }
    // Adds the life that ActionReadyLayer::go takes off again when the run begins. It and the used
    // offer must be booked before updateBtn, which reads both from Logic.
    logic().changeActionTime(1);
    logic().useActivityBuy(way);
    updateBtn();
    startRun();
  };
  confirmChange(
      SubmitState::juiceEvent, [way] { logic().nt_subtmitActivity(logic().ac_useActivityBuy(way)); }, buy,
      this);
}

// For a player who has not come far enough on the main line.
void ActionScene::joinBuyPage() {
  const Ui page = juice_event::addOverlay(*this, 10, 50, "ui/hd_dj");
  // Also handed to the diamond shop, which can outlast this function, so the closure keeps the
  // label in a Held and not as a bare pointer.
  const auto showDiamonds = [label = Held<AnyText>(page.text("bg_zs/txt_num"))] {
    label->setText(std::to_string(logic().player.getDiamond()));
  };
  const auto enter = [page] {
    logic().changeActivityJoin(1);
    logic().addcoin(Item::diamond, -kEntryPrice);
    logic().up_use_tool(Item::diamond, kEntryPrice, "ActionScene btn go");
    page.root()->removeFromParent();
    startRun();
  };
  showDiamonds();
  page.setText("price", kEntryPrice);
  page.onClick("bg_zs/add", [showDiamonds] { openDiamondShop(showDiamonds); });
  page.onClick("btn_go", [this, showDiamonds, enter] {
    // Looked up afresh at each tap, so a player who comes back from the shop with enough diamonds
    // can simply tap again.
    if (logic().player.getDiamond() < kEntryPrice) return openDiamondShop(showDiamonds);
    confirmChange(
        SubmitState::juiceEvent, [] { logic().nt_subtmitActivity(logic().ac_changeActivityJoin(1)); }, enter,
        this);
  });
  page.onClick("btn_guanbi", [page] { page.root()->removeFromParent(); });
}

void ActionScene::initEvt() {
  listenTo({Event::juiceLevelEnded, Event::juiceCloseBlocked, Event::juiceLifeAdded, Event::juiceDataReady});
}

int ActionScene::evtListener(int eventId, int, int param, const std::string&) {
  // Both events can change the lives or the offers, and with them which start button belongs on
  // the screen.
  if (eventId == Event::juiceLifeAdded || eventId == Event::juiceDataReady) updateBtn();
  if (eventId == Event::juiceLevelEnded) showResultPage(param);
  if (eventId == Event::juiceCloseBlocked) {
    Widget* close = ui_.widget("btn_guanbi");
    close->setEnabled(false);
    // The button comes back by itself after half a second, so a blocked close only delays the
    // player.
    run(sequence({wait(0.5f), call([close] { close->setEnabled(true); })}));
  }
  return 0;
}

void ActionScene::showResultPage(int flag) {
  if (flag != 0) return;
  const auto reward = logic().getActivityReward(logic().getCurrentLevel());
  // A reward whose amounts are all 0 counts as none: amounts of 0 and 0 open nothing, 0 and 5 open
  // the result page.
  if (std::ranges::any_of(reward, [](const auto& kind) { return kind.second != 0; }))
    addToScene(ActionOverLayer::create(ActionOverLayer::kResult, 0.15f), 1, ChildTag::juiceResult);
}
