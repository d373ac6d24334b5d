package com.libPelora;

public final class CoreManagerNative {
  private CoreManagerNative() {}

  /** A file out of a resource package, or null. */
  public static native byte[] nativeGetZFileData(String packageName, String fileName);
}
