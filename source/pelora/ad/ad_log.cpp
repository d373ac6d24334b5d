/*
 * Hides the value that follows each "appkey" key by scanning the characters, without parsing the
 * JSON.
 */
#include "source/pelora/ad/ad_log.h"

#include <algorithm>
#include <string_view>

namespace pelora::ad {
namespace {

// Where the text, number or word that begins at `start` ends.
size_t endOfValue(const std::string& json, size_t start) {
  // A bare value ends before a comma, bracket or blank; `min` turns "not found" into the text's
  // end.
  if (json[start] != '"') return std::min(json.find_first_of(",}] \t\r\n", start), json.size());
  size_t at = start + 1;
  while (at < json.size() && json[at] != '"') at += json[at] == '\\' ? 2 : 1;
  return std::min(at + 1, json.size());
}

}  // namespace

std::string maskAppKeys(std::string json) {
  constexpr std::string_view key = "\"appkey\"";
  constexpr const char* blanks = " \t\r\n";
  for (size_t at = json.find(key); at != json.npos; at = json.find(key, at + key.size())) {
    const size_t colon = json.find_first_not_of(blanks, at + key.size());
    // Without a colon it is a value, not a key.
    if (colon == json.npos || json[colon] != ':') continue;
    const size_t value = json.find_first_not_of(blanks, colon + 1);
    if (value != json.npos) json.replace(value, endOfValue(json, value) - value, "\"***\"");
  }
  return json;
}

}  // namespace pelora::ad
