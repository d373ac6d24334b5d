/*
 * Reads typed values from the text attributes of a UI element. Pairs, sizes, rectangles and single
 * numbers all go through numbers(), which splits the text with words() and works out each word
 * with readSum(). An absent attribute gives the caller's default silently, while a malformed one
 * gives it after complain(), so callers get a usable value either way.
 */
#include "engine/widgets/attributes.h"

#include <charconv>
#include <cmath>

namespace engine {
namespace {

// Far beyond every screen, and still safe to calculate with.
constexpr float kLargest = 1e6f;

// A sum of numbers and shares of the whole: "12", "50%+8", "100%-40-4".
std::optional<float> readSum(const std::string& word, float whole) {
  // With a whole of 200, "50%+8" adds 50 * 200 / 100 = 100 and then 8, which gives 108.
  float sum = 0;
  const char* const last = word.data() + word.size();
  for (const char* at = word.data(); at != last;) {
    // Terms after the first need a sign, so "50%8" is refused.
    if (at != word.data() && *at != '+' && *at != '-') return std::nullopt;
    float number = 0;
    // from_chars() reads a minus but no plus, so the plus is stepped over.
    const auto [end, error] = std::from_chars(at + (*at == '+'), last, number);
    if (error != std::errc()) return std::nullopt;
    const bool isShare = end != last && *end == '%';
    sum += isShare ? number * whole / 100 : number;
    at = end + isShare;
  }
  // This also refuses "inf" and "nan", which from_chars() accepts.
  return std::abs(sum) <= kLargest ? std::optional(sum) : std::nullopt;
}

}  // namespace

bool Attributes::has(const char* name) const { return element_.find(name) != nullptr; }

std::string Attributes::text(const char* name, std::string_view otherwise) const {
  const std::string* value = element_.find(name);
  return value ? *value : std::string(otherwise);
}

std::vector<std::string> Attributes::words(const char* name) const {
  std::vector<std::string> found;
  const std::string value = text(name);
  for (size_t at = 0; (at = value.find_first_not_of(" \n\t", at)) != std::string::npos;) {
    // The last word has no blank after it, so its end is the end of the text.
    const size_t end = std::min(value.find_first_of(" \n\t", at), value.size());
    found.push_back(value.substr(at, end - at));
    at = end;
  }
  return found;
}

bool Attributes::flag(const char* name, bool otherwise) const {
  return has(name) ? text(name) != "0" : otherwise;
}

int Attributes::integer(const char* name, int otherwise) const {
  if (!has(name)) return otherwise;
  const std::string value = text(name);
  int number = 0;
  const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
  // The whole text must be a number: "12px" is refused.
  if (error == std::errc() && end == value.data() + value.size()) return number;
  complain(name);
  return otherwise;
}

// The callers index the result without a check, so the default must hold at least as many numbers
// as they ask for.
std::vector<float> Attributes::numbers(const char* name, std::vector<float> otherwise, size_t least) const {
  if (!has(name)) return otherwise;
  std::vector<float> found;
  std::vector<std::string> all = words(name);
  if (all.size() == 1) all.push_back(all[0]);
  for (const std::string& word : all) {
    // Even places are shares of the width, odd ones of the height: a lone "50%" in a parent of 200
    // by 100 gives 100 and 50.
    const std::optional<float> number = readSum(word, found.size() % 2 ? parent_.height : parent_.width);
    if (!number) {
      complain(name);
      return otherwise;
    }
    found.push_back(*number);
  }
  // Numbers beyond those needed are accepted and ignored by the callers.
  if (found.size() >= least) return found;
  complain(name);
  return otherwise;
}

Vec2 Attributes::pair(const char* name, Vec2 otherwise) const {
  const std::vector<float> found = numbers(name, {otherwise.x, otherwise.y}, 2);
  return {found[0], found[1]};
}

Size Attributes::size(const char* name, Size otherwise) const {
  const Vec2 found = pair(name, {otherwise.width, otherwise.height});
  // A sum may fall below zero, as "100%-300" does in a parent 200 wide; that becomes 0.
  return {std::max(found.x, 0.0f), std::max(found.y, 0.0f)};
}

Rect Attributes::rect(const char* name) const {
  const std::vector<float> found = numbers(name, {0, 0, 0, 0}, 4);
  return {found[0], found[1], found[2], found[3]};
}

Color Attributes::color(const char* name, Color otherwise) const {
  if (!has(name)) return otherwise;
  const std::string value = text(name);
  uint32_t bits = 0;
  const char* digits = value.data() + 1;
  const char* last = value.data() + value.size();
  // Reading must reach the last character, so a letter that is no hex digit fails.
  if ((value.size() != 7 && value.size() != 9) || value[0] != '#' ||
      std::from_chars(digits, last, bits, 16).ptr != last) {
    complain(name);
    return otherwise;
  }
  // Without alpha the color is opaque: "#ff8000" becomes ff8000ff.
  if (value.size() == 7) bits = bits << 8 | 0xFF;
  const auto byte = [bits](int shift) { return static_cast<uint8_t>(bits >> shift & 0xFF); };
  return {byte(24), byte(16), byte(8), byte(0)};
}

void Attributes::complain(std::string_view what) const { element_.complain("bad " + std::string(what)); }

void Attributes::allowOnly(std::string_view names) const {
  // The blanks at both ends make whole names match, so "size" isn't found in "fontsize". The names
  // must be separated by single blanks.
  const std::string allowed = " " + std::string(names) + " ";
  for (const auto& [name, value] : element_.attributes) {
    if (allowed.find(" " + name + " ") == std::string::npos) complain(name);
  }
}

}  // namespace engine
