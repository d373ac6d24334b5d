/*
 * Runs an update as a chain of callbacks: the version text, the manifest, the assets that the
 * store lacks, then the commit that puts them in force. A step either starts the next one or calls
 * end(), which clears isAtWork_ for another run. The states in jobs_ drive the downloads: goOn()
 * fills the free slots, an asset's end calls it again, and once nothing runs it hands over to
 * conclude(). The callbacks keep references into jobs_, so no job may be removed while a download
 * runs.
 */
#include "engine/update/asset_updater.h"

#include <algorithm>
#include <utility>

#include "engine/base/post.h"
#include "engine/files/file_source.h"

namespace engine {
namespace {

constexpr int kDownloadsAtOnce = 4;

// An unknown total gives 0 instead of a division by zero, and 150 bytes of an expected 100 still
// give 1.
double shareOf(int64_t received, int64_t expected) {
  return expected > 0 ? std::min(static_cast<double>(received) / static_cast<double>(expected), 1.0) : 0;
}

}  // namespace

// The kind's value is the index, so the names must stay in the order of the enum, with one for
// every kind.
const char* UpdateEvent::name() const {
  constexpr const char* kNames[] = {"noLocalManifest", "manifestNotFetched", "manifestUnreadable",
                                    "newVersionFound", "upToDate",           "progress",
                                    "assetUpdated",    "assetFailed",        "finished",
                                    "failed",          "notUnpacked"};
  return kNames[static_cast<int>(kind)];
}

AssetUpdater::AssetUpdater(std::string manifestFile, const std::string& folder, Listener listener)
    : manifestFile_(std::move(manifestFile)),
      listener_(std::make_shared<Listener>(std::move(listener))),
      store_(folder),
      shipped_(Manifest::parse(files().read(manifestFile_).value_or(""))) {
  if (!shipped_) return;
  const std::optional<Manifest> stored = store_.manifest();
  // An equal version counts too: with 1.3 shipped, a stored 1.3 or 1.2 gives way.
  const bool isOvertaken = stored && !stored->isNewerThan(*shipped_);  // by a new version of the app
  if (!stored || isOvertaken || !putInForce(*stored)) putInForce(*shipped_);
  if (isOvertaken) store_.clear();
}

// Looks up the files before it changes anything, so when one is missing, what was in force stays
// so.
bool AssetUpdater::putInForce(const Manifest& manifest) {
  std::optional<PathsByName> paths = store_.filesOf(manifest.changesSince(*shipped_));
  if (!paths) return false;
  paths->erase(manifestFile_);  // it must go on telling what the app itself holds
  updatedFiles_.clear();
  for (const auto& [name, path] : *paths) updatedFiles_.push_back(name);
  layOverFiles(store_.folder(), std::move(*paths));

  inForce_ = manifest;
  // Both addresses come from the shipped manifest together, even if this one has a versionUrl of
  // its own.
  if (inForce_.manifestUrl.empty()) {
    inForce_.manifestUrl = shipped_->manifestUrl;
    inForce_.versionUrl = shipped_->versionUrl;
  }
  return true;
}

// --- Whether there is anything new ---

void AssetUpdater::update() {
  if (std::exchange(isAtWork_, true)) return;
  jobs_.clear();
  if (!shipped_) return end(Kind::noLocalManifest);
  if (inForce_.versionUrl.empty()) return fetchManifest();
  // The version file only saves fetching the manifest, so its failure is none of the update.
  fetchText(inForce_.versionUrl, kVersionFile, [this](const std::string& text, const std::string&) {
    // Ends only on a version that can be read and isn't newer; anything else goes on to the
    // manifest.
    const std::optional<Manifest> newest = Manifest::parse(text);
    newest && !newest->isNewerThan(inForce_) ? end(Kind::upToDate, inForce_.version) : fetchManifest();
  });
}

void AssetUpdater::fetchManifest() {
  fetchText(inForce_.manifestUrl, kManifestFile, [this](const std::string& text, const std::string& error) {
    error.empty() ? beginDownloads(text) : end(Kind::manifestNotFetched, error);
  });
}

void AssetUpdater::fetchText(const std::string& url, const char* file,
                             std::function<void(const std::string&, const std::string&)> then) {
  const std::string path = store_.incomingPath();
  const auto progressed = [this, file](int64_t received, int64_t expected) {
    raise({.kind = Kind::progress,
           .asset = file,
           .percent = static_cast<float>(100 * shareOf(received, expected))});
  };
  // The file is read and removed before the next step starts, and removed after a failure too. One
  // that arrived but can't be read gives empty text without an error.
  const auto ended = [path, then = std::move(then)](const std::string& error) {
    const std::string text = error.empty() ? readFile(path).value_or("") : "";
    removeFile(path);
    then(text, error);
  };
  downloader_.fetch(url, path, {progressed, ended});
}

// --- The assets ---

void AssetUpdater::beginDownloads(const std::string& manifestText) {
  std::optional<Manifest> newest = Manifest::parse(manifestText);
  if (!newest) return end(Kind::manifestUnreadable);
  // Checked again, since the version file may have been skipped or unreadable.
  if (!newest->isNewerThan(inForce_)) return end(Kind::upToDate, inForce_.version);
  raise({.kind = Kind::newVersionFound, .message = newest->version});
  wanted_ = std::move(*newest);
  wantedText_ = manifestText;
  // Compared with the shipped files, not those in force, because the overlay lies directly over
  // the shipped ones. With 1.0 shipped and 1.1 in force, a file changed in 1.1 and untouched in
  // 1.2 is listed again, but the store holds it, so it gets no job.
  for (Asset& asset : wanted_.changesSince(*shipped_))
    if (!store_.holds(asset)) jobs_.push_back({std::move(asset)});
  goOn();
}

void AssetUpdater::retryFailed() {
  if (isAtWork_ || wantedText_.empty()) return;
  isAtWork_ = true;
  // Jobs that are done keep their state and share, so progress counts them from the start.
  for (Job& job : jobs_)
    if (job.state == Job::failed) job.state = Job::waiting;
  goOn();
}

void AssetUpdater::goOn() {
  auto running = std::ranges::count(jobs_, Job::running, &Job::state);
  for (Job& job : jobs_) {
    if (job.state != Job::waiting || running == kDownloadsAtOnce) continue;
    download(job);
    // A job refused for its name has failed by now and takes no slot. Jobs are left waiting only
    // while four run, so a count of 0 below means that none waits either.
    running += job.state == Job::running;
  }
  if (running == 0) conclude();
}

void AssetUpdater::download(Job& job) {
  // Refused before anything is fetched. goOn() isn't called here, as its loop is what called this.
  if (!AssetStore::isAllowed(job.asset)) return arrived(job, "", "its name leaves the folder");
  job.state = Job::running;
  const std::string path = store_.incomingPath();
  const auto progressed = [this, &job](int64_t received, int64_t expected) {
    job.share = shareOf(received, job.asset.size > 0 ? job.asset.size : expected);
    tellProgress(job);
  };
  const auto ended = [this, &job, path](const std::string& error) {
    // The state must change first, because goOn() counts the running jobs by it.
    arrived(job, path, error);
    goOn();
  };
  downloader_.fetch(wanted_.urlOf(job.asset), path, {progressed, ended});
}

void AssetUpdater::arrived(Job& job, const std::string& path, std::string error) {
  const Asset& asset = job.asset;
  // Checked before takeIn(), so a download with a wrong sum doesn't reach the store.
  if (error.empty() && sha256OfFile(path) != asset.sha256) {
    error = "its sum is wrong";
    removeFile(path);
  }
  if (error.empty()) {
    error = store_.takeIn(asset, path);
    if (!error.empty() && asset.packed) raise({Kind::notUnpacked, asset.name, asset.name + ": " + error});
  }
  job.state = error.empty() ? Job::done : Job::failed;
  // Becomes 1 or 0, so a failed job gives back the share that it had reported.
  job.share = error.empty();
  if (error.empty()) tellProgress(job);
  raise({error.empty() ? Kind::assetUpdated : Kind::assetFailed, asset.name, error});
}

// Without sizes, all assets weigh the same.
void AssetUpdater::tellProgress(const Job& moved) {
  // With sizes 300 and 100, the first done and the second half there, this is 350 of 400, or 87.5
  // percent.
  double arrived = 0, all = 0;
  for (const Job& job : jobs_) {
    const auto weight = static_cast<double>(std::max<int64_t>(job.asset.size, 1));
    arrived += job.share * weight;
    all += weight;
  }
  raise({.kind = Kind::progress,
         .asset = moved.asset.name,
         .percent = static_cast<float>(100 * arrived / all)});
}

void AssetUpdater::conclude() {
  // Leaves before the commit and keeps the jobs, which retryFailed() needs.
  if (const auto failed = std::ranges::count(jobs_, Job::failed, &Job::state))
    return end(Kind::failed, std::to_string(failed) + " of the assets are missing");
  if (!store_.commit(wantedText_) || !putInForce(wanted_))
    return end(Kind::failed, "the update can't be stored");
  // Old files go only after the new ones are in force.
  store_.keepOnly(wanted_.changesSince(*shipped_));
  wantedText_.clear();
  end(Kind::finished, inForce_.version);
}

// --- Events ---

void AssetUpdater::raise(UpdateEvent event) const {
  // The weak pointer makes events that are still queued do nothing once the updater is gone. While
  // the listener runs, the locked one keeps it alive, even if it destroys the updater.
  post([whoever = std::weak_ptr(listener_), event = std::move(event)] {
    if (const auto listener = whoever.lock(); listener && *listener) (*listener)(event);
  });
}

void AssetUpdater::end(Kind kind, std::string message) {
  // Cleared before the event goes out, so that the listener can start another run from it.
  isAtWork_ = false;
  raise({.kind = kind, .message = std::move(message)});
}

}  // namespace engine
