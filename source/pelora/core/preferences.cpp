/*
 * Holds the values in one property tree that is read from XML at construction and written back by
 * save(). Names and texts are checked before they enter the tree, because a single one that XML
 * can't carry would spoil the whole file. One mutex guards the tree for reading, changing and
 * saving.
 */
#include "source/pelora/core/preferences.h"

#include <algorithm>
#include <boost/property_tree/ptree.hpp>
#include <optional>
#include <stdexcept>

#include "engine/files/file_source.h"
#include "source/pelora/core/file_utils.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/text.h"
#include "source/pelora/core/xml_text.h"

namespace pelora {
namespace {

using boost::property_tree::ptree;

// What the file is read back from: one bad name or zero byte would make all of it unreadable.
bool canBeElement(const std::string& name) {
  // A leading "!" would turn the tag into a declaration or comment. The length 8 is given because
  // the list itself ends in a zero byte, which a plain C string would leave out.
  return !name.empty() && name[0] != '!' &&
         name.find_first_of(std::string_view(" \t\r\n/>?\0", 8)) == name.npos;
}
bool canBeKey(const std::string& key) {
  // Each part between dots becomes its own element: "a.b c" fails because "b c" holds a space.
  return !key.empty() && std::ranges::all_of(split(key, "."), canBeElement);
}

bool canBeText(const std::string& text) { return text.find('\0') == text.npos; }
// For numbers and bool; a std::string prefers the overload above, which is no template.
template <class T>
bool canBeText(T) {
  return true;
}

}  // namespace

Preferences* Preferences::getInstance() {
  // Never destroyed: background threads store their results while the process ends.
  static auto* const instance = [] {
    const std::string folder = FileUtils::getInstance()->getWritablePath();
    return new Preferences(folder.empty() ? "" : folder + "PeloraPrefs.xml");
  }();
  return instance;
}

// load() takes no lock, as no other thread can have the object yet.
Preferences::Preferences(std::string path) : path_(std::move(path)), tree_(new ptree) { load(); }
Preferences::~Preferences() = default;

void Preferences::load() {
  const std::optional<std::string> xml = engine::readFile(path_);
  if (!xml) {
    // Having no file is a normal first start. Only a file that has content but gave none sets the
    // flag, which later keeps save() from overwriting it.
    isUnread_ = engine::holdsBytes(path_);
    if (isUnread_) log("Preferences: %s can't be read", path_.c_str());
    return;
  }
  try {
    *tree_ = xmlToPtree(*xml);
  } catch (const std::runtime_error& error) {
    log("Preferences: %s starts anew: %s", path_.c_str(), error.what());
    engine::removeFile(path_);
  }
}

// An XML document has a single outermost element, so "a.b" is kept as "root.a.b".
std::string Preferences::makeKey(const std::string& key) { return "root." + key; }

template <class T>
T Preferences::getValue(const std::string& key, T otherwise) const {
  std::lock_guard lock(mutex_);
  return tree_->get<T>(makeKey(key), otherwise);
}
// Without this overload a literal would make T a const char*, which is not instantiated below.
std::string Preferences::getValue(const std::string& key, const char* otherwise) const {
  return getValue<std::string>(key, otherwise);
}

template <class T>
bool Preferences::setValue(const std::string& key, T value) {
  if (!canBeKey(key) || !canBeText(value)) {
    log("Preferences: can't store %s", key.c_str());
    return false;
  }
  std::lock_guard lock(mutex_);
  tree_->put(makeKey(key), value);
  return true;
}
bool Preferences::setValue(const std::string& key, const char* value) {
  return setValue<std::string>(key, value);
}

// The template bodies are visible only here, so a further type needs its own line for getValue and
// for setValue.
template int Preferences::getValue(const std::string&, int) const;
template unsigned int Preferences::getValue(const std::string&, unsigned int) const;
template long Preferences::getValue(const std::string&, long) const;
template long long Preferences::getValue(const std::string&, long long) const;
template bool Preferences::getValue(const std::string&, bool) const;
template std::string Preferences::getValue(const std::string&, std::string) const;
template bool Preferences::setValue(const std::string&, int);
template bool Preferences::setValue(const std::string&, unsigned int);
template bool Preferences::setValue(const std::string&, long);
template bool Preferences::setValue(const std::string&, long long);
template bool Preferences::setValue(const std::string&, bool);
template bool Preferences::setValue(const std::string&, std::string);

// The lock is held until the file is written, so other threads wait for the disk.
void Preferences::save() const {
  std::lock_guard lock(mutex_);
  // What can't be read now may be whole: better lose this run's changes than everything.
  if (isUnread_ || path_.empty()) return;
  // Saved each second, which a slow disk should not have to follow.
  if (!engine::writeFile(path_, ptreeToXml(*tree_), engine::Outlives::kill))
    log("Preferences: %s can't be written", path_.c_str());
}

}  // namespace pelora
