#pragma once

#include <atomic>
#include <mutex>
#include <string>

#include "source/pelora/promotion/xyx_config.h"

namespace pelora {

// Owns the cross-promotion configurations: the app's own, the download of an earlier run and that
// of this one. Any thread.
class XYXManager {
 public:
  static XYXManager* getInstance();  // never destroyed, and neither are its configurations
  static void provideService();      // fills the group "crossPromotion" of sdkServices()

  XYXManager();  // tests make their own, which must outlive its downloads

  void init();  // only the first call does something

  // The newest that is loaded, else the app's own, loaded or not. All four are null before init().
  XYXConfig* getXYXConfig();
  XYXConfig* getLocalConfig() { return initialized_ ? &localConfig_ : nullptr; }
  XYXConfig* getSavedConfig() { return initialized_ ? &savedConfig_ : nullptr; }
  XYXConfig* getRemoteConfig() { return initialized_ ? &remoteConfig_ : nullptr; }

  // Returns at once; the Java side is told how it came out. Only the first good download of a run
  // comes into force; a later one is saved for the next run.
  void downloadRemoteConfig(const std::string& url);

  // Reports a show or a click of the item with this icon, in the background and only once.
  static void exposure(const std::string& reportUrl, const std::string& itemPath);

 private:
  void loadConfig(const std::string& localFile);
  void takeDownload(const std::string& text);

  std::string savedConfigPath_;
  std::once_flag initOnce_;
  std::atomic<bool> initialized_ = false;
  XYXConfig localConfig_;
  XYXConfig savedConfig_;
  std::mutex remoteMutex_;  // the main thread fills it while Java's may ask which one holds
  XYXConfig remoteConfig_;
};

}  // namespace pelora
