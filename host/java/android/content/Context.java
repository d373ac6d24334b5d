package android.content;

import android.content.res.AssetManager;

/** What the game needs of the phone's class of this name. */
public class Context {
  private final AssetManager assets;

  public Context(String assetFolder) {
    assets = new AssetManager(assetFolder);
  }

  public ClassLoader getClassLoader() {
    return Context.class.getClassLoader();
  }

  public AssetManager getAssets() {
    return assets;
  }
}
