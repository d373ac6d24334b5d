package com.pelora.xyx;

/** Cross-promotion, for views that the Java side shows itself. The desktop has none. */
public final class XYXNative {
  private XYXNative() {}

  public static native void init();

  public static native void exposure(String reportUrl, String itemPath);

  public static native String nativeGetConfigString();
}
