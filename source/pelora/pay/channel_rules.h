#pragma once

#include <set>
#include <string>
#include <vector>

// What the channel configuration's keys mean for payment. "zunel" lists, with commas between, the
// codes of the payment channels that are on.
namespace pelora::pay {

// The pay types that a "zunel" value allows. A single entry always means the default one.
std::set<int> payTypesOf(const std::string& zunel, int defaultPayType);

struct ZunelChange {
  std::vector<int> removedPayTypes;
  std::vector<std::string> newEntries;  // those that were not on before
};
ZunelChange compareZunel(const std::string& before, const std::string& now);

// The entry of a "giftSequence" at a position that counts from 1.
int giftFlagAt(const std::string& sequence, int position);

}  // namespace pelora::pay
