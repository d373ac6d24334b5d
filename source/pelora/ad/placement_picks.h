#pragma once

#include <vector>

#include "source/pelora/ad/ad_config.h"

namespace pelora::ad {

// Each gives an index, and 0 when there is nothing to choose from.
int getWaterfallIndex(const Placements& placements);  // any of those that pay best
int getRandIndex(const std::vector<int>& rates);      // each as often as its rate says

void sortByEcpm(Placements& placements);  // the best paid first

// One walk over a strategy's placements: those that are still to be tried, with their rates.
class LoadingPass {
 public:
  LoadingPass() = default;
  // Leaves out those that have failed so often. The rates may be fewer than the placements; without
  // any, the best paid is always next.
  LoadingPass(const Placements& placements, const std::vector<int>& rates, int failureLimit);

  const Placements& placements() const { return placements_; }
  bool isOver() const { return placements_.empty(); }
  std::shared_ptr<Placement> takeNext();                    // not when it is over
  int remove(const std::shared_ptr<Placement>& placement);  // its index, or -1

 private:
  void removeAt(size_t index);

  Placements placements_;
  std::vector<int> rates_;
  bool isByRate_ = false;
};

}  // namespace pelora::ad
