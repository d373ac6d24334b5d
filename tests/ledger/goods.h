#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "logic/grants.h"
#include "net/records/tools.h"

// Counts by name, such as "diamonds", "item 4" or "stars of level 3". What is 0 is left out.
using Goods = std::map<std::string, int64_t>;

void add(Goods& goods, const Goods& more, int sign = 1);
Goods goodsOf(const ItemList& items);  // without those that begin to run out, or are used, with their arrival
Goods goodsOf(const Tools& tools);
Goods goodsOfPlayer();  // as the game has them now

// A chest waits on the map, or its content has come already.
Goods withOpenChests(const Goods& goods);
Goods withoutChests(Goods goods);
std::string chestOf(int level);

std::string difference(const Goods& noted, const Goods& owned);  // "fruit: 30 in place of 50"
