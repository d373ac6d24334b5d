/*
 * Fills printf-like patterns with typed arguments. fillText walks the pattern once: plain
 * characters are copied, and each placeholder is parsed by readPlaceholder and turned into text by
 * filled with the next argument. Texts are cut and padded here, while numbers go through snprintf
 * with a format put together from the parsed parts. FormatArgument converts itself to the kind the
 * placeholder asks for, so a wrong pairing of pattern and argument still reads a value of the
 * right type.
 */
#include "engine/base/text_format.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>

#include "engine/base/numbers.h"

namespace engine {
namespace {

// A width or precision from a data file must not make a text of gigabytes.
constexpr int kLargestField = 256;

struct Placeholder {
  // The defaults stand for a part that was not written: snprintf takes a precision of -1 as none
  // given.
  std::string flags;
  int width = 0;
  int precision = -1;
  char kind = 0;
  size_t length = 0;  // with the "%"
};

int readNumber(std::string_view text, size_t& at) {
  int number = 0;
  for (; at < text.size() && text[at] >= '0' && text[at] <= '9'; ++at) {
    // The limit is applied at each digit, so the product can't overflow: "1000" goes 1, 10, 100,
    // 256.
    number = std::min(number * 10 + (text[at] - '0'), kLargestField);
  }
  return number;
}

// Reads the placeholder at the start of text; its kind is 0 when there is none.
Placeholder readPlaceholder(std::string_view text) {
  Placeholder found;
  // Starts behind the "%", which the caller has already seen.
  size_t at = 1;
  while (at < text.size() && std::string_view("-+ 0#").find(text[at]) != std::string_view::npos) {
    found.flags += text[at++];
  }
  found.width = readNumber(text, at);
  // A dot without digits gives precision 0, as in printf.
  if (at < text.size() && text[at] == '.') found.precision = readNumber(text, ++at);
  while (at < text.size() && (text[at] == 'l' || text[at] == 'h' || text[at] == 'z')) ++at;
  if (at < text.size() && std::string_view("diusf").find(text[at]) != std::string_view::npos) {
    found.kind = text[at];
    found.length = at + 1;
  }
  return found;
}

std::string padded(const Placeholder& field, std::string text) {
  const size_t width = static_cast<size_t>(field.width);
  if (text.size() >= width) return text;
  const std::string space(width - text.size(), ' ');
  return field.flags.find('-') != std::string::npos ? text + space : space + text;
}

std::string filled(const Placeholder& field, const FormatArgument& argument) {
  if (field.kind == 's') {
    std::string text = argument.asText();
    // Precision and width count bytes, not characters.
    if (field.precision >= 0) text = text.substr(0, static_cast<size_t>(field.precision));
    return padded(field, std::move(text));
  }
  // Built from checked parts only, never from the given text.
  std::string format = "%" + field.flags + "*.*";
  // Room for the longest number: 309 digits of the largest double, a sign, a point and 256
  // decimals make 567.
  char buffer[2 * kLargestField + 400];
  int length = 0;
  if (field.kind == 'f') {
    format += 'f';
    length =
        std::snprintf(buffer, sizeof buffer, format.c_str(), field.width, field.precision, argument.asReal());
  } else {
    format += field.kind == 'u' ? "llu" : "lld";
    length = std::snprintf(buffer, sizeof buffer, format.c_str(), field.width, field.precision,
                           argument.asInteger());
  }
  // snprintf returns the length it wanted, or a negative number when it fails; the latter gives an
  // empty text.
  return std::string(buffer, static_cast<size_t>(std::clamp(length, 0, static_cast<int>(sizeof buffer) - 1)));
}

}  // namespace

std::string FormatArgument::asText() const {
  if (kind_ == Kind::text) return std::string(text_);
  if (kind_ == Kind::integer) return std::to_string(integer_);
  return fillText("%f", {real_});
}

long long FormatArgument::asInteger() const {
  if (kind_ == Kind::text) return leadingNumber<int64_t>(text_);
  if (kind_ == Kind::integer) return integer_;
  // The test comes before the cast, which is undefined outside the range. NaN fails the comparison
  // too and gives 0.
  return std::abs(real_) < 9e18 ? static_cast<long long>(real_) : 0;
}

double FormatArgument::asReal() const { return kind_ == Kind::text ? leadingNumber<double>(text_) : real_; }

std::string fillText(std::string_view pattern, std::initializer_list<FormatArgument> arguments) {
  std::string text;
  auto next = arguments.begin();
  for (size_t at = 0; at < pattern.size();) {
    if (pattern[at] != '%') {
      text += pattern[at++];
      continue;
    }
    if (pattern.substr(at, 2) == "%%") {
      text += '%';
      at += 2;
      continue;
    }
    const Placeholder field = readPlaceholder(pattern.substr(at));
    if (!field.kind) {
      // Copies the "%" alone; what follows it is read as plain text in the next rounds.
      text += pattern[at++];
      continue;
    }
    if (next != arguments.end()) text += filled(field, *next++);
    at += field.length;
  }
  return text;
}

}  // namespace engine
