#pragma once

#include <functional>
#include <memory>
#include <string>

class AssetCheck;

// Brings a variant of the downloadable assets up to date, apart from the title's own update. Engine thread
// only.
class HotUpdate {
 public:
  static HotUpdate* getInstance();
  HotUpdate();
  ~HotUpdate();

  // Whether the download has started. It takes the place of a check that still runs, whose callbacks are
  // dropped. onFinish comes once, after 30 s at the latest; at once for a manifest that is unsound, and never
  // without one. Both callbacks may be empty.
  bool checkUpdate(std::function<void()> onFinish, std::function<void(float percent)> onProgress,
                   const std::string& variant);
  bool updateEnable(const std::string& variant);  // whether it has a sound manifest

 private:
  std::unique_ptr<AssetCheck> check_;
  int failures_ = 0;  // of all checks: only the very first is tried again
};
