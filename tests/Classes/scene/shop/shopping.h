/*
 * Shared helpers for the shopping stories: they read and set balances through logic() and see a
 * reward through to its end.
 */
#pragma once

#include "Classes/config/config_tool.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "tests/story/main_screen.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

// For the stories of those who buy something.
namespace shopping {

inline int diamonds() { return logic().player.getDiamond(); }
inline int fruit() { return logic().player.getFruit(); }
inline int owned(int item) { return logic().gettoolnum(item); }
// Adds the difference, so the player ends up with exactly this count, even if that takes some
// away.
inline void own(int item, int count) { logic().addtool(item, count - owned(item), true, 0); }

inline int priceOf(int item) { return ConfigTool::getInstance()->getToolInfoById(item)->getDiamondInt(); }
// Multiplies before dividing and rounds down: a price of 7 gives 84 / 5 = 16.
inline int priceOfThree(int item) { return 3 * priceOf(item) * 4 / 5; }

inline void withoutAds() { phone::answerAdLoads(phone::Answer::failure); }

inline void collectReward(Player& player) {
  player.waitFor<CommonRewardLayer>()->doAction();
  player.waitUntilGone<CommonRewardLayer>();
}

}  // namespace shopping
