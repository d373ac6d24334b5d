/*
 * Replaces fdatasync for this test program and records which file names reach it and on which
 * threads. The test saves files, asks for a folder to be synced and compares the record with the
 * files it expects. Syncing happens later on another thread, so the test polls the record under
 * its mutex.
 */
#include "engine/files/disk_sync.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <mutex>
#include <set>
#include <thread>

#include "engine/files/file_source.h"

namespace {

struct Synced {
  std::mutex mutex;
  // A multiset, so a file synced twice fails the comparison.
  std::multiset<std::string> names;
  std::set<std::thread::id> threads;
};
// Never destroyed: the thread that writes may still report while the process ends.
Synced& synced() {
  static auto& instance = *new Synced;
  return instance;
}

}  // namespace

// In the place of the system's
extern "C" int fdatasync(int descriptor) {
  const std::string path = std::filesystem::read_symlink("/proc/self/fd/" + std::to_string(descriptor));
  const std::lock_guard lock(synced().mutex);
  synced().names.insert(std::filesystem::path(path).filename());
  synced().threads.insert(std::this_thread::get_id());
  return 0;
}

namespace engine {
namespace {

TEST(DiskSync, FollowsEachSaveAndEachFileOfAFolder) {
  const std::string root = testing::TempDir() + "sync-" + std::to_string(::getpid()) + "/";
  createFolder(root + "unpacked.new/inner");
  writeFile(root + "unpacked.new/inner/a", "1", Outlives::kill);
  writeFile(root + "unpacked.new/b", "2", Outlives::kill);
  renameFile(root + "unpacked.new", root + "unpacked");
  syncSoon(root + "unpacked");
  // A path that does not exist adds no name and must not stop the sync of "last".
  syncSoon(root + "gone");
  writeFile(root + "last", "3");

  const auto isDone = [] {
    const std::lock_guard lock(synced().mutex);
    return synced().names.contains("last");
  };
  // Waits at least ten seconds before giving up.
  for (int i = 0; i < 10'000 && !isDone(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  const std::lock_guard lock(synced().mutex);
  EXPECT_EQ(synced().names, (std::multiset<std::string>{"a", "b", "last"}));
  EXPECT_EQ(synced().threads.count(std::this_thread::get_id()), 0u);
  removeFolder(root);
}

}  // namespace
}  // namespace engine
