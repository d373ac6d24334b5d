/*
 * Runs one update from its start to a single exit. start() sets the updater going together with a
 * time limit, and the updater's events come back to handle(), which counts failures, tells the
 * listener, and then retries, reports progress or ends. Both the last event and the time limit
 * lead to end(). After that updater_ is null, and the check can't be started again.
 */
#include "Classes/scene/update/asset_check.h"

#include <utility>

#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "engine/draw/texture.h"
#include "engine/files/file_source.h"
#include "engine/stage/stage.h"
#include "source/pelora/core/sys_config.h"

namespace {

using engine::AssetUpdater;
using engine::fillText;
using engine::UpdateEvent;
using Kind = UpdateEvent::Kind;

constexpr float kPatience = 30;  // seconds

// A plain failure is not among these, since handle() decides by the count whether it is the last.
// A single failed asset is only logged and passed on.
bool endsUpdate(Kind kind) {
  return kind == Kind::noLocalManifest || kind == Kind::manifestNotFetched ||
         kind == Kind::manifestUnreadable || kind == Kind::upToDate || kind == Kind::finished;
}

void logEvent(const UpdateEvent& event) {
  if (event.kind == Kind::noLocalManifest) engine::log("No local manifest file found, skip assets update.");
  if (event.kind == Kind::assetFailed) engine::log(fillText("Asset %s : %s", {event.asset, event.message}));
  if (event.kind == Kind::finished) engine::log("Update finished. " + event.message);
  if (event.kind == Kind::failed) engine::log("Update failed. " + event.message);
  if (event.kind == Kind::notUnpacked) engine::log(event.message);
}

}  // namespace

// "" gives "Manifests/project.manifest", and "abc" gives "Manifests/abc/project.manifest".
std::string AssetCheck::manifestOf(const std::string& variant) {
  return "Manifests/" + (variant.empty() ? "" : variant + "/") + "project.manifest";
}

std::string AssetCheck::folderOf(const std::string& variant) {
  return engine::files().writableFolder() + "AssetsManagerEx/" +
         pelora::SysConfig::getInstance()->getPrjId() + variant;
}

std::string AssetCheck::percentText(float percent) { return fillText("%.2f%%", {percent}); }

// The caller's counter must outlive the check. The updater and the timer hold this object's
// address, so it has to stay where it was made.
AssetCheck::AssetCheck(const std::string& variant, int& failures, Listener listener)
    : failures_(failures),
      listener_(std::move(listener)),
      updater_(std::make_unique<AssetUpdater>(manifestOf(variant), folderOf(variant),
                                              std::bind_front(&AssetCheck::handle, this))) {
  forgetOldPictures();
}

AssetCheck::~AssetCheck() { engine::Stage::get().timers.cancelAll(this); }

bool AssetCheck::canStart() const {
  if (updater_ && updater_->hasManifest()) return true;
  engine::log("Fail to update assets, step skipped.");
  return false;
}

bool AssetCheck::start() {
  if (!canStart()) return false;
  updater_->update();
  // Running out of time takes the same way out as success: ended is called, but heard gets no
  // event for it.
  engine::Stage::get().timers.set(this, "assetsTimeout", engine::TimerPlan::once(kPatience),
                                  [this](float) { end(); });
  return true;
}

void AssetCheck::handle(const UpdateEvent& event) {
  // The count goes up only for a failure, as && stops before it otherwise. From 0, the first
  // failure makes it 1 and is retried, the second makes it 2 and gives up. A caller whose count is
  // already 1 gets no retry.
  const bool givesUp = event.kind == Kind::failed && ++failures_ > 1;
  const bool isLast = givesUp || endsUpdate(event.kind);
  if (listener_.heard) listener_.heard(event, isLast);
  logEvent(event);
  if (givesUp) engine::log("Reach maximum fail count, exit update process");

  // Nothing may follow end() here, because the ended callback may have destroyed the check.
  if (isLast) return end();
  if (event.kind == Kind::failed) updater_->retryFailed();
  if (event.kind == Kind::progress) tellProgress(event);
}

void AssetCheck::tellProgress(const UpdateEvent& event) {
  const char* title = event.asset == AssetUpdater::kVersionFile    ? "Version file: "
                      : event.asset == AssetUpdater::kManifestFile ? "Manifest file: "
                                                                   : nullptr;
  if (!title) {
    engine::log(fillText("%.2f Percent", {event.percent}));
    // Called through a copy, since the callback may destroy the check and listener_ with it.
    if (const auto progressed = listener_.progressed) progressed(event.percent);
  }
  engine::log(fillText("Progress is %s%s", {title, percentText(event.percent)}));
}

// The title has loaded some by now, and a running game many.
void AssetCheck::forgetOldPictures() const {
  // A picture left in the cache would go on being shown although its file was replaced.
  for (const std::string& name : updater_->updatedFiles()) engine::TextureCache::get().remove(name);
}

void AssetCheck::end() {
  engine::Stage::get().timers.cancelAll(this);
  // This needs the updater's list of files, so it comes before the updater is dropped.
  forgetOldPictures();
  updater_ = nullptr;
  // The callback is moved out first: it can't run twice, and it survives if it destroys this
  // check.
  if (const auto ended = std::exchange(listener_.ended, nullptr)) ended();
}
