/*
 * Holds all settings as texts in one map, which is stored as a single JSON object under one key of
 * UserEncryptDefault. Setters change only the map, and save() writes the whole of it. Getters look
 * the text up with find() and convert it on each read, so a value can be read as another type than
 * it was set.
 */
#include "framework/qm_user_default.h"

#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <utility>

#include "engine/base/json.h"
#include "framework/numbers.h"
#include "framework/user_encrypt_default.h"

QMUserDefault* QMUserDefault::m_instance = nullptr;

QMUserDefault* QMUserDefault::getInstance() {
  if (!m_instance) {
    m_instance = new QMUserDefault;
    m_instance->init();
  }
  return m_instance;
}

// Pointers from earlier getInstance() calls must not be used after this.
void QMUserDefault::forget() { delete std::exchange(m_instance, nullptr); }

bool QMUserDefault::init() {
  const std::string text = UserEncryptDefault::getStringForKey(storageKey_);
  // Nothing stored under this name leaves the entries in memory as they are, also after
  // setFileName().
  if (text.empty()) return true;
  rapidjson::Document json;
  // Parsing comes before clear(), so a broken text costs none of the entries in memory.
  if (engine::parseJson(text, json) != 0) return false;
  entries_.clear();
  if (!json.IsObject()) return true;
  for (const auto& [name, value] : json.GetObject()) {
    // save() writes strings only. A member of another kind is skipped here and is gone after the
    // next save.
    if (!value.IsString()) continue;
    // Of two members with one name the first counts.
    entries_.emplace(std::string(name.GetString(), name.GetStringLength()),
                     std::string(value.GetString(), value.GetStringLength()));
  }
  return true;
}

bool QMUserDefault::setFileName(const std::string& name) {
  storageKey_ = name;
  return init();
}

void QMUserDefault::save() const {
  rapidjson::StringBuffer text;
  rapidjson::Writer<rapidjson::StringBuffer> writer(text);
  writer.StartObject();
  for (const auto& [key, value] : entries_) {
    // The explicit sizes keep texts with a zero byte inside whole.
    writer.Key(key.data(), static_cast<rapidjson::SizeType>(key.size()));
    writer.String(value.data(), static_cast<rapidjson::SizeType>(value.size()));
  }
  writer.EndObject();
  UserEncryptDefault::setStringForKey(storageKey_, std::string(text.GetString(), text.GetSize()));
}

// Null means absent, which differs from a stored empty text. The pointer leads into the map, so
// use it before the entry changes.
const std::string* QMUserDefault::find(const std::string& key) const {
  const auto found = entries_.find(key);
  return found == entries_.end() ? nullptr : &found->second;
}

void QMUserDefault::setStringForKey(const std::string& key, std::string value) {
  entries_[key] = std::move(value);
}

void QMUserDefault::setIntegerForKey(const std::string& key, int value) {
  entries_[key] = std::to_string(value);
}

void QMUserDefault::setBoolForKey(const std::string& key, bool value) {
  entries_[key] = value ? "true" : "false";
}

std::string QMUserDefault::getStringForKey(const std::string& key, const std::string& otherwise) const {
  const std::string* value = find(key);
  return value ? *value : otherwise;
}

int QMUserDefault::getIntegerForKey(const std::string& key, int otherwise) const {
  const std::string* value = find(key);
  // "12abc" reads as 12. A flag stored as "true" has no leading number and reads as 0.
  return value ? leadingInt(*value) : otherwise;
}

bool QMUserDefault::getBoolForKey(const std::string& key, bool otherwise) const {
  const std::string* value = find(key);
  return value ? !value->empty() && *value != "0" && *value != "false" : otherwise;
}
