/*
 * Converts between the kinds a Value can hold. Each reading method asks the variant for one
 * alternative after another and falls back to an empty result, so reading never throws on a wrong
 * kind. Whole numbers are read by way of double, which holds every 32-bit int exactly, and text
 * goes through the shared number parser.
 */
#include "engine/base/value.h"

#include <cmath>
#include <limits>

#include "engine/base/numbers.h"
#include "engine/base/text_format.h"

namespace engine {
namespace {

// Limits first, casts last, because casting a double outside the range of int is undefined. The
// fraction is cut off: -2.7 gives -2.
int toInt(double number) {
  if (std::isnan(number)) return 0;
  if (number >= 2147483647.0) return std::numeric_limits<int>::max();
  if (number <= -2147483648.0) return std::numeric_limits<int>::min();
  return static_cast<int>(number);
}

std::string numberText(double number) {
  std::string text = fillText("%f", {number});
  // The point stops the erasing, so zeros before it stay: "100.000000" becomes "100." and then
  // "100", while "2.500000" becomes "2.5".
  text.erase(text.find_last_not_of('0') + 1);
  if (text.back() == '.') text.pop_back();
  return text;
}

}  // namespace

Value::Value(bool value) : data_(value) {}
Value::Value(int value) : data_(value) {}
Value::Value(float value) : data_(static_cast<double>(value)) {}
Value::Value(double value) : data_(value) {}
Value::Value(const char* text) : data_(std::string(text ? text : "")) {}
Value::Value(std::string text) : data_(std::move(text)) {}
Value::Value(ValueList list) : data_(std::move(list)) {}
Value::Value(ValueMap map) : data_(std::move(map)) {}

bool Value::asBool() const {
  if (auto* v = std::get_if<bool>(&data_)) return *v;
  if (auto* v = std::get_if<int>(&data_)) return *v != 0;
  if (auto* v = std::get_if<double>(&data_)) return *v != 0;
  if (auto* v = std::get_if<std::string>(&data_)) return *v != "0" && *v != "false";
  return false;
}

double Value::asDouble() const {
  if (auto* v = std::get_if<bool>(&data_)) return *v ? 1 : 0;
  if (auto* v = std::get_if<int>(&data_)) return *v;
  if (auto* v = std::get_if<double>(&data_)) return *v;
  if (auto* v = std::get_if<std::string>(&data_)) return leadingNumber<double>(*v);
  return 0;
}

int Value::asInt() const { return toInt(asDouble()); }

std::string Value::asText() const {
  if (auto* v = std::get_if<bool>(&data_)) return *v ? "true" : "false";
  if (auto* v = std::get_if<int>(&data_)) return std::to_string(*v);
  if (auto* v = std::get_if<double>(&data_)) return numberText(*v);
  if (auto* v = std::get_if<std::string>(&data_)) return *v;
  return {};
}

const ValueList& Value::asList() const {
  // One shared empty list, so that the returned reference stays valid.
  static const ValueList none;
  auto* list = std::get_if<ValueList>(&data_);
  return list ? *list : none;
}

const ValueMap& Value::asMap() const {
  static const ValueMap none;
  auto* map = std::get_if<ValueMap>(&data_);
  return map ? *map : none;
}

// A value of another kind is discarded here, not converted.
ValueList& Value::makeList() { return isList() ? std::get<ValueList>(data_) : data_.emplace<ValueList>(); }
ValueMap& Value::makeMap() { return isMap() ? std::get<ValueMap>(data_) : data_.emplace<ValueMap>(); }

// The kinds must match as well: an int 1 and a double 1 are not equal.
bool operator==(const Value& a, const Value& b) { return a.data_ == b.data_; }

const Value& valueAt(const ValueMap& map, const std::string& key) {
  static const Value none;
  const auto found = map.find(key);
  return found == map.end() ? none : found->second;
}

}  // namespace engine
