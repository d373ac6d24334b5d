package phone;

import java.util.HashMap;
import java.util.Map;
import java.util.concurrent.ConcurrentSkipListMap;
import java.util.concurrent.atomic.AtomicInteger;
import java.util.function.Consumer;

/**
 * What a phone would settle with the player in another app or on a page of its own: a payment, an
 * ad, a login, a share. In a window the player answers on a sheet (host/sheet). Else the setting
 * "answer.KIND" does, which is SUCCESS unless a test has chosen another Answer.
 */
public final class Questions {
  /** In the order of host::Question::Kind. */
  public enum Kind { PAYMENT, VIDEO, FULL_SCREEN_AD, LOGIN, SHARE }

  public enum Answer {
    SUCCESS,
    FAILURE,
    CANCEL,
    NONE,  // no answer ever comes
    HELD;  // it comes with release()

    /** As logins, shares and invitations report it. */
    public int retCode() {
      return this == SUCCESS ? 1 : this == CANCEL ? 2 : 0;
    }

    public HashMap<String, String> toResult() {
      String reason = this == SUCCESS ? "ok" : this == CANCEL ? "cancelled" : "failed";
      return new HashMap<>(Map.of("retCode", Integer.toString(retCode()), "reason", reason));
    }
  }

  private static final AtomicInteger lastId = new AtomicInteger();
  private static final ConcurrentSkipListMap<Integer, Consumer<Answer>> open = new ConcurrentSkipListMap<>();
  private static volatile boolean playerAnswers;

  private Questions() {}

  // What the app's classes use

  /** The answer comes later, on the phone's thread. Gives an id for withdraw(). */
  public static int ask(Kind kind, String subject, Consumer<Answer> then) {
    return ask(kind, subject, 0, then);
  }

  /** The price is in hundredths of the currency. */
  public static int ask(Kind kind, String subject, int price, Consumer<Answer> then) {
    int id = lastId.incrementAndGet();
    Answer answer = settingFor(kind);
    if (answer == Answer.NONE) {
      return id;
    }
    open.put(id, then);
    if (playerAnswers) {
      showSheet(id, kind.ordinal(), subject, price);
    } else if (answer != Answer.HELD) {
      give(id, answer);
    }
    return id;
  }

  /** Nobody waits for the answer any more. */
  public static void withdraw(int id) {
    if (open.remove(id) != null && playerAnswers) {
      hideSheet(id);
    }
  }

  public static Answer settingFor(Kind kind) {
    return Answer.valueOf(Phone.setting("answer." + kind, "SUCCESS"));
  }

  // What the sheet uses

  public static void letPlayerAnswer(boolean on) {
    playerAnswers = on;
  }

  public static void answerOnSheet(int id, boolean goesOn) {
    give(id, goesOn ? Answer.SUCCESS : Answer.CANCEL);
  }

  private static native void showSheet(int id, int kind, String subject, int price);

  private static native void hideSheet(int id);

  // What tests use

  /** Answers the oldest question that is held. False when there is none. */
  public static boolean release(String answer) {
    Map.Entry<Integer, Consumer<Answer>> oldest = open.firstEntry();
    if (oldest != null) {
      give(oldest.getKey(), Answer.valueOf(answer));
    }
    return oldest != null;
  }

  static void forget() {
    open.clear();
    playerAnswers = false;
  }

  private static void give(int id, Answer answer) {
    Consumer<Answer> then = open.remove(id);
    if (then != null) {
      Phone.later(() -> then.accept(answer));
    }
  }
}
