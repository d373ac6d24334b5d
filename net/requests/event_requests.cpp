/*
 * Packs scores into one text in ascending level order: {1: 300, 2: 450} goes out as "1#300,2#450".
 */
#include "net/requests/event_requests.h"

bool FxMoreLvSubmitReq::encode(JsonAllocator& allocator, JsonValue& body) {
  if (scores.empty()) return false;
  std::string results;
  for (const auto& [level, score] : scores) {
    if (!results.empty()) results += ',';
    results += std::to_string(level) + '#' + std::to_string(score);
  }
  addText(body, "subdata", results, allocator);
  return true;
}
