#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "source/pelora/pay/pay_params.h"

// The orders that the player has placed, and who grants the goods of each. Only a success ends one: a store
// may report it after a failure, long after the screen has gone, or twice.
class PayOrders {
 public:
  using Paid = std::function<void(int)>;  // gets the price point

  void add(int pricePoint, const std::string& userdata, Paid onPaid);
  // The order server has given an order its id, and told the user data as the order carries them.
  void setTradeId(int pricePoint, const std::string& userdata, const std::string& tradeId);
  // Ends the order that a success is for. Empty when that was granted before, or nobody waits for it.
  Paid take(int pricePoint, const std::string& tradeId);

  // A success that came after a logout waits for the next record. Should the game end before, it is a
  // restored purchase (record_arrived.h), and gets the user data for it, which stores don't hand back.
  const pelora::pay::PayParams& wait(pelora::pay::PayParams success);
  std::vector<pelora::pay::PayParams> waiting;

 private:
  struct Order {
    int pricePoint;
    std::string userdata;
    Paid onPaid;
    std::string tradeId;  // "" until it is known
  };
  // The newest that fits, else the end.
  template <class Fits>
  std::vector<Order>::iterator newest(Fits fits);
  std::vector<Order>::iterator find(int pricePoint, const std::string& tradeId);

  std::vector<Order> open_;  // in the order in which they were placed
  std::set<std::string> paidIds_;
};
