package com.quimbel.core.kinetic.jni;

import phone.Phone;

public final class UmengNative {
  private UmengNative() {}

  public static void event(String name) {
    Phone.called("UmengNative.event", name);
  }
}
