/*
 * Puts a source in front of the one in use that swaps chosen names for paths on disk. Lookups pass
 * through resolved(), and the source below then does the work with the path or the unchanged name.
 * layOverFiles() installs it when first needed and afterwards only changes its layers.
 */
#include "engine/files/overlay.h"

#include <mutex>
#include <utility>
#include <vector>

#include "engine/files/file_source.h"

namespace engine {
namespace {

class OverlaidFiles final : public FileSource {
 public:
  explicit OverlaidFiles(FileSource& below) : below_(below) {}

  void lay(const std::string& key, PathsByName paths) {
    const std::lock_guard lock(mutex_);
    // Laying a key again also moves it to the top. With an empty map it no longer covers any name.
    std::erase_if(layers_, [&key](const Layer& layer) { return layer.key == key; });
    layers_.insert(layers_.begin(), {key, std::move(paths)});
  }

  // As in a package a name resolves to itself, so the files that it names are looked for in all places again.
  std::string fullPath(const std::string& name) const override {
    return resolved(name) != name ? name : below_.fullPath(name);
  }
  bool exists(const std::string& name) const override { return below_.exists(resolved(name)); }
  int64_t size(const std::string& name) const override { return below_.size(resolved(name)); }
  std::optional<std::string> read(const std::string& name) const override {
    return below_.read(resolved(name));
  }
  std::optional<FilePart> open(const std::string& name) const override { return below_.open(resolved(name)); }

  void setSearchPaths(std::vector<std::string> folders) override {
    below_.setSearchPaths(std::move(folders));
  }
  std::vector<std::string> searchPaths() const override { return below_.searchPaths(); }
  int mount(const std::string& package) override { return below_.mount(package); }
  std::string writableFolder() const override { return below_.writableFolder(); }

 private:
  struct Layer {
    std::string key;
    PathsByName paths;
  };

  std::string resolved(const std::string& name) const {
    // Held for the search only; the result is a copy, so a layer may be replaced while the file is
    // read.
    const std::lock_guard lock(mutex_);
    for (const Layer& layer : layers_)
      if (const auto found = layer.paths.find(name); found != layer.paths.end()) return found->second;
    return name;
  }

  // Stays valid because setFileSource() never lets go of a source.
  FileSource& below_;
  mutable std::mutex mutex_;
  std::vector<Layer> layers_;  // the topmost first
};

}  // namespace

void layOverFiles(const std::string& key, PathsByName paths) {
  if (!dynamic_cast<OverlaidFiles*>(&files())) {
    if (paths.empty()) return;
    // files() is evaluated before the switch, so the new source wraps the one used until now.
    setFileSource(std::make_shared<OverlaidFiles>(files()));
  }
  static_cast<OverlaidFiles&>(files()).lay(key, std::move(paths));
}

}  // namespace engine
