#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/counted.h"

// Declares what a record or a table row consists of, once. Accessors, the JSON reader and writer
// (net/json_fields.h) and the reader of table rows (readRow) all follow from it:
//
//   class TreeTime : public ModelBase {
//    public:
//     FIELDS_OF(TreeTime)
//     FIELD(std::string, id, Id, required("id"))      // getId(), setId(), member id
//     FIELD(int, state, State, key("state") | column(2), 1)  // starts as 1
//     VALUE(std::vector<Seat>, seats, key("seats"))   // no accessors; a list of other records
//     VALUE(int, shown, unmapped)                     // in no file and no message
//   };
//
// One field a line. Readers and writers go by the order of declaration unless they are given an
// order of their own.

namespace fields {

struct Mapping {
  const char* key = nullptr;  // member of a JSON object
  bool isRequired = false;    // its absence, or another kind under the key, fails the record
  int column = -1;            // cell of a table row, from 0

  constexpr Mapping operator|(const Mapping& other) const {
    return {key ? key : other.key, isRequired || other.isRequired, column >= 0 ? column : other.column};
  }
};
constexpr Mapping unmapped{};
constexpr Mapping key(const char* name) { return {name, false, -1}; }
constexpr Mapping required(const char* name) { return {name, true, -1}; }
constexpr Mapping column(int index) { return {nullptr, false, index}; }

enum class Kind {
  integer,
  unsignedInteger,
  integer64,
  unsigned64,
  real,
  text,
  integers,
  reals,
  texts,
  integerLists,
  textLists,
  record,
  records,
  other
};

// What a field can hold as a record of its own, or as a list of them: a class that names the base
// which all such classes share. Lists hold the records themselves or references to them.
template <class T>
concept IsRecord = requires {
  typename T::RecordBase;
};

template <IsRecord T>
void* baseOf(T& record) {
  return static_cast<typename T::RecordBase*>(&record);
}
template <IsRecord T>
void* baseOf(const engine::Held<T>& record) {
  return baseOf(*record);
}
template <IsRecord T>
T& addTo(std::vector<T>& list) {
  return list.emplace_back();
}
template <IsRecord T>
T& addTo(std::vector<engine::Held<T>>& list) {
  return *list.emplace_back(engine::Held<T>::adopt(new T));
}

// A record, or a list of them, without its type; the pointers given out are to RecordBase.
struct Records {
  size_t (*size)(const void* list) = nullptr;
  void* (*at)(void* list, size_t index) = nullptr;
  void* (*add)(void* list) = nullptr;  // a new one at the end; null for a single record
};
template <class T>
constexpr Records recordsOf() {
  if constexpr (IsRecord<T>)
    return {[](const void*) { return size_t{1}; },
            [](void* record, size_t) { return baseOf(*static_cast<T*>(record)); }, nullptr};
  else if constexpr (requires(T & list) { addTo(list); })
    return {[](const void* list) { return static_cast<const T*>(list)->size(); },
            [](void* list, size_t index) { return baseOf((*static_cast<T*>(list))[index]); },
            [](void* list) { return baseOf(addTo(*static_cast<T*>(list))); }};
  else
    return {};
}

template <class T>
constexpr Kind kindOf() {
  if constexpr (std::is_same_v<T, int>) return Kind::integer;
  if constexpr (std::is_same_v<T, unsigned>) return Kind::unsignedInteger;
  if constexpr (std::is_same_v<T, int64_t>) return Kind::integer64;
  if constexpr (std::is_same_v<T, uint64_t>) return Kind::unsigned64;
  if constexpr (std::is_same_v<T, float>) return Kind::real;
  if constexpr (std::is_same_v<T, std::string>) return Kind::text;
  if constexpr (std::is_same_v<T, std::vector<int>>) return Kind::integers;
  if constexpr (std::is_same_v<T, std::vector<float>>) return Kind::reals;
  if constexpr (std::is_same_v<T, std::vector<std::string>>) return Kind::texts;
  if constexpr (std::is_same_v<T, std::vector<std::vector<int>>>) return Kind::integerLists;
  if constexpr (std::is_same_v<T, std::vector<std::vector<std::string>>>) return Kind::textLists;
  if constexpr (IsRecord<T>) return Kind::record;
  if constexpr (requires(T & list) { addTo(list); }) return Kind::records;
  return Kind::other;
}

struct Field {
  int line = 0;  // counted from FIELDS_OF, at which there is no field
  Mapping mapping;
  Kind kind = Kind::other;
  void* (*in)(void* record) = nullptr;  // where the field stands in a record
  Records records;                      // for fields that are a record or a list of them

