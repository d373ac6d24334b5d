package com.quimbel.game;

import phone.Phone;
import phone.Questions;

/** The app's activity: web pages, the players' community, sharing, and the end of the process. */
public final class GameActivity {
  private GameActivity() {}

  public static void openWebView(String url) {
    Phone.called("GameActivity.openWebView", url);
  }

  /** There is no community panel here, so it closes as soon as it has opened. */
  public static void ktplayopen(String text) {
    Phone.called("GameActivity.ktplayopen", text);
    Phone.later(GameActivity::nativektplayshow);
    Phone.later(GameActivity::nativektplayhide);
  }

  public static void ktplaylogin(String text) {
    Phone.called("GameActivity.ktplaylogin", text);
  }

  public static void ktplayupdatainfo(String first, String second, int number) {
    Phone.called("GameActivity.ktplayupdatainfo", first, second, number);
  }

  public static void testApp(String text) {
    Phone.called("GameActivity.testApp", text);
  }

  /** Sharing always ends in a result; 1 is success. */
  public static void umShare(String appName, String title, String text, String link) {
    Phone.called("GameActivity.umShare", appName, title, text, link);
    Questions.ask(Questions.Kind.SHARE, text, answer -> umengShareSucc(answer.retCode()));
  }

  public static void umShareInit() {
    Phone.called("GameActivity.umShareInit");
  }

  public static void umShareInitA() {
    Phone.called("GameActivity.umShareInitA");
  }

  public static void umShareInitB() {
    Phone.called("GameActivity.umShareInitB");
  }

  public static void umShareInitC() {
    Phone.called("GameActivity.umShareInitC");
  }

  /**
   * The program ends by itself, since the game has stopped its engine. Halting Java here would hang:
   * the library's destructors would wait for threads that wait for Java.
   */
  public static void killself() {
    Phone.called("GameActivity.killself");
  }

  public static native void nativektplayshow();

  public static native void nativektplayhide();

  public static native void nativektplayshowtip();

  public static native void nativektplayhidetip();

  public static native void nativektplayreward(String rewards);

  public static native void setIsAli();

  public static native void setUserId(String id);

  public static native void umengShareSucc(int result);
}
