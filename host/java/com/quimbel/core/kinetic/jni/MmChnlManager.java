package com.quimbel.core.kinetic.jni;

import phone.Phone;

public final class MmChnlManager {
  private MmChnlManager() {}

  public static void onMMChnlChanged() {
    Phone.called("MmChnlManager.onMMChnlChanged");
  }

  public static native String nativeGetValue(String key);
}
