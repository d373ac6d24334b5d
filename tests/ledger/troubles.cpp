/*
 * Makes the deeds by which things go wrong with requests, replies, the network, sessions and the
 * store. A trouble is set on the test server or the phone ahead of the deed that it is to hit, and
 * a request uses it up or end() lifts it. The ledger hears of it just where goods or orders are
 * touched: in forgetHim, answerOrder and end(). A life has to pass through end() before its goods
 * are checked, or orders that still wait would be left open.
 */
#include "tests/ledger/troubles.h"

#include <map>

#include "Classes/scene/tutorial/ftue_manager.h"
#include "framework/names/commands.h"
#include "framework/names/tutorial_steps.h"
#include "logic/logic.h"
#include "tests/story/phone.h"

namespace troubles {
namespace {

using Trouble = host::TestServer::Trouble;
using Argument = const std::string&;

// Makes the text and the command from one word, so that the name in a life can't part from the
// request that it hits.
#define NAMED(command) \
  { #command, Command::command }
// deeds() hands out pointers into these names, so the map must outlive the deeds and stay
// unchanged.
const std::map<std::string, int> kRequests{NAMED(login),
                                           NAMED(serverTime),
                                           NAMED(socialAccountState),
                                           NAMED(bindReward),
                                           NAMED(cleanUserData),
                                           NAMED(submitData),
                                           NAMED(getData),
                                           NAMED(levelPassed),
                                           NAMED(submitSignIn),
                                           NAMED(signInState),
                                           NAMED(skins),
                                           NAMED(buySkin),
                                           NAMED(useSkin),
                                           NAMED(submitPaidItems),
                                           NAMED(friendList),
                                           NAMED(mailList),
                                           NAMED(answerMail),
                                           NAMED(answerMails),
                                           NAMED(invitedFriends),
                                           NAMED(inviteReward),
                                           NAMED(bindInviter),
                                           NAMED(systemMail),
                                           NAMED(takeMailReward),
                                           NAMED(treeState),
                                           NAMED(fruitInfo),
                                           NAMED(harvest),
                                           NAMED(confirmHarvest),
                                           NAMED(takeTreeFruit),
                                           NAMED(teamTasks),
                                           NAMED(takeTeamReward),
                                           NAMED(submitJuiceData),
                                           NAMED(juiceData),
                                           NAMED(takeJuiceReward),
                                           NAMED(submitJuiceMedal),
                                           NAMED(juiceMedal),
                                           NAMED(submitSideLineData),
                                           NAMED(sideLineData),
                                           NAMED(submitSideLevel),
                                           NAMED(submitSideLevels),
                                           NAMED(sideLevels),
                                           NAMED(activityConfig),
                                           NAMED(activityData),
                                           NAMED(submitActivityData),
                                           NAMED(submitActivityScore)};
#undef NAMED

// For the next request of that name
template <Trouble kTrouble>
void cause(Player& player, Ledger&, Argument request) {
  // Here it is late until somebody mends it, and whoever learns to harvest can't go on before.
  if (kTrouble == Trouble::held && FTUEManager::getInstance()->willDoFTUE(TutorialStep::harvestFirst)) return;
  // One request is hit and no more. at() throws for a name that is not in kRequests, so what a
  // deed gives as its request has to be listed there under the same word.
  player.server().cause(kTrouble, kRequests.at(request), 1);
}

void loseNetwork(Player& player, Ledger&, Argument) {
  // Both sides are set: the phone reports the network's state to the game, and the server can't be
  // reached whatever the game sends. This lasts until end().
  phone::answer("Utils.get_net_state", "0");
  player.server().cause(Trouble::unreachable);
}

void endSessions(Player& player, Ledger&, Argument) { player.server().restart(); }

// The game wipes the device then, which costs what the server has not got yet.
void forgetHim(Player& player, Ledger& ledger, Argument) {
  // Brings notUploaded_ and unheard_ up to date, from which noteLogout works out what he may lose.
  ledger.read(player.server().takeAnswers());
  player.server().replyWithWhole(Command::mailList, R"({"error": 1, "cmd": 200001})", 1);
  logic().nt_msglist();
  player.frame(20);
  // Takes the prepared reply back if no request has fetched it; otherwise a later one would log
  // him out without a note in the ledger.
  player.server().mend(Command::mailList);
  // Empty records are the sign that the device was wiped. Without it he is still logged in, and a
  // noted logout would allow for losses that never came.
  if (logic().passList.records.empty()) ledger.noteLogout();
}

// To the oldest order that waits for it
void answerOrder(Player& player, Ledger& ledger, Argument answer) {
  const bool isPaid = answer == "yes";
  // When no answer waits at the store, no order may be closed either, for the ledger's orders have
  // to leave in step with the phone's.
  if (!phone::releaseAnswer(isPaid ? phone::Answer::success : phone::Answer::cancel)) return;
  ledger.closeOrder(isPaid);
  player.frame(5);
}

}  // namespace

std::vector<Deed> deeds() {
  std::vector<const char*> requests;
  for (const auto& [name, command] : kRequests) requests.push_back(name.c_str());
  return {
      {.name = "request lost:",
       .weight = 3,
       .arguments = requests,
       .act = cause<Trouble::unreachable>,
       .needsHome = false},
      {.name = "reply lost:",
       .weight = 5,
       .arguments = requests,
       .act = cause<Trouble::replyLost>,
       .needsHome = false},
      {.name = "reply late:",
       .weight = 3,
       .arguments = requests,
       .act = cause<Trouble::held>,
       .needsHome = false},
      {.name = "no network", .weight = 4, .act = loseNetwork, .needsHome = false},
      {.name = "all is well",
       .weight = 7,
       .act = [](Player& player, Ledger& ledger, Argument) { end(player, ledger); },
       .needsHome = false},
      {.name = "sessions end", .weight = 5, .act = endSessions, .needsHome = false},
      {.name = "the server forgets him", .weight = 2, .act = forgetHim},
      {.name = "the store says",
       .weight = 4,
       .arguments = {"yes", "no"},
       .act = answerOrder,
       .needsHome = false},
  };
}

// Lifts the troubles of server and phone first and then lets the waiting orders through, each
// booked as paid, from the oldest on, until the phone has none left. The frames at the end give
// the game time to take in what has arrived.
void end(Player& player, Ledger& ledger) {
  player.server().mend();
  phone::answer("Utils.get_net_state", "1");
  while (phone::releaseAnswer()) ledger.closeOrder(true);
  player.frame(5);
}

}  // namespace troubles
