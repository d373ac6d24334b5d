/*
 * Reads the number at the start of a text and ignores what follows: "12abc" gives 12, and a text
 * without a number gives 0.
 */
#include "engine/base/numbers.h"

#include <charconv>
#include <cmath>
#include <cstdint>
#include <limits>

namespace engine {

template <class Number>
Number leadingNumber(std::string_view text) {
  const size_t start = text.find_first_not_of(" \t\n\v\f\r");
  if (start == text.npos) return 0;
  text.remove_prefix(start);
  // from_chars() takes no plus sign. "+-5" keeps its plus and so gives 0, not -5.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  Number number = 0;
  const std::errc error = std::from_chars(text.data(), text.data() + text.size(), number).ec;
  if (std::numeric_limits<Number>::is_integer && error == std::errc::result_out_of_range) {
    // from_chars() leaves the number untouched on overflow, so the nearest limit is chosen by the
    // sign.
    return text.starts_with('-') ? std::numeric_limits<Number>::min() : std::numeric_limits<Number>::max();
  }
  return std::isfinite(static_cast<double>(number)) ? number : 0;  // "nan" and "infinity" are words
}

// The template's body is only here, so these are the types other files can use.
template int64_t leadingNumber(std::string_view);
template uint64_t leadingNumber(std::string_view);
template double leadingNumber(std::string_view);

}  // namespace engine
