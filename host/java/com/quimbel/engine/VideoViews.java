package com.quimbel.engine;

import phone.Phone;

/** The views in which a phone plays the engine's videos. The desktop decodes none. */
public final class VideoViews {
  private VideoViews() {}

  /** Makes a view, which is hidden at first. */
  public static void play(int view, String file, boolean loops, boolean hasFrame) {
    Phone.called("VideoViews.play", view, file, loops, hasFrame);
  }

  /** In pixels from the window's upper left corner. */
  public static void show(int view, int x, int y, int width, int height) {
    Phone.called("VideoViews.show", view, x, y, width, height);
  }

  public static void hide(int view) {
    Phone.called("VideoViews.hide", view);
  }

  public static void remove(int view) {
    Phone.called("VideoViews.remove", view);
  }
}
