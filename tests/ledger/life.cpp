/*
 * Draws random lives by the weights of the deeds, and turns lives into text and back. lifeOf
 * splits where textOf has joined, so no deed may contain "; " itself.
 */
#include "tests/ledger/life.h"

#include <algorithm>
#include <numeric>

#include "tests/Classes/scene/monkey/luck.h"
#include "tests/ledger/deeds.h"

namespace {

std::string drawDeed(Luck& luck) {
  static const int kAll = std::accumulate(deeds().begin(), deeds().end(), 0,
                                          [](int sum, const Deed& deed) { return sum + deed.weight; });
  int lot = luck.below(kAll);
  // Each weight is taken off the lot until it falls below zero: with weights 3 and 5, a lot of 4
  // leaves 1 and then -4, so the second deed is drawn.
  const auto drawn =
      std::ranges::find_if(deeds(), [&lot](const Deed& deed) { return (lot -= deed.weight) < 0; });
  return drawn->arguments.empty() ? drawn->name
                                  : std::string(drawn->name) + ' ' + luck.anyOf(drawn->arguments);
}

}  // namespace

Life randomLife(unsigned seed) {
  constexpr const char* kLosses[] = {"reply lost: ", "reply lost: ", "request lost: ", "reply late: "};
  Luck luck(seed);
  Life life;
  if (luck.oneIn(6)) life.push_back(kNewcomer);
  const int length = 4 + luck.below(9);
  while (std::ssize(life) < length) {
    const std::string deed = drawDeed(luck);
    const char* request = deedOf(deed).request;
    // The trouble goes right before the deed whose request it is to hit, and such a pair may carry
    // the life one past length.
    if (request && luck.oneIn(2)) life.push_back(luck.anyOf(kLosses) + std::string(request));
    life.push_back(deed);
  }
  return life;
}

std::string textOf(const Life& life) {
  std::string text;
  for (const std::string& deed : life) text += (text.empty() ? "" : "; ") + deed;
  return text;
}

Life lifeOf(const std::string& text) {
  Life life;
  for (size_t start = 0; start < text.size();) {
    const size_t end = std::min(text.find("; ", start), text.size());
    life.push_back(text.substr(start, end - start));
    start = end + 2;
  }
  return life;
}
