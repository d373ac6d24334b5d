/*
 * Reads the items, picks their texts by the language of the edition and finds them by id or
 * English name.
 */
#include "Classes/config/config_tool.h"

#include "framework/launch_switches.h"

void CfgToolInfo::init(const table::Cells& cells) {
  fields::readRow(*this, cells);
  // A row this short has no column 10, where the type stands.
  if (cells.size() < 11) type = "tools";
  name = LaunchSwitches::isEn() ? enName : cnName;
  mess = LaunchSwitches::isEn() ? enMess : cnMess;
  // The cast cuts the fraction off, so 2.9 becomes 2.
  diamondInt = static_cast<int>(diamond);
}

bool ConfigTool::loadData() { return load("config/ConfigTool.csv", &CfgToolInfo::id); }

const CfgToolInfo* ConfigTool::getToolInfoByEnName(std::string_view name) const {
  for (const auto& [id, tool] : records()) {
    // Compares enName and not name, so the search works the same in both editions.
    if (tool.enName == name) return &tool;
  }
  return nullptr;
}

std::vector<const CfgToolInfo*> ConfigTool::getToolInfos(const std::vector<int>& ids) const {
  std::vector<const CfgToolInfo*> tools;
  for (const int id : ids) tools.push_back(find(id));
  return tools;
}
