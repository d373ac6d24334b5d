package com.quimbel.core.kinetic.common.param;

import phone.Phone;

/** Tells about the device and the app's build. */
public final class Utils {
  private Utils() {}

  public static int get_net_state() {
    return (int) Phone.number("Utils.get_net_state", 1);
  }

  public static String get_ext_path() {
    return Phone.text("Utils.get_ext_path", Phone.dataFolder());
  }

  public static String get_wrt_path() {
    return Phone.text("Utils.get_wrt_path", Phone.dataFolder());
  }

  public static String get_imsi() {
    return Phone.text("Utils.get_imsi", "");
  }

  public static String get_imei() {
    return Phone.text("Utils.get_imei", "");
  }

  public static String get_oaid() {
    return Phone.text("Utils.get_oaid", "");
  }

  public static String get_androidid() {
    return Phone.text("Utils.get_androidid", Phone.deviceId());
  }

  public static String get_uuid() {
    return Phone.text("Utils.get_uuid", Phone.deviceId());
  }

  public static String get_lsn() {
    return Phone.text("Utils.get_lsn", Phone.deviceId());
  }

  public static String get_c_lsn() {
    return Phone.text("Utils.get_c_lsn", Phone.deviceId());
  }

  public static String get_uuid_lsn() {
    return Phone.text("Utils.get_uuid_lsn", Phone.deviceId());
  }

  public static String get_deviceid() {
    return Phone.text("Utils.get_deviceid", Phone.deviceId());
  }

  public static String get_mac() {
    return Phone.text("Utils.get_mac", "");
  }

  public static String get_mobile() {
    return Phone.text("Utils.get_mobile", "");
  }

  public static int getMoblieOperatorType() {
    return (int) Phone.number("Utils.getMoblieOperatorType", 0);
  }

  public static String get_appid() {
    return Phone.text("Utils.get_appid", "desktop");
  }

  public static String get_appkey() {
    return Phone.text("Utils.get_appkey", "desktop");
  }

  public static String get_prjid() {
    return Phone.text("Utils.get_prjid", "desktop");
  }

  public static String get_mmid() {
    return Phone.text("Utils.get_mmid", "desktop");
  }

  public static int getPayTimes() {
    return (int) Phone.number("Utils.getPayTimes", 0);
  }

  public static String get_package_name() {
    return Phone.text("Utils.get_package_name", "com.quimbel.game");
  }

  public static String get_appname() {
    final boolean isEnglish = "en".equals(System.getenv("GAME_LANGUAGE"));
    return Phone.text("Utils.get_appname", isEnglish ? "Koala Orchard" : "考拉果园");
  }

  public static String get_app_ver() {
    return Phone.text("Utils.get_app_ver", "1.0.0");
  }

  public static boolean checkAppInstall(String packageName) {
    return Phone.flag("Utils.checkAppInstall", false, packageName);
  }

  public static String getCountry() {
    return Phone.text("Utils.getCountry", "CN");
  }

  public static String getDeviceType() {
    return Phone.text("Utils.getDeviceType", "phone");
  }

  public static int getOrganicType() {
    return (int) Phone.number("Utils.getOrganicType", 0);
  }

  public static int getChargeStatus() {
    return (int) Phone.number("Utils.getChargeStatus", 1);
  }

  public static int getCurBatteryLev() {
    return (int) Phone.number("Utils.getCurBatteryLev", 100);
  }

  public static String getWifiSSID() {
    return Phone.text("Utils.getWifiSSID", "");
  }

  public static int getMusicVolume() {
    return (int) Phone.number("Utils.getMusicVolume", 100);
  }

  public static String getBaseStation() {
    return Phone.text("Utils.getBaseStation", "");
  }

  public static String getBuyChannel() {
    return Phone.text("Utils.getBuyChannel", "desktop");
  }

  public static String getBuyChannel2() {
    return Phone.text("Utils.getBuyChannel2", "");
  }

  public static String getChannel() {
    return Phone.text("Utils.getChannel", "desktop");
  }

  public static String getSubChannel() {
    return Phone.text("Utils.getSubChannel", "desktop");
  }

  public static int getIsHarmonyOs() {
    return (int) Phone.number("Utils.getIsHarmonyOs", 0);
  }

  public static int getDB() {
    return (int) Phone.number("Utils.getDB", 0);
  }

  public static int getAB() {
    return (int) Phone.number("Utils.getAB", 0);
  }

  public static void setAtFlag(int flag) {
    Phone.called("Utils.setAtFlag", flag);
  }

  public static long getElapsedRealtime() {
    return Phone.number("Utils.getElapsedRealtime", Phone.uptimeMillis());
  }

  public static void setStringToPasterBoard(String text) {
    Phone.called("Utils.setStringToPasterBoard", text);
    if (!Phone.isWatched()) {
      Phone.copyToClipboard(text);
    }
  }

  public static String getAdvertisingId() {
    return Phone.text("Utils.getAdvertisingId", "");
  }
}
