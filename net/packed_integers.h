#pragma once

#include <initializer_list>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/counted.h"

// The records of the binary save files: integers as 32 bits each, lowest byte first.
std::string packIntegers(std::initializer_list<int> values);
// Reads as many integers as there are places for; false when the text is shorter.
bool unpackIntegers(std::string_view text, std::initializer_list<int*> values);

// Records of one size (kTextSize) by level, one after the other.
template <class Record>
std::string packByLevel(const std::map<int, engine::Held<Record>>& records) {
  std::string all, one;
  for (const auto& [lv, record] : records) {
    record->encode(one);
    all += one;
  }
  return all;
}
// False, with the records as they were, for a text that is cut. The first record of a level stays.
template <class Record>
bool unpackByLevel(const std::string& text, std::map<int, engine::Held<Record>>& records) {
  if (text.size() % Record::kTextSize != 0) return false;
  records.clear();
  for (size_t start = 0; start < text.size(); start += Record::kTextSize) {
    const auto record = engine::Held<Record>::adopt(new Record);
    record->parse(text.substr(start, Record::kTextSize));
    records.emplace(record->getLv(), record);
  }
  return true;
}
