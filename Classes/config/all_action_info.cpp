/*
 * Copies the rewards and level ids of the five stages out of ConfigEvent and hands them out by
 * value. loadLevelInfo has to run first: asking for a stage creates an empty entry, which
 * try_emplace then leaves alone.
 */
#include "Classes/config/all_action_info.h"

#include <cstdlib>

#include "Classes/config/config_event.h"
#include "Classes/config/level_groups.h"

int BaseActionInfo::getLevelId() const {
  // Drawn before the test for an empty list, so each call takes exactly one number from the shared
  // rand() sequence.
  const int draw = std::rand();
  return levels.empty() ? 0 : levels[static_cast<size_t>(draw) % levels.size()];
}

void AllActionInfo::loadLevelInfo() {
  const ConfigEvent& event = *ConfigEvent::getInstance();
  stages_.try_emplace(1, event.getLvRewards1(), event.getLvMaps1());
  stages_.try_emplace(2, event.getLvRewards2(), event.getLvMaps2());
  stages_.try_emplace(3, event.getLvRewards3(), event.getLvMaps3());
  stages_.try_emplace(4, event.getLvRewards4(), event.getLvMaps4());
  stages_.try_emplace(5, event.getLvRewards5(), event.getLvMaps5());
}

BaseActionInfo AllActionInfo::getInfoBylevel(int stage) {
  return stage >= 1 && stage <= kStagesOfAJuiceRun ? stages_[stage] : BaseActionInfo{};
}
