#include "source/pelora/core/java_result.h"

#include "source/pelora/core/text.h"

namespace pelora {

bool parseItem(const ResultMap& map, const std::string& key, std::string& out) {
  const auto item = map.find(key);
  if (item == map.end()) return false;
  out = item->second;
  return true;
}

bool parseItem(const ResultMap& map, const std::string& key, int& out) {
  std::string text;
  return parseItem(map, key, text) && stringToValue(text, out);
}

bool JavaResult::parse(const ResultMap& map) {
  const bool hasCode = parseItem(map, "retCode", retCode);
  const bool hasReason = parseItem(map, "reason", reason);
  return hasCode && hasReason;
}

}  // namespace pelora
