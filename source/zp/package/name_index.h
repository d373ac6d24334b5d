#pragma once

#include <cstdint>
#include <vector>

#include "source/zp/package/format.h"

namespace zp {

// Finds live entries by the hash of their names. At most a quarter of its slots is in use.
class NameIndex {
 public:
  // False when two live entries share a hash or there are too many entries.
  bool build(const std::vector<Record>& records);
  // Adds the entry at this place; false as above.
  bool add(const std::vector<Record>& records, int32_t place);
  // Makes room for an entry that is put into the table at this place.
  void shiftFrom(int32_t place);
  // The place of the live entry, or -1.
  int32_t find(const std::vector<Record>& records, uint64_t hash) const;

 private:
  bool insert(const std::vector<Record>& records, int32_t place);

  std::vector<int32_t> slots_;  // places in the table, -1 in empty slots
  uint32_t mask_ = 0;
};

}  // namespace zp
