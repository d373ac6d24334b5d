#pragma once

#include <array>
#include <functional>
#include <span>

#include "logic/claims.h"

namespace engine {
class Counted;
}

enum class ClaimState { untold, open, taken };

// How game and server speak of one kind of claim.
struct ClaimRule {
  Claim::Kind kind;
  const char* name;             // in the settings store
  std::array<int, 2> requests;  // the commands that take it
  int state;                    // the one whose reply tells whether it was taken
  ClaimState (*read)(const engine::Counted& reply, const Claim& claim);
  void (*ask)(Logic& logic, std::function<void(int)> done);  // for that reply
  void (*mark)(Logic& logic, const Claim& claim) = nullptr;  // as taken, in the game's own records
  bool isBonus = false;                                      // the statistics are told
};

std::span<const ClaimRule> claimRules();  // by Claim::Kind
