#pragma once

#include <map>
#include <string>

// The ready-made messages: one family for the own board and one for a friend's. They travel as codes, and
// each reader sees them in his own language.
enum class QuickFamily { ownBoard, friendsBoard };

constexpr int kQuickMessages = 15;

// The texts by their numbers, "1" to "15", from the sheet that shows them.
std::map<std::string, std::string> readQuickMessages(QuickFamily family);
std::string quickMessageCode(QuickFamily family, int number);
