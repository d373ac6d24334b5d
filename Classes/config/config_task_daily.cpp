#include "Classes/config/config_task_daily.h"

void ConfigTaskDailyInfo::init(const table::Cells& cells) {
  fields::readRow(*this, cells);
  // The file counts the level that is being played, not the highest one passed.
  std::vector<int> levels = CSVParser::getIntArrayByString(CSVParser::cell(cells, 9), ',');
  levels.resize(2);
  levelMin = levels[0] - 1;
  levelMax = levels[1] - 1;
}
