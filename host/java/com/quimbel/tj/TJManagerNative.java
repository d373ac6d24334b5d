package com.quimbel.tj;

import java.util.HashMap;
import phone.Phone;

/** The analytics. On a desktop nobody collects them. */
public final class TJManagerNative {
  private TJManagerNative() {}

  public static void profileSignIn(String profile, String provider) {
    Phone.called("TJManagerNative.profileSignIn", profile, provider);
  }

  public static void profileSignOff() {
    Phone.called("TJManagerNative.profileSignOff");
  }

  public static void setPlayerLevel(int level) {
    Phone.called("TJManagerNative.setPlayerLevel", level);
  }

  public static void pay(double money, double coins, int source) {
    Phone.called("TJManagerNative.pay", money, coins, source);
  }

  public static void pay(double money, String item, int count, double price, int source) {
    Phone.called("TJManagerNative.pay", money, item, count, price, source);
  }

  public static void buy(String item, int count, double price) {
    Phone.called("TJManagerNative.buy", item, count, price);
  }

  public static void use(String item, int count, double price) {
    Phone.called("TJManagerNative.use", item, count, price);
  }

  public static void bonus(double coins, int source) {
    Phone.called("TJManagerNative.bonus", coins, source);
  }

  public static void bonus(String item, int count, double price, int source) {
    Phone.called("TJManagerNative.bonus", item, count, price, source);
  }

  public static void startLevel(String level) {
    Phone.called("TJManagerNative.startLevel", level);
  }

  public static void finishLevel(String level, String reason) {
    Phone.called("TJManagerNative.finishLevel", level, reason);
  }

  public static void failLevel(String level, String reason) {
    Phone.called("TJManagerNative.failLevel", level, reason);
  }

  public static void event(String id, String label) {
    Phone.called("TJManagerNative.event", id, label);
  }

  public static void event(String id, HashMap<String, String> attributes) {
    Phone.called("TJManagerNative.event", id, attributes);
  }

  public static void eventValue(String id, HashMap<String, String> attributes, int value) {
    Phone.called("TJManagerNative.eventValue", id, attributes, value);
  }

  public static void setFirstLaunchEvent(HashMap<String, String> attributes) {
    Phone.called("TJManagerNative.setFirstLaunchEvent", attributes);
  }

  public static void onPageStart(String page) {
    Phone.called("TJManagerNative.onPageStart", page);
  }

  public static void onPageEnd(String page) {
    Phone.called("TJManagerNative.onPageEnd", page);
  }
}
