/*
 * Loads the medals under their row number instead of their id, and getIdByIndex() leads from that
 * number back to the id.
 */
#include "Classes/config/config_medal.h"

void ConfigMedalInfo::init(const table::Cells& cells) { fields::readRow(*this, cells); }

bool ConfigMedal::loadData() {
  constexpr int kHeadings = 1;
  int place = 0;
  for (ConfigMedalInfo& medal : table::readList<ConfigMedalInfo>("config/ConfigMedal.csv", kHeadings)) {
    // Moving a row in the file therefore changes the level of its medal.
    add(++place, std::move(medal));
  }
  return true;
}

int ConfigMedal::getIdByIndex(int place) const {
  const ConfigMedalInfo* medal = find(place);
  return medal ? medal->id : 0;
}
