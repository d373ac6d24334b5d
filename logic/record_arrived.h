#pragma once

class Logic;
class PlayerInfo;
namespace pelora::pay {
class PayParams;
}

// A new device has no player until its first login has chosen the record. What comes before would be lost
// with the blank one.

// Until then. The first half of a social login tells no more than an id.
bool awaitsRecord(const PlayerInfo& player);

// Whether the login that brings this account has made it, just now.
bool isNewAccount(const PlayerInfo& account);

// Called for every record that a login has chosen, once the player has its id and goods and before he is
// saved.
void recordArrived(Logic& logic);

// A purchase that the platform has restored, to be granted then.
void keepForRecord(const pelora::pay::PayParams& purchase);