  template <class T>
  T& as(void* record) const {
    return *static_cast<T*>(in(record));
  }
};

// A line below FIELDS_OF. It passes for any line above it too, and the nearest one wins: so
// fieldAt(Line<n>()) is the last field up to line n, and whoever asks on from there meets them all.
template <int kLine>
struct Line : Line<kLine - 1> {};
template <>
struct Line<0> {};

// How far below FIELDS_OF a field may stand.
constexpr int kLines = 160;

template <class Record, int kLine = kLines, class... Found>
consteval auto collect(const Found&... found) {
  constexpr Field last = Record::fieldAt(Line<kLine>());
  if constexpr (last.line == 0)
    return std::array<Field, sizeof...(found)>{found...};
  else
    return collect<Record, last.line - 1>(last, found...);
}

// All fields of a class, in the order of declaration; none of its bases'.
template <class Record>
inline constexpr auto kFieldsOf = collect<Record>();
template <class Record>
std::span<const Field> of() {
  return kFieldsOf<Record>;
}

// The fields with these keys, in this order, for records that are read or written in another
// order than that of their declaration. A key that no field has does not compile.
template <class Record, size_t kCount>
consteval std::array<Field, kCount> inOrder(const char* const (&keys)[kCount]) {
  constexpr auto& all = kFieldsOf<Record>;
  std::array<Field, kCount> ordered{};
  for (size_t i = 0; i < kCount; ++i) {
    const auto found = std::ranges::find_if(all, [wanted = std::string_view(keys[i])](const Field& field) {
      return field.mapping.key && field.mapping.key == wanted;
    });
    if (found == all.end()) throw "no field has this key";
    ordered[i] = *found;
  }
  return ordered;
}

// Fills every field with a column from the cells of a table row: leading numbers, texts as they
// are, lists split at ",", lists of lists as "(1,2),(3,4)". A missing cell reads as "", 0 or an
// empty list.
void readRow(std::span<const Field> fields, void* record, const std::vector<std::string>& cells);
template <class Record>
void readRow(Record& record, const std::vector<std::string>& cells) {
  readRow(of<Record>(), &record, cells);
}

// The cells of a row that readRow reads back, for records of texts, int and lists of int.
std::vector<std::string> writeRow(std::span<const Field> fields, const void* record);
template <class Record>
std::vector<std::string> writeRow(const Record& record) {
  static_assert(std::ranges::all_of(kFieldsOf<Record>, [](const Field& field) {
    return field.mapping.column < 0 || field.kind == Kind::text || field.kind == Kind::integer ||
           field.kind == Kind::integers;
  }));
  return writeRow(of<Record>(), &record);
}

}  // namespace fields

#define FIELDS_OF(Class)                       \
  using FieldOwner = Class;                    \
  static constexpr int kFieldsLine = __LINE__; \
  static constexpr ::fields::Field fieldAt(::fields::Line<0>) { return {}; }

// The field is a template so that it costs nothing where nobody asks for it.
#define VALUE(type, member, mapping, ...)                                                    \
  type member{__VA_ARGS__};                                                                  \
  static_assert(__LINE__ - kFieldsLine <= ::fields::kLines, "too far below FIELDS_OF");      \
  template <class T = type>                                                                  \
  static constexpr ::fields::Field fieldAt(::fields::Line<__LINE__ - kFieldsLine>) {         \
    using namespace ::fields;                                                                \
    return {__LINE__ - kFieldsLine, mapping, kindOf<T>(),                                    \
            [](void* record) -> void* { return &static_cast<FieldOwner*>(record)->member; }, \
            recordsOf<T>()};                                                                 \
  }

#define FIELD(type, member, Name, mapping, ...)                   \
  type get##Name() const { return member; }                       \
  void set##Name(type value) { this->member = std::move(value); } \
  VALUE(type, member, mapping, __VA_ARGS__)
