/*
 * Checks what reaches the disk when goods are granted. Each test changes the player, and
 * afterAKill then restarts without saving and loads, so the numbers it gives are those that had
 * been written before.
 */
#include "logic/grants.h"

#include <gmock/gmock.h>

#include "framework/names/items.h"
#include "logic/one_save.h"
#include "tests/logic/fresh_logic.h"

namespace {

struct Grants : testing::Test {
  // As a kill leaves it: {fruit, diamonds, hammers}
  std::vector<int> afterAKill() {
    logic.restart();
    logic->loaddata();
    return {logic->player.getFruit(), logic->player.getDiamond(), logic->gettoolnum(Item::hammer)};
  }

  FreshLogic logic;
};

TEST_F(Grants, AnItemBehindMoneyIsSavedWithIt) {
  grantItems(*Logic::getInstance(), {{Item::fruit, 300}, {Item::hammer, 1}}, {.isBonus = false});
  EXPECT_THAT(afterAKill(), testing::ElementsAre(300, 0, 1));
}

TEST_F(Grants, APriceIsNotSavedBeforeItsGoods) {
  logic->player.setDiamond(50);
  {
    // Holds back the writes until its scope ends, so 50 - 20 = 30 diamonds, the fruit and the
    // hammer are saved together.
    const OneSave whole(*Logic::getInstance());
    logic->addcoin(Item::diamond, -20);
    grantItems(*Logic::getInstance(), {{Item::fruit, 300}}, {.isBonus = false});
    EXPECT_FALSE(engine::files().exists("player.dt"));
    logic->addtool(Item::hammer, 1, false, 0);
  }
  EXPECT_THAT(afterAKill(), testing::ElementsAre(300, 30, 1));
}

TEST_F(Grants, WhatWaitsForItsIconIsSavedOnce) {
  logic->setStageFruit(40);
  logic->addPendingDiamonds(10);
  // The saved record already includes the waiting 40 and 10, though the diamonds in memory are
  // still 0.
  logic->saveplayer();
  EXPECT_EQ(logic->player.getDiamond(), 0);
  EXPECT_THAT(afterAKill(), testing::ElementsAre(40, 10, 0));
}

}  // namespace
