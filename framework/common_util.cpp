/*
 * Holds the text tables of the running edition and the two sound switches, and cuts texts into
 * pieces or lines. The constructor reads the switches from the saved settings and then loads the
 * tables; later changes of a switch go to memory and settings together.
 */
#include "framework/common_util.h"

#include <algorithm>

#include "engine/files/file_source.h"
#include "engine/files/property_list.h"
#include "framework/launch_switches.h"
#include "framework/qm_user_default.h"

namespace {

constexpr const char* kMusicKey = "m1";
constexpr const char* kAudioKey = "m2";
constexpr size_t kLongestLine = 128;

void change(bool& state, bool on, const char* key) {
  // An unchanged switch returns here, which spares a needless save.
  if (state == on) return;
  state = on;
  QMUserDefault::getInstance()->setBoolForKey(key, on);
  QMUserDefault::getInstance()->save();
}

}  // namespace

CommonUtil* CommonUtil::getInstance() {
  static CommonUtil instance;
  return &instance;
}

CommonUtil::CommonUtil()
    : isMusicOn_(QMUserDefault::getInstance()->getBoolForKey(kMusicKey, true)),
      isAudioOn_(QMUserDefault::getInstance()->getBoolForKey(kAudioKey, true)) {
  reLoadStr();
}

void CommonUtil::reLoadStr() {
  const bool english = LaunchSwitches::isEn();
  texts_ = engine::readPropertyList(english ? "config/en.xml" : "config/zh.xml");
  // The English edition has no activity table. Assigning an empty map also drops the texts of the
  // other edition after a switch.
  activityTexts_ = english ? engine::ValueMap{} : engine::readPropertyList("activity/config/zh.xml");
}

std::string CommonUtil::getString(const std::string& key) const {
  // An empty text in the main table counts as missing, so the activity table is asked then too.
  std::string text = valueAt(texts_, key).asText();
  return text.empty() ? valueAt(activityTexts_, key).asText() : text;
}

void CommonUtil::setMusicOnOff(bool on) { change(isMusicOn_, on, kMusicKey); }
void CommonUtil::setAudioOnOff(bool on) { change(isAudioOn_, on, kAudioKey); }

void CommonUtil::split(std::string_view text, std::string_view delimiters, std::vector<std::string>& out) {
  size_t start = text.find_first_not_of(delimiters);
  while (start != text.npos) {
    // The last piece has no delimiter behind it, so npos becomes the text's size. For "a,,b" the
    // pieces are [0, 1) and [3, 4); the search for the next start skips the whole run of commas.
    const size_t end = std::min(text.find_first_of(delimiters, start), text.size());
    out.emplace_back(text.substr(start, end - start));
    start = text.find_first_not_of(delimiters, end);
  }
}

std::vector<std::string> CommonUtil::getFilenameListFromTxt(const std::string& path) {
  const std::string text = engine::files().read(path).value_or("");
  std::vector<std::string> lines;
  size_t start = 0;
  // Either character ends a line, so "\r\n" yields an empty line between the two, which is dropped
  // below.
  for (size_t end; (end = text.find_first_of("\r\n", start)) != text.npos; start = end + 1) {
    std::string line = text.substr(start, std::min(end - start, kLongestLine));
    // A line also ends at its first zero byte; without one, npos is limited to the size and
    // nothing is cut.
    line.resize(std::min(line.find('\0'), line.size()));
    if (!line.empty()) lines.push_back(std::move(line));
  }
  return lines;
}
