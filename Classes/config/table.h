#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "framework/csv_parser.h"
#include "framework/fields.h"
#include "framework/singleton.h"

// How the tables under assets/config/ become the objects of the game. There are two kinds of
// files, and missing cells read as "" or 0 in both:
// - Lists have a record in each row, under two rows of headings. A record class names the columns
//   of its fields and fills itself in init(cells).
// - Settings have one value in each row: a label for whoever edits the file, then the value.
// A file that can't be read is an empty table. Engine thread only; tables don't change once they
// are loaded.
namespace table {

using Cells = CSVParser::Row;

constexpr int kHeadings = 2;

template <class Record>
std::vector<Record> readList(const std::string& path, int headings = kHeadings) {
  std::vector<Record> records;
  const CSVParser file(path);
  for (int row = headings; file[row]; ++row) records.emplace_back().init(*file[row]);
  return records;
}

// The values in their order, so that the number of a row is the column of its field.
Cells readSettings(const std::string& path, int headings = 0);

// A list whose records are found by a number. When a number comes twice, the first record stays.
template <class Record>
class Keyed {
 public:
  // Always true.
  bool load(const std::string& path, int Record::*key) {
    for (Record& record : readList<Record>(path)) add(record.*key, std::move(record));
    return true;
  }
  void add(int key, Record&& record) { records_.try_emplace(key, std::move(record)); }

  // Null when there is none. The record stays where it is until the process ends.
  const Record* find(int key) const {
    const auto found = records_.find(key);
    return found == records_.end() ? nullptr : &found->second;
  }
  const std::map<int, Record>& records() const { return records_; }

 private:
  std::map<int, Record> records_;
};

}  // namespace table
