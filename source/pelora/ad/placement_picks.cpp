/*
 * Chooses which placement comes next, by price or by a weighted draw. A LoadingPass copies the
 * placements that may still be tried and hands them out one by one, keeping each rate at the index
 * of its placement.
 */
#include "source/pelora/ad/placement_picks.h"

#include <algorithm>
#include <cstdint>
#include <numeric>

#include "source/pelora/ad/ad_log.h"
#include "source/pelora/core/random.h"

namespace pelora::ad {

// Prices 30, 50, 50 give index 1 or 2.
int getWaterfallIndex(const Placements& placements) {
  if (placements.empty()) return 0;
  const int highest = (*std::ranges::max_element(placements, {}, &Placement::ecpm))->ecpm;
  std::vector<int> best;
  for (int i = 0; i < std::ssize(placements); ++i) {
    if (placements[i]->ecpm == highest) best.push_back(i);
  }
  return best[randomBelow(static_cast<int>(best.size()))];
}

int getRandIndex(const std::vector<int>& rates) {
  if (rates.size() < 2) return 0;
  const int64_t sum = std::accumulate(rates.begin(), rates.end(), int64_t{0});
  // Starts at 1, so a rate of 0 is not hit. Rates 20, 30, 50 give 1 to 100: 20 picks index 0, 21
  // index 1, 51 index 2.
  const int64_t draw = sum >= 1 ? randomNumber() % sum + 1 : 0;
  int64_t total = 0;
  const auto hit = std::ranges::find_if(rates, [&](int rate) { return (total += rate) >= draw; });
  const int index = hit == rates.end() ? 0 : static_cast<int>(hit - rates.begin());
  AD_LOG("StrategyCache ---   getRandIndex totalRate = %d  tempIndex = %d   randRate = %d",
         static_cast<int>(total), index, static_cast<int>(draw));
  return index;
}

void sortByEcpm(Placements& placements) {
  std::ranges::stable_sort(placements, std::greater{}, &Placement::ecpm);
}

LoadingPass::LoadingPass(const Placements& placements, const std::vector<int>& rates, int failureLimit)
    : isByRate_(!rates.empty()) {
  for (size_t i = 0; i < placements.size(); ++i) {
    if (placements[i]->failNum >= failureLimit) continue;
    placements_.push_back(placements[i]);
    // Only the tail can lack rates, so placements without one come up after all the others.
    if (i < rates.size()) rates_.push_back(rates[i]);
  }
}

std::shared_ptr<Placement> LoadingPass::takeNext() {
  const int index = isByRate_ ? getRandIndex(rates_) : getWaterfallIndex(placements_);
  // Held before removeAt() erases the entry.
  std::shared_ptr<Placement> next = placements_[index];
  removeAt(index);
  return next;
}

int LoadingPass::remove(const std::shared_ptr<Placement>& placement) {
  const auto found = std::ranges::find(placements_, placement);
  if (found == placements_.end()) return -1;
  const int index = static_cast<int>(found - placements_.begin());
  removeAt(index);
  return index;
}

void LoadingPass::removeAt(size_t index) {
  placements_.erase(placements_.begin() + index);
  if (index < rates_.size()) rates_.erase(rates_.begin() + index);
}

}  // namespace pelora::ad
