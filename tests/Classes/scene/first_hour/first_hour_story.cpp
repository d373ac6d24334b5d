// The road of a new player, from a fresh folder and by touches alone.

#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/friends/hy_add_scene.h"
#include "Classes/scene/friends/hy_scene.h"
#include "Classes/scene/mail/msg_scene.h"
#include "Classes/scene/shop/shop_item_dialog.h"
#include "Classes/scene/shop/shop_layer.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "Classes/scene/visit/visit_grab_succ.h"
#include "Classes/scene/visit/visit_main_scene.h"
#include "framework/names/items.h"
#include "tests/Classes/scene/entry/roads.h"
#include "tests/Classes/scene/first_hour/newcomer.h"
#include "tests/Classes/scene/tree/orchard.h"

namespace {

// Winning this level has to bring the tree to level 2 with a single harvest; both are checked
// after the first run, so they depend on this number.
constexpr int kLastOfFirstTree = 12;
constexpr int kLevelForVisits = 25;
// Has to name one of the server's neighbours whose fruit is ripe, since visitHim() expects his
// tree to yield some.
constexpr char kNeighbourWithRipeFruit[] = "Taro";

// Puts what he owns into one string, such as "level 12, tree 2, 90 diamonds, 40 fruit; stars 3 2
// ...", so that one comparison covers it all and a failed one prints both states.
std::string belongings() {
  std::string all = engine::fillText("level %d, tree %d, %d diamonds, %d fruit; stars",
                                     {logic().player.getToplv(), logic().player.getTreeLv(),
                                      logic().player.getDiamond(), logic().player.getFruit()});
  for (const auto& [level, result] : logic().passList.records) all += " " + std::to_string(result->getStar());
  all += "; items";
  for (const int item : {Item::hammer, Item::shuffle, Item::fruitCart})
    all += " " + std::to_string(logic().gettoolnum(item));
  return all;
}

// The diamonds for it are bought first, with money.
void buyAHammer(Player& player, Newcomer& newcomer) {
  const int hammers = logic().gettoolnum(Item::hammer);
  const int diamonds = logic().player.getDiamond();
  phone::answerPayments(phone::Answer::success);
  player.tap(ButtonId::shop);
  player.waitFor<ShopLayer>();
  player.tap("pack_1/btn_jg");
  player.tap("wx/btn_fs");
  player.waitFor<CommonRewardLayer>();
  player.waitUntilGone<CommonRewardLayer>();
  // Read between the two purchases: the payment must have raised the diamonds above the old count,
  // and the hammer must bring them below this one.
  const int topped = logic().player.getDiamond();
  EXPECT_GT(topped, diamonds);

  player.tap("btn_hyxj_0");
  player.tap(player.all("dj_1").front());
  player.waitFor<ShopItemDialog>();
  player.tap("btn_left");
  newcomer.comeToRest();
  EXPECT_EQ(logic().gettoolnum(Item::hammer), hammers + 1);
  EXPECT_LT(logic().player.getDiamond(), topped);
}

void logInAsGuest(Player& player) {
  player.tap("btn_ykdl");
  roads::reachMainScreen(player);
}

void befriendANeighbour(Player& player, Newcomer& newcomer) {
  main_screen::tapInSideMenu(player, ButtonId::friends);
  player.waitFor<HyScene>();
  player.tap("btn_tjgy");
  player.waitFor<HyAddScene>();
  player.tap("btn_liang");
  player.waitToRead(kNeighbourWithRipeFruit);
  // The rows are named by the player's id, so the id is looked up by his name among the proposals
  // first.
  std::string row;
  for (const auto& [id, neighbour] : logic().autoFriends.playerMap)
    if (neighbour->getName() == kNeighbourWithRipeFruit) row = id;
  player.tap(row + "/add");
  player.node("yfs");
  newcomer.comeToRest();

  main_screen::tapInSideMenu(player, ButtonId::mail);  // his yes comes by mail
  // This works as a sign because he had no friends before; with one already in the list it would
  // be true at once.
  player.waitUntil("they are friends", [] { return !logic().friends.starOrder.empty(); });
  player.waitFor<MsgScene>();
  player.tap("close");
  newcomer.comeToRest();
}

void visitHim(Player& player, Newcomer& newcomer) {
  main_screen::tapInSideMenu(player, ButtonId::visitFriends);
  player.waitFor<HyScene>();
  player.tap("btn_zaofang");
  player.waitFor<VisitMainScene>();
  player.wait(1.5f);
  player.picture("first_visit");
  // Counted before the crown is touched, and compared after the success window has gone, so the
  // gain can come from this grab.
  const int fruit = logic().player.getFruit();
  orchard::tapCrown(player);
  player.waitFor<VisitGrabSucc>();
  player.waitUntilGone<VisitGrabSucc>(30);
  EXPECT_GT(logic().player.getFruit(), fruit);
  player.wait(4);
  player.tap("colus_0");
  newcomer.comeToRest();
}

TEST(FirstHour, LeadsToTheSecondTreeAndANeighbourAndIsStillThereAfterARestart) {
  Story story;
  // The four runs share one Story. The first and the third play and remember, the second and the
  // fourth just log in and compare, so the comparisons test what was saved.
  story.play({.atTitle = true, .neighbours = true}, [&story](Player& player) {
    logInAsGuest(player);
    Newcomer newcomer(player);
    newcomer.playThrough(kLastOfFirstTree);
    player.picture("second_tree");
    EXPECT_THAT(newcomer.lessons(),
                testing::IsSupersetOf({TutorialStep::welcome, TutorialStep::harvest, TutorialStep::rain}));
    // He may tap a button more than once, but a single harvest may have reached the server.
    EXPECT_EQ(player.server().arrivals(Command::harvest).size(), 1u);
    EXPECT_EQ(logic().player.getTreeLv(), 2);

    buyAHammer(player, newcomer);
    story.remember("belongings", belongings());
  });

  story.away(600);
  story.play({.atTitle = true}, [&story](Player& player) {
    logInAsGuest(player);
    EXPECT_EQ(belongings(), story.recall("belongings"));
    EXPECT_FALSE(FTUEManager::getInstance()->isDoingFTUE());
  });

  // Visits open much later. The levels up to there are put into his save, and he goes on by touches.
  story.play({.passed = kLevelForVisits, .tutorial = true, .neighbours = true}, [&story](Player& player) {
    main_screen::arrive(player);
    Newcomer newcomer(player);
    // Answers whatever opens on arrival, so that nothing lies over the side menu when it is
    // needed.
    newcomer.comeToRest();
    befriendANeighbour(player, newcomer);
    visitHim(player, newcomer);
    story.remember("belongings", belongings());
  });
  story.play({.atTitle = true, .neighbours = true}, [&story](Player& player) {
    logInAsGuest(player);
    EXPECT_EQ(belongings(), story.recall("belongings"));
  });
}

TEST(FirstHour, BeginsWithoutAnyServerAndKeepsTheFirstWin) {
  Story story;
  story.play({.atTitle = true, .online = false}, [&story](Player& player) {
    logInAsGuest(player);
    Newcomer(player).playThrough(1);
    // He has won without ever being logged in, so the next run, offline as well, can find the win
    // in the save alone.
    EXPECT_FALSE(logic().getIsLogin());
    story.remember("belongings", belongings());
  });
  story.play({.atTitle = true, .online = false}, [&story](Player& player) {
    logInAsGuest(player);
    EXPECT_EQ(logic().player.getToplv(), 1);
    EXPECT_EQ(belongings(), story.recall("belongings"));
  });
}

}  // namespace
