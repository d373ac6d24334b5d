/*
 * Splits the text of a push message into a map: string2Map() cuts it at the commas and each item
 * at "=", with spaces removed before each cut.
 */
#include "source/pelora/push/custom_text.h"

#include <sstream>

namespace pelora::push {

std::unordered_map<std::string, std::string> string2Map(const std::string& text) {
  std::unordered_map<std::string, std::string> map;
  for (const std::string& item : getStrings(text, ',')) {
    const std::vector<std::string> parts = getStrings(item, '=');
    // "a=1=2" maps "a" to "1", as further parts are ignored; "a=" has one part and is skipped.
    if (parts.size() >= 2) map.emplace(parts[0], parts[1]);
  }
  return map;
}

std::vector<std::string> getStrings(std::string text, char delimiter) {
  std::istringstream rest(replaceChars(std::move(text), " ", ""));
  std::vector<std::string> parts;
  for (std::string part; std::getline(rest, part, delimiter);) parts.push_back(part);
  return parts;
}

std::string replaceChars(std::string text, const std::string& from, const std::string& to) {
  // An empty text is found at every position, so the loop would never end.
  if (from.empty()) return text;
  for (size_t at = text.find(from); at != text.npos; at = text.find(from, at + to.size())) {
    text.replace(at, from.size(), to);
  }
  return text;
}

}  // namespace pelora::push
