package com.quimbel.core.kinetic.jni;

/** What the app and its ad networks ask of the library's ad engine, and tell it. */
public final class ADNative {
  private ADNative() {}

  public static native void init();

  public static native void updateInitConfig();

  public static native int loadAD(String position);

  public static native int loadAD3(String position, int width, int height);

  public static native void loadAllAD();

  public static native String getADCache(String position, int width, int height, int x, int y, int kind);

  public static native void openedBanner();

  public static native void openAD(String position);

  public static native void openAD5(String position, int width, int height, int x, int y);

  public static native boolean isADReady(String position);

  public static native boolean isADLimit(String position);

  public static native void closeAD(String position);

  public static native String getAdPositionParam(String position, String key);

  public static native int getVideoLimitOpenNum();

  public static native boolean isAdBeOpenInLevel(String position, int level);

  public static native boolean isAdOpen(String position);

  public static native boolean isAdTypeExist(String type);

  public static native boolean isAdPositionExist(String position);

  public static native void setBannerAlignment(int vertical, int horizontal);

  public static native String nativeGetPositionName(int id);

  public static native void nativeADTJ();

  public static native void nativeSetSourceItemStatus(int id, int status);

  public static native void nativeEventChanged(String json);

  public static native void nativeLockStatusChange(int id, int lockStatus);

  public static native String nativegetPositionType(String position);

  public static native void nativeOnAdClicked(int id);

  public static native void nativeSetSourceItemManualCheckStatus();

  public static native void nativeOpenResult(int id, int result);

  public static native void nativeAddGameCoin(int id, int first, int second, String text);

  public static native void nativeGameAwaken();

  public static native boolean nativeIsAwakenADSuitable();

  public static native int getClickLimitNum();

  public static native String nativeGetProperty(String key);

  public static native int getBannerUpdateTime();

  public static native int getIconUpdateTime();

  public static native void setAutoCheckFlag(boolean on);

  public static native String getAPICode(String position);

  public static native void setDebug(int shield);

  public static native String getStrategyName(String position);

  public static native void forceUpdateADCfg();
}
