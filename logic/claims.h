#pragma once

#include <functional>
#include <string>
#include <vector>

#include "logic/grants.h"

class Logic;
struct Message;

// A reward that the server gives once. Its answer may come late or never, and it refuses a second request.
// So a claim that goes out is noted for its player in the settings store, with what it brings and costs, and
// the note is settled once: by the claim's own good answer, or by what the server next tells of its state.
struct Claim {
  // claim_rules.cpp says for each which requests take it, and which reply tells whether it was taken.
  enum Kind : int {
    binding,         // of a social account
    invitee,         // having come by a friend's link; the id is the friend's
    invitedFriend,   // the ladder's reward for one, up to a tier
    systemMail,      // with a post's id
    letter,          // a friend's lives, with the letter's id
    calendarDay,     // a step in a sign-in calendar; the id is Logic::nt_newsign()'s kind of it
    harvest,         // of the own tree
    teamTasks,       // all that wait
    juiceTiers,      // of the running juice event, up to a level
    lastJuiceRank,   // of the event before, with its juice as the id
    lastJuiceTiers,  // all that the event before still owes, with its juice as the id
    activityCycle,   // with its number and the activity's as the id: "2#57"
    sideLineChest,   // with its number as the id
    kindCount
  };

  Kind kind;
  std::string id = {};      // tells claims of one kind apart, of which several may be noted
  int level = 0;            // how far it goes, where the server keeps a count
  ItemList goods = {};      // a price is a count below 0
  std::string player = {};  // filled in with the note
};

namespace claims {

using Done = std::function<void(int)>;
enum PaidBy : int { ownAnswer = 0, serversState = 1 };  // values of Event::claimPaid

// Notes the claim, and lets "request" send it with the callback that it gets. The command's handler must tell
// that of a good result (kBeforeEvent in after_reply.h). Then the goods are paid and Event::claimPaid is
// raised, whatever has become of the screen. A refusal ends the note.
//
// While a note stands, its claim is not sent again: the game asks for the state, and goes on with the claim
// if that is open. So "request" may be called later, when its screen has gone, or not at all. False when
// neither could be sent.
//
// "next" is the sender's own callback, which hears all that the other one does.
bool send(Logic& logic, const Claim& claim, const std::function<void(Done)>& request, const Done& next = {});
// The same for claims that go out together. None of them may be noted.
bool sendAll(Logic& logic, std::vector<Claim> claims, const std::function<void(Done)>& request,
             const Done& next = {});

bool isNoted(const Logic& logic, Claim::Kind kind);  // any of them
bool isNoted(const Logic& logic, Claim::Kind kind, const std::string& id);

// Asks the server for the state of whatever is noted and needs no screen for it. Repeats no claim.
void askForStates(Logic& logic);

// The same in steps, for requests and replies that keep their own ways.
void note(const Logic& logic, Claim claim);
void pay(Logic& logic, Claim::Kind kind);  // all that are noted
void forget(const Logic& logic, Claim::Kind kind);
// The reply has paid: the player is saved before the note goes.
void settle(Logic& logic, Claim::Kind kind, const std::string& id = {});

// Whether a claim was paid since this was made.
class Watch {
 public:
  Watch(Logic& logic, const Claim& claim);
  ~Watch();
  Watch(const Watch&) = delete;
  Watch& operator=(const Watch&) = delete;

  bool sawPayment() const { return sawPayment_; }

 private:
  Logic& logic_;
  int listener_;
  bool sawPayment_ = false;
};

// --- For replies/dispatch.cpp ---

// The noted claims that this reply shows as taken; those that it shows as open are forgotten. To be called
// before the reply is applied, for that may send new requests; and what was taken is paid after it.
std::vector<Claim> takenBy(Logic& logic, const Message& reply);
void payTaken(Logic& logic, const std::vector<Claim>& taken);
void refusedBy(const Message& answer);  // an error

}  // namespace claims
