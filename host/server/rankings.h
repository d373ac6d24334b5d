#pragma once

#include "host/server/call.h"

namespace host {

// A contest in which each player has one score, his best. Of equal ones the older player's is ahead.
struct Ranking {
  enum Kind : int {  // as the database has them
    stars = 1,
    level = 2,         // a round for each level
    sideLineMaps = 3,  // how many were passed
    sideLineMap = 4,   // a round for each map
    juice = 5,         // a round for each week
    activity = 6,      // a round for each cycle
  };
  Kind kind;
  int64_t round = 0;
};

namespace rankings {

void keepBest(const Call& call, Ranking ranking, int64_t score, int stars = 0);
int64_t scoreOf(const Call& call, Ranking ranking);  // 0 without one
// The player's scores in all rounds: objects with "round", "score" and "star".
json scoresOf(const Call& call, Ranking::Kind kind);

// The player's place from 1, among all or among those of his sales channel; 0 without a score.
int64_t placeOf(const Call& call, Ranking ranking);
int64_t placeInChannel(const Call& call, Ranking ranking);

struct Line {
  std::string id, name, head;
  int64_t score = 0;
  int64_t place = 0;
  int64_t star = 0, toplv = 0;  // of the player in the main line
};
using Lines = std::vector<Line>;

Lines best(const Call& call, Ranking ranking, int most);
Lines bestInChannel(const Call& call, Ranking ranking, int most, const std::string& package);
// The player and his friends: only those with a score, or the others too, with 0.
enum class Who { withScore, all };
Lines amongFriends(const Call& call, Ranking ranking, Who who);
Line ownLine(const Call& call, Ranking ranking);

}  // namespace rankings

}  // namespace host
