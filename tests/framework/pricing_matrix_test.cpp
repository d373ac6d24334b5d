/*
 * Checks the lookup of price tiers in a table built from CSV text. The helper writes two heading
 * rows and one row per tier, and the tests then ask for the row that fits a price in hundredths,
 * or for the text of a cell in that row. The column searched is state of the matrix, so tests
 * switch it and switch it back.
 */
#include "framework/pricing_matrix.h"

#include <gtest/gtest.h>

namespace {

// Column 13 holds the prices of the list, column 35 those of another store.
PricingMatrix matrix(const std::vector<std::pair<std::string, std::string>>& tiers) {
  std::string text = "headings\nheadings\n";
  for (const auto& [price, otherPrice] : tiers) {
    // Columns 0 and 1 come first, twelve commas lead on to column 13 and twenty-two more to column
    // 35.
    text += "tier,shown " + price + std::string(12, ',') + price + std::string(22, ',') + otherPrice + '\n';
  }
  return PricingMatrix(CSVParser::fromText(text));
}

TEST(PricingMatrix, FindsTheCheapestTierThatCoversThePrice) {
  // The heading rows take indexes 0 and 1, so the tiers are 2, 3 and 4. For 601 the 6.00 of row 2
  // is too little and 12.00 in row 4 is the cheapest that covers it.
  auto prices = matrix({{"6.00", "$0.99"}, {"$1.00", "$9.99"}, {"12.00", "$1.99"}});
  const auto expectDefaultColumn = [&] {
    EXPECT_EQ(prices.getPriceIndex(100), 3);
    EXPECT_EQ(prices.getPriceIndex(101), 2);
    EXPECT_EQ(prices.getPriceIndex(600), 2);
    EXPECT_EQ(prices.getPriceIndex(601), 4);
    EXPECT_EQ(prices.getPriceIndex(1200), 4);
    // Outside the tiers it is the first one.
    EXPECT_EQ(prices.getPriceIndex(99), 2);
    EXPECT_EQ(prices.getPriceIndex(1201), 2);
  };
  expectDefaultColumn();
  // Column 35 reads 99, 999 and 199, so a price of 100 now needs row 4.
  prices.setTargetIndex(35);
  EXPECT_EQ(prices.getPriceIndex(99), 2);
  EXPECT_EQ(prices.getPriceIndex(100), 4);
  EXPECT_EQ(prices.getPriceIndex(999), 3);
  prices.setTargetIndex(13);
  expectDefaultColumn();
}

TEST(PricingMatrix, WhatTheTableLacksIsEmpty) {
  auto prices = matrix({{"6.00", ""}});
  EXPECT_EQ(prices.getPriceString(600, 1), "shown 6.00");
  EXPECT_EQ(prices.getPriceString(600, 99), "");
  EXPECT_EQ(prices.getPriceString(600, -1), "");
  prices.setTargetIndex(99);
  // No row reaches column 99, so the search falls back to the first tier.
  EXPECT_EQ(prices.getPriceIndex(0), 2);
  EXPECT_EQ(matrix({}).getPriceString(600, 1), "");
}

TEST(PricingMatrix, TheGamesTableKnowsItsPrices) {
  const PricingMatrix& prices = *PricingMatrix::getInstance();
  EXPECT_EQ(prices.getPriceString(600, 13), "¥6.00");
  EXPECT_EQ(prices.getPriceString(600, 1), "$0.99");
}

}  // namespace
