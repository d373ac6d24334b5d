package com.google.extra.platform;

public final class Utils {
  private Utils() {}

  public static native String generateSign(String text, int number);
}
