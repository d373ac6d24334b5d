#pragma once

#include <rapidjson/fwd.h>

#include <cstdint>
#include <string>

using JsonValue = rapidjson::Value;
using JsonAllocator = rapidjson::MemoryPoolAllocator<rapidjson::CrtAllocator>;

// Base of everything that is read from the game server or kept in a local save file.
//
// A record reads JSON key by key and never resets its fields first: a key that is missing, or
// holds another kind, leaves its field as it was. A required key that fails ends the reading
// with false; what was read before it stays read.
class Serialization {
 public:
  using RecordBase = Serialization;  // so that a record can be a field of another one

  virtual ~Serialization() = default;

  // The record as compact JSON text; false, with the text as it was, for records that write none.
  virtual bool encode(std::string& text);
  // Reads the record from the text of one JSON object.
  virtual bool parse(const std::string& text);

  virtual bool encodejson(JsonAllocator&, JsonValue& /*object*/) { return false; }
  virtual bool parsejson(JsonValue& /*value*/) { return false; }

  // The member of any kind; null when value has none of this name or is no object.
  static JsonValue* findMember(JsonValue& value, const char* name);

  // The typed getters. Each looks the member up in value, which counts as having none when it is
  // no object; of two members of one name the first is meant. Object and array are moved out, so
  // a second look finds null there.
  static bool getJsonObj(JsonValue& value, const char* name, JsonValue& out);
  static bool getJsonArray(JsonValue& value, const char* name, JsonValue& out);
  // True only when out was set.
  static bool getJsonValue(const JsonValue& value, const char* name, int& out);
  static bool getJsonValue(const JsonValue& value, const char* name, std::string& out);
  // True when there is such a member of any kind; only an integer sets out (its low bits).
  static bool getJsonValue(const JsonValue& value, const char* name, unsigned& out);
  static bool getJsonValue(const JsonValue& value, const char* name, uint64_t& out);

 protected:
  // parse() under another name, for local texts: the log says who could not read.
  bool parseAs(const char* reader, const std::string& text);
  // The text of a record whose root may be an array; false, and logged, when it is of another kind.
  static bool parseRoot(const char* reader, const std::string& text, rapidjson::Type kind,
                        rapidjson::Document& document);
};

// Parses one JSON text of any nesting depth, up to its first zero byte. Gives 0, or the parse
// error's code.
int parseJsonText(const std::string& text, rapidjson::Document& document);
std::string jsonText(const JsonValue& value);  // without any white space
