/*
 * Turns records into JSON text and back with RapidJSON. Reading goes from parse through parseAs
 * and parseRoot, which checks syntax and root kind, to the record's own parsejson; writing goes
 * from encode through encodejson to jsonText. The getters share memberOf, which tests for an
 * object first because FindMember may only be called on one.
 */
#include "net/serialization.h"

#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/text_format.h"

namespace {

template <class Value>
Value* memberOf(Value& object, const char* name) {
  if (!object.IsObject()) return nullptr;
  const auto found = object.FindMember(name);
  return found == object.MemberEnd() ? nullptr : &found->value;
}

bool isInteger(const JsonValue& value) { return value.IsInt64() || value.IsUint64(); }

// A negative integer keeps its two's complement bits: -1 becomes 18446744073709551615, which the
// unsigned getter cuts down to 4294967295.
uint64_t integerBits(const JsonValue& value) {
  return value.IsUint64() ? value.GetUint64() : static_cast<uint64_t>(value.GetInt64());
}

}  // namespace

int parseJsonText(const std::string& text, rapidjson::Document& document) {
  return engine::parseJson(text.c_str(), document);  // it ends at its first zero byte
}

std::string jsonText(const JsonValue& value) {
  rapidjson::StringBuffer buffer;
  rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
  value.Accept(writer);
  return {buffer.GetString(), buffer.GetSize()};
}

bool Serialization::encode(std::string& text) {
  rapidjson::Document document(rapidjson::kObjectType);
  // The document is itself the object to fill, and its allocator owns what encodejson adds. Since
  // text is assigned only after success, a refusal leaves it alone.
  if (!encodejson(document.GetAllocator(), document)) return false;
  text = jsonText(document);
  return true;
}

bool Serialization::parse(const std::string& text) { return parseAs("Serialization::parse", text); }

bool Serialization::parseAs(const char* reader, const std::string& text) {
  rapidjson::Document document;
  // The document ends with this call, so parsejson has to copy whatever the record keeps.
  return parseRoot(reader, text, rapidjson::kObjectType, document) && parsejson(document);
}

bool Serialization::parseRoot(const char* reader, const std::string& text, rapidjson::Type kind,
                              rapidjson::Document& document) {
  const int error = parseJsonText(text, document);
  // Valid JSON with the wrong kind of root is refused too, and shows up in the log as error 0.
  if (error == 0 && document.GetType() == kind) return true;
  engine::log(engine::fillText("%s Error %s\n", {reader, error}));
  return false;
}

JsonValue* Serialization::findMember(JsonValue& value, const char* name) { return memberOf(value, name); }

bool Serialization::getJsonObj(JsonValue& value, const char* name, JsonValue& out) {
  JsonValue* member = memberOf(value, name);
  if (!member || !member->IsObject()) return false;
  // The contents may still lie in the document's allocator, so out must not outlive that document.
  out = *member;  // moves
  return true;
}

bool Serialization::getJsonArray(JsonValue& value, const char* name, JsonValue& out) {
  JsonValue* member = memberOf(value, name);
  if (!member || !member->IsArray()) return false;
  out = *member;  // moves
  return true;
}

bool Serialization::getJsonValue(const JsonValue& value, const char* name, int& out) {
  const JsonValue* member = memberOf(value, name);
  // IsInt is false for 1.0 and for 3000000000, which doesn't fit an int; out then stays as it was.
  if (!member || !member->IsInt()) return false;
  out = member->GetInt();
  return true;
}

bool Serialization::getJsonValue(const JsonValue& value, const char* name, std::string& out) {
  const JsonValue* member = memberOf(value, name);
  if (!member || !member->IsString()) return false;
  out = member->GetString();  // up to the first zero byte
  return true;
}

bool Serialization::getJsonValue(const JsonValue& value, const char* name, unsigned& out) {
  const JsonValue* member = memberOf(value, name);
  if (member && isInteger(*member)) out = static_cast<unsigned>(integerBits(*member));
  return member != nullptr;
}

bool Serialization::getJsonValue(const JsonValue& value, const char* name, uint64_t& out) {
  const JsonValue* member = memberOf(value, name);
  if (member && isInteger(*member)) out = integerBits(*member);
  return member != nullptr;
}
