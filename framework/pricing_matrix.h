#pragma once

#include <string>
#include <utility>
#include <vector>

#include "framework/csv_parser.h"

// Says what a price of the game's own list costs in the player's country. The table has a row for
// each price tier and a column for each country; one of them, the target column, holds the prices
// by which the tier is found. All prices are in hundredths.
class PricingMatrix {
 public:
  static PricingMatrix* getInstance();
  explicit PricingMatrix(CSVParser table);

  void setTargetIndex(int column);

  // The row of the cheapest tier that covers the price. Below the lowest and above the highest
  // tier it is the first one, row 2.
  int getPriceIndex(int price) const;
  // That tier's text in a column; "" when the table lacks it.
  std::string getPriceString(int price, int column) const;

 private:
  struct Bracket {
    int row;
    int threshold;
  };
  CSVParser table_;
  std::vector<Bracket> brackets_;  // by threshold
};
