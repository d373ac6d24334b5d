#include "engine/files/disk_sync.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <deque>
#include <filesystem>
#include <mutex>
#include <system_error>
#include <thread>

namespace engine {
namespace {

// One thread for all files: an update brings thousands.
struct Queue {
  std::mutex mutex;
  std::deque<std::string> paths;
  bool hasThread = false;
  bool isOn = true;
};

// Never destroyed: the thread may work while the process ends.
Queue& queue() {
  static auto& instance = *new Queue;
  return instance;
}

// By its path, since the file may have been replaced meanwhile.
void syncFile(const std::string& path) {
  const int descriptor = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (descriptor < 0) return;
  ::fdatasync(descriptor);
  ::close(descriptor);
}

void sync(const std::string& path) {
  namespace fs = std::filesystem;
  std::error_code error;
  if (!fs::is_directory(path, error)) return syncFile(path);
  for (fs::recursive_directory_iterator entry(path, error), end; !error && entry != end;
       entry.increment(error))
    if (entry->is_regular_file(error)) syncFile(entry->path());
}

void work() {
  std::unique_lock lock(queue().mutex);
  while (!queue().paths.empty()) {
    const std::string path = std::move(queue().paths.front());
    queue().paths.pop_front();
    lock.unlock();
    sync(path);
    lock.lock();
  }
  queue().hasThread = false;
}

}  // namespace

void syncSoon(const std::string& path) {
  const std::lock_guard lock(queue().mutex);
  if (!queue().isOn) return;
  std::deque<std::string>& paths = queue().paths;
  if (std::find(paths.begin(), paths.end(), path) == paths.end()) paths.push_back(path);
  if (queue().hasThread) return;
  try {
    std::thread(work).detach();
    queue().hasThread = true;
  } catch (const std::system_error&) {
    // The next file tries again, and the system writes them in its own time.
  }
}

void setSyncing(bool on) {
  const std::lock_guard lock(queue().mutex);
  queue().isOn = on;
}

}  // namespace engine
