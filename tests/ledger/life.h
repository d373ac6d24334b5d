#pragma once

#include <string>
#include <vector>

// What a player does, and what happens to him. Written as "no reply to harvest; harvest; away 5 h".
using Life = std::vector<std::string>;

Life randomLife(unsigned seed);

std::string textOf(const Life& life);
Life lifeOf(const std::string& text);
