#pragma once

#include <random>
#include <string>
#include <vector>

#include "host/server/calendar.h"
#include "host/server/database.h"
#include "host/server/rules.h"
#include "host/server/sessions.h"

namespace host {

// Ends a request: nothing of it has happened, and the reply has this error and no content. Where the game
// takes any reply without an error for a yes, this is the only way to say no.
struct Refusal {
  enum : int { malformed = 400, notAllowed = 403, unknown = 404, tooLate = 409, serverFault = 500 };
  int error;
};
inline void refuseUnless(bool holds, int error) {
  if (!holds) throw Refusal{error};
}

// The content of most replies.
inline json result(int value) { return {{"result", value}}; }
constexpr int kDone = 0, kNotDone = 1;

// One request, with all that answering it may use.
struct Call {
  Database& db;
  const Rules& rules;
  const json& settings;  // the operator's data
  Sessions& sessions;
  std::mt19937& random;
  const json& envelope;
  const json& body;
  int64_t now;
  PlayerId me;  // 0 for what may be asked without a login

  int64_t today() const { return dayOf(now); }
  Call as(PlayerId player) const {
    Call other = *this;
    other.me = player;
    return other;
  }

  // Members of the body; missing ones are "" and 0. What no game sends is refused: a text longer than so
  // many bytes, a number beyond 32 bits, a count below 0.
  static constexpr size_t kShortText = 1024, kLongText = 1 << 20;
  std::string text(const char* key, size_t longest = kShortText) const;
  int number(const char* key) const;
  int count(const char* key) const;
  std::string header(const char* key) const;  // a text of the envelope
  PlayerId other() const;                     // whom "optid" names; refused when there is none
  // The ids in a text like "1001#1002"; what is no id is 0.
  std::vector<int64_t> ids(const char* key, char between = '#') const;

  // A small state of the player's own, by its name. One that was never kept is an empty object.
  json record(const char* name) const;
  void keepRecord(const char* name, const json& value) const;
};

int64_t idOf(const std::string& text);  // 0 for what is no id
// The parts of "a#b#c", without empty ones.
std::vector<std::string> split(const std::string& text, char between);
std::vector<int> countsOf(const std::string& text, char between);  // refuses what is no count

}  // namespace host
