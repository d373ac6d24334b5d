/*
 * Shows promotion icons, alone or as a row, and checks what they load, report and open. A
 * configuration is parsed from text, its entries are given to menu items, and these fetch their
 * pictures over several frames, report that they were shown and act on a tap. What reaches the
 * outside is read from two records: the requests at the SDK server and the calls to the phone.
 * Loading takes frames, so the tests let some pass before they tap or look.
 */
#include "engine/draw/sprite.h"
#include "engine/files/file_source.h"
#include "host/server/sdk/sdk_server.h"
#include "source/pelora/core/preferences.h"
#include "source/pelora/promotion/xyx_manager.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"
#include "xyxmenu/menu_ad_layer.h"
#include "xyxmenu/plaque_layer.h"

namespace {

using pelora::XYXConfig;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr const char* kKoala = "promotion/koala_climb.png";
constexpr const char* kMelon = "promotion/melon_rally.png";
constexpr const char* kPoster = "promotion/koala_climb_poster.png";

XYXConfig& configInForce() { return *pelora::XYXManager::getInstance()->getXYXConfig(); }

// Lives to the end of the run, as the manager's do.
XYXConfig& configOf(const std::vector<std::string>& entries) {
  std::string text;
  // Each string holds the attributes of one entry. Without any the list is empty, which is a case
  // of its own for a row.
  for (const std::string& attributes : entries) text += "<ad " + attributes + "/>";
  auto& config = *new XYXConfig;
  EXPECT_TRUE(config.parse("<root><adlist>" + text + "</adlist></root>"));
  return config;
}

// One icon in the middle of the screen, and the events that it has reported: "P" and "C".
struct Icon {
  // Uses the first entry only, at a size of 100 by 100, which the checks on width rely on.
  Icon(Player& player, const std::string& attributes)
      : item(MenuItemAD::create(configOf({attributes}).adList.at(0), {100, 100}, "home")) {
    item->setPosition(320, 500);
    // The callback keeps the address of this Icon, so an Icon must stay where it was made and not
    // be copied.
    item->eventCallback = [this](MenuItemAdEvent event) { events += event == ON_CLICK ? "C" : "P"; };
    player.scene()->addChild(engine::Menu::create({item}));
  }
  // Takes the whole menu off the scene, so that no item is left there to report to an Icon that is
  // gone.
  ~Icon() { item->parent()->removeFromParent(); }
  engine::Sprite& picture() const { return *static_cast<engine::Sprite*>(item->normal()); }

