#pragma once

#include "net/records/fee_tool.h"

// The entries of the ledger that one request carries. It travels as that request's callback, so the reply
// finds its own batch, however many others were sent, cancelled or lost meanwhile.
struct LedgerBatch {
  FeeTool entries;

  void operator()(int) const {}
};
