#include "engine/base/json.h"

#include <rapidjson/document.h>

#include <cctype>

namespace engine {
namespace {

// RapidJSON adds a number's exponent to its count of decimals in an int, and reads outside its table of
// powers when that overflows. No double has an exponent of more than three digits.
bool hasHugeExponent(std::string_view text) {
  constexpr size_t kMostDigits = 6;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '"') {
      while (++i < text.size() && text[i] != '"') i += text[i] == '\\';
    } else if (i > 0 && (text[i] | ' ') == 'e' && std::isdigit(static_cast<unsigned char>(text[i - 1]))) {
      const size_t first = std::min(text.find_first_not_of("+-0", i + 1), text.size());
      const size_t end = std::min(text.find_first_not_of("0123456789", first), text.size());
      if (end - first > kMostDigits) return true;
      i = end - 1;
    }
  }
  return false;
}

}  // namespace

int parseJson(std::string_view text, rapidjson::Document& document) {
  if (hasHugeExponent(text)) return rapidjson::kParseErrorNumberTooBig;
  // The recursive parser would let a text of nothing but "[" overflow the stack.
  document.Parse<rapidjson::kParseIterativeFlag>(text.data(), text.size());
  return document.GetParseError();
}

}  // namespace engine
