/*
 * Plays the main screen as a simulated player would and checks where its buttons stand, what they
 * open and what its panels show. A test hands play a start state and a lambda; inside, it brings
 * up a screen, taps nodes by name or raises events, lets time pass and then reads node states or
 * the shared logic() object. Slides and refreshes take time, so the waits between an action and
 * its expectation are part of the check. Server replies and operator data are passed to play,
 * because they must be there before the screen is built.
 */
#include "Classes/config/config_star_reward.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/common/router_screens.h"
#include "Classes/scene/hub/bottom_menu.h"
#include "Classes/scene/hub/slide_left_menu.h"
#include "Classes/scene/hub/star_reward_scene.h"
#include "engine/skeleton/skeleton.h"
#include "engine/widgets/list_view.h"
#include "tests/Classes/scene/hub/hub.h"

using namespace hub;
using engine::Vec2;

namespace {

// Gives the position within the node's parent, not on the screen. The lookup is dereferenced
// unchecked, so the name must exist in the main screen.
Vec2 placeOf(const std::string& name) { return MainScene::find()->getNodeByName(name)->position(); }
// Names the direct parent, which tells in which panel a button has been put.
std::string panelOf(const std::string& name) {
  return MainScene::find()->getNodeByName(name)->parent()->name();
}

}  // namespace

TEST(Buttons, EachAsksTheRouterForItsScreen) {
  play({.passed = 26}, [](Player& player) {
    std::string opened;
    // Builds a hook that records a name instead of opening a screen. It takes arguments of any
    // number and type, so one form fits hooks with different signatures. The name is copied, but
    // opened is held by reference and must outlive the hook.
    const auto note = [&opened](const char* name) {
      return [&opened, name](const auto&...) {
        opened = name;
        return nullptr;
      };
    };
    RouterScreens& screens = routerScreens();
    const auto expectOpens = [&](auto& hook, const char* button) {
      hook = note(button);
      // Emptied after the hook is set and before the tap, so only a new call of the hook can end
      // the wait.
      opened.clear();
      // A name that starts with '2' belongs to a button in the side menu, which has to be brought
      // out first; the others can be tapped directly.
      button[0] == '2' ? main_screen::tapInSideMenu(player, button) : player.tap(button);
      player.waitUntil(std::string(button) + " opens its screen", [&] { return opened == button; });
      // The hook returned no page, so the test itself ends the page loading before it goes on to
      // the next button.
      logic().pageLoading(false);
    };
    main_screen::enter(player);
    expectOpens(screens.shop, ButtonId::shop);
    expectOpens(screens.shop, "but_zsjia");
    expectOpens(screens.invitationScene, ButtonId::invite);
    expectOpens(screens.juiceEventScene, ButtonId::juiceEvent);
    expectOpens(screens.sideLineScene, ButtonId::sideLine);
    if (!player.isEnglish()) expectOpens(screens.activityScene, ButtonId::activity);
    expectOpens(screens.mail, ButtonId::mail);
    expectOpens(screens.friends, ButtonId::friends);
    expectOpens(screens.friends, ButtonId::visitFriends);
    expectOpens(screens.settings, ButtonId::settings);
    expectOpens(screens.fruitShop, ButtonId::fruitShop);
    expectOpens(screens.wheel, ButtonId::turntable);
    expectOpens(screens.bag, ButtonId::bag);
    expectOpens(screens.giftCode, ButtonId::giftCode);
    expectOpens(screens.messageBoard, ButtonId::messageBoard);
    expectOpens(screens.ranks, ButtonId::ranking);
    expectOpens(screens.skins, ButtonId::decorations);
    // Searched once after the taps, so the order of the log entries does not matter; "shop", for
    // instance, is looked for as "tap_map,shop".
    for (const char* label :
         {"shop", "diamond", "invitereward", "btn_gzkh", "btn_fuxian", "mail", "friends", "btn_zf",
          "settings", "fruitshop", "luckywheel", "bag", "auction", "messageboard", "phb", "decoration"})
      EXPECT_TRUE(player.hasLogged(std::string("tap_map,") + label)) << label;
  });
}

TEST(Buttons, OfTheBottomRowCloseUpAroundItsMiddle) {
  // Pairs the switches that are off with the buttons that remain and their x. The middle is 320:
  // two buttons stand 81 to either side, at 239 and 401, and a single one stands on it.
  const std::pair<const char*, std::map<std::string, float>> cases[] = {
      {"[24, 26]", {{"112_1", 320}}},
      {"[26]", {{"112_1", 239}, {"113_1", 401}}},
      {"[16, 26]", {{"113_1", 320}}},
  };
  for (const auto& [off, places] : cases) {
    // Puts the list into the operator data, for instance {"switchesOff": [26]}. Every case needs a
    // play of its own, as the data is given at the start.
    play({.server = operatorData(std::string(R"({"switchesOff": )") + off + "}")}, [&places](Player& player) {
      main_screen::arrive(player);
      // Buttons missing from places are probed too and must be hidden; 115_1 is in none of the
      // cases, so it may never show.
      for (const std::string name : {"112_1", "113_1", "115_1"})
        EXPECT_EQ(player.sees(name), places.contains(name));
      for (const auto& [name, x] : places) {
        EXPECT_EQ(placeOf(name).x, x) << name;
        // "112_1" is cut to "112", a second node that has to move along with the button.
        EXPECT_EQ(placeOf(name.substr(0, 3)).x, x) << name;
      }
    });
  }
}

