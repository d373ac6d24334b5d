/*
 * Tests which revive offer is shown and how offers outlast a restart. Offer builds a row of the
 * table, load writes the file and has ConfigRevive read it, and getCanShowId then picks among the
 * offers of the asked-for thousand, 3 for 3001, or gives -1. What the choice depends on, such as
 * the player's record, prices, adverts and sharing, is set through the logic and the global SDK
 * services. The list is also saved in the data folder, so a second ConfigRevive there plays the
 * next start of the game.
 */
#include "logic/config_revive.h"

#include <gmock/gmock.h>

#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/sdk_settings.h"
#include "tests/logic/fresh_logic.h"

namespace {

using testing::ElementsAre;

// An offer as its table has it; all that a test does not say is open to everybody.
struct Offer {
  int id;
  int priority = 1;
  std::string limits = ",,,,";  // the five ranges, quoted
  int add3step = 0;
  int add5step = 0;
  int addlives = 0;
  int shareLimit = 0;
  std::string levels = "";
  int feeId = 0;
  int on = 1;

  // The limits must keep exactly four commas outside quotes, or the columns after them shift. An
  // offer with just the id 3001 gives 3001,1,1,1,0,0,text,,,,,,1,0,0,0,0,,, and a line end.
  std::string row() const {
    const auto n = [](int number) { return std::to_string(number) + ','; };
    return n(id) + n(on) + "1,1,0," + n(feeId) + "text," + limits + ',' + n(priority) + n(add3step) +
           n(add5step) + n(addlives) + n(shareLimit) + levels + ",,\n";
  }
};

class ConfigReviveTest : public testing::Test {
 protected:
  static constexpr int kDay = 86400;

  ConfigReviveTest() {
    logic->player.setloginTime(FreshLogic::kNow);
    logic->player.setLastLoginTime(FreshLogic::kNow);
  }
  ~ConfigReviveTest() override { pelora::sdkServices() = {}; }

  void load(std::initializer_list<Offer> offers) {
    std::string file = "heading\nheading\n";
    for (const Offer& offer : offers) file += offer.row();
    logic.folder.put("config/ConfigRevive.csv", file);
    revive.init();
  }

  std::vector<int> ids() const {
    std::vector<int> found;
    for (int id = 3000; id < 7000; ++id)
      if (revive.getCfgById(id)) found.push_back(id);
    return found;
  }

  // Sharing is offered to everybody.
  static void allowSharing() {
    auto& services = pelora::sdkServices();
    services.supportsSocialLogin = [](int) { return true; };
    services.channel.value = [](const std::string&) { return "address"; };
    // Switch 26, the last of these 27, is the one for sharing; a login and an address alone are
    // not enough.
    Logic::getInstance()->buttonControl.switches.assign(27, 1);
  }

