#pragma once

#include <map>
#include <string>
#include <variant>
#include <vector>

namespace engine {

class Value;
using ValueMap = std::map<std::string, Value>;
using ValueList = std::vector<Value>;

// A value from a property list, a map file or an event: nothing, bool, int, float, text, list
// or map. Each kind can be read as each other kind:
// - text as a number: the number it starts with, else 0
// - text as bool: false for "0" and "false" only, so "" is true
// - a list or map as text: "", as a number: 0
class Value {
 public:
  Value() = default;
  Value(bool value);
  Value(int value);
  Value(float value);
  Value(double value);
  Value(const char* text);
  Value(std::string text);
  Value(ValueList list);
  Value(ValueMap map);

  bool isNull() const { return data_.index() == 0; }
  bool isText() const { return std::holds_alternative<std::string>(data_); }
  bool isList() const { return std::holds_alternative<ValueList>(data_); }
  bool isMap() const { return std::holds_alternative<ValueMap>(data_); }

  bool asBool() const;
  int asInt() const;
  float asFloat() const { return static_cast<float>(asDouble()); }
  double asDouble() const;
  std::string asText() const;
  const ValueList& asList() const;  // empty for every other kind
  const ValueMap& asMap() const;    // empty for every other kind
  ValueList& makeList();            // becomes a list first when it is none
  ValueMap& makeMap();

  friend bool operator==(const Value&, const Value&);

 private:
  std::variant<std::monostate, bool, int, double, std::string, ValueList, ValueMap> data_;
};

// The value under a key, or an empty value, which reads as false, 0 and "". Use find() or
// contains() to tell a missing key from a 0.
const Value& valueAt(const ValueMap& map, const std::string& key);

}  // namespace engine
