#pragma once

#include <string>
#include <vector>

#include "net/replies/configured_items.h"

// A window that sells or gives something, or tells something. The popup window manager decides by
// the conditions here which one shows, and where. Zones are places in the picture.
class CfgWindowItem : public ModelBase {
 public:
  static constexpr const char* kTable = "config/ConfigGift2.csv";
  static constexpr size_t kCellsNeeded = 41;

  FIELDS_OF(CfgWindowItem)
  FIELD(int, id, Id, key("id") | column(0))
  FIELD(int, on, Switch, key("switch1") | column(1))
  FIELD(std::string, name, Name, key("name") | column(2))
  FIELD(std::vector<int>, toolIds, Item, key("item") | column(3))
  FIELD(std::vector<int>, counts, Num, key("num") | column(4))  // one for each item
  FIELD(int, price, Price, key("price") | column(5))
  FIELD(int, time, Time, key("time") | column(6))          // shown for so many seconds,
  FIELD(int, jgTime, Jg_time, key("jg_time") | column(7))  // then away for so many (jian ge)
  FIELD(std::string, text, Text, key("text") | column(8))
  FIELD(std::vector<int>, textZone, Text_zone, key("text_zone") | column(9))
  FIELD(int, button, Button, key("button") | column(10))
  FIELD(std::vector<int>, mainZone, Main_zone, key("main_zone") | column(11))
  FIELD(int, jump, Jump, column(12))
  FIELD(std::string, icon, Icon, key("icon") | column(13))
  FIELD(std::string, iconPath, IconPath, unmapped)  // the file to load, see fix()
  FIELD(std::string, picture, Picture, key("picture") | column(14))
  FIELD(std::string, picturePath, PicturePath, unmapped)
  FIELD(std::string, iconUrl, IconUrl, key("icon_url") | column(15))  // from where it is downloaded
  FIELD(std::string, pictureUrl, PictureUrl, key("picture_url") | column(16))
  FIELD(std::vector<int>, closeZone, Close_zone, key("close_zone") | column(17))
  // The least and the most of what the player must have
  FIELD(std::vector<int>, limit1, Limit1, key("limit1") | column(18))      // paid
  FIELD(std::vector<int>, limit2, Limit2, key("limit2") | column(19))      // days signed in
  FIELD(std::vector<int>, limit3, Limit3, key("limit3") | column(20))      // highest level passed
  FIELD(std::vector<int>, limit4, Limit4, key("limit4") | column(21))      // days away
  FIELD(std::vector<int>, limit5, Limit5, key("limit5") | column(22))      // days since the last purchase
  FIELD(int, priority, Priority, key("priority") | column(23))             // the lowest wins
  FIELD(int, limitCounts, LimitCounts, key("purchaseLimit") | column(24))  // -1: none
  // Where it may appear, see havePos()
  FIELD(int, show, Show, key("show") | column(25))
  FIELD(int, popout1, Popout1, key("popout1") | column(26))
  FIELD(int, popout2, Popout2, key("popout2") | column(27))
  FIELD(std::vector<int>, popout3, Popout3, key("popout3") | column(28))
  FIELD(std::vector<int>, popout4, Popout4, key("popout4") | column(29))
  FIELD(std::vector<int>, popout5, Popout5, key("popout5") | column(30))
  FIELD(std::vector<int>, popout6, Popout6, key("popout6") | column(31))
  FIELD(std::vector<int>, popout7, Popout7, key("popout7") | column(32))
  FIELD(int, popout8, Popout8, key("popout8") | column(33))
  FIELD(std::vector<int>, popout9, Popout9, key("popout9") | column(34))
  FIELD(std::string, popout10, Popout10, column(35))
  FIELD(std::vector<int>, param1, param1, key("param1") | column(36))  // place of the countdown
  FIELD(std::string, param2, param2, key("param2") | column(37))       // uses that come back every day
  FIELD(std::string, param3, param3, key("param3") | column(38))       // above 0: offers to share it
  FIELD(std::string, param4, param4, key("param4") | column(39))
  FIELD(std::string, param5, param5, key("param5") | column(40))

  bool parsejson(JsonValue& value) override;
  void init(const std::vector<std::string>& cells);
  bool encode(std::string& text) override;  // without param5

  // After a change of the limit or of a file: finds the files, and makes a limit below 1 none.
  void fix();
  // Whether it may appear on the main screen (0) or pop up at one of the positions 1 to 10.
  bool havePos(int kind) const;
};

class ConfigRsp : public ConfiguredItems<CfgWindowItem> {
 public:
  int changeFlag(int id);  // switches a window with a limit off; 1 when it did
};
