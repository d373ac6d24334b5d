#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/update/asset_updater.h"

// One attempt to bring the game's assets up to date, as the title and HotUpdate make it: failed files are
// tried once more, and after 30 s the game goes on with what it has. Destroying it abandons the update
// quietly.
class AssetCheck {
 public:
  // The first two may be empty, and may destroy the check.
  struct Listener {
    std::function<void()> ended{};  // once, however it went
    std::function<void(float percent)> progressed{};
    std::function<void(const engine::UpdateEvent&, bool isLast)> heard{};  // before anything is done about it
  };

  // Each variant has a manifest and a folder of its own; the game's is "".
  static std::string manifestOf(const std::string& variant);
  static std::string folderOf(const std::string& variant);
  static std::string percentText(float percent);

  // The update that was fetched last is in force from here on. Failures are counted on in the caller's
  // number, and only the first of them is tried again.
  AssetCheck(const std::string& variant, int& failures, Listener listener);
  ~AssetCheck();

  bool canStart() const;  // not without a sound manifest
  bool start();           // when it is false, the listener hears nothing

 private:
  void handle(const engine::UpdateEvent& event);
  void tellProgress(const engine::UpdateEvent& event);
  void forgetOldPictures() const;
  void end();

  int& failures_;
  Listener listener_;
  std::unique_ptr<engine::AssetUpdater> updater_;  // null after the end
};
