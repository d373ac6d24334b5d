package com.quimbel.core.kinetic.jni;

import phone.Phone;

/** Red packets. Their screens belong to the Java side; the desktop has none. */
public final class CashNative {
  private CashNative() {}

  public static void responseCashCallBack(String text, int result, int reportType) {
    Phone.called("CashNative.responseCashCallBack", text, result, reportType);
  }

  public static native void nativeSetDomainType(int domainType);

  public static native void nativeCustomerEvent(String eventId, String value);

  public static native void nativeReportBalance(int redBalance, int videoNums);

  public static native void nativeGetCashCfg();

  public static native void nativeCashMoney(
      int type, String openid, String accessToken, int withdrawType, float amount);
}
