#pragma once

#include <algorithm>

// Where the player stands in the monthly calendar. Every sign fills the next cell, be it today's or a missed
// day that was made up (bq, bu qian).
struct MonthProgress {
  static constexpr int kCells = 30;

  int signs = 0;  // the free ones
  int bought = 0;
  int watched = 0;  // made up for a video
  int day = 0;      // of the period, from 0
  bool isSignedToday = false;

  static MonthProgress now();

  int filled() const { return bought + signs % kCells + watched; }
  int nextCell() const { return filled() + 1; }
  int openCells() const { return std::max(0, kCells - signs - bought - watched); }
  int daysLeft() const { return std::min(openCells(), kCells - day % (kCells + 1)); }
  int missedDays() const { return day % kCells + 1 - filled(); }
  bool isOver() const { return daysLeft() == 0 || day > kCells; }  // a new period is due
  // The old board stays, full, for the rest of the day on which it ended.
  bool showsFinishedMonth() const { return isSignedToday && nextCell() == 1; }
};

// In diamonds, by the days that were bought before in this period.
constexpr int getCostGemsOfBq(int bought) {
  return bought < 1 ? 10 : bought < 7 ? 13 : bought < 10 ? 16 : 20;
}
