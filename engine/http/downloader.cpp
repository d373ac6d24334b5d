/*
 * Streams downloads into part files on the transfer thread and reports to the listeners on the
 * engine thread. fetch() keeps the listener under a number and gives the transfer only this number
 * and a weak pointer to the state. Progress and end are posted back, and the listener is looked up
 * there. The file gets its final name in the posted function too, after the state was found alive,
 * so a downloader that has gone leaves no new file.
 */
#include "engine/http/downloader.h"

#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <utility>

#include "engine/base/post.h"
#include "engine/http/transfer.h"

namespace engine {

// The listeners and what they captured stay on the engine thread; the worker knows only numbers.
struct Downloader::State {
  std::map<uint64_t, Listener> listeners;
  uint64_t lastDownload = 0;
  // Shared with the transfers, which still read it after the state itself has gone.
  std::shared_ptr<std::atomic<bool>> gone = std::make_shared<std::atomic<bool>>(false);
};

namespace {

// Lies beside its target, and is deleted unless it has taken that one's place.
class PartFile {
 public:
  explicit PartFile(std::string target) : target_(std::move(target)), path_(target_ + ".part-XXXXXX") {
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(target_).parent_path(), ignored);
    // Writes a unique ending over the X's in path_, so two downloads to one target don't share a
    // part file. A failure here shows later, when write() or flush() finds no file_.
    const int descriptor = ::mkstemp(path_.data());
    if (descriptor < 0) path_.clear();
    if (descriptor >= 0) file_ = ::fdopen(descriptor, "wb");
  }
  ~PartFile() {
    if (file_) std::fclose(file_);
    if (!path_.empty()) std::remove(path_.c_str());
  }
  PartFile(const PartFile&) = delete;
  PartFile& operator=(const PartFile&) = delete;

  bool write(std::string_view bytes) {
    return file_ && std::fwrite(bytes.data(), 1, bytes.size(), file_) == bytes.size();
  }
  // fflush() only hands the bytes to the system; fsync() brings them to the disk. Without it a
  // crash after the renaming could leave the final name on an incomplete file.
  bool flush() { return file_ && std::fflush(file_) == 0 && ::fsync(fileno(file_)) == 0; }
  bool putInPlace() {
    if (std::rename(path_.c_str(), target_.c_str()) != 0) return false;
    // With no path left, the destructor has nothing to delete.
    path_.clear();
    return true;
  }

 private:
  const std::string target_;
  std::string path_;
  std::FILE* file_ = nullptr;
};

struct FileTransfer : Transfer {
  std::shared_ptr<PartFile> file;
  std::function<void(int64_t, int64_t)> progressed;
  std::function<void(std::shared_ptr<PartFile>, std::string error)> done;
  int64_t told = 0;

  bool receive(std::string_view bytes) override { return file->write(bytes); }
  void progress(int64_t received, int64_t expected) override {
    // Reports only growth, as the transfer also calls without new data: counts of 0, 100, 100, 250
    // pass on 100 and 250.
    if (std::exchange(told, received) < received) progressed(received, expected);
  }
  void end(int status, const std::string& error) override {
    std::string trouble = error;
    if (trouble.empty() && status >= 300) trouble = "HTTP status " + std::to_string(status);
    // Flushed only when nothing went wrong before, so the first trouble is the one reported.
    if (trouble.empty() && !file->flush()) trouble = "the file can't be written";
    done(std::move(file), trouble);
  }
};

}  // namespace

Downloader::Downloader() : state_(std::make_shared<State>()) {}

Downloader::~Downloader() { *state_->gone = true; }

void Downloader::fetch(const std::string& url, const std::string& path, Listener listener) {
  const uint64_t number = ++state_->lastDownload;
  state_->listeners.emplace(number, std::move(listener));

  auto transfer = std::make_unique<FileTransfer>();
  transfer->url = url;
  transfer->gone = state_->gone;
  transfer->file = std::make_shared<PartFile>(path);
  // Weak, so that a posted function still in the queue doesn't keep the state of a destroyed
  // downloader alive.
  const std::weak_ptr owner(state_);
  transfer->progressed = [number, owner](int64_t received, int64_t expected) {
    post([=] {
      const auto state = owner.lock();
      if (state && state->listeners[number].progressed)
        state->listeners[number].progressed(received, expected);
    });
  };
  transfer->done = [number, owner](std::shared_ptr<PartFile> file, std::string error) {
    post([number, owner, file = std::move(file), error = std::move(error)]() mutable {
      const auto state = owner.lock();
      if (!state) return;
      if (error.empty() && !file->putInPlace()) error = "the file can't be given its name";
      // Lets go of the part file before the listener hears of the end.
      file = nullptr;
      // Taken out of the map before the call: the callback then stays alive even if it destroys
      // the downloader.
      const auto waiting = state->listeners.extract(number);
      if (waiting.mapped().ended) waiting.mapped().ended(error);
    });
  };
  startTransfer(std::move(transfer));
}

}  // namespace engine
