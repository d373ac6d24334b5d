#pragma once

#include <string>

// The maker's offers on the Java side. Without them every call does nothing and the counts are 0.
class OffersHelper {
 public:
  static void openDialogWeb(const std::string& url);
  static void openActivityDialog();
  static void openHeadlineDialog();
  static void openRankDialog();
  static void openUserAgreement();

  static int getContiousLoginDays();  // in a row
  static int getAddupLoginDays();     // in all

  // What the four numbers mean is the Java side's.
  static void postLevelData(int first, int second, int third, int fourth);
};
