/*
 * Plays a team task through the game's own screens, from the founding of a group to its reward,
 * while rivals on the test's server act as the other members. What a rival does reaches the
 * screens by way of the server, so the stories ask for the task list again before they look for
 * its effect. The first story leads a group, the second joins others by list and by invitation,
 * and the last test works out credits without a screen.
 */
#include "Classes/config/config_team_task.h"
#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "Classes/scene/tasks/group_list_scene.h"
#include "Classes/scene/tasks/group_pop_msg.h"
#include "Classes/scene/tasks/new_group_scene.h"
#include "Classes/scene/tasks/t_task_list_scene.h"
#include "Classes/scene/tasks/task_group_scene.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "tests/host/server/rival.h"
#include "tests/story/levels.h"
#include "tests/story/main_screen.h"
#include "tests/story/story.h"

namespace {

// The pause gives the answer time to arrive before the search begins. Without it, a scene of the
// same type that is already showing would be found at once, still with its old numbers.
template <class Screen>
void askServerAndFind(Player& player) {
  logic().nt_tasklist();
  player.wait(0.3f);
  player.waitFor<Screen>();
}

// Energy is set to an exact amount before the tap, so whatever is left afterwards tells what the
// step has cost.
void work(Player& player, int energy) {
  logic().player.setZdEnegy(energy);
  player.tap("btn_start");
  player.wait(0.3f);
}

TEST(TeamTask, RunsFromItsFoundingToItsReward) {
  play({.passed = 12}, [](Player& player) {
    main_screen::enter(player);
    askServerAndFind<TTaskListScene>(player);
    EXPECT_TRUE(player.sees("task3/unlock"));
    player.picture("team_tasks");
    player.tap("task1");
    player.waitFor<GroupListScene>();
    player.picture("team_no_groups");
    player.tap("btn_create");
    player.waitFor<NewGroupScene>();
    player.tap("gname_box");
    player.type("The Busy Bees of the Orchard");
    player.picture("team_new");
    // Founding a group costs 100 gold. With 99 the tap must not even reach the server, and with
    // 100 the purse is empty afterwards.
    logic().player.setGold(99);
    player.tap("btn_create");
    EXPECT_TRUE(player.server().arrivals(Command::createTeam).empty());
    logic().player.setGold(100);
    player.tap("btn_create");
    player.waitFor<TaskGroupScene>();
    EXPECT_EQ(logic().player.getGold(), 0);
    // The name is cut after 20 characters, so the last word that was typed is lost.
    EXPECT_EQ(logic().taskList.group.name, "The Busy Bees of the");
    player.picture("team_start");

    host::Rival ann(player.server(), "Ann");
    ann.joinTeam(logic().taskList.group.id);
    player.tap("btn_start");
    player.node("img_jt");
    // Without energy nothing may be submitted. The next call, with two energy, spends both and
    // brings the clock to 25 minutes.
    work(player, 0);
    EXPECT_TRUE(player.server().arrivals(Command::submitTeamProgress).empty());
    work(player, 2);
    EXPECT_EQ(player.text("time1"), "25m");
    EXPECT_EQ(logic().player.getZdEnegy(), 0);
    askServerAndFind<TaskGroupScene>(player);
    EXPECT_TRUE(player.reads("1500"));
    player.picture("team_time");
    work(player, 3);
    // The earlier work has been submitted too, so only the newest arrival belongs to these three
    // energy.
    EXPECT_EQ(player.server().arrivals(Command::submitTeamProgress).back().body.number("ptime"), 300);

    player.picture("team_mud");
    work(player, 2);
    // This stage is worked on by playing a level, and its start takes one of the two energy.
    EXPECT_EQ(logic().player.getZdEnegy(), 1);
    levels::waitForStart(player);
    levels::win(player);
    player.waitFor<GameStateLayer>(levels::kUntilDialog);
    player.tap("btn_xy");
    // The credit has to be in before the scene is looked for, because the next stage begins only
    // with it.
    player.waitUntil("the level is credited", [] { return logic().taskList.ing.subid == 3; });
    player.waitFor<TaskGroupScene>();

    // One energy brings 40 of the 200 points. Ann's 100 leave 60 missing, which the three energy
    // further down more than cover, so the reward appears.
    work(player, 1);
    EXPECT_EQ(player.text("numb1"), "40/200");
    ann.workForTeam(100);
    askServerAndFind<TaskGroupScene>(player);
    player.tap("btn_rank");
    EXPECT_EQ(player.all("gxd2").size(), 2u);
    player.picture("team_points");
    work(player, 3);
    player.waitFor<GroupPopMsg>();
    player.picture("team_reward");
    // Diamonds are counted just before the reward is taken, so that only the reward shows in the
    // difference. Gold needs no such count: the founding left it at 0.
    const int diamonds = logic().player.getDiamond();
    player.tap("btn_reward1");
    player.waitUntilGone<GroupPopMsg>();
    EXPECT_EQ(logic().player.getDiamond(), diamonds + 5 + 5);
    EXPECT_EQ(logic().player.getGold(), 20);
    EXPECT_TRUE(player.sees("task1/name_bg2"));
  });
}

TEST(TeamTask, IsJoinedFromTheListOrByInvitationAndLeft) {
  play({.passed = 30}, [](Player& player) {
    logic().nt_submitdata(true, true);
    main_screen::enter(player);
    host::Rival ann(player.server(), "Ann", {.treeLevel = 3}), bob(player.server(), "Bob", {.treeLevel = 3});
    ann.befriend(logic().player.getId());
    // Cat exists only for this statement, but her group stays on the server. With Dan and Eve it
    // has three members and is full. The returned id also begins the names of the group's nodes in
    // the list.
    const std::string full =
        host::Rival(player.server(), "Cat", {.treeLevel = 3}).foundTeam(2, "Cherry Pickers");
    for (const char* name : {"Dan", "Eve"})
      host::Rival(player.server(), name, {.treeLevel = 3}).joinTeam(full);
    const std::string open = bob.foundTeam(2, "Bob's Band");
    askServerAndFind<TTaskListScene>(player);
    player.tap("task2");
    player.node(full + "/img_full");
    // A full group shows its mark in place of the button to join.
    EXPECT_FALSE(player.sees(full + "/btn_join"));
    player.picture("team_groups");
    player.tap(open + "/btn_join");
    player.waitFor<TaskGroupScene>();
    player.tap("btn_start");
    EXPECT_TRUE(player.server().arrivals(Command::startTeamTask).empty()) << "only the leader starts";
    bob.startTeam();
    bob.workForTeam(7, "Bob has picked a lot of fruit, and tells everybody about it at very great length.");
    askServerAndFind<TaskGroupScene>(player);
    // Only the part before the slash comes from Bob's work. The goal behind it is left open here.
    EXPECT_THAT(player.text("numb3"), testing::StartsWith("7/"));
    player.picture("team_orders");
    player.tap("help");
    player.picture("team_info");
    player.tap("btn_likaijiandui");
    player.waitFor<TTaskListScene>();

    host::Rival fay(player.server(), "Fay", {.treeLevel = 3});
    fay.befriend(logic().player.getId());
    // The player's id as the last argument turns the founding into an invitation for the player.
    fay.foundTeam(3, "Unwanted", logic().player.getId());
    askServerAndFind<GroupPopMsg>(player);
    player.tap("btn_jujue");
    askServerAndFind<TTaskListScene>(player);
    EXPECT_FALSE(player.showing<GroupPopMsg>()) << "an invitation is refused for good";

    const std::string anns = ann.foundTeam(3, "Watch", logic().player.getId());
    askServerAndFind<GroupPopMsg>(player);
    player.picture("team_invitation");
    player.tap("btn_tongxizudui");
    player.waitFor<TaskGroupScene>();
    EXPECT_EQ(logic().taskList.group.id, anns);
    ann.startTeam();
    // Three finished rounds put the light at three quarters of its bar, as checked below.
    for (int stage = 1; stage < 4; ++stage) ann.workForTeam();
    askServerAndFind<TaskGroupScene>(player);
    EXPECT_FLOAT_EQ(player.node("img_light")->x(), player.node("img_light_bg")->size().width * 3 / 4);
    player.picture("team_boss");

    // Each notice is closed before the next one opens, so the check for a closed dialog is about
    // that notice alone. The number of the kind is part of the picture's name, so renumbering the
    // kinds renames the pictures.
    for (const auto kind : {GroupPopMsg::kGroupFull, GroupPopMsg::kMemberInfo, GroupPopMsg::kTaskStarted,
                            GroupPopMsg::kLeftGroup}) {
      player.open(GroupPopMsg::create(kind));
      player.picture("team_notice_" + std::to_string(kind));
      player.tap("btn_close");
      EXPECT_FALSE(player.showing<GroupPopMsg>());
    }
  });
}

// Runs in English only, because whole sentences are compared.
TEST(TeamCredit, CountsOnlyWhatWasStillMissing) {
  play({.edition = Edition::english}, [](Player&) {
    TaskTarget orders, boss, ladybugs;
    orders.levelMode = LevelModeType::order;
    orders.targetTypes = {"cherry", "pear", "grape"};
    orders.targetCounts = {10, 8, 12};
    boss.levelMode = LevelModeType::boss;
    boss.counts = 100;
    ladybugs.levelMode = LevelModeType::ladybug;
    ladybugs.targetCounts = {9};
    // The rates are set here so that the sums below don't hang on the game's configuration.
    ConfigTeamTask::getInstance()->orderrate = 1.5f;
    ConfigTeamTask::getInstance()->bossrate = 1;
    // In the first case 5, 8 and 0 fruits are missing, so 3, 10 and 2 collected ones count as 3 +
    // 8 + 0 = 11. Times 1.5 that is 16.5, cut to 16, while the message still names all that was
    // collected. In the second, 50 cherries where 10 were wanted must not count against the
    // others: only two grapes count, which makes 3. In the last, the ladybugs lack 7 of 9, and
    // results beyond the single target are ignored.
    const struct {
      const TaskTarget& target;
      team::Amounts done, results;
      int value;
      const char* message;
    } cases[] = {
        {orders,
         {5, 0, 12},
         {3, 10, 2},
         16,
         "Ann collected 3 cherries, 10 pears and 2 grapes, for 16 points."},
        {orders, {50, 8, 10}, {3, 3, 3}, 3, "Ann completed the orders, for 3 points!"},
        {boss, {60}, {40}, 40, "Ann drove the boss away!"},
        {boss, {60}, {39}, 39, "Ann dealt the boss 39 damage, for 39 points."},
        {ladybugs, {2}, {20, 5, 5}, 7, ""},
    };
    for (const auto& [target, done, results, value, message] : cases) {
      const team::Credit credit = team::creditLevel(target, done, results, "Ann");
      EXPECT_EQ(credit.value, value) << message;
      EXPECT_EQ(credit.message, message);
    }

    CfgSubTeamTaskInfo stage;
    stage.goal = 50;
    stage.rate = 2;
    EXPECT_EQ(team::creditPoints(stage, 45, 1, "Ann").amount, 10);
    EXPECT_EQ(team::creditPoints(stage, 45, 1, "Ann").message, "Ann put in 20 energy, for 15 points.");
    // With 60 the stage is already past its goal of 50, so the credit is 0 and not a negative
    // amount.
    EXPECT_EQ(team::creditTime(stage, 60, 3, "Ann").amount, 0);
  });
}

}  // namespace
