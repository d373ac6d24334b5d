#pragma once

#include <map>
#include <string>

#include "net/model_base.h"

// Named stamps: when something was last done with a friend or in a feature, or how often.
class FuncTimeRec : public Serialization {
 public:
  bool parse(const std::string& text) override { return parseAs("FuncTimeRec::parse", text); }
  bool parsejson(JsonValue& value) override;  // adds to the stamps that are there
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;

  std::map<std::string, int> stamps;
};
