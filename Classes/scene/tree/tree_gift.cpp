/*
 * Builds the chest for one stage and tells what the stage's prize is. init() asks prizeOfStage()
 * for the item, then lays an invisible button for taps under a looping chest animation. A stage
 * without a prize, or a button that can't be made, still counts as success: the node stays empty,
 * button_ stays null, and addClickEventListener() drops its callback.
 */
#include "Classes/scene/tree/tree_gift.h"

#include <cstdlib>

#include "Classes/config/config_stage_reward.h"
#include "Classes/config/config_tool.h"
#include "Classes/game/skeletons.h"
#include "Classes/scene/tree/sprite_btn.h"
#include "framework/names/items.h"
#include "logic/logic.h"

namespace {

// Ti li is energy, wu xian unlimited, li bao a gift.
const char* animationFor(int item) {
  if (item >= Item::smallEnergyDrink && item <= Item::largeEnergyDrink) return "tili";
  if (Item::isUnlimitedEnergy(item)) return "wuxiantili";
  return "libao";
}

}  // namespace

StagePrize prizeOfStage(int stage) {
  const CfgStageRewardinfo* row = ConfigStageReward::getInstance()->getRewardInfo(stage);
  // A reward that the tool table doesn't know counts as no prize. init() relies on this when it
  // reads the same tool's path without a check.
  if (!row || !ConfigTool::getInstance()->getToolInfoById(row->getReward())) return {};
  return {row->getReward(), row->getNum()};
}

bool isStagePrizeWaiting(int stage) {
  return ConfigStageReward::getInstance()->getRewardInfo(stage) &&
         !Logic::getInstance()->stageReward.isGet(stage);
}

bool TreeGift::init(int stage) {
  const int item = prizeOfStage(stage).item;
  if (item == 0) return true;

  // The item's picture is never seen: it only gives the button its size.
  button_ = SpriteBtn::createWithFile(ConfigTool::getInstance()->getToolInfoById(item)->getPath());
  if (!button_) return true;
  button_->setTouchEnabled(true);
  button_->setPosition(65, -91);
  button_->setScale(0.8f);
  button_->setOrginScale(0.8f);
  button_->setOpacity(0);
  addChild(button_);

  engine::Skeleton* chest = createSkeleton("spine/baozang_Export/baozang", {});
  addChild(chest);
  chest->play(0, animationFor(item), true);
  chest->pauseTracks();  // so that the chests don't move in step
  // The wait is between 0 and 0.99 seconds, in steps of a hundredth.
  scheduleOnce("start", static_cast<float>(std::rand() % 100) / 100, [chest] { chest->resumeTracks(); });
  return true;
}

void TreeGift::addClickEventListener(std::function<void()> clicked) {
  if (button_) button_->addClickEventListener(std::move(clicked));
}
