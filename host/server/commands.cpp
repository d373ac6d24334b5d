/*
 * Maps command numbers to handler functions and holds helpers that the handlers share. A request's
 * number goes through handlerOf, which gives null for an unknown one, and needsLogin tells whether
 * the player must be known first. Handlers then use Call::other to reach another player and rank
 * to order a list.
 */
#include "host/server/commands.h"

#include <algorithm>
#include <map>

namespace host {

namespace {

// The argument of keptRecord is the number of the command that submits the record, so 1081 asks
// for what came with 1080. The two must change together.
const std::map<int, Handler> kHandlers = {
    {1001, login},
    {1002, signIn},
    {1003, friends},
    {1004, proposedFriends},
    {1005, addFriend},
    {1006, removeFriends},
    {1007, mail},
    {1008, answerMail},
    {1009, askForLives},
    {1018, submitData},
    {1019, socialAccountKnown},
    {1020, bindSocialAccount},
    {1023, levelResults},
    {1024, confirm},
    {1026, levelPassed},
    {1028, answerMails},
    {1029, dropMails},
    {1030, sendLife},
    {1047, rename},
    {1048, bindReward},
    {1049, levelRank},
    {1051, fruit},
    {1052, grabFruit},
    {1053, harvest},
    {1054, skins},
    {1055, buySkin},
    {1056, wearSkin},
    {1057, board},
    {1058, writeOnBoard},
    {1059, grabRecord},
    {1060, rain},
    {1061, friendsOfOther},
    {1062, friendsTrees},
    {1063, grabRank},
    {1064, cleanData},
    {1068, emptyList},  // friends who came by a shared link
    {1070, switches},
    {1072, confirm},
    {1073, keepRecord},  // the juice event
    {1074, juiceEvent},
    {1075, juiceRank},
    {1076, juiceRewardTaken},
    {1077, starRank},
    {1080, keepRecord},  // daily tasks
    {1081, keptRecord<1080>},
    {1082, keepRecord},  // the timed task
    {1083, keptRecord<1082>},
    {1084, timedTask},
    {1086, keepRecord},  // medals of the juice event
    {1087, keptRecord<1086>},
    {1088, keepRecord},  // medals in the profile
    {1089, keptRecord<1088>},
    {1091, askForTreeHelp},
    {1092, keepRecord},  // lives and chests of the side-line levels
    {1093, sideLine},
    {1094, submitSideLevel},
    {1095, sideLevels},
    {1098, submitSideLevels},
    {1099, signInStep},
    {1100, signInState},
    {1101, serverTime},
    {1103, emptyList},  // notices
    {1111, nothingToShare},
};

}  // namespace

Handler handlerOf(int cmd) {
  const auto found = kHandlers.find(cmd);
  return found == kHandlers.end() ? nullptr : found->second;
}

// A number that is not in the table counts as needing a login too.
bool needsLogin(int cmd) { return cmd != 1001 && cmd != 1019 && cmd != 1101; }

void rank(json& entries, const char* by, const char* place) {
  // Each entry must have the key, since reading a missing one from a const json is undefined. The
  // sort is stable: with 5, 9, 5 the 9 gets place 1, and the two fives get 2 and 3 in their former
  // order.
  std::stable_sort(entries.begin(), entries.end(),
                   [by](const json& a, const json& b) { return a[by] > b[by]; });
  for (size_t i = 0; i < entries.size(); ++i) entries[i][place] = i + 1;
}

// Gives a reference to what find returned and not a copy, so a handler that writes to it changes
// that same object.
json& Call::other() const {
  json* found = players.find(text("optid"));
  if (!found) throw Refusal{kBadRequest};
  return *found;
}

}  // namespace host
