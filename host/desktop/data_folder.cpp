/*
 * Finds the usual folder for saves and claims a folder for one process through a locked file.
 */
#include "host/desktop/data_folder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cstdlib>
#include <cstring>
#include <filesystem>

namespace host {

std::string usualDataFolder() {
  const char* data = std::getenv("XDG_DATA_HOME");
  // The XDG standard has relative paths ignored.
  if (data && *data == '/') return std::string(data) + "/game/";
  const char* home = std::getenv("HOME");
  return std::filesystem::absolute(home && *home ? home : ".").string() + "/.local/share/game/";
}

std::string claimDataFolder(const std::string& folder) {
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  if (error) return "cannot create " + folder + ": " + error.message();
  const int lock = ::access(folder.c_str(), W_OK) == 0
                       ? ::open((folder + "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)
                       : -1;
  if (lock < 0) return "cannot write in " + folder + ": " + std::strerror(errno);
  // The descriptor stays open, because closing it would give up the lock. The system drops it when
  // the process ends, even after a crash, so a leftover file blocks nobody.
  if (::flock(lock, LOCK_EX | LOCK_NB) != 0)
    return folder + " is in use by another game; --data names another folder";
  return "";
}

}  // namespace host
