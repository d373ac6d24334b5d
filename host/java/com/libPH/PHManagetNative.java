package com.libPH;

import java.util.HashMap;
import phone.Phone;

/** Push messages. On a desktop the only one that comes is handed in. */
public final class PHManagetNative {
  private PHManagetNative() {}

  public static void setDisplayNotificationNumber(int number) {
    Phone.called("PHManagetNative.setDisplayNotificationNumber", number);
  }

  public static void addTag(HashMap<String, String> tags) {
    Phone.called("PHManagetNative.addTag", tags);
  }

  public static void removeTag(HashMap<String, String> tags) {
    Phone.called("PHManagetNative.removeTag", tags);
  }

  public static void resetTag() {
    Phone.called("PHManagetNative.resetTag");
  }

  public static void addAlias(String alias, int type) {
    Phone.called("PHManagetNative.addAlias", alias, type);
  }

  /** For the desktop and tests: the player has tapped a message with this action. */
  public static void tapMessage(String action) {
    Phone.later(() -> nativeSetCustomerAction(action));
  }

  public static native void nativeSetCustomerAction(String text);

  public static native void nativeSetCustomerExtra(String text);
}
