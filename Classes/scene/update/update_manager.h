#pragma once

#include <functional>
#include <list>
#include <string>

#include "engine/http/downloader.h"

// Fetches single files into the folder "UpdateManager", each only once. Engine thread only.
class UpdateManager {
 public:
  static constexpr int kPresent = 0;
  static constexpr int kFailed = -1;

  static UpdateManager* getInstance();
  UpdateManager();
  ~UpdateManager();

  // Whether a download has started; if not, onComplete has run already. A name that leaves the folder fails.
  // Both callbacks may be empty.
  bool checkUpdate(std::function<void(int code)> onComplete, std::function<void(int percent)> onProgress,
                   const std::string& url, const std::string& fileName);

 private:
  const std::string folder_;
  std::list<engine::Downloader> downloaders_;  // one for each download that runs
};
