package phone;

import android.content.Context;
import java.io.File;
import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.ArrayDeque;
import java.util.ArrayList;
import java.util.HashMap;
import java.util.List;
import java.util.Map;
import java.util.Queue;
import java.util.Scanner;
import java.util.StringJoiner;
import java.util.TreeMap;
import java.util.UUID;
import java.util.concurrent.ExecutionException;
import java.util.concurrent.Executors;
import java.util.concurrent.ScheduledExecutorService;
import java.util.concurrent.TimeUnit;

/**
 * What stands behind the app's Java classes on a desktop. Every static method that the game calls
 * comes here with its name and arguments, and gets its answer from here: the usual one, unless a
 * test has set another. Methods are named "Class.method", by the long name of their class.
 */
public final class Phone {
  private static final Map<String, String> answers = new HashMap<>();
  private static final Map<String, Boolean> failures = new HashMap<>();
  private static List<String> calls;  // null: nobody looks at them
  private static Queue<Runnable> waiting;  // for settle(); null: late answers come by themselves

  private static final ScheduledExecutorService laterThread = Executors.newSingleThreadScheduledExecutor(task -> {
    Thread thread = new Thread(task, "phone");
    thread.setDaemon(true);
    return thread;
  });

  private Phone() {}

  // What the app's classes use

  /** The game asked for something to be done. */
  public static void called(String method, Object... arguments) {
    if (!record(method, arguments) && Boolean.getBoolean("game.verbose")) {
      System.err.println("phone: " + describe(method, arguments));
    }
  }

  /** The game asked for a value. */
  public static String text(String method, String usual, Object... arguments) {
    record(method, arguments);
    synchronized (Phone.class) {
      return answers.getOrDefault(method, usual);
    }
  }

  public static long number(String method, long usual, Object... arguments) {
    return Long.parseLong(text(method, Long.toString(usual), arguments));
  }

  public static boolean flag(String method, boolean usual, Object... arguments) {
    return Boolean.parseBoolean(text(method, Boolean.toString(usual), arguments));
  }

  /** A number that only tests set: not an answer to a call. */
  public static synchronized int setting(String name, int usual) {
    return Integer.parseInt(answers.getOrDefault(name, Integer.toString(usual)));
  }

  public static synchronized String setting(String name, String usual) {
    return answers.getOrDefault(name, usual);
  }

  /** As Android counts it, sleep included, in which System.nanoTime() stands still. */
  public static long uptimeMillis() {
    try (Scanner uptime = new Scanner(Path.of("/proc/uptime"))) {
      return (long) (Double.parseDouble(uptime.next()) * 1000);
    } catch (IOException noProcesses) {
      return System.nanoTime() / 1_000_000;
    }
  }

  /** The desktop's clipboard (host/library). */
  public static native void copyToClipboard(String text);

  /** Gives an answer that comes after the call, from a thread of its own. No lock is held. */
  public static synchronized void later(Runnable answer) {
    Runnable guarded = () -> {
      try {
        answer.run();
      } catch (Throwable failure) {
        System.err.println("phone: " + failure);
      }
    };
    if (waiting != null) {
      waiting.add(guarded);
    } else {
      laterThread.schedule(guarded, 10, TimeUnit.MILLISECONDS);
    }
  }

  /** True while a test looks on: then nothing outside the process is touched. */
  public static synchronized boolean isWatched() {
    return calls != null;
  }

  public static Context context() {
    return ContextHolder.context;
  }

  private static final class ContextHolder {
    static final Context context = new Context(System.getProperty("game.assets", "assets"));
  }

  public static String dataFolder() {
    return System.getProperty("game.data", System.getProperty("java.io.tmpdir"));
  }

  /** Names this device: made up once, kept beside the saves. */
  public static synchronized String deviceId() {
    Path file = new File(dataFolder(), "device_id.txt").toPath();
    try {
      if (!Files.exists(file)) {
        Files.writeString(file, UUID.randomUUID().toString().replace("-", ""));
      }
      return Files.readString(file);
    } catch (IOException failure) {
      System.err.println("phone: " + failure);
      return "desktop";
    }
  }

  // What the program that starts Java uses

  /** Loads the game's library, as the app does. */
  public static void load(String library) {
    System.load(library);
  }

  // What tests use

  /** Forgets all calls and answers, and records from now on. */
  public static synchronized void watch() {
    calls = new ArrayList<>();
    answers.clear();
    failures.clear();
    waiting = null;
    Questions.forget();
  }

  /** Until the next watch(), late answers come only in settle(). */
  public static synchronized void stepAnswers() {
    waiting = new ArrayDeque<>();
  }

  /** Gives all late answers that wait, and those that follow from them, and returns after the last. */
  public static void settle() throws InterruptedException, ExecutionException {
    for (Runnable answer; (answer = nextWaiting()) != null;) {
      laterThread.submit(answer).get();
    }
  }

  private static synchronized Runnable nextWaiting() {
    return waiting == null ? null : waiting.poll();
  }

  /** All calls since the last time, a line each: Class.method("text", 1). */
  public static synchronized String takeCalls() {
    String lines = String.join("\n", calls);
    calls.clear();
    return lines;
  }

  public static synchronized void answer(String method, String value) {
    answers.put(method, value);
  }

  public static synchronized void answerNull(String method) {
    answers.put(method, null);
  }

  /** From now on the method throws. */
  public static synchronized void fail(String method) {
    failures.put(method, true);
  }

  private static synchronized boolean record(String method, Object[] arguments) {
    if (calls != null) {
      calls.add(describe(method, arguments));
    }
    if (failures.containsKey(method)) {
      throw new IllegalStateException(method);
    }
    return calls != null;
  }

  private static String describe(String method, Object[] arguments) {
    StringJoiner list = new StringJoiner(", ", method + "(", ")");
    for (Object argument : arguments) {
      if (argument instanceof String text) {
        list.add('"' + text.replace("\n", "\\n") + '"');
      } else if (argument instanceof Map<?, ?> map) {
        list.add(new TreeMap<>(map).toString());
      } else {
        list.add(String.valueOf(argument));
      }
    }
    return list.toString();
  }
}
