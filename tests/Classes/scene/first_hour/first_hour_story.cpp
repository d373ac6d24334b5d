// The whole road of a new player, with nothing prepared and no short cut.

#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/shop/shop_item_dialog.h"
#include "Classes/scene/shop/shop_layer.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "framework/names/items.h"
#include "tests/Classes/scene/entry/roads.h"
#include "tests/Classes/scene/first_hour/newcomer.h"

namespace {

using roads::logic;

constexpr int kLastOfFirstTree = 12;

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

TEST(FirstHour, LeadsFromTheTitleToTheSecondTreeAndIsStillThereAfterARestart) {
  Story story;
  story.play({.atTitle = true, .neighbours = true}, [&story](Player& player) {
    player.tap("btn_ykdl");
    roads::reachMainScreen(player);
    Newcomer newcomer(player);
    newcomer.playThrough(kLastOfFirstTree);
    player.picture("second_tree");
    EXPECT_THAT(newcomer.lessons(),
                testing::IsSupersetOf({TutorialStep::welcome, TutorialStep::harvest, TutorialStep::rain}));
    EXPECT_EQ(player.server().arrivals(Command::harvest).size(), 1u);
    EXPECT_EQ(logic().player.getTreeLv(), 2);

    buyAHammer(player, newcomer);
    story.remember("belongings", belongings());
  });

  story.away(600);
  story.play({.atTitle = true}, [&story](Player& player) {
    player.tap("btn_ykdl");
    roads::reachMainScreen(player);
    EXPECT_EQ(belongings(), story.recall("belongings"));
    EXPECT_FALSE(FTUEManager::getInstance()->isDoingFTUE());
  });
}

}  // namespace
