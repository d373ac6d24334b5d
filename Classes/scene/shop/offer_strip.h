#pragma once

#include <functional>

#include "Classes/scene/common/evt_layer.h"

// The one offer below the dialogs for more fruit and more lives: something for a video, for a share, or a
// pack for money. Its nodes are the <offer-strips> of ui/sc/pieces.xml.
struct OfferStripRules {
  int window;  // of ConfigRevive
  const char* videoPosition;
  const char* shareLabel;
  bool countsEnergy;        // whether a free gift of Item::energy shows its count
  bool movesWithoutRecord;  // whether the dialog also moves down when the chosen offer has no record
};

// Without an offer the dialog moves down into the strip's room. All three are rewarded even when the dialog
// has gone by then; onGranted is called only while it is open.
void setUpOfferStrip(EvtLayer& dialog, const Ui& ui, const OfferStripRules& rules,
                     const std::function<void()>& onGranted);
