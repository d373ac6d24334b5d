#pragma once

#include <map>
#include <string>

#include "net/records/pass_list_rec.h"

class Logic;

// What one request tells the server of the player's progress. It travels as that request's callback, so that
// a good answer confirms just this, whatever was won, bought or sent meanwhile.
struct Upload {
  struct Result {
    int star;
    int score;
  };

  std::string playerId;
  std::map<int, Result> results = {};  // by level of the main line
  std::string goods = {};              // as goodsOf() has them; empty when the request carries none

  void operator()(int) const;
};

// Money, items and tree, as one text that names the player.
std::string goodsOf(const Logic& logic);
// Whether he has any that no good answer has confirmed. The last one's goods are kept in the settings store.
bool hasUnconfirmedGoods(const Logic& logic);
bool hasUnconfirmedResults(const Logic& logic);
int confirmedStars(const Logic& logic);
void forgetConfirmedGoods();  // the server has lost them

// Whether results of levels that he has passed are not on this device.
bool lacksResults(const Logic& logic);
