#pragma once

#include <string>

#include "Classes/config/table.h"

class ConfigMessageInfo {
 public:
  FIELDS_OF(ConfigMessageInfo)
  FIELD(int, id, Id, column(0))
  FIELD(std::string, name, Name, column(1))
  FIELD(std::string, message, Message, column(2))
  FIELD(std::string, photo, Photo, column(3))

  void init(const table::Cells& cells);
};

// Ready-made messages, from config/ConfigMessage.csv.
class ConfigMessage : public CSingleton<ConfigMessage>, public table::Keyed<ConfigMessageInfo> {
 public:
  bool loadData() { return load("config/ConfigMessage.csv", &ConfigMessageInfo::id); }
  const ConfigMessageInfo* getMessageinfo(int id) const { return find(id); }
  // Draws an id from 0 up to the number of messages, so it may find none.
  const ConfigMessageInfo* getRandomMessageinfo() const;
};
