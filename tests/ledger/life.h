#pragma once

#include <string>
#include <vector>

// What a player does, and what happens to him. Written as "reply lost: harvest; harvest; away 4 h".
using Life = std::vector<std::string>;

Life randomLife(unsigned seed);

std::string textOf(const Life& life);
Life lifeOf(const std::string& text);
