package android.content.res;

/** The app's own files. The native side reads them in the folder itself. */
public final class AssetManager {
  private final String folder;

  public AssetManager(String folder) {
    this.folder = folder;
  }

  public String getFolder() {
    return folder;
  }
}