  FreshLogic logic;
  ConfigRevive revive;
};

TEST_F(ConfigReviveTest, TheLowestPriorityWinsThenTheFirst) {
  EXPECT_EQ(revive.getCanShowId(3, 0), -1);
  // 4001 has a lower priority number but is of another thousand, and 3004 is switched off; 3002
  // and 3003 tie at 2, and the earlier row wins.
  load({{.id = 3001, .priority = 5},
        {.id = 3002, .priority = 2},
        {.id = 3003, .priority = 2},
        {.id = 4001, .priority = 0},
        {.id = 3004, .priority = 0, .on = 0}});
  EXPECT_EQ(revive.getCanShowId(3, 0), 3002);
  EXPECT_EQ(revive.getCanShowCfg(3, 0)->getId(), 3002);
  EXPECT_EQ(revive.getCanShowId(5, 0), -1);
  EXPECT_FALSE(revive.getCanShowCfg(5, 0));
}

TEST_F(ConfigReviveTest, RangesAreOpenAtTheirLowEnd) {
  const struct {
    const char* limits;
    std::function<void(Logic&, int)> set;
    int unit;
  } cases[] = {
      {"\"10,20\",,,,", [](Logic& l, int n) { l.player.setGold(n); }, 100},
      {",\"10,20\",,,", [](Logic& l, int n) { l.signInfo.monthcount = n; }, 1},
      {",,\"10,20\",,", [](Logic& l, int n) { l.player.setToplv(n); }, 1},
      {",,,\"10,20\",", [](Logic& l, int n) { l.player.setLastLoginTime(l.player.getloginTime() - n); },
       kDay},
      {",,,,\"10,20\"",
       [](Logic& l, int n) {
         l.chargeInfo.entries.resize(1);
         l.chargeInfo.entries[0].setCreatetime(FreshLogic::kNow - n);
       },
       kDay},
  };
  for (const auto& [limits, set, unit] : cases) {
    ConfigRevive fresh;
    logic.folder.put("config/ConfigRevive.csv",
                     "heading\nheading\n" + Offer{.id = 3001, .limits = limits}.row());
    // A saved list takes precedence over the table, so one left by the case before would hide this
    // row.
    engine::removeFile(engine::files().writableFolder() + "configReviveLocial.dt");
    fresh.init();
    // The low end is left out and the high one belongs to the range. Gold counts in hundreds, so
    // 1000 is 10 and shut out, while 1100 is 11 and let in.
    const std::pair<int, int> expected[] = {{10, -1}, {11, 3001}, {20, 3001}, {21, -1}};
    for (const auto& [value, id] : expected) {
      set(*Logic::getInstance(), value * unit);
      EXPECT_EQ(fresh.getCanShowId(3, 0), id) << limits << " at " << value;
    }
    set(*Logic::getInstance(), 0);
    Logic::getInstance()->chargeInfo.entries.clear();
  }
}

TEST_F(ConfigReviveTest, ARangeNeedsTwoNumbers) {
  // A lone 5 is no range, so the offer stays open as if the column were blank.
  load({{.id = 3001, .limits = "5,,,,"}});
  EXPECT_EQ(revive.getCanShowId(3, 0), 3001);
}

TEST_F(ConfigReviveTest, PricesMustExist) {
  load({{.id = 3001, .feeId = 7}, {.id = 3002, .priority = 9}});
  EXPECT_EQ(revive.getCanShowId(3, 0), 3002);
  // A price of 0 is still a price; what shuts 3001 out at first is that none is known for fee 7,
  // although its priority 1 beats 9.
  pelora::sdkServices().payment.price = [](int payType, int id) {
    return payType == 0 && id == 7 ? std::optional(0) : std::nullopt;
  };
  EXPECT_EQ(revive.getCanShowId(3, 0), 3001);
}

TEST_F(ConfigReviveTest, FreeOffersNeedWhatTheyAreFor) {
  // The same add3step of 1 is judged differently by thousand: 3001 needs nothing more, 4001 a
  // level from its list, which is 5 or 9 and not those between, 5001 and 6001 a ready video at
  // their own advert position.
  load({{.id = 3001, .add3step = 1},
        {.id = 4001, .add3step = 1, .levels = "\"5,9\""},
        {.id = 5001, .add3step = 1},
        {.id = 6001, .add3step = 1}});
  EXPECT_EQ(revive.getCanShowId(3, 0), 3001);
  EXPECT_EQ(revive.getCanShowId(3, 1), -1) << "not one that goes with paying in diamonds";
  for (const auto& [level, id] : {std::pair(5, 4001), {6, -1}, {9, 4001}}) {
    logic->setCurrentLevel(level);
    EXPECT_EQ(revive.getCanShowId(4, 0), id);
  }
  EXPECT_EQ(revive.getCanShowId(5, 0), -1);
  std::string ready = "add_energy_mfzs";
  auto& ads = pelora::sdkServices().ads;
  ads.videosLeft = [] { return 1; };
  ads.isReady = [&](const std::string& position) { return position == ready; };
  EXPECT_EQ(revive.getCanShowId(5, 0), 5001);
  EXPECT_EQ(revive.getCanShowId(6, 0), -1);
  ready = "add_fruit_mfzs";
  EXPECT_EQ(revive.getCanShowId(6, 0), 6001);
}

TEST_F(ConfigReviveTest, SharesAreCountedByDay) {
  load({{.id = 3001, .add3step = 2, .shareLimit = 2}, {.id = 5001, .addlives = 2, .shareLimit = 1}});
  EXPECT_EQ(revive.getCanShowId(3, 0), -1) << "nobody can share";
  allowSharing();
  EXPECT_EQ(revive.getCanShowId(3, 0), 3001);
  revive.shareOneTimes(3001);
  EXPECT_EQ(revive.getCanShowId(3, 0), 3001);
  revive.shareOneTimes(3001);
  revive.shareOneTimes(5001);
  revive.shareOneTimes(9999);
  EXPECT_EQ(revive.getCanShowId(3, 0), -1);
  EXPECT_EQ(revive.getCanShowId(5, 0), -1);
  revive.getCfgById(3001)->setAdd5step(3);
  EXPECT_EQ(revive.getCanShowId(3, 0), 3001) << "these have no limit";
  revive.saveConfig();

  // The first new start still reads 2 used shares; its startDay clears and saves them, so the
  // second reads 0.
  for (const int used : {2, 0}) {
    ConfigRevive next;
    next.init();
    EXPECT_EQ(next.getCfgById(3001)->getShare_limit_use(), used);
    next.startDay();
  }
}

TEST_F(ConfigReviveTest, ServerOffersReplaceAndMoveToTheEnd) {
  load({{.id = 5001, .priority = 7}, {.id = 3001}});
  CfgReviveRsp server;
  // Offers end with ~ and their fields are split by ^. 5001 replaces the row of the table and goes
  // behind 3001, and 6001 is new.
  server.parse("5001^1^1^1^0^0^new^^^^^^7^0^0^0^0^^^^0~6001^1^1^1^0^0^new^^^^^^7^0^0^0^0^^^^0~");
  revive.setNetConfig(&server);
  EXPECT_EQ(server.items.size(), 2u);
  EXPECT_EQ(revive.getCfgById(5001)->getText(), "new");

  std::string text;
  ASSERT_TRUE(logic->loadfile("configReviveLocial.dt", text, false));
  CfgReviveRsp saved;
  saved.parse(text);
  std::vector<int> order;
  for (const auto& item : saved.items) order.push_back(item->getId());
  EXPECT_THAT(order, ElementsAre(3001, 5001, 6001));
  EXPECT_FALSE(logic->loadfile("configReviveNet.dt", text, false)) << "nothing is left to merge";

  // The next start has them too, whatever the table says by then.
  ConfigRevive next;
  next.init();
  EXPECT_EQ(next.getCfgById(5001)->getText(), "new");
  EXPECT_FALSE(revive.mergeList());
}

TEST(ConfigReviveDayTest, DaysTurnInTheEast) {
  EXPECT_EQ(ConfigRevive::l2time(0), 19700101);
  // The day turns at 16:00 UTC: 1551715200 lies 57600 seconds into its UTC day, and 8 hours more
  // make it the full 86400.
  EXPECT_EQ(ConfigRevive::l2time(1551715199), 20190304);
  EXPECT_EQ(ConfigRevive::l2time(1551715200), 20190305);
  EXPECT_EQ(ConfigRevive::l2time(4294967296), 21060207);
  EXPECT_EQ(ConfigRevive::l2time(4294967297), 19700101);
}

}  // namespace
