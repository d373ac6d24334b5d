#pragma once

#include <span>

#include "framework/fields.h"
#include "net/serialization.h"

// Reads and writes a record's declared fields (framework/fields.h) as members of a JSON object.
namespace fields {

// Goes field by field; false at the first required one that fails. A value that is no object has
// no members. Lists of numbers arrive as one text, "1,2,3", and lists of those as "1#2,3"; records,
// and lists of them, as objects. Signed numbers of 64 bits are times, and travel with their low 32.
// Lists of records grow at their end.
bool readJson(std::span<const Field> fields, void* record, JsonValue& value);
// Adds a member for each field with a key, except for lists of numbers, which are only read.
void writeJson(std::span<const Field> fields, const void* record, JsonAllocator& allocator,
               JsonValue& object);

// Whether every field with a key is of a kind that the two above know.
constexpr bool travelAsJson(std::span<const Field> fields) {
  return std::ranges::none_of(fields, [](const Field& field) {
    constexpr Kind unknown[] = {Kind::real, Kind::reals, Kind::texts, Kind::textLists, Kind::other};
    return field.mapping.key && std::ranges::count(unknown, field.kind) > 0;
  });
}

template <class Record>
bool readJson(Record& record, JsonValue& value) {
  static_assert(travelAsJson(kFieldsOf<Record>), "a field of this kind can't have a key");
  return readJson(of<Record>(), &record, value);
}
template <class Record>
bool writeJson(const Record& record, JsonAllocator& allocator, JsonValue& object) {
  static_assert(travelAsJson(kFieldsOf<Record>), "a field of this kind can't have a key");
  writeJson(of<Record>(), &record, allocator, object);
  return true;
}

// Reads each element of an array into a new record at the end of the list; false for another kind.
bool readArray(const Records& records, void* list, JsonValue& array);
template <class List>
bool readArray(List& list, JsonValue& array) {
  return readArray(recordsOf<List>(), &list, array);
}
// Adds a record to an array as an object.
void writeElement(Serialization& record, JsonAllocator& allocator, JsonValue& array);

}  // namespace fields

// For records whose JSON is just their fields, in order of declaration. The class declares parsejson
// and encodejson; these lines in its .cpp define them, so that its fields are worked out there alone.
#define READS_ITS_FIELDS(Record) \
  bool Record::parsejson(JsonValue& value) { return ::fields::readJson(*this, value); }
#define WRITES_ITS_FIELDS(Record)                                        \
  bool Record::encodejson(JsonAllocator& allocator, JsonValue& object) { \
    return ::fields::writeJson(*this, allocator, object);                \
  }