TEST(Buttons, StandWhereTheServerPutsThem) {
  // Mixes ordinary places with awkward input: mainpos 19 is given twice, one icon id is no number,
  // and 113 is sent to mainpos 25, where it must not be seen.
  const char* buttons = R"({"buttons": [
    {"iconid": "102", "mainpos": 1}, {"iconid": "201", "mainpos": 3}, {"iconid": "110", "mainpos": 5},
    {"iconid": "103", "mainpos": 2}, {"iconid": "111", "mainpos": 16}, {"iconid": "113", "mainpos": 25},
    {"iconid": "105", "mainpos": 19}, {"iconid": "104", "mainpos": 19}, {"iconid": "nobody", "mainpos": 1},
    {"iconid": "203", "boxpos": 1}, {"iconid": "112", "boxpos": 7}, {"iconid": "114", "boxpos": 13}]})";
  play({.passed = 14, .server = operatorData(buttons)}, [](Player& player) {
    main_screen::enter(player);
    player.wait(5);  // the refresh of the tips must not bring back what is hidden
    EXPECT_EQ(placeOf(ButtonId::signIn), (Vec2{58, 940}));
    EXPECT_EQ(placeOf(ButtonId::mail), (Vec2{58, 820}));
    EXPECT_EQ(panelOf(ButtonId::mail), "left");
    EXPECT_EQ(player.node(ButtonId::freeDiamonds)->runningActions(), 1);  // it still pulses
    EXPECT_EQ(panelOf("103_1"), "right");
    // The right column mirrors the left one: 58 and 582 are equally far from the middle at 320.
    EXPECT_EQ(placeOf("103_1"), (Vec2{582, 940}));
    EXPECT_FALSE(player.sees("113_1"));
    for (const char* withoutRoom : {ButtonId::shop, ButtonId::decorations})
      EXPECT_EQ(panelOf(withoutRoom), "down");

    main_screen::openSideMenu(player);
    // Both positions are relative to a parent, so the equal numbers do not by themselves mean the
    // same spot on the screen.
    EXPECT_EQ(placeOf(ButtonId::juiceEvent), (Vec2{178, 86}));
    EXPECT_EQ(placeOf("112_1"), (Vec2{178, 86}));
    EXPECT_EQ(player.showing<SlideLeftMenu>()->frame()->size().height, 259);
  });
}

TEST(Buttons, SlideAwayForTheDecorationsAndComeBackAlsoWhileAPanelCloses) {
  play({.passed = 14}, [](Player& player) {
    MainScene& screen = main_screen::enter(player);
    const char* names[] = {"btn", "btn_xx", "zsnum", "sgnum", ButtonId::shop};
    // Taken before anything moves, as the middles to which the nodes have to return at the end.
    std::vector<Vec2> homes;
    for (const char* name : names) homes.push_back(Player::middleOf(player.node(name)));
    main_screen::openSideMenu(player);
    // No wait follows, so the events below arrive while the side menu is still closing.
    screen.getSlideLeftMenu()->hideMenu();
    for (const int event : {Event::skinScreenOpened, Event::showDiamondMenu}) {
      raise(player, event);
      player.wait(0.4f);
    }
    // The second event has brought the diamond count back, while the buttons stay away: a right
    // edge below 0 puts btn wholly off the left side.
    EXPECT_NEAR(Player::middleOf(player.node("zsnum")).x, homes[2].x, 0.1);
    EXPECT_LT(player.node("btn")->worldBox().right(), 0);
    player.picture("menus_hidden");
    for (const int event : {Event::hideDiamondMenu, Event::skinScreenClosed}) raise(player, event);
    player.wait(0.6f);
    for (size_t i = 0; i < homes.size(); ++i) {
      EXPECT_NEAR(Player::middleOf(player.node(names[i])).x, homes[i].x, 0.1) << names[i];
      EXPECT_NEAR(Player::middleOf(player.node(names[i])).y, homes[i].y, 0.1) << names[i];
    }
  });
}

