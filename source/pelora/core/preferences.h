#pragma once

#include <boost/property_tree/ptree_fwd.hpp>
#include <memory>
#include <mutex>
#include <string>

namespace pelora {

// The SDK's small persistent values. They live in memory until somebody calls save(); the file is
// read once, at the start. A key "a.b" is the element b inside the element a. Any thread.
class Preferences {
 public:
  // "PeloraPrefs.xml" in the writable directory; without a device there is none.
  static Preferences* getInstance();

  // A file that was read and is no XML is deleted. With an empty path the values live in memory only.
  explicit Preferences(std::string path);
  ~Preferences();
  Preferences(const Preferences&) = delete;
  Preferences& operator=(const Preferences&) = delete;

  // T is int, unsigned int, long, long long, bool or std::string. A missing value, and one that
  // is no T, gives the default.
  template <class T>
  T getValue(const std::string& key, T otherwise) const;
  std::string getValue(const std::string& key, const char* otherwise) const;

  // False when the file could not hold the key or the value; nothing is stored then.
  template <class T>
  bool setValue(const std::string& key, T value);
  bool setValue(const std::string& key, const char* value);

  // All or nothing: when it fails, the file stays as it was.
  void save() const;

  static std::string makeKey(const std::string& key);  // the path inside the file

 private:
  void load();

  const std::string path_;
  mutable std::mutex mutex_;
  std::unique_ptr<boost::property_tree::ptree> tree_;
  bool isUnread_ = false;  // there is a file, but reading it failed
};

}  // namespace pelora
