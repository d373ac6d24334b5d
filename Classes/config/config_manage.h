#pragma once

#include "framework/singleton.h"

// Loads all tables of the game when somebody first asks for it, which is the launch's first step.
// From then on each table is reached by itself, as in CSingleton<ConfigTool>::getInstance().
class ConfigManage : public CSingleton<ConfigManage> {
 public:
  ConfigManage();
};
