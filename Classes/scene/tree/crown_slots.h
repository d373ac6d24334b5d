#pragma once

#include <array>
#include <cstddef>

// How the fruit on a tree is shared among the 18 places of its crown.
class CrownSlots {
 public:
  static constexpr int kCount = 18;

  // Empties all, and deals the units in turn for as long as a slot has room: an 18th of the tree's capacity,
  // and one more.
  void deal(int units, int capacity);
  int count(int slot) const { return counts_.at(static_cast<size_t>(slot)); }
  int total() const;
  void empty(int slot) { counts_.at(static_cast<size_t>(slot)) = 0; }
  int slotOfUnit(int unit) const;  // the units count from 0, slot by slot

  float scale(int slot) const;  // of its fruit: 0 for none, else it grows from 0.4 of its full size

 private:
  std::array<int, kCount> counts_{};
  int room_ = 1;
};
