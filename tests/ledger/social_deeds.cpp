#include "tests/ledger/social_deeds.h"

#include "logic/claims.h"
#include "logic/logic.h"
#include "tests/host/server/rival.h"
#include "tests/ledger/home.h"
#include "tests/story/main_screen.h"
#include "tests/story/phone.h"

namespace {

using Argument = const std::string&;

host::Rival newFriend(Player& player, const char* name, host::RivalOptions options) {
  options.device = name + std::to_string(player.server().time());
  return {player.server(), name, options};
}

// Without the network he is in no team, and gets nothing.
void workInTeam(Player& player) {
  constexpr int kStages = 3;
  host::Rival leader = newFriend(player, "Ann", {.treeLevel = 2});
  const std::string team = leader.foundTeam(1, "Bees");
  logic().nt_submitdata(true, true);  // the server wants to know his tree
  logic().nt_joinGroup(team);
  player.frame(20);
  leader.startTeam();
  for (int stage = 0; stage < kStages; ++stage) leader.workForTeam();
}

void openTeamTasks(Player& player) {
  logic().nt_tasklist();
  player.frame(30);
}

// After the next task nobody could tell whether the last one's reward was taken.
void takeTeamReward(Player& player, Ledger& ledger, Argument) {
  openTeamTasks(player);
  if (!logic().taskList.hasRewards() && !claims::isNoted(logic(), Claim::teamTasks)) {
    comeHome(player, ledger);
    workInTeam(player);
    openTeamTasks(player);
  }
  tapIfThere(player, {"btn_reward1"});
}

// Each friend who has come by his link is worth a reward for every step that he has climbed.
void takeInviteReward(Player& player, Ledger&, Argument) {
  newFriend(player, "Bob", {.levels = 12}).comeByLinkOf(logic().player.getId());
  logic().nt_friendlist();
  logic().nt_sharebindlist();
  player.frame(20);
  if (!player.showing<MainScene>()) return;  // his session had ended
  MainScene::find()->jumpToScene("hyyq");
  player.wait(1.5f);
  tapIfThere(player, {"btn_blue"});
}

// Only the first link that he follows pays.
void comeByLink(Player& player, Ledger&, Argument) {
  phone::openInvitation(newFriend(player, "Cat", {}).id());
  player.frame(30);
  tapIfThere(player, {"btn_get"});
}

}  // namespace

std::vector<Deed> socialDeeds() {
  return {
      {.name = "take a team's reward",
       .weight = 4,
       .request = "takeTeamReward",
       .act = takeTeamReward,
       .isClaim = true},
      {.name = "take a reward for inviting",
       .weight = 4,
       .request = "inviteReward",
       .act = takeInviteReward,
       .isClaim = true},
      {.name = "come by a friend's link", .weight = 3, .request = "bindInviter", .act = comeByLink},
  };
}
