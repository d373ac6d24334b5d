#include "Classes/config/config_manage.h"
#include "source/pelora/core/engine_files.h"
#include "tests/java/jvm.h"
#include "tests/logic/fresh_logic.h"

namespace {

// The logic on the device's own clock and files, as the game runs it.
TEST_F(JavaTest, TheLogicGoesOnWhereTheLastRunEnded) {
  ConfigManage::getInstance();
  FreshLogic logic;
  engine::setFileSource(pelora::engineFiles());
  logic->init();
  EXPECT_GT(logic->getStartDt(), 0u);
  logic->player.setName("Qiu");
  EXPECT_TRUE(logic->saveplayer());
  EXPECT_TRUE(logic->savetime());
  EXPECT_TRUE(engine::readFile(dataFolder() + "player.dt"));

  logic.restart();
  logic->init();
  EXPECT_EQ(logic->player.getName(), "Qiu");
  EXPECT_TRUE(logic->timeLoaded);
  EXPECT_GE(logic->getStartDt() / 1000, logic->timeRec.gettm_start());
}

}  // namespace
