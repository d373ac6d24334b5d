package com.quimbel.game;

import phone.Phone;

/** Ads that the phone draws over the game. */
public final class AndroidBridge {
  private AndroidBridge() {}

  public static void closeAd(String name) {
    Phone.called("AndroidBridge.closeAd", name);
  }

  public static void openAd(String name, int width, int height, int x, int y) {
    Phone.called("AndroidBridge.openAd", name, width, height, x, y);
  }

  public static void openAd(String name, int width, int height, int x, int y, int kind) {
    Phone.called("AndroidBridge.openAd", name, width, height, x, y, kind);
  }
}
