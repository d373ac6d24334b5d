package com.quimbel.core.kinetic.jni;

import android.content.Context;
import java.util.HashMap;
import phone.Phone;

public final class CoreNative {
  private CoreNative() {}

  public static Context getContext() {
    return Phone.context();
  }

  public static void cfgLoaded(int type, int result) {
    Phone.called("CoreNative.cfgLoaded", type, result);
  }

  public static void openNotice() {
    Phone.called("CoreNative.openNotice");
  }

  public static void openProtocol() {
    Phone.called("CoreNative.openProtocol");
  }

  public static boolean openUserAgreement() {
    return Phone.flag("CoreNative.openUserAgreement", true);
  }

  public static void makeText(String text) {
    Phone.called("CoreNative.makeText", text);
  }

  public static void openUrl(String url) {
    Phone.called("CoreNative.openUrl", url);
  }

  public static void openInnerUrl(String url) {
    Phone.called("CoreNative.openInnerUrl", url);
  }

  public static void downloadApp(String url) {
    Phone.called("CoreNative.downloadApp", url);
  }

  public static void openDialogWeb(String url, String text) {
    Phone.called("CoreNative.openDialogWeb", url, text);
  }

  public static void openActivityWeb(String url, String text) {
    Phone.called("CoreNative.openActivityWeb", url, text);
  }

  public static void openEmail(String first, String second) {
    Phone.called("CoreNative.openEmail", first, second);
  }

  public static void doUpdate(HashMap<String, String> answer) {
    Phone.called("CoreNative.doUpdate", answer);
  }

  public static native void init();

  public static native void nativeRewardFunc(String text);

  public static native void nativeJumpFunc(String text);

  public static native void nativeSetGameName(String name);

  public static native void setGameName(String name);

  public static native void nativeSetActive(int state);

  public static native void gameExit();

  public static native void setADFlag(boolean on);

  public static native void setAPPFlag(boolean on);

  public static native void updateMMData();

  public static native void nativeUpdateMMChl();

  public static native void forceUpdateMMData();

  public static native void nativeInitNetMMC();

  public static native String nativeGetMMChl();

  public static native String nativeGetADCfg();

  public static native String nativeGetXYXCfg();

  public static native void nativeUpdateADCfg();

  public static native void nativeUpdateXYXCfg();

  public static native void exposure(String url, String path);

  public static native String nativeCheckCardID();

  public static native String nativeCertification(String name, String cardid);
}
