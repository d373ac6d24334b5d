/*
 * Runs at most one AssetCheck at a time for a chosen variant, and sees to it that onFinish is
 * called whether the check ends later or can't start at all.
 */
#include "Classes/scene/update/hot_update.h"

#include "Classes/scene/update/asset_check.h"
#include "engine/base/log.h"
#include "engine/files/file_names.h"
#include "engine/files/file_source.h"

namespace {

bool hasManifest(const std::string& variant) {
  // The variant becomes part of a path, so it is tested before the file is looked for.
  if (engine::staysInFolder(variant) && engine::files().exists(AssetCheck::manifestOf(variant))) return true;
  engine::log("not find zhe project.manifest file ");
  return false;
}

}  // namespace

HotUpdate* HotUpdate::getInstance() {
  static auto* instance = new HotUpdate;  // never destroyed: its check has a timer on the stage
  return instance;
}

HotUpdate::HotUpdate() = default;
HotUpdate::~HotUpdate() = default;

bool HotUpdate::checkUpdate(std::function<void()> onFinish, std::function<void(float)> onProgress,
                            const std::string& variant) {
  if (!hasManifest(variant)) return false;
  const auto finish = [this, onFinish = std::move(onFinish)] {
    // The check is gone before onFinish runs, so onFinish may itself call checkUpdate().
    check_ = nullptr;
    if (onFinish) onFinish();
  };
  check_ = std::make_unique<AssetCheck>(
      variant, failures_, AssetCheck::Listener{.ended = finish, .progressed = std::move(onProgress)});
  if (check_->start()) return true;
  // A check that does not start tells its listener nothing, so the ending is done by hand.
  finish();
  return false;
}

bool HotUpdate::updateEnable(const std::string& variant) {
  return hasManifest(variant) && AssetCheck(variant, failures_, {}).canStart();
}
