package com.quimbel.pay.manager;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.HashMap;
import java.util.Map;
import java.util.regex.Matcher;
import java.util.regex.Pattern;
import phone.Phone;
import phone.Questions;

/** Two payment channels with the prices of "FeeData.xml". No money is taken. */
public final class PayManagerNative {
  private static final int[] PAY_TYPES = {10, 11};
  private static final int USUAL_PAY_TYPE = 11;

  private PayManagerNative() {}

  private static String feeData() {
    try {
      return Files.readString(Path.of(System.getProperty("game.assets", "assets"), "FeeData.xml"));
    } catch (IOException missing) {
      return "";  // a build without prices sells nothing
    }
  }

  public static void init() {
    Phone.called("PayManagerNative.init");
    String prices = feeData();
    for (int payType : PAY_TYPES) {
      nativeInsertFeeInfo(payType, prices);
    }
  }

  public static void orderPay(HashMap<String, String> order) {
    Phone.called("PayManagerNative.orderPay", order);
    int price = Integer.parseInt(order.get("payPrice"));
    Questions.ask(Questions.Kind.PAYMENT, description(order), price, answer -> {
      switch (answer) {
        case SUCCESS -> order.put("payResult", "0");
        case CANCEL -> order.putAll(Map.of("payResult", "2", "reason", "cancelled", "reasonCode", "2"));
        default -> order.putAll(Map.of("payResult", "1", "reason", "failed", "reasonCode", "1"));
      }
      nativeOnPayFinish(order);
    });
  }

  private static String description(HashMap<String, String> order) {
    Matcher english = Pattern.compile("<ID>" + order.get("payId") + "</ID>.*<en>(.*)</en>").matcher(feeData());
    return "en".equals(System.getenv("GAME_LANGUAGE")) && english.find() ? english.group(1) : order.get("payDesc");
  }

  /** For the desktop and tests: reports a purchase that was paid and never delivered. */
  public static void restorePurchase(int point, String userdata) {
    Matcher price = Pattern.compile("<ID>" + point + "</ID>\\s*<price>(\\d+)").matcher(feeData());
    HashMap<String, String> purchase = new HashMap<>(Map.of(
        "payResult", "0", "payType", Integer.toString(USUAL_PAY_TYPE), "payId", Integer.toString(point),
        "payPrice", price.find() ? price.group(1) : "0", "userdata", userdata));
    Phone.later(() -> nativeOnGotInventoryFinish(purchase));
  }

  public static void setZunelOnOff(int code) {
    Phone.called("PayManagerNative.setZunelOnOff", code);
  }

  public static void initByCtrlType(int code) {
    Phone.called("PayManagerNative.initByCtrlType", code);
  }

  public static void setSecondPay(boolean on) {
    Phone.called("PayManagerNative.setSecondPay", on);
  }

  public static int getPayOperator() {
    return (int) Phone.number("PayManagerNative.getPayOperator", 0);
  }

  public static int getMarketType() {
    return (int) Phone.number("PayManagerNative.getMarketType", 0);
  }

  public static int getDefaultPayType() {
    return (int) Phone.number("PayManagerNative.getDefaultPayType", USUAL_PAY_TYPE);
  }

  public static boolean isMoreGame() {
    return Phone.flag("PayManagerNative.isMoreGame", false);
  }

  public static void openMoreGame() {
    Phone.called("PayManagerNative.openMoreGame");
  }

  public static boolean isExitGame() {
    return Phone.flag("PayManagerNative.isExitGame", false);
  }

  /** There is no such dialog here, so it counts as confirmed. */
  public static void openExitGame() {
    Phone.called("PayManagerNative.openExitGame");
    Phone.later(() -> nativeOnGameExit());
  }

  public static boolean openAppraise() {
    return Phone.flag("PayManagerNative.openAppraise", true);
  }

  public static boolean openMarket(String packageName) {
    return Phone.flag("PayManagerNative.openMarket", true, packageName);
  }

  public static void reportUserGameInfo(String facts) {
    Phone.called("PayManagerNative.reportUserGameInfo", facts);
  }

  public static void showProgressDialog() {
    Phone.called("PayManagerNative.showProgressDialog");
  }

  public static void hideProgressDialog() {
    Phone.called("PayManagerNative.hideProgressDialog");
  }

  public static void tradeIdError() {
    Phone.called("PayManagerNative.tradeIdError");
  }

  public static native void nativeInsertFeeInfo(int payType, String feeData);

  public static native void nativeOnPayFinish(HashMap<String, String> result);

  public static native void nativeOnGotInventoryFinish(HashMap<String, String> purchase);

  public static native void nativeOnGameExit();

  public static native void orderPay(int id, int price, int payType, String userdata);
}
