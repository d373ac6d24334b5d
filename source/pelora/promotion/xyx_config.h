#pragma once

#include <boost/property_tree/ptree_fwd.hpp>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

// Cross-promotion: icons of the maker's other small games ("xiaoyouxi", XYX).
namespace pelora {

// One game that is promoted. Its files are the app's own or have web addresses. What it lacks is "".
class XYXItem {
 public:
  enum Type { still, animation, atlas, video };  // of its icon

  std::string getValue(const std::string& key) const;
  void setValue(const std::string& key, const std::string& value);  // the first value of a key stays

  std::string getIcon() const { return getValue("icon"); }    // of an animation: its sheet
  std::string getImage() const { return getValue("image"); }  // the big picture
  std::string getLinkUrl() const { return getValue("linkUrl"); }
  std::string getOpen() const { return getValue("open"); }    // what a click does
  std::string getParam() const { return getValue("param"); }  // the path in a mini program
  std::string getPlist() const { return getValue("plist"); }  // the frames of an animation
  std::string getAtlas() const { return getValue("atlas"); }
  Type getType() const;

 private:
  std::unordered_map<std::string, std::string> values_;
};

// Which games are promoted, where, how often, and who hears of it. It does not change once it is loaded.
class XYXConfig {
 public:
  // Both are true when it is loaded by now: the text is XML with an element "root", or an earlier one was.
  bool load(const std::string& path);
  bool parse(const std::string& text);
  static std::unique_ptr<XYXItem> parseItem(
      const boost::property_tree::ptree& element);  // null without attributes

  std::string getConfigString() const { return configString_; }  // also when it was no configuration
  std::string getExtraParam(const std::string& key) const;
  std::string getAdClick() const { return getExtraParam("adClick"); }  // addresses for XYXManager::exposure
  std::string getAdShow() const { return getExtraParam("adShow"); }
  bool hasAdPosition(const std::string& name) const;

  // Whether an icon may be shown today. Under a limit every true answer spends one show.
  bool checkShowTimes() const;
  static void startDay();  // forgets the shows of another day

  bool loaded = false;
  std::vector<const XYXItem*> adList;  // the items live as long as the configuration
  std::vector<const XYXItem*> videoList;
  std::vector<std::string> gameList;

 private:
  void addItem(const boost::property_tree::ptree& element, std::vector<const XYXItem*>& list);

  std::vector<std::unique_ptr<XYXItem>> items_;
  std::unordered_map<std::string, std::string> extraParams_;
  std::string configString_;
  std::vector<std::string> adPositions_;
};

}  // namespace pelora
