#include "source/pelora/core/file_utils_android.h"

#include <jni.h>

#include <algorithm>
#include <cstdio>
#include <memory>
#include <string_view>

#include "engine/java/asset_manager.h"
#include "engine/java/environment.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/sys_config.h"
#include "source/zp/file_utils.h"

namespace pelora {
namespace {

using engine::java::Asset;
using engine::java::AssetManager;

constexpr const char* tag = "PELORAFileUtils-android";
constexpr const char* readTag = "FileLog";
constexpr std::string_view assetRoot = "assets/";

// What the device told once and is then kept.
struct Device {
  std::mutex mutex;
  std::shared_ptr<AssetManager> assets;
  jobject javaAssets = nullptr;  // a global reference, which keeps the manager alive
  std::string writablePath;
  std::string externalPath;
  std::optional<FileUtilsAndroid::Folders> folders;
};

// Never destroyed: threads may read files while the process ends.
Device& device() {
  static Device& instance = *new Device;
  return instance;
}

std::optional<FileUtilsAndroid::Folders> givenFolders() {
  std::lock_guard lock(device().mutex);
  return device().folders;
}

// Null until Java is there; then asked again by the next caller.
std::shared_ptr<AssetManager> ensureAssetManager() {
  Device& own = device();
  std::lock_guard lock(own.mutex);
  if (own.assets) return own.assets;
  JNIEnv* env = JniHelper::getEnv();
  const jobject context = JniHelper::getContext();
  if (env && context) {
    const engine::java::LocalFrame frame(env);
    const jmethodID getAssets =
        env->GetMethodID(env->GetObjectClass(context), "getAssets", "()Landroid/content/res/AssetManager;");
    const jobject manager =
        engine::java::clearException(env) ? nullptr : env->CallObjectMethod(context, getAssets);
    if (!engine::java::clearException(env) && manager) {
      own.javaAssets = env->NewGlobalRef(manager);
      own.assets = AssetManager::fromJava(env, own.javaAssets);
    }
  }
  logWithTag(tag, "0000000 assetmanager = %p", static_cast<void*>(own.assets.get()));
  return own.assets;
}

std::string assetName(const std::string& path) {
  return path.starts_with(assetRoot) ? path.substr(assetRoot.size()) : path;
}

// For reading: says in the log why there is no asset.
std::unique_ptr<Asset> openAsset(const std::string& name, const std::string& fullPath) {
  const std::string relativePath = assetName(fullPath);
  logWithTag(readTag, "filename = %s", name.c_str());
  logWithTag(readTag, "relative path = %s", relativePath.c_str());
  const auto assets = ensureAssetManager();
  if (!assets) {
    logWithTag(readTag, "... FileUtilsAndroid::assetmanager is nullptr");
    return nullptr;
  }
  auto asset = assets->open(relativePath);
  if (!asset) logWithTag(readTag, "asset is nullptr");
  return asset;
}

}  // namespace

FileUtils* FileUtils::getInstance() {
  // Never destroyed: threads may read files while the process ends.
  static FileUtils* const instance = [] {
    auto* files = new FileUtilsAndroid;
    files->init();
    return files;
  }();
  return instance;
}

void FileUtilsAndroid::useFolders(std::optional<Folders> folders) {
  Device& own = device();
  std::lock_guard lock(own.mutex);
  own.assets = folders ? AssetManager::overFolder(folders->assets) : nullptr;
  own.writablePath.clear();
  own.externalPath.clear();
  own.folders = std::move(folders);
}

bool FileUtilsAndroid::init() {
  setDefaultResourceRootPath(std::string(assetRoot));
  return FileUtils::init();
}

bool FileUtilsAndroid::isAbsolutePath(const std::string& path) {
  return path.starts_with('/') || path.starts_with(defaultResourceRootPath());
}

std::string FileUtilsAndroid::getWritablePath() {
  Device& own = device();
  {
    std::lock_guard lock(own.mutex);
    if (!own.writablePath.empty()) return own.writablePath;
  }
  // Asked without the lock, for the configuration reads its own files when it is first used.
  const auto folders = givenFolders();
  const std::string path = folders ? folders->writable : SysConfig::getInstance()->getWritablePath();
  if (path.empty()) return {};
  std::lock_guard lock(own.mutex);
  if (own.writablePath.empty()) {
    own.writablePath = path + "/";
    logWithTag(tag, "getWritablePath s_WritablePath = %s", own.writablePath.c_str());
  }
  return own.writablePath;
}

std::string FileUtilsAndroid::getExternalPath() {
  Device& own = device();
  {
    std::lock_guard lock(own.mutex);
    if (!own.externalPath.empty()) return own.externalPath;
  }
  const auto folders = givenFolders();
  std::string path = folders ? folders->external : SysConfig::getInstance()->getExtPath();
  path = path.empty() ? getInstance()->getWritablePath() : path + "/";
  std::lock_guard lock(own.mutex);
  return own.externalPath = path;
}

std::string FileUtilsAndroid::getNewFilename(const std::string& name) {
  const size_t up = name.find("../");
  if (up == std::string::npos || up == 0) return name;
  std::vector<std::string> kept;
  for (size_t start = 0; start < name.size();) {
    const size_t end = std::min(name.find('/', start), name.size() - 1) + 1;
    std::string segment = name.substr(start, end - start);
    start = end;
    if (!kept.empty() && kept.back() != "../" && (segment == "../" || segment == "..")) {
      kept.pop_back();
    } else {
      kept.push_back(std::move(segment));
    }
  }
  std::string shorter;
  for (const std::string& segment : kept) shorter += segment;
  return shorter;
}

bool FileUtilsAndroid::isFileExistInternal(const std::string& path) {
  if (path.empty()) return false;
  if (path.starts_with('/')) {
    std::FILE* file = std::fopen(path.c_str(), "r");
    if (file) std::fclose(file);
    return file;
  }
  const auto assets = ensureAssetManager();
  return assets && assets->open(assetName(path));
}

bool FileUtilsAndroid::isDirectoryExistInternal(const std::string& path) {
  if (path.empty()) return false;
  if (path.starts_with('/')) {
    log("find in flash memory dirPath(%s)", path.c_str());
    return FileUtils::isDirectoryExistInternal(path);
  }
  log("find in apk dirPath(%s)", path.c_str());
  const auto assets = ensureAssetManager();
  std::vector<std::string> names;
  return assets && assets->list(assetName(path), names) && !names.empty();
}

size_t FileUtilsAndroid::getDataFromDisk(const std::string& name, void* buffer, const size_t* capacity) {
  const std::string path = fullPathForFilename(name);
  if (path.starts_with('/')) return FileUtils::getDataFromDisk(name, buffer, capacity);
  const auto asset = openAsset(name, path);
  if (!asset || asset->length() < 0 || static_cast<size_t>(asset->length()) > *capacity) return 0;
  const auto length = static_cast<size_t>(asset->length());
  for (size_t done = 0; done < length;) {
    const int64_t count = asset->read(static_cast<char*>(buffer) + done, static_cast<int64_t>(length - done));
    if (count <= 0) return 0;
    done += static_cast<size_t>(count);
  }
  return length;
}

size_t FileUtilsAndroid::copyFromDisk(const std::string& name, std::FILE* to) {
  const std::string path = fullPathForFilename(name);
  if (path.starts_with('/')) return FileUtils::copyFromDisk(name, to);
  const auto asset = openAsset(name, path);
  if (!asset) return 0;
  const auto read = [&asset](char* piece, size_t size) {
    return static_cast<size_t>(std::max<int64_t>(asset->read(piece, static_cast<int64_t>(size)), 0));
  };
  return copyInPieces(read, to);
}

int64_t FileUtilsAndroid::getFileSize(const std::string& name) {
  const std::string path = fullPathForFilename(name);
  if (path.starts_with('/')) return FileUtils::getFileSize(name);
  const auto asset = openAsset(name, path);
  return asset ? asset->length() : 0;
}

std::vector<std::string> FileUtilsAndroid::listFiles(const std::string& directory) {
  if (directory.starts_with('/')) return FileUtils::listFiles(directory);
  const std::string path = fullPathForDirectory(directory);
  const auto assets = ensureAssetManager();
  if (!assets) {
    logWithTag(tag, "... FileUtilsAndroid::assetmanager is nullptr");
    return {};
  }
  if (path.empty()) return {};
  std::string relativePath = assetName(path);
  if (relativePath.ends_with('/')) relativePath.pop_back();
  std::vector<std::string> names;
  if (!assets->list(relativePath, names)) {
    logWithTag(tag, "... FileUtilsAndroid::failed to open dir %s", relativePath.c_str());
    return {};
  }
  for (std::string& name : names) {
    if (isDirectoryExistInternal(name)) name += '/';
  }
  return names;
}

}  // namespace pelora

// Lets the Java side read a file out of a resource package; null when it is missing or empty.
extern "C" JNIEXPORT jbyteArray JNICALL Java_com_libPelora_CoreManagerNative_nativeGetZFileData(
    JNIEnv* env, jclass, jstring packageName, jstring fileName) {
  using pelora::JniHelper;
  zp::FileUtils::getInstance()->addPackage(JniHelper::jstring2string(env, packageName));
  const std::string data =
      pelora::FileUtils::getInstance()->getStringFromFile(JniHelper::jstring2string(env, fileName));
  pelora::logWithTag(pelora::tag, "getZFileData,byteSize = %zu", data.size());
  if (data.empty()) return nullptr;
  const auto length = static_cast<jsize>(data.size());
  const jbyteArray bytes = env->NewByteArray(length);
  if (bytes) env->SetByteArrayRegion(bytes, 0, length, reinterpret_cast<const jbyte*>(data.data()));
  return bytes;
}
