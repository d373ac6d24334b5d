package com.libSocial;

import java.util.HashMap;
import phone.Phone;
import phone.Questions;

/** Sharing and inviting. Nothing is sent anywhere. Its calls are recorded as those of "Share". */
public final class SocialManagerNative {
  private SocialManagerNative() {}

  public static void share(HashMap<String, String> content) {
    Phone.called("Share.share", content);
    Questions.ask(Questions.Kind.SHARE, textOf(content), answer -> nativeOnShareResult(answer.toResult()));
  }

  public static void invite(HashMap<String, String> content) {
    Phone.called("Share.invite", content);
    Questions.ask(Questions.Kind.SHARE, textOf(content), answer -> nativeOnInviteResult(answer.toResult()));
  }

  public static boolean inviteEnable(HashMap<String, String> content) {
    return Phone.flag("Share.inviteEnable", true, content);
  }

  private static String textOf(HashMap<String, String> content) {
    return content.getOrDefault("text", content.getOrDefault("title", ""));
  }

  public static native void nativeOnShareResult(HashMap<String, String> result);

  public static native void nativeOnInviteResult(HashMap<String, String> result);
}
