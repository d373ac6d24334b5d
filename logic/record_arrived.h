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

// After a logout the device has had a player, and the next record replaces whatever a stranger does until
// then. The settings store keeps the note.
void notePlayerLeft();
bool hasPlayerLeft();

// Called for every record that a login has chosen, once the player has its id and goods and before he is
// saved.
void recordArrived(Logic& logic);

// A purchase to be granted then, also after a new start.
void keepForRecord(const pelora::pay::PayParams& purchase);
