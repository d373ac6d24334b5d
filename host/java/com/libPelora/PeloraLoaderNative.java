package com.libPelora;

import phone.Phone;

public final class PeloraLoaderNative {
  private PeloraLoaderNative() {}

  public static void onExit() {
    Phone.called("PeloraLoaderNative.onExit");
  }
}
