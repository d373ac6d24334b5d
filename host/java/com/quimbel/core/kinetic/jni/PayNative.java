package com.quimbel.core.kinetic.jni;

public final class PayNative {
  private PayNative() {}

  public static native void init();

  public static native void orderPay(int id, int price, int payType, String userData);
}
