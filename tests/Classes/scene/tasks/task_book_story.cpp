/*
 * Checks the task book: paying finished tasks once, moving on to the timed task and leading the
 * player to the place where an open task can be done. The tests put chosen rows and progress into
 * logic() first and open the book afterwards, since it is the book's view of that state that they
 * read. Routes are tried by tapping a cell, by calling goPage or, for the choice of a level, by
 * calling levelForTask directly.
 */
#include "Classes/config/all_level_info.h"
#include "Classes/scene/friends/hy_add_scene.h"
#include "Classes/scene/friends/hy_scene.h"
#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/lives/enegy_help.h"
#include "Classes/scene/shop/fruit_shop.h"
#include "Classes/scene/tasks/game_task.h"
#include "Classes/scene/tasks/task_routes.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

namespace {

// Rows of the table of daily tasks
constexpr int kCherries = 1, kNewLevels = 9, kFiveStars = 10, kVisits = 15;

// Replaces the day's tasks with pairs of row and progress. The configuration is asked for first
// and gets a moment to arrive. The list is then created and emptied, in this order, so that
// generated tasks cannot mix with the given ones.
void setTasks(Player& player, const std::vector<std::pair<int, int>>& progressById) {
  logic().nt_getTimeTaskConfig();
  player.wait(0.2f);
  logic().taskDaily.createNewList();
  logic().taskDaily.tasks.clear();
  for (const auto& [id, progress] : progressById) {
    TaskDailyInfo& task = logic().taskDaily.tasks.emplace_back();
    task.setEventId(id);
    task.setTargetNum(progress);
  }
}

void openBook(Player& player) {
  player.open(GameTask::create(), 0);
  player.wait(1.2f);
}

TEST(TaskBook, PaysADailyTaskOnceAndLeadsToTheOthers) {
  play({.passed = 6}, [](Player& player) {
    // Only the first task is complete: new levels need 3 and have 2. So the counter shows 1, and
    // the second cell has no button to claim.
    setTasks(player, {{kFiveStars, 5}, {kNewLevels, 2}, {kVisits, 0}});
    openBook(player);
    EXPECT_EQ(player.text("jdt/numb_star1"), "1");
    EXPECT_FALSE(player.sees("cell2/btn_lq"));
    player.picture("daily");
    const int before = logic().player.getDiamond();
    player.tap("cell1/btn_lq");
    EXPECT_EQ(logic().player.getDiamond(), before + 3);
    EXPECT_TRUE(player.sees("cell1/pic_ylq"));
    EXPECT_EQ(logic().taskDaily.tasks[0].getLiqu(), 1);

    player.tap("cell2/btn_qw");
    EXPECT_FALSE(player.showing<GameReadyLayer>()) << "the tap guard holds for a second";
    player.wait(1.1f);
    player.tap("cell2/btn_qw");
    GameReadyLayer* start = player.waitFor<GameReadyLayer>();
    // Six levels are passed, so the task for new levels leads to level 7.
    EXPECT_TRUE(player.reads("7"));
    start->removeFromParent();
    player.wait(1.1f);
    player.tap("cell3/btn_qw");
    player.waitFor<HyScene>()->removeFromParent();

    // These routes have no cell in the list above, so they are called directly. Each opened layer
    // is removed before the next call, while the book stays open beneath them.
    GameTask& book = *player.showing<GameTask>();
    book.goPage(TaskKind::addFriends, "");
    player.waitFor<HyAddScene>()->removeFromParent();
    book.goPage(TaskKind::askForLives, "");
    player.waitFor<EnegyHelp>()->removeFromParent();
    book.goPage(TaskKind::useFruitShop, "");
    player.waitFor<FruitShop>()->removeFromParent();
    book.goPage(TaskKind::share, "");
    player.wait(0.5f);
    // The English edition shares through a different call to the phone.
    EXPECT_THAT(phone::calls(player.isEnglish() ? "share" : "umShare"), testing::SizeIs(1));
    EXPECT_TRUE(player.sees("cell1/pic_ylq"));
  });
}

TEST(TaskBook, LeadsToTheCrownForAHarvestAndToTheCloudForRain) {
  play([](Player& player) {
    constexpr int kHarvests = 11, kRains = 12;  // rows of the table
    const std::tuple<int, const char*, int> cases[] = {{kHarvests, "收获5次果树", Event::scrollToCrown},
                                                       {kRains, "让云朵下3次雨", Event::scrollToCloud}};
    int place = 0;
    // Both events are heard in both cases, so a wrong one would be recorded in place and fail the
    // comparison.
    for (const int event : {Event::scrollToCrown, Event::scrollToCloud})
      logic().addEventListener(event, 0, "", &place, [&place](int heard, int, int, const std::string&) {
        place = heard;
        return 0;
      });
    for (const auto& [task, text, expected] : cases) {
      setTasks(player, {{task, 0}});
      openBook(player);
      EXPECT_TRUE(player.reads(EvtLayer::getzhstr(text)));
      player.picture("daily_" + std::to_string(task));
      player.tap("cell1/btn_qw");
      player.waitUntilGone<GameTask>();
      EXPECT_EQ(place, expected);
    }
  });
}

TEST(TaskBook, OpensOnTheTimedTaskWhenTheDayIsDoneUntilThatEnds) {
  play([](Player& player) {
    // All three tasks are complete and marked as claimed below, which makes the book open on the
    // timed task. There the first reward is taken, the second can be claimed with a progress of
    // 12, and the third is still to be earned.
    setTasks(player, {{kCherries, 80}, {kNewLevels, 3}, {kVisits, 3}});
    for (TaskDailyInfo& task : logic().taskDaily.tasks) task.setLiqu(1);
    logic().taskTime.setTargetNum(12);
    logic().taskTime.liqu1 = 1;
    openBook(player);
    EXPECT_FLOAT_EQ(player.node("pic_lb_3")->x(), 512);
    EXPECT_EQ(player.all("pic_lb_h").size(), 1u);
    EXPECT_TRUE(player.sees("cell1/ylq") && player.sees("cell3/btn_qw"));
    player.picture("timed");
    const int diamonds = logic().player.getDiamond(), hammers = logic().gettoolnum(Item::hammer);
    player.tap("cell2/btn_lq");
    EXPECT_EQ(logic().player.getDiamond(), diamonds + 10);
    EXPECT_EQ(logic().gettoolnum(Item::hammer), hammers + 1);
    EXPECT_EQ(logic().taskTime.liqu2, 1);

    player.wait(2);
    player.tap("tab_daily");
    player.wait(0.4f);
    player.picture("daily_done");
    player.tap("tab_time");
    // The end is moved to 3 seconds from now. After 1.1 seconds the hours read 00, and after 1.1 +
    // 3.1 = 4.2 the task is over and its clock is gone.
    logic().taskTimeConfig.info.setTimeEnd(static_cast<int64_t>(logic().getAutotime()) + 3);
    player.wait(1.1f);
    EXPECT_EQ(player.text("num_h"), "00");
    player.wait(3.1f);
    EXPECT_TRUE(player.sees("pic_meirenwu"));
    EXPECT_FALSE(player.sees("lay_time"));
  });
}

TEST(TaskBook, LeavesOutUnknownTasksAndFindsTheLevelForATask) {
  play([](Player& player) {
    setTasks(player, {{999, 0}, {kCherries, 0}});
    openBook(player);
    // 999 is not a row of the table and gets no cell. The single task left must not stand in
    // either outer cell.
    EXPECT_FALSE(player.sees("cell1") || player.sees("cell3"));

    std::vector<int> mud;
    for (int number = 1; number <= 48; ++number)
      if (AllLevelInfo::getInstance()->getBaseLevelInfoByIndex(number - 1)->getLevelModeType() ==
          LevelModeType::mud)
        mud.push_back(number);
    // Two such levels among the first 48 are needed, because mud[1] is used below.
    ASSERT_GE(mud.size(), 2u);
    // The last argument is the number of levels passed, and the choice is the latest fitting level
    // within reach, the next new one included. If mud[1] were 20, 18 passed levels would still
    // give mud[0], and 19 would give 20. With none in reach, the first one is named.
    EXPECT_EQ(levelForTask(TaskKind::winLevelsOfMode, "2", 0), mud[0]);
    EXPECT_EQ(levelForTask(TaskKind::winLevelsOfMode, "2", mud[1] - 2), mud[0]);
    EXPECT_EQ(levelForTask(TaskKind::winLevelsOfMode, "2", mud[1] - 1), mud[1]);
    // When nothing fits, the answer is level 1, and so it is when no new level is left.
    EXPECT_EQ(levelForTask(TaskKind::collectElement, "no such thing", 20), 1);
    const int all = static_cast<int>(AllLevelInfo::getInstance()->levels().size());
    EXPECT_EQ(levelForTask(TaskKind::passNewLevels, "", all), 1);
    EXPECT_EQ(levelForTask(TaskKind::earnStars, "", all), all);
    // Adding 1 to the largest int would overflow, so the count has to be limited before the next
    // level is worked out.
    constexpr int kAbsurd = std::numeric_limits<int>::max();
    EXPECT_EQ(levelForTask(TaskKind::earnStars, "", kAbsurd), all);
    EXPECT_EQ(levelForTask(TaskKind::winLevelsOfMode, "none", kAbsurd), 1);

    // Here the route answers with a tip that names the level.
    player.showing<GameTask>()->goPage(TaskKind::winLevelsOfMode, "2");
    player.waitToRead(Logic::getStringByInt(EvtLayer::getzhstr("task_tip5"), mud[0]));
  });
}

}  // namespace
