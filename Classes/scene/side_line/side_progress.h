#pragma once

#include <string>

class BaseLevelInfo;
struct FxSubmitReq;

// How far the player has come on the side line. Maps, their three stages and the medals count from 1.
namespace side_line {

int mapCount();
int topMap();  // the next to play; one above the count when all are passed
const BaseLevelInfo* levelOf(int map, int stage);  // null when there is none
void passMap(int map);                             // a new one opens the next, and may bring a medal

// Tells the server of another number of lives. Logic's own record keeps what it has until the answer is
// there, and goes out again if none comes.
FxSubmitReq submissionOf(int lives);

inline constexpr int kMapsForMedal[] = {1, 5, 10, 15};
inline constexpr int kMedals = 4;
int medalFor(int mapsPassed);  // the best one earned; 0 for none
int medalWonAt(int map);       // whose ceremony follows that map; 0 for none
std::string medalPicture(int medal, bool isEarned = true);

}  // namespace side_line
