#pragma once

#include <map>
#include <string>

namespace engine {

// The small persistent store of settings. Texts are kept byte for byte, with zero bytes. A
// write changes memory; save() writes everything, all or nothing. Engine thread only.
class KeyValueStore {
 public:
  // Reads the file; a missing one is an empty store. One that was read and is damaged is set
  // aside under its name with ".damaged", not deleted. One that can't be read stays as it is, and
  // nothing is saved.
  explicit KeyValueStore(std::string path);

  std::string text(const std::string& key, const std::string& otherwise = {}) const;
  int integer(const std::string& key, int otherwise = 0) const;
  bool boolean(const std::string& key, bool otherwise = false) const;
  bool contains(const std::string& key) const;

  void setText(const std::string& key, std::string value);
  void setInteger(const std::string& key, int value);
  void setBoolean(const std::string& key, bool value);
  void remove(const std::string& key);
  bool save() const;

 private:
  std::string path_;
  std::map<std::string, std::string> entries_;
  bool isUnread_ = false;
};

// The store of the running program: "settings.dat" in the writable folder, read on first use.
KeyValueStore& settings();
// Forgets it, so that the next use reads it again (tests, another writable folder).
void closeSettings();

}  // namespace engine
