/*
 * Reads a promotion configuration from XML and answers questions about it. load() fetches a file's
 * text for parse(), which fills the lists and sets loaded last; from then on both return true and
 * change nothing. adList and videoList hold plain pointers to items that items_ owns. The number
 * of shows lies in the preferences instead, so all instances share it, and startDay() sets it back
 * when the date has changed.
 */
#include "source/pelora/promotion/xyx_config.h"

#include <algorithm>
#include <boost/property_tree/ptree.hpp>

#include "source/pelora/core/dates.h"
#include "source/pelora/core/file_utils.h"
#include "source/pelora/core/preferences.h"
#include "source/pelora/core/text.h"
#include "source/pelora/core/xml_text.h"

namespace pelora {
namespace {

using boost::property_tree::ptree;

constexpr const char* showsKey = "XYX_ShowTimes";
constexpr const char* dayKey = "XYX_PrevDay";

std::string valueIn(const std::unordered_map<std::string, std::string>& values, const std::string& key) {
  const auto found = values.find(key);
  return found == values.end() ? "" : found->second;
}

}  // namespace

std::string XYXItem::getValue(const std::string& key) const { return valueIn(values_, key); }
void XYXItem::setValue(const std::string& key, const std::string& value) { values_.emplace(key, value); }

XYXItem::Type XYXItem::getType() const {
  // The order decides when several values are set: a plist wins over an atlas, and both win over
  // the icon's extension.
  if (!getPlist().empty()) return animation;
  if (!getAtlas().empty()) return atlas;
  const std::string icon = getIcon();
  // Five characters are the least for a name and its extension: "a.mp4" is a video, a bare ".mp4"
  // is still.
  return icon.size() >= 5 && icon.ends_with(".mp4") ? video : still;
}

bool XYXConfig::load(const std::string& path) {
  FileUtils& files = *FileUtils::getInstance();
  return loaded || parse(files.getStringFromFile(files.fullPathForFilename(path)));
}

bool XYXConfig::parse(const std::string& text) {
  if (loaded) return true;
  configString_ = text;
  ptree root;
  try {
    // get_child() throws when there is no "root". That is caught before any list is touched, so a
    // failed parse() leaves nothing half filled and can be tried again with another text.
    root = xmlToPtree(text).get_child("root");
  } catch (const std::exception&) {
    return false;
  }
  // get_child() returns a reference to this default when an element is missing, so it must live as
  // long as the loops. A missing list then counts as an empty one.
  const ptree none;
  for (const auto& [name, element] : root.get_child("adlist", none)) {
    if (name == "ad") addItem(element, adList);
  }
  // Here the element's name doesn't matter. Nodes without attributes, such as comments, drop out
  // in parseItem().
  for (const auto& [name, element] : root.get_child("videolist", none)) addItem(element, videoList);
  for (const auto& [name, element] : root.get_child("adpositions", none)) {
    const std::string position = element.get("<xmlattr>.name", "");
    if (!position.empty()) adPositions_.push_back(position);
  }
  gameList = split(root.get("gamelist", ""), ",");
  for (const auto& [name, element] : root.get_child("extraparam", none)) extraParams_[name] = element.data();
  return loaded = true;
}

std::unique_ptr<XYXItem> XYXConfig::parseItem(const ptree& element) {
  const auto attributes = element.get_child_optional("<xmlattr>");
  if (!attributes) return nullptr;
  auto item = std::make_unique<XYXItem>();
  for (const char* key : {"icon", "image", "linkUrl", "open", "param", "plist", "atlas", "json"}) {
    if (const std::string value = attributes->get(key, ""); !value.empty()) item->setValue(key, value);
  }
  return item;
}

void XYXConfig::addItem(const ptree& element, std::vector<const XYXItem*>& list) {
  // The item lies on the heap, so its address in the list stays valid when items_ grows and moves
  // its pointers.
  if (auto item = parseItem(element)) list.push_back(items_.emplace_back(std::move(item)).get());
}

std::string XYXConfig::getExtraParam(const std::string& key) const { return valueIn(extraParams_, key); }

bool XYXConfig::hasAdPosition(const std::string& name) const {
  return std::ranges::find(adPositions_, name) != adPositions_.end();
}

bool XYXConfig::checkShowTimes() const {
  const std::string text = getExtraParam("showTimes");
  if (text.empty() || text == "-1") return true;
  int limit = 0;
  stringToValue(text, limit);
  Preferences& preferences = *Preferences::getInstance();
  const int shows = preferences.getValue(showsKey, 0);
  // With a limit of 3, the stored counts 0, 1 and 2 pass and are raised by one; the next call
  // finds 3 and is refused until startDay() writes 0.
  if (shows >= limit) return false;
  preferences.setValue(showsKey, shows + 1);
  preferences.save();
  return true;
}

void XYXConfig::startDay() {
  int today = 0;
  stringToValue(getTodayString(), today);
  Preferences& preferences = *Preferences::getInstance();
  // A further start on the same day must keep the count, or each restart would grant the full
  // number of shows again.
  if (preferences.getValue(dayKey, 0) == today) return;
  preferences.setValue(dayKey, today);
  preferences.setValue(showsKey, 0);
  preferences.save();
}

}  // namespace pelora
