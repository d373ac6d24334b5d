#include "tests/ledger/event_deeds.h"

#include "Classes/scene/juice_event/action_exchange.h"
#include "Classes/scene/juice_event/action_get_life.h"
#include "Classes/scene/juice_event/action_over_layer.h"
#include "Classes/scene/juice_event/action_ready_layer.h"
#include "Classes/scene/juice_event/action_scene.h"
#include "Classes/scene/side_line/fu_xian_scene.h"
#include "logic/logic.h"
#include "tests/story/levels.h"
#include "tests/story/main_screen.h"

namespace {

using Argument = const std::string&;

bool enterJuiceEvent(Player& player) {
  MainScene::find()->jumpToScene("gzkh");
  player.wait(1.5f);
  return player.showing<ActionScene>() != nullptr;
}

void startJuiceRun(Player& player, Ledger&, Argument) {
  levels::useStandInMode();
  if (!enterJuiceEvent(player) || logic().actionInfo.getLife() == 0) return;
  player.tap("btn_qg");
  player.wait(0.5f);
  if (player.showing<ActionReadyLayer>()) player.tap("btn_go");
}

void endJuiceRun(Player& player, Ledger&, Argument) {
  if (!enterJuiceEvent(player)) return;
  logic().setCurrentLevel(2);  // till then there is nothing but juice
  logic().setJuiceCounts(60);
  logic().dispatchEventDelay(Event::juiceLevelEnded, 0);
  player.waitFor<ActionOverLayer>();
  player.tap("btn_go");
}

void takeJuiceTiers(Player& player, Ledger&, Argument) {
  if (!enterJuiceEvent(player)) return;
  player.open(ActionExchange::create());
  player.tapAt(Player::middleOf(player.node("txt_duan")->parent()->childByName("btn_claim")));
}

void openSideChest(Player& player, Ledger&, Argument) {
  if (logic().player.getFxtoplv() <= 5) return;
  MainScene::find()->jumpToScene("fuxian");
  player.waitFor<FuXianScene>();
  player.wait(0.2f);
  auto* chest = static_cast<engine::Widget*>(player.node("Button_Bonus5"));
  if (chest->isEnabled()) player.tapAt(Player::middleOf(chest));
}

}  // namespace

std::vector<Deed> eventDeeds() {
  return {
      {.name = "start a juice run", .weight = 4, .request = "submitJuiceData", .act = startJuiceRun},
      {.name = "end a juice run", .weight = 4, .request = "submitJuiceData", .act = endJuiceRun},
      {.name = "take juice tiers",
       .weight = 4,
       .request = "submitJuiceData",
       .act = takeJuiceTiers,
       .isClaim = true},
      {.name = "open a side chest",
       .weight = 4,
       .request = "submitSideLineData",
       .act = openSideChest,
       .isClaim = true},
  };
}
