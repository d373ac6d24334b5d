/*
 * Hands the values of the settings table to the fields by their columns.
 */
#include "Classes/config/config_param.h"

void ConfigParam::init(const table::Cells& values) { fields::readRow(*this, values); }

bool ConfigParam::loadData() {
  init(table::readSettings("config/ConfigSystem.csv", table::kHeadings));
  return true;
}
