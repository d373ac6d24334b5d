#include "source/zp/package/name_index.h"

#include <bit>

namespace zp {
namespace {

constexpr uint32_t fewestSlots = 256;

// Hashes of names never crowd like this in an index that is three quarters empty. A made-up table
// could, and then every look-up would walk through all of it.
constexpr int longestProbe = 1024;

}  // namespace

bool NameIndex::build(const std::vector<Record>& records) {
  if (records.size() > mostEntries) return false;
  const auto slots = std::bit_ceil(static_cast<uint32_t>(records.size() * 4));
  slots_.assign(std::max(fewestSlots, slots), -1);
  mask_ = static_cast<uint32_t>(slots_.size()) - 1;
  for (size_t i = 0; i < records.size(); ++i) {
    if (!records[i].entry.isDeleted() && !insert(records, static_cast<int32_t>(i))) return false;
  }
  return true;
}

bool NameIndex::add(const std::vector<Record>& records, int32_t place) {
  return slots_.size() >= records.size() * 4 ? insert(records, place) : build(records);
}

bool NameIndex::insert(const std::vector<Record>& records, int32_t place) {
  const uint64_t hash = records[place].entry.nameHash;
  int32_t* free = nullptr;  // the first slot without a live entry
  int passed = 0;
  for (uint64_t slot = hash & mask_;; slot = (slot + 1) & mask_) {
    const int32_t other = slots_[slot];
    if (other < 0 || records[other].entry.isDeleted()) {
      if (!free) free = &slots_[slot];
      if (other < 0) break;
    } else if (records[other].entry.nameHash == hash || ++passed > longestProbe) {
      return false;
    }
  }
  *free = place;
  return true;
}

void NameIndex::shiftFrom(int32_t place) {
  for (int32_t& slot : slots_) {
    if (slot >= place) ++slot;
  }
}

int32_t NameIndex::find(const std::vector<Record>& records, uint64_t hash) const {
  for (uint64_t slot = hash & mask_; slots_[slot] >= 0; slot = (slot + 1) & mask_) {
    const FileEntry& entry = records[slots_[slot]].entry;
    if (entry.nameHash == hash && !entry.isDeleted()) return slots_[slot];
  }
  return -1;
}

}  // namespace zp
