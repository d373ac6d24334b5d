/*
 * Downloads single files, several at once if asked, and skips those that are already on disk. Each
 * running download has its own entry in downloaders_, whose address is also the key of its timer.
 * When a download ends, a short timer removes the entry and then reports the result.
 */
#include "Classes/scene/update/update_manager.h"

#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "engine/files/file_names.h"
#include "engine/files/file_source.h"
#include "engine/stage/stage.h"

UpdateManager* UpdateManager::getInstance() {
  static auto* instance = new UpdateManager;  // never destroyed: it has timers on the stage
  return instance;
}

UpdateManager::UpdateManager() : folder_(engine::files().writableFolder() + "UpdateManager") {}

UpdateManager::~UpdateManager() {
  for (const engine::Downloader& downloader : downloaders_)
    engine::Stage::get().timers.cancelAll(&downloader);
}

bool UpdateManager::checkUpdate(std::function<void(int)> onComplete, std::function<void(int)> onProgress,
                                const std::string& url, const std::string& fileName) {
  if (!onComplete) onComplete = [](int) {};
  const std::string path = folder_ + "/" + fileName;
  // An empty name would mean the folder itself, so it fails like a name that leads out of it.
  const bool isAllowed = !fileName.empty() && engine::staysInFolder(fileName);
  if (!isAllowed || engine::files().exists(path)) {
    onComplete(isAllowed ? kPresent : kFailed);
    return false;
  }

  // A list keeps its other entries in place when one is added or erased, so this iterator and the
  // timer key stay valid.
  const auto downloader = downloaders_.emplace(downloaders_.end());
  const auto progressed = [onProgress](int64_t received, int64_t expected) {
    // Multiplied before dividing: 300 of 1200 gives 25, where 300 / 1200 would be 0. An unknown
    // size shows as 0.
    const int percent = expected > 0 ? static_cast<int>(received * 100 / expected) : 0;
    if (onProgress) onProgress(percent);
    engine::log(engine::fillText("downloading... %d%%", {percent}));
  };
  const auto ended = [this, downloader, onComplete](const std::string& error) {
    engine::log(error.empty() ? "downloading... onFileTaskSuccess"
                              : "download error -------  errorStr = " + error);
    engine::log("download endCall");
    const int code = error.empty() ? kPresent : kFailed;
    // The downloader is still calling this function, so it can't be erased here; the timer does it
    // afterwards.
    engine::Stage::get().timers.set(&*downloader, "end", engine::TimerPlan::once(0.01f),
                                    [this, downloader, onComplete, code](float) {
                                      downloaders_.erase(downloader);
                                      onComplete(code);
                                    });
  };
  engine::log(engine::fillText("checkUpdate... gameUrl = %s    outFileName = %s", {url, path}));
  downloader->fetch(url, path, {.progressed = progressed, .ended = ended});
  return true;
}
