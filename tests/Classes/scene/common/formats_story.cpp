/*
 * Checks the helpers of EvtLayer that cut names and write times, and two that work on nodes. Pure
 * functions are called directly, while whatever depends on the edition, the stored lives or a
 * running scene is tested inside play.
 */
#include "Classes/scene/common/evt_layer.h"
#include "engine/widgets/list_view.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "tests/story/story.h"

namespace {

TEST(Formats, NamesAreCutByTheirWidth) {
  // ASCII characters count half and others one: "abc一" is 1.5 + 1 = 2.5, past its limit of 2, so
  // the last character goes. Broken UTF-8 ends the text at the bad byte, even when the limit is
  // not reached.
  const struct {
    std::string text;
    int limit;
    std::string cut;
  } cases[] = {
      {"一二三四五六", 5, "一二三四五..."},
      {"abcdefghij", 5, "abcdefghij"},
      {"abcdefghijk", 5, "abcdefghij..."},
      {"abc一", 2, "abc..."},
      {"é😀x", 2, "é😀..."},
      {"", 3, ""},
      {"a", 0, "..."},
      {"ab\x80z", 5, "ab..."},
      {"ab\xe4\xb8", 5, "ab..."},
      {"\xfd", 5, "..."},
  };
  for (const auto& name : cases) EXPECT_EQ(EvtLayer::cutString(name.text, name.limit, "..."), name.cut);
}

TEST(Formats, ShortTimes) {
  // Seconds are dropped and so are zero minutes: 3659 gives "1h", while 3725 = 3600 + 2 * 60 + 5
  // gives "1h:2m". Hours do not roll over into days, and anything below a minute is empty.
  for (const auto& [seconds, text] : std::map<int, std::string>{
           {-4000, ""}, {59, ""}, {60, "1m"}, {3599, "59m"}, {3659, "1h"}, {3725, "1h:2m"}, {90000, "25h"}})
    EXPECT_EQ(EvtLayer::totimestr_1(seconds), text);
}

TEST(Formats, TextsThatDependOnEditionAndLives) {
  play([](Player& player) {
    engine::Text* name = engine::Text::create();
    EvtLayer::setTxtName(name, "", "一二三四五", 5);
    EXPECT_EQ(name->text(), player.isEnglish() ? "一二三四..." : "一二三四五");

    EXPECT_EQ(EvtLayer::totimestr_dhms(3599), "59:59");
    EXPECT_EQ(EvtLayer::totimestr_dhms(3600), "01:00:00");
    // 7384 seconds are 2 hours, 3 minutes and 4 seconds, so each of the four fields gets a
    // different number and a swap would show.
    EXPECT_EQ(EvtLayer::totimestr_dhms(86400 + 7384),
              engine::fillText(EvtLayer::getzhstr("fruitshop_reset_time"), {1, 2, 3, 4}));

    Logic& logic = *Logic::getInstance();
    logic.player.setEnegy(logic.getEnegyMax());
    EXPECT_EQ(EvtLayer::enegytimetip(2), EvtLayer::getzhstr("enegy_full_all"));
    logic.player.setEnegy(logic.getEnegyMax() - 1);
    // Leaves 75 seconds until the next life. As just one is missing, that is also the time until
    // all are full, so both forms below must say 1 minute 15.
    logic.setEnegyDt(logic.getEnegyResetDt() - 75);
    EXPECT_EQ(EvtLayer::enegytimetip(2), "01:15 +1");
    EXPECT_EQ(EvtLayer::enegytimetip(1), engine::fillText(EvtLayer::getzhstr("enegy_full_time"), {0, 1, 15}));
    EXPECT_EQ(EvtLayer::enegytimetip(0), "");
    logic.addtool(Item::unlimitedEnergy2h, 1, false, 0);
    EXPECT_EQ(EvtLayer::enegytimetip(3), "02:00:00");
  });
}

struct Screen : EvtLayer {};

TEST(ScreenHelpers, ALongListShowsOnlyTheRowsAroundItsView) {
  play([](Player& player) {
    EvtLayer* screen = player.open(engine::createWith<Screen>());
    engine::ListView* list = engine::ListView::create({200, 520});
    for (int i = 0; i < 100; ++i) list->append(engine::Panel::create({200, 100}));
    screen->addChild(list);
    screen->fixList(list, "rows");

    // The rows are 10000 high and the view 520, so half way it spans 4740 to 5260, which touches
    // rows 47 to 52. Two more rows on each side stay visible, hence 45 to 54.
    for (const auto& [percent, first, last] : {std::tuple{0, 0, 7}, {50, 45, 54}, {100, 92, 99}}) {
      list->jumpToPercent(percent);
      player.wait(0.1f);
      for (int i = 0; i < 100; ++i)
        EXPECT_EQ(list->row(i)->isVisible(), i >= first && i <= last) << percent << ": " << i;
    }
  });
}

TEST(ScreenHelpers, ANodesRectangleCountsEveryScaleAboveIt) {
  engine::Node* parent = engine::Node::create();
  parent->setPosition(10, 20);
  parent->setScale(2);
  engine::Panel* node = engine::Panel::create({40, 10});
  // A node without a parent gives the empty rectangle.
  EXPECT_EQ(EvtLayer::getNodeRect(node), engine::Rect{});
  node->setAnchor({0.5f, 1});
  node->setPosition(100, 100);
  node->setScale(1.5f, 9);
  parent->addChild(node);
  // The anchor lands at 10 + 2 * 100 = 210 and 20 + 2 * 100 = 220. The width is 40 * 1.5 * 2 =
  // 120, half of it left of the anchor; the height is 10 * 1.5 * 2 = 30, all below it. The node's
  // vertical scale of 9 does not enter.
  EXPECT_EQ(EvtLayer::getNodeRect(node), (engine::Rect{150, 190, 120, 30}));
}

}  // namespace