  MenuItemAD* item;
  std::string events;
};

std::vector<MenuItemAD*> itemsOf(const MenuADLayer* row) {
  std::vector<MenuItemAD*> items;
  // The cast is unchecked: the menu may hold nothing but promotion items. The result is a copy of
  // the list, so a loop over it goes on even if a tap changes the row.
  for (const auto& child : row->childByName("menu")->children())
    items.push_back(static_cast<MenuItemAD*>(child.get()));
  return items;
}

void tap(Player& player, const MenuItemAD* item) {
  player.tapAt(Player::middleOf(item));
  // The click takes effect in the frames after the finger is lifted.
  player.frame(2);
}

TEST(Promotion, TheServedRowIsFetchedShownAndReported) {
  play([](Player& player) {
    MenuADLayer* row = MenuADLayer::create(&configInForce(), "home");
    player.scene()->addChild(row);
    player.wait(0.3f);
    // One report for each icon shown.
    EXPECT_EQ(player.sdkServer().arrived("/promotion/show").size(), 3u);
    player.picture("promotion_row");
    for (MenuItemAD* item : itemsOf(row)) {
      // Downloads are stored in the folder ad, so this path shows that the picture came from the
      // server.
      EXPECT_THAT(static_cast<engine::Sprite*>(item->normal())->texture()->path(), HasSubstr("/ad/"));
      EXPECT_NEAR(item->box().width, 100, 0.01);
    }

    // The place of an entry in the row is not relied on; the one with the poster is looked up by
    // its address.
    for (MenuItemAD* item : itemsOf(row)) {
      if (item->entry() == configInForce().adList[0]) tap(player, item);
    }
    player.waitFor<PlaqueLayer>();
    player.picture("promotion_plaque");
    EXPECT_EQ(player.sdkServer().arrived("/promotion/click").at(0).text, "t=koala_climb&k=desktop");

    const auto* picture = static_cast<engine::Sprite*>(player.showing<PlaqueLayer>()->children().at(0).get());
    EXPECT_EQ(picture->texture()->path(), kPoster) << "it is in the words of its edition";
    const engine::Rect poster = picture->box();
    // A tap beside the poster does nothing and one on its lower part opens the link, so exactly
    // one call is recorded.
    player.tapAt({5, 5});
    player.tapAt({320, poster.y + 100});
    player.frame(2);
    EXPECT_THAT(phone::calls("openInnerUrl"), ElementsAre(HasSubstr("koala-climb")));
    player.tapAt({poster.x + poster.width - 43, poster.y + poster.height - 43});  // its mark
    player.waitUntilGone<PlaqueLayer>(0.2f);
    // Still one: closing by the mark must not open the link as well.
    EXPECT_EQ(phone::calls("openInnerUrl").size(), 1u);
  });
}

TEST(Promotion, WithoutAServerTheAppsOwnIconsShowAndOneMoves) {
  play({.online = false}, [](Player& player) {
    MenuADLayer* row = MenuADLayer::create(&configInForce(), "home");
    player.scene()->addChild(row);
    player.frame(3);
    // Collects the different parts of the texture that were shown. Eight looks, nine frames apart,
    // must give eight parts, while a still picture would add the same one each time.
    std::set<std::pair<float, float>> parts;
    for (int step = 0; step < 8; ++step) {
      for (MenuItemAD* item : itemsOf(row)) {
        const auto* picture = static_cast<engine::Sprite*>(item->normal());
        ASSERT_TRUE(picture->isVisible() && picture->texture());
        if (!item->entry()->getPlist().empty()) parts.emplace(picture->part().x, picture->part().y);
      }
      player.frame(9);
    }
    EXPECT_EQ(parts.size(), 8u);
  });
}

TEST(Promotion, AClickDoesWhatTheEntrySays) {
  play([](Player& player) {
    // Makes a new icon for each way of opening. Earlier calls are forgotten just before the tap,
    // so what is returned comes from this click alone, and the events must be one show and then
    // one click.
    const auto callsAfterClick = [&](const std::string& open, const char* method) {
      const Icon icon(player,
                      std::string("icon='") + kKoala + "' linkUrl='link' param='path' open='" + open + "'");
      player.frame(4);
      phone::forgetCalls();
      tap(player, icon.item);
      EXPECT_EQ(icon.events, "PC") << open;
      EXPECT_FALSE(player.showing<PlaqueLayer>());
      return phone::calls(method);
    };
    EXPECT_THAT(callsAfterClick("url", "openInnerUrl"), ElementsAre(HasSubstr("\"link\"")));
    EXPECT_THAT(callsAfterClick("market", "openMarket"), ElementsAre(HasSubstr("\"link\"")));
    EXPECT_THAT(callsAfterClick("download", "downloadApp"), ElementsAre(HasSubstr("\"link\"")));
    EXPECT_THAT(callsAfterClick("miniProgram", ""), testing::Contains(HasSubstr("\"link\", \"path\"")));
    EXPECT_THAT(callsAfterClick("image", "openInnerUrl"), IsEmpty());
    // From here the phone offers another set of logins, and the same click ends in a message
    // instead of the mini program.
    phone::setLoginTypes({3});
    EXPECT_THAT(callsAfterClick("miniProgram", "makeText"),
                ElementsAre(HasSubstr("WeChat is not installed~")));

    // Without a word for it: the big picture, which that uses up, then the link.
    const Icon icon(player, std::string("icon='") + kKoala + "' linkUrl='link' image='" + kPoster + "'");
    player.frame(4);
    tap(player, icon.item);
    player.waitFor<PlaqueLayer>();
    player.pressBack();
    player.waitUntilGone<PlaqueLayer>(0.2f);
    // The first click spent itself on the picture; only the second, below, goes to the link.
    EXPECT_THAT(phone::calls("openInnerUrl"), IsEmpty());
    tap(player, icon.item);
    EXPECT_EQ(phone::calls("openInnerUrl").size(), 1u);
  });
}

TEST(Promotion, QuickPressesNeverGrowAnIconFurther) {
  play([](Player& player) {
    const Icon icon(player, std::string("icon='") + kKoala + "'");
    player.frame(4);
    for (int press = 0; press < 5; ++press) {
      player.press({320, 500});
      // The last press is held longer, so that the growth can run to its end.
      player.frame(press == 4 ? 10 : 4);
      // A pressed icon grows from 100 to 120 at most. If each press started from the size just
      // reached, the second could lead to 144.
      EXPECT_LE(icon.item->box().width, 120.01f);
      player.lift();
    }
    player.wait(0.2f);
    EXPECT_NEAR(icon.item->box().width, 100, 0.01);
  });
}

TEST(Promotion, DownloadsCountOnlyForTheirOwnEntry) {
  play([](Player& player) {
    const std::string server = player.sdkServer().address() + "/";
    Icon icon(player, "icon='" + server + kKoala + "' image='" + server + kMelon + "'");
    player.frame();  // both downloads have begun
    // The entry is replaced while the downloads of the old one are still on their way.
    icon.item->loadXYXItem(configOf({"icon='" + server + "promotion/missing.png' open='image'"}).adList[0]);
    player.frame(6);
    // The late file is stored all the same, but the item must neither show it, open it nor report
    // a show for it.
    EXPECT_TRUE(engine::files().exists(engine::files().writableFolder() + "ad/melon_rally.png"));
    EXPECT_FALSE(icon.picture().isVisible());
    EXPECT_FALSE(icon.item->openImage());
    EXPECT_EQ(icon.events, "");

    // A file of the app stays itself, and what is stored is not fetched again.
    icon.item->loadXYXItem(
        configOf({std::string("icon='") + kMelon + "' image='" + server + "promotion/bubble_bay.png'"})
            .adList[0]);
    player.frame(6);
    EXPECT_EQ(icon.picture().texture()->path(), kMelon);
    EXPECT_EQ(icon.events, "P");
    const Icon second(player, "icon='" + server + kKoala + "'");
    player.frame(4);
    EXPECT_EQ(second.events, "P");
    // Two icons asked for this picture, yet the server saw one request: the second took the stored
    // file.
    EXPECT_EQ(player.sdkServer().arrived(std::string("/") + kKoala).size(), 1u);

    // An item that goes before its first step
    MenuItemAD::create(configOf({"icon='" + server + "promotion/bubble_bay.png'"}).adList[0], {}, "");
    // Lets the frames pass in which the abandoned item would have begun or received its download.
    player.frame(4);
  });
}

TEST(Promotion, AVideoPlaysUntilAnotherEntryComes) {
  play([](Player& player) {
    const Icon icon(player, "icon='a.mp4'");
    icon.item->setFrameEnabled(true);
    player.frame(4);
    EXPECT_THAT(phone::calls("VideoViews.play"), ElementsAre(HasSubstr("\"a.mp4\", true, true")));
    // The video is given the size that the icon was made with.
    EXPECT_THAT(phone::calls("VideoViews.show"), ElementsAre(testing::EndsWith(", 100, 100)")));
    icon.item->loadXYXItem(configOf({std::string("icon='") + kKoala + "'"}).adList[0]);
    player.frame(4);
    // The picture entry takes the video's place, so the view on the phone has to go and the sprite
    // must be fully visible.
    EXPECT_EQ(phone::calls("VideoViews.remove").size(), 1u);
    EXPECT_EQ(icon.picture().opacity(), 255);
  });
}

TEST(Promotion, ARowHasFourPlacesAndReplacesWhatWasClicked) {
  play([](Player& player) {
    // A row without entries is not made at all, so callers have to expect null.
    EXPECT_EQ(MenuADLayer::create(&configOf({}), ""), nullptr);
    // The five entries read alike, but they are told apart below by address.
    const XYXConfig& config = configOf(std::vector(5, std::string("icon='") + kKoala + "'"));
    // A place that the configuration does not serve still gives a row, only an empty one.
    EXPECT_THAT(itemsOf(MenuADLayer::create(&config, "elsewhere")), IsEmpty());
    MenuADLayer* row = MenuADLayer::create(&config, "home");
    player.scene()->addChild(row);
    player.frame(4);
    std::set<const pelora::XYXItem*> seen;
    std::vector<float> places;
    for (MenuItemAD* item : itemsOf(row)) seen.insert(item->entry()), places.push_back(item->x());
    EXPECT_THAT(places, ElementsAre(98, 246, 394, 542));
    tap(player, itemsOf(row)[1]);
    // Right after the tap the old entry is still there; the change comes within the next half
    // second.
    EXPECT_TRUE(seen.contains(itemsOf(row)[1]->entry()));
    player.wait(0.5f);
    seen.insert(itemsOf(row)[1]->entry());
    // Four entries were on show, so a fifth address proves that the clicked one gave way to the
    // entry not shown before.
    EXPECT_EQ(seen.size(), 5u);

    // Two shows are left for today.
    const int limit = std::stoi(configInForce().getExtraParam("showTimes"));
    // The shows of the day are kept in the preferences and shared by all rows. With the count two
    // below the limit, the new row fills only its first two places, at 98 and 246.
    pelora::Preferences::getInstance()->setValue("XYX_ShowTimes", limit - 2);
    const auto last = itemsOf(MenuADLayer::create(&config, "home"));
    ASSERT_EQ(last.size(), 2u);
    EXPECT_EQ(last[1]->x(), 246);
  });
}

}  // namespace
