#pragma once

#include <string>

#include "Classes/config/table.h"

// A task of the story. No table brings any yet.
class ConfigTaskPlot {
 public:
  FIELDS_OF(ConfigTaskPlot)
  FIELD(int, eventId, EventId, unmapped)
  FIELD(int, type, eventType, unmapped)
  FIELD(int, target, Target, unmapped)
  FIELD(int, targetNum, TargetNum, unmapped)
  FIELD(std::string, title, Title, unmapped)
  FIELD(std::string, text, Text, unmapped)
  FIELD(std::string, story, Story, unmapped)

  void init(const table::Cells&) {}
};
