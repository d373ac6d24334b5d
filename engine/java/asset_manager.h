#pragma once

#include <jni.h>

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine::java {

// A file that the app brings along, open until the object goes.
class Asset {
 public:
  explicit Asset(int descriptor, int64_t length) : descriptor_(descriptor), length_(length) {}
  ~Asset();
  Asset(const Asset&) = delete;
  Asset& operator=(const Asset&) = delete;

  int64_t length() const { return length_; }
  // Reads on from where the last call ended. Gives the bytes read, 0 at the end, -1 on failure.
  int64_t read(void* buffer, int64_t size);

 private:
  int descriptor_;
  int64_t length_;
};

// The native side of a Java asset manager. Names count from the top of the assets, without a
// leading "/", and never lead out of them. Any thread.
class AssetManager {
 public:
  // Null when the object is null or gives no folder. The caller keeps the Java object alive.
  static std::unique_ptr<AssetManager> fromJava(JNIEnv* env, jobject manager);
  // Over a folder on disk, whose name ends with "/", for programs without Java.
  static std::unique_ptr<AssetManager> overFolder(std::string folder) {
    return std::unique_ptr<AssetManager>(new AssetManager(std::move(folder)));
  }

  std::unique_ptr<Asset> open(const std::string& name) const;  // null when there is none
  // The names of the files directly in a folder (folders are left out, as on the phone), sorted.
  // False when the folder can't be opened.
  bool list(const std::string& folder, std::vector<std::string>& names) const;

 private:
  explicit AssetManager(std::string folder) : folder_(std::move(folder)) {}
  std::string folder_;
};

}  // namespace engine::java
