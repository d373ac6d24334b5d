#pragma once

#include <string>

class Logic;
class PlayerInfo;

// The steps by which a device leaves its guest (Logic::deviceRecord) for a social account (serverRecord).
// A request takes its sender when it is queued, so their order counts.

void sendAs(const PlayerInfo& player);  // all later requests are this player's
// Asks the server, in the guest's name, to forget him. Follow it with sendAsSocialAccount().
void clearGuestOnServer(Logic& logic);
void sendAsSocialAccount(Logic& logic);
void fetchSocialData(Logic& logic);  // tree, friends, mail and shop
void submitSideLine(Logic& logic);   // all that the device has of it

// A social id opens its account, so the log gets only its end.
std::string forLog(const std::string& socialId);
