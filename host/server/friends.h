#pragma once

#include "host/server/call.h"

// Friendships, and the mail between players. One side is always the player who calls.
namespace host::friends {

bool has(const Call& call, PlayerId other);
void add(const Call& call, PlayerId other);  // on both sides, however long their lists are
void remove(const Call& call, PlayerId other);

// Results that the game has a tip for.
constexpr int kOwnListFull = 2, kOtherListFull = 3;
int roomWith(const Call& call, PlayerId other);  // kDone when both trees allow one more friend

// What a letter is; the game shows or answers each in its own way.
enum class Mail : int {
  friendRequest = 1,
  friendNews = 2,  // the list of friends has changed
  lifeRequest = 3,
  life = 4,
  seatOffer = 5,
  treeHelpRequest = 8,
  treeHelp = 9,
};
// False when the same one waits there already.
bool send(const Call& call, PlayerId to, Mail type);
void takeBack(const Call& call, PlayerId to, Mail type);

struct Letter {
  int64_t id;
  PlayerId sender;
  Mail type;
};
std::optional<Letter> letter(const Call& call, int64_t id);  // only from the own mail box
// Does what the answer means and takes the letter out. A friend request stays while there is no room, and
// the result says so.
int answer(const Call& call, const Letter& letter, bool isYes);

}  // namespace host::friends