TEST(Buttons, TellOfAnInvitedFriendsRewardAndOfTheNextLoginReward) {
  play([](Player& player) {
    main_screen::enter(player);
    // The friends list and this handle share one object, so changing its states below changes what
    // the screen reads.
    const auto invited = engine::Held<ShareRewardState>::adopt(new ShareRewardState);
    invited->setMaxlevel(9999);
    logic().inviteFriends.friends = {invited};
    // Sets the states, raises the event that makes the screen look at them again, and reads the
    // animation on track 0. A 0 among the states, as in {1, 0}, gives "tishi"; {1} alone gives
    // "stand".
    const auto animationFor = [&](const std::vector<int>& taken) {
      invited->setStates(taken);
      raise(player, Command::switches);
      return static_cast<engine::Skeleton*>(player.node("103_1"))->currentAnimation(0);
    };
    EXPECT_EQ(animationFor({1, 0}), "tishi");
    EXPECT_EQ(animationFor({1}), "stand");

    EXPECT_TRUE(player.sees("104/red"));
    logic().signInfo.weeklyflag = 1;
    raise(player, Event::loginRewardTaken);
    player.wait(1.1f);
    EXPECT_FALSE(player.sees("104/red"));
    // The pattern must cover the whole text, so 23/59/10 would pass and a longer text would not.
    EXPECT_THAT(player.text("104/su_zj"), testing::MatchesRegex("../59/.."));
  });
}

TEST(SideMenu, CountsTheMailAndClosesAtATouchThatStillActs) {
  play({.passed = 26, .server = operatorData(R"({"posts": []})")}, [](Player& player) {
    phone::answer("PayManagerNative.isMoreGame", "true");
    SlideLeftMenu& menu = *main_screen::enter(player).getSlideLeftMenu();
    EXPECT_FALSE(player.sees(ButtonId::mail));
    // Read before the friend request is made, so the check holds whatever the count was: it must
    // grow by exactly one.
    const int before = logic().rpnumb_msg();
    host::Rival(player.server(), "Ann").askToBeFriends(logic().player.getId());
    logic().nt_msglist();
    main_screen::openSideMenu(player);
    EXPECT_EQ(player.text("tishi_yj/txt"), std::to_string(before + 1));
    EXPECT_TRUE(player.sees("btn/red"));
    EXPECT_EQ(menu.frame()->size().height, 689);
    player.picture("side_menu");
    player.tap(ButtonId::moreGames);
    EXPECT_EQ(phone::calls("openMoreGame").size(), 1u);

    // One touch does two things: it closes the side menu and still reaches the star button
    // beneath, which brings out the star panel.
    player.tap("btn_xx");
    player.wait(0.5f);
    EXPECT_FALSE(menu.isOut());
    EXPECT_TRUE(player.showing<StarRewardScene>()->isOut());
    player.tapAt({30, 330});
    player.wait(0.5f);
    EXPECT_FALSE(player.sees("btn_lq"));
  });
}

TEST(StarPanel, PaysWhatIsDueAndScrollsToATreeLevel) {
  play({.passed = 3, .diamonds = 0}, [](Player& player) {
    main_screen::enter(player);
    EXPECT_TRUE(player.sees("btn_xx/red"));
    main_screen::openStarPanel(player);
    player.tap("btn_lq");
    player.waitFor<CommonRewardLayer>();
    // The player started with 0 diamonds, so all 5 come from this reward.
    EXPECT_EQ(logic().player.getDiamond(), 5);
    player.waitUntilGone<CommonRewardLayer>();
    main_screen::openStarPanel(player);
    EXPECT_FALSE(static_cast<engine::Widget*>(player.node("btn_lq"))->isEnabled());
    EXPECT_EQ(player.text("numb_star2"), "15");
    EXPECT_THAT(player.text("Label_9_0"), testing::HasSubstr("6"));
    player.picture("star_panel_short");
  });
  play({.passed = 26}, [](Player& player) {
    const ScrollLayer& map = *main_screen::enter(player).getScrollLayer();
    main_screen::openStarPanel(player);
    player.picture("star_panel");
    const auto* list = static_cast<engine::ListView*>(player.node("list"));
    player.tap(list->row(list->count() - 1));
    player.wait(0.5f);
    // Offsets become more negative towards the crown, so a value above -600 means that the map
    // stands in the lower part of the tree.
    EXPECT_GT(map.getOffset(), -600);
    EXPECT_FALSE(player.sees("list"));

    // As many rewards taken as there are records leaves none to claim, so the button has to be
    // gone, not merely disabled as above.
    logic().player.setStarreward(static_cast<int>(ConfigStarReward::getInstance()->records().size()));
    raise(player, Event::starCountChanged);
    main_screen::openStarPanel(player);
    EXPECT_FALSE(player.sees("btn_lq"));
  });
}

TEST(BottomMenu, TellsOfATapOnAnotherTabOnly) {
  play([](Player& player) {
    std::vector<int> tapped;
    logic().addEventListener(Event::bottomTabTapped, 0, "", nullptr,
                             [&](int, int, int tab, const std::string&) {
                               tapped.push_back(tab);
                               return 0;
                             });
    player.open(BottomMenu::create(BottomMenu::mail));
    player.picture("bottom_menu");
    // The menu was created with the mail tab as the current one, so this tap must add nothing to
    // the list; only the tap on btn_sz does.
    player.tap("btn_yj");
    player.tap("btn_sz");
    EXPECT_THAT(tapped, testing::ElementsAre(BottomMenu::settings));
    // The bubble stays at the tab given to create, although another one was tapped last.
    EXPECT_EQ(player.node("paopao")->position(), player.node("btn_yj")->position());
    EXPECT_EQ(player.sees("btn_dhm"), !player.isEnglish());
  });
}
