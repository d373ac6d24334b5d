/*
 * Splits the inside of a brace list at its commas and turns the first four parts into colour
 * channels. Color3BFromString() goes the same way and then overwrites the alpha, so a fourth part
 * has no effect there.
 */
#include "framework/views/color_text.h"

#include <vector>

#include "framework/numbers.h"

namespace {

// What stands between the commas of the first pair of braces; nothing unless two parts at least are there.
std::vector<std::string_view> readBraceList(std::string_view text) {
  const size_t open = text.find('{'), close = text.find('}');
  // A missing "{" is npos, the largest size_t, so the second test catches it as well.
  if (close == text.npos || open > close) return {};
  std::string_view list = text.substr(open + 1, close - open - 1);
  if (list.find('{') != list.npos) return {};

  std::vector<std::string_view> parts;
  for (size_t comma; (comma = list.find(',')) != list.npos; list.remove_prefix(comma + 1))
    parts.push_back(list.substr(0, comma));
  parts.push_back(list);
  if (parts.size() < 2 || parts[0].empty() || parts[1].empty()) return {};
  return parts;
}

}  // namespace

engine::Color Color4BFromString(std::string_view text) {
  std::vector<std::string_view> parts = readBraceList(text);
  // Fills a short or refused list with empty parts, so that part(3) stays in range.
  parts.resize(4);
  const auto part = [&](size_t index) { return static_cast<uint8_t>(leadingInt(parts[index])); };
  return {part(0), part(1), part(2), part(3)};
}

engine::Color Color3BFromString(std::string_view text) {
  engine::Color color = Color4BFromString(text);
  color.a = 255;
  return color;
}
