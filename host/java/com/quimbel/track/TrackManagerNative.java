package com.quimbel.track;

import java.util.HashMap;
import phone.Phone;

/** The attribution tracker. On a desktop nobody collects its events. */
public final class TrackManagerNative {
  private TrackManagerNative() {}

  public static void pay(double money, double coins, int source) {
    Phone.called("TrackManagerNative.pay", money, coins, source);
  }

  public static void pay(double money, String item, int count, double price, int source) {
    Phone.called("TrackManagerNative.pay", money, item, count, price, source);
  }

  public static void event(String name, String value) {
    Phone.called("TrackManagerNative.event", name, value);
  }

  public static void event(String name, HashMap<String, String> attributes) {
    Phone.called("TrackManagerNative.event", name, attributes);
  }

  public static native void init();
}
