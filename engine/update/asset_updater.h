#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/http/downloader.h"
#include "engine/update/asset_store.h"

namespace engine {

struct UpdateEvent {
  enum class Kind {
    noLocalManifest = 0,
    manifestNotFetched = 1,
    manifestUnreadable = 2,
    newVersionFound = 3,
    upToDate = 4,
    progress = 5,
    assetUpdated = 6,
    assetFailed = 7,
    finished = 8,
    failed = 9,  // some assets did; retryFailed() may follow
    notUnpacked = 10,
  };

  Kind kind;
  std::string asset{};  // its name, or one of the two files of AssetUpdater
  std::string message{};
  float percent = 0;  // of all assets together; for those two files, of the file

  const char* name() const;
};

// Brings the game's files up to date from a server, and lays what it has fetched over the shipped ones
// (README.md). Destroying it abandons an update that runs; one that was whole stays in force. Events come as
// posted functions, none after its end, and their listener may destroy it. Engine thread only.
class AssetUpdater {
 public:
  using Listener = std::function<void(const UpdateEvent&)>;
  static constexpr const char* kVersionFile = "@version";
  static constexpr const char* kManifestFile = "@manifest";

  // The shipped manifest is a name for files(), the folder a full path. Puts the last whole update in force.
  AssetUpdater(std::string manifestFile, const std::string& folder, Listener listener);

  bool hasManifest() const { return shipped_.has_value(); }
  const std::vector<std::string>& updatedFiles() const { return updatedFiles_; }  // those in force

  // Both do nothing while it is at work.
  void update();
  void retryFailed();

 private:
  using Asset = Manifest::Asset;
  using Kind = UpdateEvent::Kind;
  struct Job {
    Asset asset;
    enum { waiting, running, done, failed } state = waiting;
    double share = 0;  // that has arrived
  };

  bool putInForce(const Manifest& manifest);
  void fetchText(const std::string& url, const char* file,
                 std::function<void(const std::string& text, const std::string& error)> then);
  void fetchManifest();
  void beginDownloads(const std::string& manifestText);
  void goOn();
  void download(Job& job);
  void arrived(Job& job, const std::string& path, std::string error);
  void tellProgress(const Job& job);
  void conclude();
  void raise(UpdateEvent event) const;
  void end(Kind kind, std::string message = {});

  const std::string manifestFile_;
  const std::shared_ptr<Listener> listener_;
  AssetStore store_;
  std::optional<Manifest> shipped_;
  Manifest inForce_;
  std::vector<std::string> updatedFiles_;

  bool isAtWork_ = false;
  Manifest wanted_;
  std::string wantedText_;
  std::deque<Job> jobs_;
  Downloader downloader_;
};

}  // namespace engine
