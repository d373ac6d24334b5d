#include "Classes/scene/lottery/turn_table_layer.h"

#include "Classes/config/config_tool.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/common/reward_looks.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/lottery/wheel_run.h"
#include "engine/stage/actions.h"
#include "framework/game_tj.h"
#include "framework/names/ad_positions.h"
#include "framework/names/items.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr const char* kPaidTurn = "luckywheel_diamond";
constexpr const char* kFreeTurn = "luckywheel_free";

bool fitTheWheel(const std::vector<DzpItem>& prizes) {
  int number = 0;
  return prizes.size() == kWheelCells && std::ranges::all_of(prizes, [&number](const DzpItem& prize) {
           return prize.id == ++number && ConfigTool::getInstance()->getToolInfoById(prize.item);
         });
}

void reportTurn(const char* kind, float price, const char* reason) {
  logic().up_buytool(kind, "normal tool", 1, price, GameCurrencyType::COIN);
  logic().up_use(kind, 1, price, reason);
}

}  // namespace

bool TurnTableLayer::init() {
  prizes_ = logic().turntable.entries;
  if (!fitTheWheel(prizes_) || !BaseDialog::init()) return false;
  ui_ = loadContent("ui/xydzp_1");
  ui_.onClick("close", [this] { tryToClose(); });
  ui_.onClick("btn_zscj", [this] { turnForDiamonds(); });
  ui_.onClick("btn_cpcj", [this] { turnForVideo(); });
  ui_.onClick("but_zsjia", [] { openDiamondShop(); });
  ui_.setText("btn_zscj/price", kPrice);
  for (const char* button : {"btn_zscj", "btn_cpcj"})
    ui_.find(button)->run(
        repeatForEver(sequence({scaleTo(0.2f, 0.95f), scaleTo(0.3f, 1.05f), scaleTo(0.2f, 1), wait(0.5f)})));

  showDiamonds();
  showPrizes();
  showTurnButton();
  moveLightTo(0);
  ui_.hide("dh_2");
  schedule("schedule_ad_state", TimerPlan::every(3), [this](float) { showTurnButton(); });
  schedule("schedule_dh", TimerPlan::every(0.25f), [this](float) {
    const bool firstWasOn = ui_.find("dh_1")->isVisible();
    ui_.show("dh_1", !firstWasOn);
    ui_.show("dh_2", firstWasOn);
  });
  if (logic().isAdReady(AdPosition::turntable, false)) logic().showAd(AdPosition::turntable, "0", true);
  return true;
}

void TurnTableLayer::initEvt() { listenTo({Event::goodsChanged, Event::videoWatched}); }

int TurnTableLayer::evtListener(int eventId, int, int, const std::string& position) {
  if (eventId == Event::goodsChanged) showDiamonds();
  if (eventId == Event::videoWatched && position == AdPosition::turntableVideo) {
    reportTurn(kFreeTurn, 0, "luck wheel free");
    startRotate();
  }
  return 0;
}

void TurnTableLayer::showPrizes() {
  for (const DzpItem& prize : prizes_) {
    const std::string cell = fillText("wp_%d", {prize.id});
    reward::showIcon(*ui_.image(cell), prize.item);
    ui_.setText(cell + "/txt_sl", fillText("/%d", {prize.num}));
  }
}

void TurnTableLayer::showTurnButton() {
  const bool hasVideo = logic().isVedioAdReady(AdPosition::turntableVideo);
  ui_.show("btn_cpcj", hasVideo);
  ui_.show("btn_zscj", !hasVideo);
}

void TurnTableLayer::showDiamonds() { ui_.setText("zsnum", logic().player.getDiamond()); }

void TurnTableLayer::moveLightTo(int cell) {
  ui_.find("img_9")->setPosition(ui_.find(fillText("img_%d", {cell + 1}))->position());
}

void TurnTableLayer::turnForDiamonds() {
  if (rotating_) return;
  if (logic().player.getDiamond() < kPrice) return openDiamondShop();
  logic().addcoin(Item::diamond, -kPrice);
  reportTurn(kPaidTurn, kPrice, "luck wheel");
  freeTurn_ = false;
  startRotate();
}

void TurnTableLayer::turnForVideo() {
  if (rotating_) return;
  freeTurn_ = true;
  if (logic().isVedioAdReady(AdPosition::turntableVideo))
    logic().showVedioAd(AdPosition::turntableVideo, "0");
  logic().up_click(AdPosition::turntableVideo, AdPosition::turntableVideo);
}

void TurnTableLayer::startRotate() {
  if (std::exchange(rotating_, true)) return;
  std::vector<int> weights;
  for (const DzpItem& prize : prizes_) weights.push_back(freeTurn_ ? prize.prob_free : prize.prob_diamond);
  const int lastResult = std::exchange(targetIndex_, drawWheelCell(weights, randShare() * 100));
  logic().up_click(freeTurn_ ? kFreeTurn : kPaidTurn, std::to_string(targetIndex_));

  const auto run = std::make_shared<WheelRun>(lastResult, targetIndex_);
  schedule("updateRotate", TimerPlan::every(WheelRun::kTickSeconds), [this, run](float) {
    if (run->isOver() || !run->tick()) return;
    moveLightTo(run->cell());
    if (run->isOver()) endRotate();
  });
}

void TurnTableLayer::endRotate() {
  unschedule("updateRotate");
  const auto grant = [this] {
    const DzpItem& prize = prizes_[targetIndex_];
    CommonRewardLayer::create(prize.item, prize.num);
    logic().addtool(prize.item, prize.num, true, logic().currentTime());
    logic().up_bonus_tool(prize.item, prize.num, 1, "");
    rotating_ = false;
  };
  ui_.find("img_9")->run(
      sequence({wait(0.1f), scaleTo(0.1f, 1.1f), scaleTo(0.15f, 0.9f), scaleTo(0.1f, 1), call(grant)}));
}

void TurnTableLayer::tryToClose() { rotating_ ? showtip("close_error_dzp") : closeLayer(); }
