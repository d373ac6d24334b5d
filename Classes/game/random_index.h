#pragma once

#include <cstddef>
#include <cstdlib>
#include <vector>

// The two ways in which the rules draw one of several things from rand(). There must be one at least.

inline size_t randomIndexByRemainder(size_t count) { return static_cast<size_t>(std::rand()) % count; }

inline size_t randomIndexByShare(size_t count) {
  const float share = static_cast<float>(std::rand()) * 0x1p-31f;  // may be rounded up to 1
  const auto index = static_cast<size_t>(share * static_cast<float>(count));
  return index < count ? index : 0;
}

// Takes one of the first so many items out, drawn by share.
template <class Item>
Item takeAny(std::vector<Item>& items, size_t amongFirst) {
  const auto drawn = items.begin() + static_cast<std::ptrdiff_t>(randomIndexByShare(amongFirst));
  const Item item = *drawn;
  items.erase(drawn);
  return item;
}
