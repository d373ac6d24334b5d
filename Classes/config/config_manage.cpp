/*
 * Runs through the tables in a fixed order, each of which is a singleton that keeps its own data;
 * this class holds none. The order matters where the rows of one table look up those of another
 * while they are read. A new table that should be ready from the launch on needs its call here.
 */
#include "Classes/config/config_manage.h"

#include "Classes/config/all_level_info.h"
#include "Classes/config/config_activity.h"
#include "Classes/config/config_event.h"
#include "Classes/config/config_fruit_shop.h"
#include "Classes/config/config_fu_xian.h"
#include "Classes/config/config_gift.h"
#include "Classes/config/config_login.h"
#include "Classes/config/config_medal.h"
#include "Classes/config/config_message.h"
#include "Classes/config/config_param.h"
#include "Classes/config/config_shop.h"
#include "Classes/config/config_skin.h"
#include "Classes/config/config_stage_reward.h"
#include "Classes/config/config_star_reward.h"
#include "Classes/config/config_task_daily.h"
#include "Classes/config/config_task_time.h"
#include "Classes/config/config_team_task.h"
#include "Classes/config/config_tool.h"
#include "Classes/config/config_tree.h"

ConfigManage::ConfigManage() {
  AllLevelInfo::getInstance();  // loads itself
  // First, since shops and gift packs link to items.
  CSingleton<ConfigTool>::getInstance()->loadData();
  // The results of the loadData() calls are not looked at, so a table that reports failure does
  // not stop those after it.
  CSingleton<ConfigParam>::getInstance()->loadData();
  CSingleton<ConfigTree>::getInstance()->loadData();
  // Each shop row looks up its item once, in init(), and keeps the pointer. Items loaded after
  // this would not reach it.
  CSingleton<ConfigShop>::getInstance()->loadData();
  CSingleton<ConfigStarReward>::getInstance()->loadData();
  CSingleton<ConfigTeamTask>::getInstance()->loadData();
  CSingleton<ConfigMessage>::getInstance()->loadData();
  CSingleton<ConfigLogin>::getInstance()->loadDate();
  // Gift packs resolve their item ids in the same way, while their rows are read.
  CSingleton<ConfigGift>::getInstance()->loadDate();
  CSingleton<ConfigStageReward>::getInstance()->loadData();
  CSingleton<ConfigSkin>::getInstance()->loadData();
  CSingleton<ConfigFruitShop>::getInstance()->loadData();
  CSingleton<ConfigEvent>::getInstance()->loadDate();
  CSingleton<ConfigTaskDaily>::getInstance()->loadData();
  CSingleton<ConfigTaskTime>::getInstance()->loadData();
  CSingleton<ConfigMedal>::getInstance()->loadData();
  CSingleton<ConfigFuXian>::getInstance()->loadDate();
  CSingleton<ConfigActivity>::getInstance()->loadDate();
}
