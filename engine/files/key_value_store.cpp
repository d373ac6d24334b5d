/*
 * Keeps settings in memory as texts by key and converts them to numbers or booleans when they are
 * asked for. The constructor fills the map from the whole file through Reader, and save() writes
 * the whole map back in the same format. A file that holds bytes but could not be read sets
 * isUnread_, which blocks every later save(). settings() opens the shared store on first use.
 */
#include "engine/files/key_value_store.h"

#include <charconv>
#include <cstdlib>
#include <memory>
#include <string_view>

#include "engine/base/log.h"
#include "engine/base/value.h"
#include "engine/files/file_source.h"

namespace engine {
namespace {

// The file: this line, the number of entries, then for each the length of its key, the length of
// its text, and both, byte for byte. Numbers are decimal and end with a line feed.
constexpr std::string_view kFirstLine = "settings 1\n";

void appendNumber(std::string& bytes, size_t number) { bytes.append(std::to_string(number)).append("\n"); }

// Takes the bytes off the front of a view that it does not own, so they must outlive it.
class Reader {
 public:
  explicit Reader(std::string_view bytes) : rest_(bytes) {}

  // On failure the map may already hold the entries before the damage, so the caller has to clear
  // it. Of two equal keys the later one stays.
  bool readEntries(std::map<std::string, std::string>& entries) {
    if (!rest_.starts_with(kFirstLine)) return false;
    rest_.remove_prefix(kFirstLine.size());
    size_t count = 0;
    if (!readNumber(count)) return false;
    for (size_t i = 0; i < count; ++i) {
      size_t keyLength = 0, textLength = 0;
      std::string key, text;
      if (!readNumber(keyLength) || !readNumber(textLength)) return false;
      if (!readBytes(keyLength, key) || !readBytes(textLength, text)) return false;
      entries.insert_or_assign(std::move(key), std::move(text));
    }
    // Bytes left over after the last entry count as damage too.
    return rest_.empty();
  }

 private:
  bool readNumber(size_t& number) {
    // Overflow, a sign or a leading space ends in an error here. From "12\nab" it reads 12 and
    // leaves "ab".
    const auto [end, error] = std::from_chars(rest_.data(), rest_.data() + rest_.size(), number);
    if (error != std::errc() || end == rest_.data() + rest_.size() || *end != '\n') return false;
    rest_.remove_prefix(static_cast<size_t>(end - rest_.data()) + 1);
    return true;
  }
  bool readBytes(size_t length, std::string& bytes) {
    // Checked first, since substr() would quietly give fewer bytes.
    if (length > rest_.size()) return false;
    bytes = rest_.substr(0, length);
    rest_.remove_prefix(length);
    return true;
  }

  std::string_view rest_;
};

std::unique_ptr<KeyValueStore>& openSettings() {
  static auto& store = *new std::unique_ptr<KeyValueStore>;
  return store;
}

}  // namespace

KeyValueStore::KeyValueStore(std::string path) : path_(std::move(path)) {
  const std::optional<std::string> bytes = readFile(path_);
  if (!bytes) {
    // Tells a missing or empty file, which is a fresh store, from one whose content must not be
    // overwritten.
    isUnread_ = holdsBytes(path_);
    if (isUnread_) log(LogLevel::error, "files", "settings can't be read: " + path_);
  } else if (!Reader(*bytes).readEntries(entries_)) {
    entries_.clear();
    log(LogLevel::error, "files", "damaged settings, set aside: " + path_);
    // Frees the path for the next save(). An earlier ".damaged" file is replaced.
    renameFile(path_, path_ + ".damaged");
  }
}

std::string KeyValueStore::text(const std::string& key, const std::string& otherwise) const {
  const auto found = entries_.find(key);
  return found == entries_.end() ? otherwise : found->second;
}

int KeyValueStore::integer(const std::string& key, int otherwise) const {
  const auto found = entries_.find(key);
  return found == entries_.end() ? otherwise : Value(found->second).asInt();
}

bool KeyValueStore::boolean(const std::string& key, bool otherwise) const {
  const auto found = entries_.find(key);
  return found == entries_.end() ? otherwise : Value(found->second).asBool();
}

bool KeyValueStore::contains(const std::string& key) const { return entries_.count(key) != 0; }

void KeyValueStore::setText(const std::string& key, std::string value) { entries_[key] = std::move(value); }
void KeyValueStore::setInteger(const std::string& key, int value) { entries_[key] = std::to_string(value); }
void KeyValueStore::setBoolean(const std::string& key, bool value) {
  entries_[key] = value ? "true" : "false";
}
void KeyValueStore::remove(const std::string& key) { entries_.erase(key); }

bool KeyValueStore::save() const {
  std::string bytes(kFirstLine);
  appendNumber(bytes, entries_.size());
  // Key "a" with text "xy" becomes "1\n2\naxy". The lengths come first, so both may hold line
  // feeds.
  for (const auto& [key, text] : entries_) {
    appendNumber(bytes, key.size());
    appendNumber(bytes, text.size());
    bytes.append(key).append(text);
  }
  if (!isUnread_ && writeFile(path_, bytes)) return true;
  log(LogLevel::error, "files", "settings not saved: " + path_);
  return false;
}

KeyValueStore& settings() {
  std::unique_ptr<KeyValueStore>& store = openSettings();
  // The folder is asked for only here: after a change of source the open store keeps its old path
  // until closeSettings().
  if (!store) store = std::make_unique<KeyValueStore>(files().writableFolder() + "settings.dat");
  return *store;
}

// Changes that were not saved are lost, and references from settings() are no longer valid.
void closeSettings() { openSettings().reset(); }

}  // namespace engine
