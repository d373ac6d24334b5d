/*
 * Drives the team commands through Rival players and checks what the server answers. The fixture
 * loads the game's tables, logs in two players and lets Ann found a team, so each test starts with
 * her as its only member and Bob free. In the answers to credit(), result 0 means that the work
 * counted, 2 that the task is over and 3 that the stage had already passed.
 */
#include "Classes/config/all_level_info.h"
#include "Classes/config/config_team_task.h"
#include "tests/host/server/server_fixture.h"

namespace {

// The tests go by the first task of the game's tables: time, a level, energy.
class ServerTeams : public ServerFixture {
 protected:
  ServerTeams() { tables.loadData(); }

  const CfgTeamTaskInfo& task() const { return *tables.getTeamTaskinfo(1); }
  // The stages of task 1 have the ids 101, 102 and so on.
  int goal(int stage) const { return tables.getSubTeamTaskinfo(100 + stage)->getGoal(); }
  JsonText gid() const { return {{"gid", team}}; }
  // The amount is the field that the stage counts, such as {"ptime", 60}; value is what the member
  // earns in the team's ranking.
  static host::ServerReply credit(Rival& member, int stage, JsonText::Member amount, int value = 10) {
    return member.send(Command::submitTeamProgress, {{"taskid", 1},
                                                     {"subid", stage},
                                                     amount,
                                                     {"value", value},
                                                     {"msg", "stage " + std::to_string(stage)}});
  }

