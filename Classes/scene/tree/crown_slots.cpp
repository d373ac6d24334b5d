/*
 * Spreads a number of fruit evenly over the slots and tells from each slot's count how large its
 * fruit is drawn.
 */
#include "Classes/scene/tree/crown_slots.h"

#include <algorithm>
#include <numeric>

namespace {

constexpr std::array<float, CrownSlots::kCount> kFullScales{0.64f, 0.81f, 0.81f, 0.67f, 0.93f, 0.81f,
                                                            1.0f,  0.63f, 0.93f, 0.61f, 0.81f, 0.57f,
                                                            0.79f, 0.66f, 0.72f, 0.72f, 0.61f, 0.64f};

}  // namespace

// With capacity 90 a slot has room for 90 / 18 + 1 = 6. Then 40 units give 3 to the first four
// slots and 2 to the others; 200 units fill all to 6, and the rest is dropped.
void CrownSlots::deal(int units, int capacity) {
  room_ = std::max(capacity, 0) / kCount + 1;
  units = std::max(units, 0);
  int slot = 0;
  for (int& held : counts_) held = std::min(units / kCount + (slot++ < units % kCount), room_);
}

int CrownSlots::total() const { return std::accumulate(counts_.begin(), counts_.end(), 0); }

// With counts 3, 3, 3 and so on, unit 7 lies in slot 2. Empty slots are passed over, and a unit
// beyond the total ends in the last slot.
int CrownSlots::slotOfUnit(int unit) const {
  int slot = 0;
  while (slot < kCount - 1 && unit >= count(slot)) unit -= count(slot++);
  return slot;
}

float CrownSlots::scale(int slot) const {
  if (count(slot) == 0) return 0;
  // 3 of 6 in slot 0 give (0.4 + 0.3) * 0.64 = 0.448.
  const float ripeness = static_cast<float>(count(slot)) / static_cast<float>(room_);
  return (0.4f + 0.6f * ripeness) * kFullScales.at(static_cast<size_t>(slot));
}
