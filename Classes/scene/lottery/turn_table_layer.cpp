/*
 * Runs the lucky wheel: a turn is paid for, drawn and granted in one go, and the light then
 * travels to a result that is already settled. Both ways to turn meet in drawPrize() and
 * showTurn(); a timer steps the WheelRun, and endRotate() presents the prize. From showTurn()
 * until that moment rotating_ bars new turns and closing and keeps won diamonds out of the shown
 * balance. targetIndex_ ties the parts together, as it names the prize being shown and the place
 * where the next run begins.
 */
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
#include "logic/one_save.h"

using namespace engine;

namespace {

// What differs between a paid and a free turn. The weight is a pointer to a member, so that
// drawPrize() can read either column of chances with the same code.
struct Turn {
  const char* name;  // in the statistics, like the reason
  const char* reason;
  float price;
  int DzpItem::*weight;
};
constexpr Turn kPaidTurn{"luckywheel_diamond", "luck wheel", TurnTableLayer::kPrice, &DzpItem::prob_diamond};
constexpr Turn kFreeTurn{"luckywheel_free", "luck wheel free", 0, &DzpItem::prob_free};

// The numbers have to run from 1 without gaps because cells are found both by index and by id: the
// prize at index 0 must be the one drawn in "wp_1". It also makes every cell that drawWheelCell()
// can return a valid index.
bool fitTheWheel(const std::vector<DzpItem>& prizes) {
  int number = 0;
  return prizes.size() == kWheelCells && std::ranges::all_of(prizes, [&number](const DzpItem& prize) {
           return prize.id == ++number && ConfigTool::getInstance()->getToolInfoById(prize.item);
         });
}

// Draws a cell, and gives its prize at once: the player may leave the game during the show.
int drawPrize(const std::vector<DzpItem>& prizes, const Turn& turn) {
  logic().up_buytool(turn.name, "normal tool", 1, turn.price, GameCurrencyType::COIN);
  logic().up_use(turn.name, 1, turn.price, turn.reason);
  std::vector<int> weights;
  for (const DzpItem& prize : prizes) weights.push_back(prize.*turn.weight);
  // The lot is a percentage. Weights of 10, 20 and 70 with a lot of 25 add up to 10, then 30,
  // which gives cell 1.
  const int cell = drawWheelCell(weights, randShare() * 100);
  logic().up_click(turn.name, std::to_string(cell));

  const DzpItem& prize = prizes[cell];
  logic().addtool(prize.item, prize.num, true, logic().currentTime());
  logic().up_bonus_tool(prize.item, prize.num, 1, "");
  return cell;
}

}  // namespace

bool TurnTableLayer::init() {
  // A copy, so the prizes on show and the ones drawn stay the same while the wheel is open.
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
  // Matches the first run: targetIndex_ starts as 1, and WheelRun begins one cell before it, at (1
  // + 7) % 8 = 0.
  moveLightTo(0);
  ui_.hide("dh_2");
  // A video may become ready or run out while the wheel is open, so the choice of button is
  // renewed every three seconds.
  schedule("schedule_ad_state", TimerPlan::every(3), [this](float) { showTurnButton(); });
  schedule("schedule_dh", TimerPlan::every(0.25f), [this](float) {
    const bool firstWasOn = ui_.find("dh_1")->isVisible();
    ui_.show("dh_1", !firstWasOn);
    ui_.show("dh_2", firstWasOn);
  });
  if (logic().isAdReady(AdPosition::turntable, false)) logic().showAd(AdPosition::turntable, "0", true);
  return true;
}

void TurnTableLayer::initEvt() {
  onEvent(Event::goodsChanged, [this](int) { showDiamonds(); });
}

void TurnTableLayer::showPrizes() {
  for (const DzpItem& prize : prizes_) {
    const std::string cell = fillText("wp_%d", {prize.id});
    reward::showIcon(*ui_.image(cell), prize.item);
    ui_.setText(cell + "/txt_sl", fillText("/%d", {prize.num}));
  }
}

void TurnTableLayer::showTurnButton() {
  // Exactly one of the two buttons shows: diamonds are asked for only when there is no video.
  const bool hasVideo = logic().isVedioAdReady(AdPosition::turntableVideo);
  ui_.show("btn_cpcj", hasVideo);
  ui_.show("btn_zscj", !hasVideo);
}

// Those that the running turn has won are still a secret.
void TurnTableLayer::showDiamonds() {
  const DzpItem& prize = prizes_[targetIndex_];
  // A balance of 125 that already holds a won 50 shows as 75 while the wheel turns.
  const int won = rotating_ && prize.item == Item::diamond ? prize.num : 0;
  ui_.setText("zsnum", logic().player.getDiamond() - won);
}

void TurnTableLayer::moveLightTo(int cell) {
  // Cells count from 0, their pictures from 1; "img_9" is the light itself.
  ui_.find("img_9")->setPosition(ui_.find(fillText("img_%d", {cell + 1}))->position());
}

void TurnTableLayer::turnForDiamonds() {
  if (rotating_) return;
  if (logic().player.getDiamond() < kPrice) return openDiamondShop();
  // Lives to the end of the function, so it spans both the payment and the prize.
  const OneSave whole(logic());
  logic().addcoin(Item::diamond, -kPrice);
  showTurn(drawPrize(prizes_, kPaidTurn));
}

void TurnTableLayer::turnForVideo() {
  if (rotating_) return;
  const auto show = whileOpen([this](int cell) { showTurn(cell); });
  if (logic().isVedioAdReady(AdPosition::turntableVideo))
    logic().showVedioAd(AdPosition::turntableVideo, "0",
                        [prizes = prizes_, show] { show(drawPrize(prizes, kFreeTurn)); });
  logic().up_click(AdPosition::turntableVideo, AdPosition::turntableVideo);
}

void TurnTableLayer::showTurn(int cell) {
  // A result that arrives during another turn is not shown, though its prize was granted by
  // drawPrize(). Leaving before targetIndex_ is touched keeps the running show right.
  if (std::exchange(rotating_, true)) return;
  // The old result becomes the start of the run and the new one is stored in the same step.
  const auto run = std::make_shared<WheelRun>(std::exchange(targetIndex_, cell), cell);
  schedule("updateRotate", TimerPlan::every(WheelRun::kTickSeconds), [this, run](float) {
    if (run->isOver() || !run->tick()) return;
    moveLightTo(run->cell());
    if (run->isOver()) endRotate();
  });
}

void TurnTableLayer::endRotate() {
  unschedule("updateRotate");
  // rotating_ stays set through the 0.45 seconds of the pulse, so targetIndex_ still names this
  // prize. It must be cleared before showDiamonds(), which would otherwise go on hiding the win.
  const auto present = [this] {
    rotating_ = false;
    showDiamonds();
    CommonRewardLayer::create(prizes_[targetIndex_].item, prizes_[targetIndex_].num);
  };
  ui_.find("img_9")->run(
      sequence({wait(0.1f), scaleTo(0.1f, 1.1f), scaleTo(0.15f, 0.9f), scaleTo(0.1f, 1), call(present)}));
}

void TurnTableLayer::tryToClose() { rotating_ ? showtip("close_error_dzp") : closeLayer(); }
