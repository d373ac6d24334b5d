/*
 * Builds and reads JSON that is kept as plain text. Each query parses the whole text anew, finds
 * one value by its path and copies out what was asked for, so nothing of RapidJSON outlives a
 * call. Text that does not parse leaves a null document, which reads like one where nothing is
 * there.
 */
#include "tests/host/server/json_text.h"

#include <rapidjson/document.h>
#include <rapidjson/pointer.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

namespace host {

namespace {

using Writer = rapidjson::Writer<rapidjson::StringBuffer>;

// Hands over the value at a path: null when there is none.
template <class Use>
auto lookUp(const std::string& json, const std::string& path, Use use) {
  // The document lives only as long as this call, so use() must return a copy, never a pointer
  // into the value. A leading slash makes the path a JSON Pointer: "data/0/id" is looked up as
  // "/data/0/id", and "" is the whole document.
  rapidjson::Document document;
  document.Parse(json.c_str());
  const rapidjson::Value none;
  const rapidjson::Value* value = rapidjson::Pointer((path.empty() ? "" : '/' + path).c_str()).Get(document);
  return use(value ? *value : none);
}

std::string written(const rapidjson::Value& value) {
  rapidjson::StringBuffer buffer;
  Writer writer(buffer);
  value.Accept(writer);
  return buffer.GetString();
}

}  // namespace

JsonText::JsonText(std::initializer_list<Member> members) {
  rapidjson::StringBuffer buffer;
  Writer writer(buffer);
  writer.StartObject();
  for (const auto& [key, value] : members) {
    writer.Key(key.c_str());
    if (const auto* text = std::get_if<std::string>(&value))
      writer.String(text->c_str());
    else
      writer.Int64(std::holds_alternative<int>(value) ? std::get<int>(value) : std::get<int64_t>(value));
  }
  writer.EndObject();
  json_ = buffer.GetString();
}

JsonText JsonText::of(std::string json) {
  JsonText value;
  value.json_ = std::move(json);
  return value;
}

bool JsonText::has(const std::string& path) const {
  return lookUp(json_, path, [](const rapidjson::Value& value) { return !value.IsNull(); });
}

std::string JsonText::text(const std::string& path) const {
  return lookUp(json_, path, [](const rapidjson::Value& value) {
    return std::string(value.IsString() ? value.GetString() : "");
  });
}

// Goes through double: 2.9 gives 2, -2.9 gives -2, and whole numbers are exact up to 2^53.
int64_t JsonText::number(const std::string& path) const {
  return lookUp(json_, path, [](const rapidjson::Value& value) {
    return value.IsNumber() ? static_cast<int64_t>(value.GetDouble()) : 0;
  });
}

// A path that leads nowhere gives the text "null", in which later queries find nothing.
JsonText JsonText::at(const std::string& path) const { return of(lookUp(json_, path, written)); }

size_t JsonText::size(const std::string& path) const {
  return lookUp(json_, path,
                [](const rapidjson::Value& value) { return value.IsArray() ? value.Size() : 0; });
}

// An entry without the key is left out, so the result can be shorter than the list. Entries must
// be objects, as FindMember requires.
std::vector<std::string> JsonText::each(const std::string& list, const std::string& key) const {
  return lookUp(json_, list, [&key](const rapidjson::Value& entries) {
    std::vector<std::string> all;
    if (!entries.IsArray()) return all;
    for (const rapidjson::Value& entry : entries.GetArray())
      if (const auto member = entry.FindMember(key.c_str()); member != entry.MemberEnd())
        all.push_back(member->value.IsString() ? member->value.GetString() : written(member->value));
    return all;
  });
}

}  // namespace host
