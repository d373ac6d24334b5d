/*
 * Finds the tier of a price by binary search and reads that tier's text in any column. The search
 * needs brackets_ sorted by threshold; setTargetIndex() rebuilds the list from the table, first in
 * the constructor and again for each new target column.
 */
#include "framework/pricing_matrix.h"

#include <algorithm>
#include <cstdint>

namespace {

constexpr int kFirstTier = 2;  // two heading rows stand above
constexpr int kDefaultColumn = 13;

// All digits in a row: "$0.99" is 99.
int digitsOf(const std::string& cell) {
  // Unsigned, so that too many digits wrap around instead of overflowing. "$1.5" would be 15, so
  // cells need both decimals.
  uint32_t number = 0;
  for (const char c : cell) {
    if (c >= '0' && c <= '9') number = number * 10 + static_cast<uint32_t>(c - '0');
  }
  return static_cast<int>(number);
}

}  // namespace

PricingMatrix* PricingMatrix::getInstance() {
  static PricingMatrix instance(CSVParser("common/PricingMatrix.csv"));
  return &instance;
}

PricingMatrix::PricingMatrix(CSVParser table) : table_(std::move(table)) { setTargetIndex(kDefaultColumn); }

void PricingMatrix::setTargetIndex(int column) {
  brackets_.clear();
  for (int row = kFirstTier; const CSVParser::Row* cells = table_[row]; ++row) {
    if (column < 0 || static_cast<size_t>(column) >= cells->size()) continue;  // a tier without a price
    brackets_.push_back({row, digitsOf((*cells)[column])});
  }
  // Stable, so of two tiers with one threshold the upper row is found.
  std::stable_sort(brackets_.begin(), brackets_.end(),
                   [](const Bracket& a, const Bracket& b) { return a.threshold < b.threshold; });
}

int PricingMatrix::getPriceIndex(int price) const {
  const auto tier = std::lower_bound(brackets_.begin(), brackets_.end(), price,
                                     [](const Bracket& bracket, int p) { return bracket.threshold < p; });
  if (tier == brackets_.end()) return kFirstTier;
  // With thresholds 99 and 199, a price of 150 gets the row of 199, and 99 gets its own; 50 and
  // 200 get row 2.
  const bool belowAll = tier == brackets_.begin() && tier->threshold != price;
  return belowAll ? kFirstTier : tier->row;
}

std::string PricingMatrix::getPriceString(int price, int column) const {
  return table_.cell(getPriceIndex(price), column);
}
