/*
 * Serves the app's files from one folder on disk through plain file calls. Java is asked once, in
 * fromJava, for that folder's path; afterwards open and list just append names to it, so the
 * stored path must end with "/". Both refuse names that lead out before they touch the disk. Each
 * Asset owns its descriptor and closes it when it goes.
 */
#include "engine/java/asset_manager.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>

#include "engine/java/environment.h"

namespace engine::java {

namespace {

// Works on the text alone: "a/../b" becomes "b" and passes, "a/../../b" becomes "../b" and is
// refused. An empty path has no first part to look at, hence the test before begin().
bool leadsOut(const std::string& name) {
  const std::filesystem::path path = std::filesystem::path(name).lexically_normal();
  return path.is_absolute() || (!path.empty() && *path.begin() == "..");
}

}  // namespace

Asset::~Asset() { ::close(descriptor_); }

int64_t Asset::read(void* buffer, int64_t size) {
  return ::read(descriptor_, buffer, static_cast<size_t>(size));
}

std::unique_ptr<AssetManager> AssetManager::fromJava(JNIEnv* env, jobject manager) {
  if (!manager) return nullptr;
  const LocalFrame frame(env);
  const jmethodID getFolder =
      env->GetMethodID(env->GetObjectClass(manager), "getFolder", "()Ljava/lang/String;");
  if (clearException(env)) return nullptr;
  const auto folder = static_cast<jstring>(env->CallObjectMethod(manager, getFolder));
  if (clearException(env) || !folder) return nullptr;
  return std::unique_ptr<AssetManager>(new AssetManager(toText(env, folder) + "/"));
}

std::unique_ptr<Asset> AssetManager::open(const std::string& name) const {
  if (name.empty() || leadsOut(name)) return nullptr;
  const int descriptor = ::open((folder_ + name).c_str(), O_RDONLY | O_CLOEXEC);
  if (descriptor < 0) return nullptr;
  struct stat facts = {};
  // Opening a folder read-only succeeds too, so the kind of file has to be checked.
  if (::fstat(descriptor, &facts) != 0 || !S_ISREG(facts.st_mode)) {
    ::close(descriptor);
    return nullptr;
  }
  return std::make_unique<Asset>(descriptor, facts.st_size);
}

bool AssetManager::list(const std::string& folder, std::vector<std::string>& names) const {
  names.clear();
  if (leadsOut(folder)) return false;
  std::error_code error;
  std::filesystem::directory_iterator entries(folder_ + folder, error);
  if (error) return false;
  for (const auto& entry : entries) {
    if (entry.is_regular_file(error)) names.push_back(entry.path().filename().string());
  }
  // The iterator gives entries in no particular order.
  std::sort(names.begin(), names.end());
  return true;
}

}  // namespace engine::java
