package com.quimbel.ad.common;

import static com.quimbel.core.kinetic.jni.ADNative.nativeEventChanged;
import static com.quimbel.core.kinetic.jni.ADNative.nativeOnAdClicked;
import static com.quimbel.core.kinetic.jni.ADNative.nativeOpenResult;
import static com.quimbel.core.kinetic.jni.ADNative.nativeSetSourceItemStatus;

import java.util.HashMap;
import java.util.Map;
import java.util.StringJoiner;
import java.util.concurrent.ConcurrentHashMap;
import java.util.regex.Matcher;
import java.util.regex.Pattern;
import phone.Phone;
import phone.Questions;
import phone.Questions.Answer;
import phone.Questions.Kind;

/**
 * The ad networks. Every ad loads, unless the setting "ads.load" is FAILURE or NONE. Videos and
 * full-screen ads are questions; all others draw nothing and stay until the game closes them.
 */
public final class ADManagerNative {
  // An ad's status
  private static final int LOADED = 3;
  private static final int LOAD_FAILED = 4;
  private static final int OPENED = 6;
  private static final int CLOSED = 8;
  // The result of opening it
  private static final int SHOWN = 0;
  private static final int FAILED = 1;
  // The "ad_status" of an event for the statistics
  private static final int EVENT_LOAD_FAILED = 4;
  private static final int EVENT_LOADED = 5;
  private static final int EVENT_SHOWN = 7;
  private static final int EVENT_CLICKED = 8;

  private static final Map<Integer, Integer> questionOfAd = new ConcurrentHashMap<>();

  private ADManagerNative() {}

  /** An ad as the library describes it: JSON whose values are all texts. They stay escaped. */
  private record Ad(String json) {
    String get(String key) {
      Matcher member = Pattern.compile('"' + key + "\": \"((?:[^\"\\\\]|\\\\.)*)\"").matcher(json);
      return member.find() ? member.group(1) : "";
    }

    int id() {
      return Integer.parseInt(get("id"));
    }

    void report(int event) {
      StringJoiner members = new StringJoiner(", ", "{", "}").add("\"ad_status\": \"" + event + '"');
      Map.of("ad_sid", "sid", "ad_pos", "positionName", "ad_type", "type", "open_type", "openType",
             "strategyType", "strategyType", "ecpm", "ecpm")
          .forEach((name, key) -> members.add('"' + name + "\": \"" + get(key) + '"'));
      nativeEventChanged(members.toString());
    }
  }

  public static void init() {
    Phone.called("ADManagerNative.init");
  }

  public static int loadAdSource(String source) {
    return (int) Phone.number("ADManagerNative.loadAdSource", 1, source);
  }

  public static void loadAd(String json) {
    Phone.called("ADManagerNative.loadAd", json);
    Ad ad = new Ad(json);
    Answer answer = Answer.valueOf(Phone.setting("ads.load", "SUCCESS"));
    if (answer == Answer.NONE) {
      return;
    }
    Phone.later(() -> {
      ad.report(answer == Answer.SUCCESS ? EVENT_LOADED : EVENT_LOAD_FAILED);
      nativeSetSourceItemStatus(ad.id(), answer == Answer.SUCCESS ? LOADED : LOAD_FAILED);
    });
  }

  public static void openAd(String json) {
    Phone.called("ADManagerNative.openAd", json);
    Ad ad = new Ad(json);
    switch (ad.get("openType")) {
      case "video" -> openVideo(ad);
      case "plaque", "splash" -> openFullScreen(ad);
      default -> show(ad);
    }
  }

  /** The game pays on the result, so it comes only when the video has been watched. */
  private static void openVideo(Ad ad) {
    nativeSetSourceItemStatus(ad.id(), OPENED);
    ad.report(EVENT_SHOWN);
    questionOfAd.put(ad.id(), Questions.ask(Kind.VIDEO, "", answer -> {
      nativeOpenResult(ad.id(), answer == Answer.SUCCESS ? SHOWN : FAILED);
      close(ad);
    }));
  }

  /** Whoever goes on has tapped the ad; it closes either way. */
  private static void openFullScreen(Ad ad) {
    if (Questions.settingFor(Kind.FULL_SCREEN_AD) == Answer.FAILURE) {
      Phone.later(() -> nativeOpenResult(ad.id(), FAILED));
      return;
    }
    show(ad);
    questionOfAd.put(ad.id(), Questions.ask(Kind.FULL_SCREEN_AD, "", answer -> {
      if (answer == Answer.SUCCESS) {
        nativeOnAdClicked(ad.id());
        ad.report(EVENT_CLICKED);
      }
      close(ad);
    }));
  }

  private static void show(Ad ad) {
    nativeSetSourceItemStatus(ad.id(), OPENED);
    ad.report(EVENT_SHOWN);
    Phone.later(() -> nativeOpenResult(ad.id(), SHOWN));
  }

  private static void close(Ad ad) {
    Integer question = questionOfAd.remove(ad.id());
    if (question != null) {
      Questions.withdraw(question);
    }
    nativeSetSourceItemStatus(ad.id(), CLOSED);
  }

  public static void closeAd(String json) {
    Phone.called("ADManagerNative.closeAd", json);
    Phone.later(() -> close(new Ad(json)));
  }

  public static void discardAd(String json) {
    Phone.called("ADManagerNative.discardAd", json);
  }

  public static void checkAd(String json) {
    Phone.called("ADManagerNative.checkAd", json);
  }

  /** The answer is "width,height", or only the first of them. */
  public static HashMap<String, String> getScreenSize() {
    String size = Phone.text("ADManagerNative.getScreenSize", "640,1136");
    if (size == null) {
      return null;
    }
    String[] sides = size.split(",");
    HashMap<String, String> map = new HashMap<>(Map.of("width", sides[0]));
    if (sides.length > 1) {
      map.put("height", sides[1]);
    }
    return map;
  }

  // The library looks these up and never calls them.

  public static void setProperty(String key, String value) {}

  public static void openResult(String json, int result) {}

  public static void onLoadEnd(int session, String json) {}

  public static void setMsgColor(int color) {}

  public static int getPauseTime(int id) {
    return 0;
  }
}