  ConfigTeamTask tables;
  Rival ann{server, "Ann"}, bob{server, "Bob"};
  const std::string team = ann.foundTeam(1, "Pickers");
};

TEST_F(ServerTeams, RunATaskToItsRewardWhichEachGetsOnce) {
  EXPECT_THAT(bob.ask(Command::openTeams, {{"taskid", 1}}).each("groups", "name"), ElementsAre("Pickers"));
  bob.joinTeam(team);
  EXPECT_THAT(credit(ann, 1, {"ptime", 60}), IsRefused()) << "not started";
  EXPECT_THAT(bob.send(Command::startTeamTask, gid()), IsRefused());
  ann.startTeam();
  EXPECT_THAT(ann.send(Command::startTeamTask, gid()), IsRefused());

  // One short of the goal, so it is Bob's credit that ends the stage.
  EXPECT_EQ(credit(ann, 1, {"ptime", goal(1) - 1}, 30).body.number("task/ptime"), goal(1) - 1);
  const host::ServerReply next = credit(bob, 1, {"ptime", 600});
  EXPECT_THAT(next, HasResult(0));
  EXPECT_EQ(next.body.number("task/subid"), 2);
  // Stage 1 is over by now, so neither the 5 nor the value of 1000 may count, here or in the
  // ranking below.
  const host::ServerReply late = credit(ann, 1, {"pstage", "5"}, 1000);
  EXPECT_THAT(late, HasResult(3));
  EXPECT_EQ(late.body.text("task/pstage"), "0#0#0");

  // The team must come back still at stage 2 and with its earlier credits, which the ranking below
  // includes.
  server.restart();
  for (Rival* member : {&ann, &bob}) member->login();
  // The goal of stage 2 is the id of a level; the amount to reach is that level's first target
  // count.
  const int mud = AllLevelInfo().getBaseLevelInfoById(goal(2))->getTaskTarget().targetCounts.at(0);
  EXPECT_EQ(credit(ann, 2, {"pstage", std::to_string(mud - 1)}, 30).body.number("task/subid"), 2);
  EXPECT_EQ(credit(bob, 2, {"pstage", "1"}).body.number("task/subid"), 3);
  EXPECT_THAT(credit(bob, 3, {"pjx", goal(3)}, 20), HasResult(2));
  EXPECT_THAT(credit(ann, 3, {"pjx", goal(3)}), HasResult(2)) << "too late, and no second reward";

  // Only credits that counted add up: Ann has 30 + 30 = 60 and Bob 10 + 10 + 20 = 40, out of 100.
  EXPECT_THAT(bob.ask(Command::teamRank, gid()).each("rank", "rate"), ElementsAre("60.0", "40.0"));
  // Newest first; the two credits that came too late leave no message.
  EXPECT_THAT(bob.ask(Command::teamMessages, gid()).each("groupmsgstr", "msg"),
              ElementsAre("stage 3", "stage 2", "stage 2", "stage 1", "stage 1"));
  for (Rival* member : {&ann, &bob}) {
    const JsonText list = member->ask(Command::teamTasks);
    EXPECT_FALSE(list.has("ing"));
    EXPECT_EQ(list.text("finish"), "1");
    EXPECT_EQ(list.text("reward"),
              "1#" + std::to_string(task().getDemand()) + ",2#" + std::to_string(task().getGold()));
    EXPECT_TRUE(list.has("firstreward"));
    EXPECT_THAT(member->send(Command::takeTeamReward), HasResult(0));
    EXPECT_THAT(member->send(Command::takeTeamReward), HasResult(1));
    EXPECT_FALSE(member->ask(Command::teamTasks).has("reward"));
  }

  // A second run of the same task brings the reward again, but not the one for the first time.
  EXPECT_NE(ann.foundTeam(1, "Again"), team);
  ann.startTeam();
  for (int stage = 1; stage <= task().getMax(); ++stage) ann.workForTeam();
  EXPECT_TRUE(ann.ask(Command::teamTasks).has("reward"));
  EXPECT_FALSE(ann.ask(Command::teamTasks).has("firstreward"));
}

TEST_F(ServerTeams, NeedEveryKindOfAnOrder) {
  Rival cat(server, "Cat", {.treeLevel = 2});
  cat.foundTeam(2, "Cooks");
  cat.startTeam();
  const auto collect = [&](const char* fruit) {
    return cat.ask(Command::submitTeamProgress, {{"taskid", 2}, {"subid", 1}, {"pstage", fruit}})
        .number("task/subid");
  };
  // The third kind is still at 0, so the stage stays. The next call fills it and brings the first
  // kind to 4294967294 in all, more than an int holds, and the stage must still end.
  EXPECT_EQ(collect("2147483647#2147483647#0"), 1);
  EXPECT_EQ(collect("2147483647#0#2147483647"), 2);
}

TEST_F(ServerTeams, TakeOnlyWhoIsFreeWhileThereIsRoom) {
  EXPECT_THAT(ann.send(Command::createTeam, {{"taskid", 1}}), IsRefused()) << "she has one";
  EXPECT_THAT(bob.send(Command::createTeam, {{"taskid", 2}}), IsRefused()) << "his tree is too low";
  EXPECT_THAT(bob.send(Command::createTeam, {{"taskid", 99}}), IsRefused());
  for (const int command : {Command::teamRank, Command::teamMessages, Command::quitTeam})
    EXPECT_THAT(bob.send(command, gid()), IsRefused()) << command;
  EXPECT_THAT(ann.send(Command::kickFromTeam, gid()), IsRefused());

  // Ann is already a member, so a team of 5 would take 4 more. Each Rival object is gone at once,
  // but its player stays in the team.
  for (int members = 1; members < task().getNumb(); ++members) Rival(server, "").joinTeam(team);
  EXPECT_THAT(bob.send(Command::joinTeam, gid()), HasResult(1));
  ann.ask(Command::quitTeam, gid());
  bob.joinTeam(team);
  // When the leader quits, another member takes her place.
  EXPECT_NE(bob.ask(Command::teamTasks).text("group/leader"), ann.id());

  // An empty name is replaced by the founder's.
  const std::string second = ann.foundTeam(1, "");
  EXPECT_EQ(ann.ask(Command::teamTasks).text("group/name"), "Ann");
  ann.startTeam();
  EXPECT_THAT(Rival(server, "").send(Command::joinTeam, {{"gid", second}}), HasResult(1));
  // With Bob the first team is full again, yet it is listed; the second has started and is not.
  EXPECT_THAT(bob.ask(Command::openTeams, {{"taskid", 1}}).each("groups", "id"), ElementsAre(team));
}

TEST_F(ServerTeams, EndWithTheirLastMemberOrTheirTime) {
  ann.ask(Command::quitTeam, gid());
  EXPECT_THAT(bob.send(Command::joinTeam, gid()), IsRefused());
  // The id of a team that is gone is not given out again.
  EXPECT_NE(ann.foundTeam(1, "Slow"), team);
  ann.startTeam();
  // When exactly the allowed time has passed, the task is already over.
  server.advance(task().getTime());
  EXPECT_THAT(credit(ann, 1, {"ptime", goal(1)}), HasResult(2));
  const JsonText list = ann.ask(Command::teamTasks);
  EXPECT_FALSE(list.has("ing") || list.has("reward"));
  // This is a check too: foundTeam() throws if the expired team still holds her.
  ann.foundTeam(1, "Quick");
}

TEST_F(ServerTeams, InviteFriends) {
  Rival cat(server, "Cat"), dan(server, "Dan"), stranger(server, "Eve");
  for (Rival* other : {&cat, &dan}) bob.befriend(other->id());
  // The invited go as ids joined by commas. Eve is no friend of Bob's, so no invitation reaches
  // her, which a type other than 0 shows.
  const std::string own = bob.foundTeam(1, "Ours", cat.id() + ',' + dan.id() + ',' + stranger.id());
  EXPECT_NE(stranger.ask(Command::teamInvitation).number("type"), 0);

  // Here 1 accepts and 0 declines, the reverse of the state in Rival::answerMail().
  for (const auto& [invited, answer] : {std::pair(&cat, 1), {&dan, 0}}) {
    const JsonText invitation = invited->ask(Command::teamInvitation);
    EXPECT_EQ(invitation.number("type"), 0);
    EXPECT_EQ(invitation.text("optid"), bob.id());
    const JsonText reply{{"msgid", invitation.text("msgid")}, {"type", answer}};
    // Even with the right msgid, only the invited player can answer.
    EXPECT_THAT(stranger.send(Command::answerTeamInvitation, reply), IsRefused());
    invited->ask(Command::answerTeamInvitation, reply);
    EXPECT_EQ(invited->ask(Command::teamTasks).text("group/id"), answer == 1 ? own : "");
    EXPECT_NE(invited->ask(Command::teamInvitation).number("type"), 0);
  }
  EXPECT_THAT(bob.ask(Command::friendsTeamStates).each("", "state"), ElementsAre("1", "0"));
}

}  // namespace
