package com.quimbel.game;

import phone.Phone;

/** The maker's offers: dialogs, and the counts of login days. */
public final class Offers {
  private Offers() {}

  public static void openDialogWeb(String url) {
    Phone.called("Offers.openDialogWeb", url);
  }

  public static void openActivityDialog() {
    Phone.called("Offers.openActivityDialog");
  }

  public static void openHeadlineDialog() {
    Phone.called("Offers.openHeadlineDialog");
  }

  public static void openRankDialog() {
    Phone.called("Offers.openRankDialog");
  }

  public static void openUserAgreement() {
    Phone.called("Offers.openUserAgreement");
  }

  public static int getContiousLoginDays() {
    return (int) Phone.number("Offers.getContiousLoginDays", 1);
  }

  public static int getAddupLoginDays() {
    return (int) Phone.number("Offers.getAddupLoginDays", 1);
  }

  public static void postLevelData(int first, int second, int third, int fourth) {
    Phone.called("Offers.postLevelData", first, second, third, fourth);
  }
}
