/*
 * Checks the configured windows from their three sources, a table, a server reply and saved text,
 * and the questions asked of them afterwards. The table and the saved text go by the place of a
 * field, the reply by its name, so a field that moves in one place has to move in the other. After
 * reading, fix works out the picture paths and the purchase limit, which havePos and changeFlag
 * don't need to repeat. Lookups go by id and take the first match.
 */
#include "net/replies/config_rsp.h"

#include "tests/framework/data_folder.h"
#include "tests/net/replies/payload.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A window in which every field has a value of its own, as the table and the save file have it.
constexpr const char* kRow =
    R"(7,1,Pack,"101,102","3,5",600,61,71,Hi,"10,20,300,40",3,"1,2",12,g.png,p.png,http://i,http://p,"17,18",)"
    R"("18,1","19,1","20,1","21,1","22,1",2,24,25,26,27,28,29,30,31,"32,1",33,34,ten,"36,1",37,38,39,40)";
// Has an empty last field where the row has 40, because that value is not written to the save.
constexpr const char* kText =
    "7^1^Pack^101,102^3,5^600^61^71^Hi^10,20,300,40^3^1,2^12^g.png^p.png^http://i^http://"
    "p^17,18^18,1^19,1^20,1^"
    "21,1^22,1^2^24^25^26^27^28^29^30^31^32,1^33^34^ten^36,1^37^38^39^~";

TEST(ConfigRsp, TableAndSaveTextHaveTheSameFieldsInOneOrder) {
  const DataFolder data;
  // The first two lines are headings, and a row with too few cells is left out, so one window
  // remains.
  data.put("config/ConfigGift2.csv", "heading\nheading\n" + std::string(kRow) + "\n9,1,short\n");
  ConfigRsp windows;
  EXPECT_TRUE(windows.loadCsvConfig());
  ASSERT_EQ(windows.items.size(), 1u);
  EXPECT_EQ(windows.items[0]->getparam5(), "40");
  std::string text = "old";
  EXPECT_TRUE(windows.encode(text));
  EXPECT_EQ(text, kText);

  ConfigRsp read;
  EXPECT_TRUE(read.parse(text));
  ASSERT_EQ(read.items.size(), 1u);
  const CfgWindowItem& window = *read.items[0];
  EXPECT_EQ(window.getSwitch(), 1);
  EXPECT_THAT(window.getItem(), ElementsAre(101, 102));
  EXPECT_THAT(window.getNum(), ElementsAre(3, 5));
  EXPECT_EQ(window.getTime(), 61);
  EXPECT_EQ(window.getJg_time(), 71);
  EXPECT_EQ(window.getButton(), 3);
  EXPECT_EQ(window.getJump(), 12);
  EXPECT_EQ(window.getIconUrl(), "http://i");
  EXPECT_THAT(window.getClose_zone(), ElementsAre(17, 18));
  EXPECT_THAT(window.getLimit5(), ElementsAre(22, 1));
  EXPECT_EQ(window.getPriority(), 2);
  EXPECT_EQ(window.getLimitCounts(), 24);
  EXPECT_EQ(window.getPopout2(), 27);
  EXPECT_THAT(window.getPopout7(), ElementsAre(32, 1));
  EXPECT_EQ(window.getPopout8(), 33);
  EXPECT_EQ(window.getPopout10(), "ten");
  EXPECT_EQ(window.getparam4(), "39");
  EXPECT_EQ(window.getparam5(), "") << "not kept";
  EXPECT_TRUE(read.encode(text));
  EXPECT_EQ(text, kText);
}

// Numbers that were not sent are written as 0, texts and lists as nothing, but each keeps its
// separator so that later fields stay in place. The -1 is the limit of an active window that was
// sent without one.
TEST(ConfigRsp, EmptyFieldsKeepTheirPlaces) {
  ConfigRsp windows;
  EXPECT_TRUE(readBody(windows,
                       R"({"data":[{"id":7,"switch1":1,"name":"Pack","item":"101,102","num":"3,5","price":600,
      "text":"Hi","text_zone":"10,20,300,40","button":3,"icon":"g.png","picture":"p.png","priority":2,"show":1,
      "popout1":1}]})"));
  std::string text;
  windows.encode(text);
  EXPECT_EQ(
      text,
      "7^1^Pack^101,102^3,5^600^0^0^Hi^10,20,300,40^3^^0^g.png^p.png^^^^^^^^^2^-1^1^1^0^^^^^^0^^^^^^^~");
  // substr(1) cuts off the id 7, so the same window can be added with id 0 and -3. Both are left
  // out, as are the cut one and the empty one.
  EXPECT_TRUE(windows.parse(text + "0" + text.substr(1) + "8^1^cut~~" + "-3" + text.substr(1)));
  ASSERT_EQ(windows.items.size(), 1u) << "without an id, or cut";
  // The separators are taken out on writing, so popout1, which comes after the text, is still
  // found in its place.
  windows.items[0]->setText("a^b~c");
  windows.encode(text);
  windows.parse(text);
  EXPECT_EQ(windows.items[0]->getText(), "abc");
  EXPECT_EQ(windows.items[0]->getPopout1(), 1);
  EXPECT_TRUE(windows.parse(""));
  EXPECT_THAT(windows.items, IsEmpty());
}

