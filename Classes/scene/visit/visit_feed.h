#pragma once

#include "Classes/scene/common/ui.h"

struct ZfDynamicSignalInfo;

// The first tab of a visit's panel: what the two players took from each other this week, and below that the
// friend's messages and grabs, day by day.
class VisitFeed {
 public:
  VisitFeed() = default;
  explicit VisitFeed(Ui tab);  // fills it from the first pages of both

  void addDynamic(const ZfDynamicSignalInfo& justNow);
  void countMyGrab(int fruit);
  bool isEmpty() const;

 private:
  Ui tab_;
  int myGrabCount_ = 0;
};
