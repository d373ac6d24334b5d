#pragma once

#include <functional>
#include <map>
#include <string>

// Redeem codes ("duihuanma"): the player types a code, and the maker's server says what it gives.
namespace pelora::dhm {

struct DhmData {
  static constexpr int granted = 1;   // the one state that gives a reward
  static constexpr int noAnswer = 4;  // the request failed

  int price = 0;  // the reward as one number
  std::string msg;
  int state = -1;                       // -1: the reply told none
  std::map<std::string, int> priceMap;  // or the reward as items and their counts
};

bool isEnable();

// Returns at once. The callback gets the answer on the main thread, within ten seconds.
void use(const std::string& code, const std::function<void(DhmData)>& callback);
DhmData request(const std::string& code);  // blocks

}  // namespace pelora::dhm
