/*
 * Puts the capsule machine on a dark ground and fills both of its sides from the event's config.
 * init() hands the machine two static functions: credit() runs when a slot is drawn,
 * callbackFunc() when its capsule opens. Each looks the prize up by slot and side, so neither
 * needs this layer.
 */
#include "Classes/scene/lottery/action_twist.h"

#include "Classes/config/config_event.h"
#include "Classes/config/config_tool.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/lottery/nnd_layer.h"
#include "engine/base/log.h"
#include "engine/draw/color_layer.h"
#include "logic/logic.h"

namespace {

void fill(NndLayer& machine, NndType kind, const std::vector<int>& items, std::vector<int> counts,
          std::vector<int> weights) {
  std::vector<std::string> pictures;
  // An unknown item gets an empty path and isn't skipped, so the pictures after it stay in line
  // with their counts and weights.
  for (const CfgToolInfo* item : ConfigTool::getInstance()->getToolInfos(items))
    pictures.push_back(item ? item->getPath() : "");
  machine.setGoodsImage(std::move(pictures), kind);
  machine.setGoodsNums(std::move(counts), kind);
  machine.setProbabilityV(std::move(weights), kind);
  machine.setCostText(std::to_string(Logic::getNdjCost(static_cast<int>(kind))), kind);
}

}  // namespace

bool ActionTwist::init() {
  if (!Layer::init()) return false;
  addChild(engine::ColorLayer::create({0, 0, 0, 198}));
  NndLayer* machine = NndLayer::create();
  addChild(machine);
  const ConfigEvent& event = *ConfigEvent::getInstance();
  // The slot that comes out if the weights allow no draw, for as long as no valid draw has
  // replaced it.
  machine->goodsIndex = 3;
  fill(*machine, NndType::left, event.getGashaponToolIds1(), event.getGashaponToolCounts1(),
       event.getGashaponToolProbs1());
  fill(*machine, NndType::right, event.getGashaponToolIds2(), event.getGashaponToolCounts2(),
       event.getGashaponToolProbs2());
  machine->onDrawn = credit;
  machine->prizeCallback = callbackFunc;
  return true;
}

void ActionTwist::credit(int goodsIndex, NndType kind) {
  Logic& logic = *Logic::getInstance();
  const auto [id, count] = Logic::getNdjReward(goodsIndex, static_cast<int>(kind));
  logic.up_click(statisticsLabel(kind), engine::fillText("%d_%d", {id, count}));
  // The prize is added here, at the draw. callbackFunc() must only show it, or it would be given
  // twice.
  logic.addtool(id, count, true, 0);
  logic.up_bonus_tool(id, count, 1, "ActionTwist");
}

void ActionTwist::callbackFunc(int goodsIndex, NndType kind) {
  const auto [id, count] = Logic::getNdjReward(goodsIndex, static_cast<int>(kind));
  CommonRewardLayer::create(id, count);
  engine::log("callbackFunc");
}
