/*
 * Books what won levels brought into a ledger, going up from a given level number until one has no
 * pass record; levels after such a gap are not counted.
 */
#include "tests/ledger/wins.h"

#include "Classes/config/config_stage_reward.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "tests/story/levels.h"

void noteWins(Ledger& ledger, int first) {
  for (int number = first; const PassRec* result = logic().passList.findPassrec(number); ++number) {
    const BaseLevelInfo& level = levels::mainLine(number);
    const std::vector<int> fruit = level.getReward(), lives = level.getRewardEnergy();
    Goods goods{{"stars of level " + std::to_string(number), result->getStar()}};
    // Rewards add up by star: 2 stars bring entries 0 and 1 of both lists, and at() throws where a
    // list is shorter.
    for (size_t star = 0; star < static_cast<size_t>(result->getStar()); ++star) {
      goods["fruit"] += fruit.at(star);
      ledger.addLives(lives.at(star));
    }
    if (number == 1) add(goods, goodsOf({{Item::firstRescue, 1}}));
    if (ConfigStageReward::getInstance()->getRewardInfo(number)) goods[chestOf(number)] = 1;
    ledger.earn(logic().stageReward.isGet(number) ? withOpenChests(goods) : goods);
  }
}
