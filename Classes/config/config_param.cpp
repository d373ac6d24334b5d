#include "Classes/config/config_param.h"

bool ConfigParam::loadData() {
  init(table::readSettings("config/ConfigSystem.csv", table::kHeadings));
  return true;
}
