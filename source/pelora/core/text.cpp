#include "source/pelora/core/text.h"

#include <strings.h>

#include <array>
#include <charconv>
#include <clocale>
#include <cstdlib>
#include <string_view>

namespace pelora {
namespace {

const char* orEmpty(const char* text) { return text ? text : ""; }

template <class T>
bool writeInteger(T value, std::string& out) {
  out = std::to_string(value);
  return true;
}

// The locale of the process decides about decimal commas, and a Java machine sets it from the
// user's language; so neither printf nor strtod will do.
template <class T>
bool writeFraction(T value, int digits, std::string& out) {
  std::array<char, 400> buffer;  // the largest double has 309 digits before the point
  const auto end =
      std::to_chars(buffer.data(), buffer.data() + buffer.size(), value, std::chars_format::fixed, digits);
  out.assign(buffer.data(), end.ptr);
  return true;
}

double readFraction(const char* text) {
  std::string head(std::string_view(orEmpty(text)).substr(0, 255));
  const size_t point = head.find('.');
  if (point != head.npos && point + 8 < head.size()) head.resize(point + 8);
  static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
  return strtod_l(head.c_str(), nullptr, plain);
}

template <class T, class Read>
bool scan(const char* text, T& out, Read read) {
  text = orEmpty(text);
  char* end = nullptr;
  const auto value = read(text, &end, 10);
  if (end != text) out = static_cast<T>(value);
  return true;
}

}  // namespace

bool valueToString(const bool& value, std::string& out) {
  out = value ? "true" : "false";
  return true;
}
bool valueToString(const int& value, std::string& out) { return writeInteger(value, out); }
bool valueToString(const long& value, std::string& out) { return writeInteger(value, out); }
bool valueToString(const long long& value, std::string& out) { return writeInteger(value, out); }
bool valueToString(const unsigned int& value, std::string& out) { return writeInteger(value, out); }
bool valueToString(const unsigned long& value, std::string& out) { return writeInteger(value, out); }
bool valueToString(const unsigned long long& value, std::string& out) { return writeInteger(value, out); }
bool valueToString(const float& value, std::string& out) { return writeFraction(value, 7, out); }
bool valueToString(const double& value, std::string& out) { return writeFraction(value, 16, out); }

bool stringToValue(const char* text, bool& out) {
  out = strcasecmp(orEmpty(text), "true") == 0;
  return true;
}
bool stringToValue(const char* text, int& out) {
  out = static_cast<int>(std::strtol(orEmpty(text), nullptr, 10));
  return true;
}
bool stringToValue(const char* text, long& out) {
  out = std::strtol(orEmpty(text), nullptr, 10);
  return true;
}
bool stringToValue(const char* text, long long& out) { return scan(text, out, std::strtoll); }
bool stringToValue(const char* text, unsigned int& out) { return scan(text, out, std::strtoul); }
bool stringToValue(const char* text, unsigned long& out) { return scan(text, out, std::strtoul); }
bool stringToValue(const char* text, unsigned long long& out) { return scan(text, out, std::strtoull); }
bool stringToValue(const char* text, float& out) {
  out = static_cast<float>(readFraction(text));
  return true;
}
bool stringToValue(const char* text, double& out) {
  out = readFraction(text);
  return true;
}

std::vector<std::string> split(std::string text, const std::string& delimiter) {
  if (text.empty()) return {};
  std::vector<std::string> pieces;
  size_t start = 0;
  if (!delimiter.empty()) {
    for (size_t end; (end = text.find(delimiter, start)) != text.npos; start = end + delimiter.size()) {
      pieces.push_back(text.substr(start, end - start));
    }
  }
  pieces.push_back(text.substr(start));
  return pieces;
}

void trim(std::string& text) {
  std::erase_if(text, [](char c) { return c == ' ' || c == '\n' || c == '\r'; });
}

std::string formatInt(int value) { return std::to_string(value); }
std::string formatInt64(long long value) { return std::to_string(value); }
std::string intToString(int value) { return std::to_string(value); }

int stringToInt(const std::string& text) {
  int number = 0;
  stringToValue(text, number);
  return number;
}

}  // namespace pelora
