#pragma once

#include <string>

class Logic;
class PlayerInfo;

// How a device leaves its guest (Logic::deviceRecord) for a social account (serverRecord). A request takes
// its sender when it is queued, so the order of the steps counts.

void sendAs(const PlayerInfo& player);  // all later requests are this player's
// With the next upload, as the server may know none of them
void submitResultsAgain(Logic& logic);
void submitSideMapsAgain(Logic& logic);
// A bound player stays himself, also under the new id that a server gives him that began anew.
bool isSameAccount(const PlayerInfo& player, const PlayerInfo& other);
bool movesToAnotherPlayer(Logic& logic);  // from the guest to an account that has a player already
bool guestLeadsOnSideLine(Logic& logic);
// The server forgets the guest. Without an account to move to he stays, as all that the player has.
void moveToSocialAccount(Logic& logic);

// The diamonds for having bound the account, which the server gives once (logic/claims.h).
constexpr int kBindReward = 30;
void claimBindReward(Logic& logic);  // unless the player has had them

// A social id opens its account, so the log gets only its end.
std::string forLog(const std::string& socialId);
