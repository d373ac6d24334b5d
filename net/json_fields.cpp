/*
 * Moves records to and from JSON by their field tables, so that a class needs no code of its own
 * for it. readJson() and writeJson() walk the table and pick the conversion by each field's kind;
 * nested records and lists of them go through the parsejson() and encodejson() of the records
 * inside, which makes both directions recursive.
 */
#include "net/json_fields.h"

#include <rapidjson/document.h>

#include "framework/csv_parser.h"

namespace fields {
namespace {

// A single nested record is reached like a list of one, at index 0. What the table yields must be
// a Serialization.
Serialization& recordIn(const Field& field, void* record, size_t index = 0) {
  return *static_cast<Serialization*>(field.records.at(field.in(record), index));
}

// "1#2,3": the places count, so an empty entry is an empty list.
std::vector<std::vector<int>> listsOf(const std::string& text) {
  std::vector<std::vector<int>> lists;
  for (const std::string& entry : CSVParser::getStringArrayByString(text, ','))
    lists.push_back(CSVParser::getIntArrayByString(entry, '#'));
  return lists;
}

bool readMember(const Field& field, void* record, JsonValue& value) {
  const char* name = field.mapping.key;
  JsonValue nested;
  switch (field.kind) {
    case Kind::integer:
      return Serialization::getJsonValue(value, name, field.as<int>(record));
    case Kind::unsignedInteger:
      return Serialization::getJsonValue(value, name, field.as<unsigned>(record));
    case Kind::integer64: {
      // JSON holds these as a plain int, in writeJson() as well. The field is set only after a
      // successful read.
      int number = 0;
      if (!Serialization::getJsonValue(value, name, number)) return false;
      field.as<int64_t>(record) = number;
      return true;
    }
    case Kind::unsigned64:
      return Serialization::getJsonValue(value, name, field.as<uint64_t>(record));
    case Kind::text:
      return Serialization::getJsonValue(value, name, field.as<std::string>(record));
    case Kind::integers: {
      // The list travels as one text, such as "4,5,6". Without that text the old list stays.
      std::string text;
      if (!Serialization::getJsonValue(value, name, text)) return false;
      field.as<std::vector<int>>(record) = CSVParser::getIntArrayByString(text, ',');
      return true;
    }
    case Kind::integerLists: {
      std::string text;
      if (!Serialization::getJsonValue(value, name, text)) return false;
      field.as<std::vector<std::vector<int>>>(record) = listsOf(text);
      return true;
    }
    case Kind::record:
      // False when the member is missing and also when the nested record refuses it, so a required
      // field fails in both cases.
      return Serialization::getJsonObj(value, name, nested) && recordIn(field, record).parsejson(nested);
    case Kind::records:
      return Serialization::getJsonArray(value, name, nested) &&
             readArray(field.records, field.in(record), nested);
    default:
      return false;  // see travelAsJson()
  }
}

}  // namespace

bool readJson(std::span<const Field> fields, void* record, JsonValue& value) {
  for (const Field& field : fields) {
    if (!field.mapping.key) continue;
    // The read comes first, so that an optional member is filled when it is there and keeps its
    // value when it is not. A missing required one ends the reading: members before it are already
    // set, those after it are untouched.
    if (!readMember(field, record, value) && field.mapping.isRequired) return false;
  }
  return true;
}

void writeJson(std::span<const Field> fields, const void* constRecord, JsonAllocator& allocator,
               JsonValue& object) {
  void* record = const_cast<void*>(constRecord);  // only read here
  for (const Field& field : fields) {
    if (!field.mapping.key) continue;
    JsonValue value;
    switch (field.kind) {
      case Kind::integer:
        value.SetInt(field.as<int>(record));
        break;
      case Kind::unsignedInteger:
        value.SetUint(field.as<unsigned>(record));
        break;
      case Kind::integer64:
        value.SetInt(static_cast<int>(field.as<int64_t>(record)));
        break;
      case Kind::unsigned64:
        value.SetUint64(field.as<uint64_t>(record));
        break;
      case Kind::text:
        // The allocator makes a copy, so the JSON doesn't depend on the record's text.
        value.SetString(field.as<std::string>(record).c_str(), allocator);
        break;
      case Kind::record:
        value.SetObject();
        recordIn(field, record).encodejson(allocator, value);
        break;
      case Kind::records:
        value.SetArray();
        for (size_t i = 0; i < field.records.size(field.in(record)); ++i)
          writeElement(recordIn(field, record, i), allocator, value);
        break;
      default:
        // Goes on with the next field, past AddMember() below, so that a kind not handled here
        // leaves no empty member behind.
        continue;
    }
    // The key is copied too. AddMember() takes the value's content away, which is why each field
    // gets a new one.
    object.AddMember(JsonValue(field.mapping.key, allocator), value, allocator);
  }
}

bool readArray(const Records& records, void* list, JsonValue& array) {
  if (!array.IsArray()) return false;
  // Adds to what the list already holds. An element that its record refuses keeps its place, so
  // three elements always give three more records.
  for (JsonValue& element : array.GetArray())
    static_cast<Serialization*>(records.add(list))->parsejson(element);
  return true;
}

void writeElement(Serialization& record, JsonAllocator& allocator, JsonValue& array) {
  JsonValue object(rapidjson::kObjectType);
  record.encodejson(allocator, object);
  // PushBack() moves the object into the array and leaves the local one null.
  array.PushBack(object, allocator);
}

}  // namespace fields
