#pragma once

#include <iterator>
#include <random>

// Lots that are the same for a seed with every standard library, which its distributions are not.
class Luck {
 public:
  explicit Luck(unsigned seed) : random_(seed) {}

  int below(int limit) { return static_cast<int>(random_() % static_cast<unsigned>(limit)); }
  bool oneIn(int cases) { return below(cases) == 0; }
  template <class List>
  const auto& anyOf(const List& list) {
    return list[below(static_cast<int>(std::size(list)))];
  }

 private:
  std::mt19937 random_;
};
