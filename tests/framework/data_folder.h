#pragma once

#include <stdlib.h>

#include <string>
#include <string_view>

#include "engine/files/file_source.h"
#include "engine/files/key_value_store.h"
#include "framework/qm_user_default.h"

// An empty writable folder for one test, with a fresh store of settings. Files that the test puts
// there are found before those of the project.
class DataFolder {
 public:
  DataFolder() {
    char name[] = "/tmp/game-test-XXXXXX";
    path_ = std::string(mkdtemp(name)) + '/';
    engine::setFileSource(engine::looseFiles(path_));
    restart();
  }
  ~DataFolder() {
    engine::setFileSource(nullptr);
    engine::removeFolder(path_);
    restart();
  }

  // As after a new start of the game: what was not saved is gone.
  static void restart() {
    engine::closeSettings();
    QMUserDefault::forget();
  }

  void put(const std::string& name, std::string_view content) const {
    engine::createFolder(engine::folderOf(path_ + name));
    engine::writeFile(path_ + name, content);
  }

 private:
  std::string path_;
};