TEST(ConfigRsp, ServerWindowsNeverHaveSomeFields) {
  ConfigRsp windows;
  // The jump and popout10 are not taken from a reply. Values of the wrong kind count as not sent:
  // a number for the item list gives an empty list, and "6" as text gives a price of 0. The entry
  // 7 is no object but still makes a window.
  EXPECT_TRUE(
      readBody(windows, R"({"data":[{"jump":3,"popout10":"x","item":5,"price":"6","param1":"1,2","param5":"p",
      "limit3":"4","icon_url":"u","purchaseLimit":3},7]})"));
  ASSERT_EQ(windows.items.size(), 2u);
  const CfgWindowItem& window = *windows.items[0];
  EXPECT_EQ(window.getJump(), 0);
  EXPECT_EQ(window.getPopout10(), "");
  EXPECT_THAT(window.getItem(), IsEmpty());
  EXPECT_EQ(window.getPrice(), 0);
  EXPECT_THAT(window.getparam1(), ElementsAre(1, 2));
  EXPECT_EQ(window.getparam5(), "p");
  EXPECT_THAT(window.getLimit3(), ElementsAre(4));
  EXPECT_EQ(window.getLimitCounts(), 3);
  // Data that is no array is accepted and empties the list.
  EXPECT_TRUE(readBody(windows, R"({"data":{"id":1}})"));
  EXPECT_THAT(windows.items, IsEmpty());
  EXPECT_TRUE(readBody(windows, "[]"));
}

TEST(CfgWindowItem, FixFindsFilesAndTheLimit) {
  const DataFolder data;
  const std::string folder = engine::files().writableFolder();
  const struct {
    const char *icon, *url;
    std::string path;
  } files[] = {
      {"ui/g.png", "", "ui/g.png"}, {"g.png", "http://u", folder + "g.png"},
      {"../g.png", "http://u", ""}, {"a/../../g.png", "http://u", ""},
      {"/etc/g.png", "", ""},       {"a..b/..g", "u", folder + "a..b/..g"},
      {"a\\..\\g.png", "u", ""},
  };
  // One window serves all cases, so a refused name must also clear the path left by the case
  // before.
  CfgWindowItem window;
  for (const auto& file : files) {
    window.setIcon(file.icon);
    window.setIconUrl(file.url);
    window.setPicture(file.icon);
    window.setPictureUrl(file.url);
    window.fix();
    EXPECT_EQ(window.getIconPath(), file.path) << file.icon;
    EXPECT_EQ(window.getPicturePath(), file.path) << file.icon;
  }
  // On a window that is switched on, a limit of zero or less becomes -1, so -7 gives -1 while 3
  // stays. Switched off, the 0 stays 0.
  const struct { int on, limit, after; } limits[] = {{1, 0, -1}, {1, 3, 3}, {0, 0, 0}, {1, -7, -1}};
  for (const auto& limit : limits) {
    window.setSwitch(limit.on);
    window.setLimitCounts(limit.limit);
    window.fix();
    EXPECT_EQ(window.getLimitCounts(), limit.after);
  }
}

TEST(CfgWindowItem, EachPositionHasItsField) {
  const auto positions = [](const CfgWindowItem& window) {
    std::vector<int> open;
    // Goes one step past both ends, so that -1 and 11 are shown to have no field.
    for (int kind = -1; kind <= 11; ++kind)
      if (window.havePos(kind)) open.push_back(kind);
    return open;
  };
  constexpr int kShow = 25;
  for (int kind = 0; kind <= 10; ++kind) {
    std::vector<std::string> cells(CfgWindowItem::kCellsNeeded);
    // Position 0 belongs to cell 25, and each next position to the cell after it, up to cell 35
    // for position 10. All other cells are empty, so a field read from the wrong cell would open a
    // different position.
    cells[static_cast<size_t>(kShow + kind)] = "2";
    CfgWindowItem window;
    window.init(cells);
    EXPECT_THAT(positions(window), ElementsAre(kind));
  }
  CfgWindowItem window;
  // For a position held as a list it matters that the list has an entry, not what the entry is: a
  // lone 0 opens it.
  window.setPopout3({0});
  EXPECT_THAT(positions(window), ElementsAre(3));
}

TEST(ConfigRsp, SwitchesOnlyLimitedWindowsOff) {
  ConfigRsp windows;
  readBody(
      windows,
      R"({"data":[{"id":5,"switch1":1},{"id":6,"switch1":1,"purchaseLimit":3},{"id":6,"name":"second"}]})");
  // The result is 1 only when a window was really switched off. An unknown id gives 0, and so does
  // window 5, which has no limit and stays on. Window 6 gives 1 once, then 0 because it is already
  // off.
  EXPECT_EQ(windows.changeFlag(4), 0);
  EXPECT_EQ(windows.changeFlag(5), 0);
  EXPECT_EQ(windows.getCfgItemByGId(5)->getSwitch(), 1);
  EXPECT_EQ(windows.changeFlag(6), 1);
  EXPECT_EQ(windows.getCfgItemByGId(6)->getSwitch(), 0);
  EXPECT_EQ(windows.changeFlag(6), 0);
  // Two windows have id 6; the first, at index 1, is the one found. A missing id gives -1 here and
  // an empty pointer below.
  EXPECT_EQ(windows.getCfgItemIndexByGId(6), 1);
  EXPECT_EQ(windows.getCfgItemIndexByGId(4), -1);
  EXPECT_FALSE(windows.getCfgItemByGId(4));
}

// The table that comes with the game.
TEST(ConfigRsp, WindowsOfTheGameCanShow) {
  ConfigRsp windows;
  windows.loadCsvConfig();
  // Without this check an empty table would pass, as the loop would have nothing to look at.
  ASSERT_FALSE(windows.items.empty());
  for (const auto& window : windows.items) {
    EXPECT_GE(window->getId(), 10000);
    EXPECT_FALSE(window->getItem().empty()) << window->getId();
    EXPECT_EQ(window->getItem().size(), window->getNum().size()) << window->getId();
    // A window has to be open at one of the first three positions at least.
    EXPECT_TRUE(window->havePos(0) || window->havePos(1) || window->havePos(2)) << window->getId();
  }
}

}  // namespace
