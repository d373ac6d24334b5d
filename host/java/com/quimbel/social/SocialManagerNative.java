package com.quimbel.social;

import java.util.Arrays;
import java.util.HashMap;
import java.util.List;
import java.util.Locale;
import java.util.Set;
import java.util.concurrent.ConcurrentHashMap;
import phone.Phone;
import phone.Questions;
import phone.Questions.Answer;

/**
 * The social platforms. A data folder has one account on each. Settings: "social.types" and
 * "social.friends" (lists with commas), "social.account", "social.name", and "social.profile", the
 * Answer to updateUserInfo.
 */
public final class SocialManagerNative {
  private static final int WITH_FRIENDS = 3;
  private static final List<String> INVITABLE = List.of("Hazel", "Oliver", "Poppy", "Rowan", "Clementine");

  private static final Set<Integer> loggedIn = ConcurrentHashMap.newKeySet();

  private SocialManagerNative() {}

  public static void init() {
    Phone.called("SocialManagerNative.init");
  }

  public static boolean isSupportSocialAgent(int type) {
    boolean isListed = listSetting("social.types", "1,3").contains(Integer.toString(type));
    return Phone.flag("SocialManagerNative.isSupportSocialAgent", isListed, type);
  }

  public static void login(int type) {
    Phone.called("SocialManagerNative.login", type);
    askForLogin(type);
  }

  public static void login(int type, int kind) {
    Phone.called("SocialManagerNative.login", type, kind);
    askForLogin(type);
  }

  private static void askForLogin(int type) {
    Questions.ask(Questions.Kind.LOGIN, "", answer -> {
      if (answer == Answer.SUCCESS) {
        loggedIn.add(type);
      }
      nativeOnLoginResult(type, loginResult(type, answer));
    });
  }

  public static void logout(int type) {
    Phone.called("SocialManagerNative.logout", type);
    loggedIn.remove(type);
    Phone.later(() -> nativeOnLoginStatusChanged(type, 0));
  }

  public static boolean isLogined(int type) {
    return Phone.flag("SocialManagerNative.isLogined", loggedIn.contains(type), type);
  }

  public static void updateUserInfo(int type, int what) {
    Phone.called("SocialManagerNative.updateUserInfo", type, what);
    Answer answer = Answer.valueOf(Phone.setting("social.profile", "SUCCESS"));
    if (answer == Answer.NONE) {
      return;
    }
    Phone.later(() -> {
      if (answer == Answer.SUCCESS && type == WITH_FRIENDS) {
        nativeOnUpdateFriendInfoFinish(type, friends());
        nativeOnUpdateInviteFriendInfoFinish(type, invitableFriends());
      }
      nativeOnUpdateUserInfoFinish(type, answer == Answer.SUCCESS ? user(type) : answer.toResult());
    });
  }

  public static HashMap<String, String> getLoginResult(int type) {
    Phone.called("SocialManagerNative.getLoginResult", type);
    return loggedIn.contains(type) ? loginResult(type, Answer.SUCCESS) : null;
  }

  public static HashMap<String, String> getUserInfo(int type) {
    Phone.called("SocialManagerNative.getUserInfo", type);
    return loggedIn.contains(type) ? user(type) : null;
  }

  public static void setUserInfo(int type, HashMap<String, String> user) {
    Phone.called("SocialManagerNative.setUserInfo", type, user);
  }

  public static void askPeopleForSomething(int action, String[] ids, String title, String message, int type) {
    Phone.called("SocialManagerNative.askPeopleForSomething", action, Arrays.asList(ids), title, message, type);
    Questions.ask(Questions.Kind.SHARE, title, answer -> nativeOnAskResult(answer.toResult()));
  }

  public static void openApplication(int type) {
    Phone.called("SocialManagerNative.openApplication", type);
  }

  public static void launchMiniProgram(int type, String id, String path) {
    Phone.called("SocialManagerNative.launchMiniProgram", type, id, path);
  }

  public static void launchPage(int type, String first, String second) {
    Phone.called("SocialManagerNative.launchPage", type, first, second);
  }

  private static List<String> listSetting(String name, String usual) {
    String list = Phone.setting(name, usual);
    return list.isEmpty() ? List.of() : List.of(list.split(","));
  }

  private static HashMap<String, String> loginResult(int type, Answer answer) {
    HashMap<String, String> result = answer.toResult();
    result.put("loginType", Integer.toString(type));
    return result;
  }

  private static HashMap<String, String> user(int type) {
    String device = Phone.deviceId();
    HashMap<String, String> user = Answer.SUCCESS.toResult();
    user.put("openid", Phone.setting("social.account", "social" + type + "_" + device));
    user.put("nickname", Phone.setting("social.name", "Robin " + device.substring(0, 3)));
    return user;
  }

  private static HashMap<String, String> friends() {
    HashMap<String, String> friends = new HashMap<>();
    for (String id : listSetting("social.friends", "")) {
      friends.put(id, id);
    }
    return friends;
  }

  /**
   * Each is a name with the address of a picture right after it. The SDK takes the address to begin at
   * "https", but the game server that has the pictures speaks plain HTTP: so the address has no scheme,
   * and that word is its user name. The game tells the friends apart by what follows "?oh=".
   */
  private static HashMap<String, String> invitableFriends() {
    String files = "https@" + System.getenv().getOrDefault("GAME_SERVER_EN", "127.0.0.1") + "/files/";
    HashMap<String, String> friends = new HashMap<>();
    for (String name : INVITABLE) {
      friends.put("invite_" + name, name + files + "head_" + name.toLowerCase(Locale.ROOT) + ".png?oh=" + name);
    }
    return friends;
  }

  public static native void nativeOnLoginResult(int type, HashMap<String, String> result);

  public static native void nativeOnUpdateUserInfoFinish(int type, HashMap<String, String> user);

  public static native void nativeOnUpdateFriendInfoFinish(int type, HashMap<String, String> friends);

  public static native void nativeOnUpdateInviteFriendInfoFinish(int type, HashMap<String, String> friends);

  public static native void nativeOnAskResult(HashMap<String, String> result);

  public static native void nativeOnLoginStatusChanged(int type, int status);
}
