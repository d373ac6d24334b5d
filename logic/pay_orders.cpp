/*
 * Matches reported payments to the orders placed in this run. add() opens an order, setTradeId()
 * gives it its id, and take() closes it and hands out its callback once per trade id.
 */
#include "logic/pay_orders.h"

#include <algorithm>
#include <iterator>
#include <utility>

void PayOrders::add(int pricePoint, const std::string& userdata, Paid onPaid) {
  pelora::pay::PayParams order;  // keeps no more of a long text than comes back
  order.setUserdata(userdata);
  open_.push_back({pricePoint, order.getUserdata(), std::move(onPaid), {}});
}

template <class Fits>
std::vector<PayOrders::Order>::iterator PayOrders::newest(Fits fits) {
  const auto found = std::find_if(open_.rbegin(), open_.rend(), fits);
  // base() points one past the element found, hence the step back.
  return found == open_.rend() ? open_.end() : std::prev(found.base());
}

void PayOrders::setTradeId(int pricePoint, const std::string& userdata, const std::string& tradeId) {
  const auto order = newest([&](const Order& one) {
    return one.tradeId.empty() && one.pricePoint == pricePoint && one.userdata == userdata;
  });
  if (order != open_.end()) order->tradeId = tradeId;
}

std::vector<PayOrders::Order>::iterator PayOrders::find(int pricePoint, const std::string& tradeId) {
  const bool hasId = !tradeId.empty();
  const auto order = hasId ? newest([&](const Order& one) { return one.tradeId == tradeId; }) : open_.end();
  if (order != open_.end()) return order;
  // With an id that no order has, only orders still without one may fit by price point; one with
  // another id belongs to another purchase.
  return newest(
      [&](const Order& one) { return one.pricePoint == pricePoint && (!hasId || one.tradeId.empty()); });
}

PayOrders::Paid PayOrders::take(int pricePoint, const std::string& tradeId) {
  // The id is noted even if no order is found, so a repeated report gets an empty callback too.
  if (!tradeId.empty() && !paidIds_.insert(tradeId).second) return {};
  const auto order = find(pricePoint, tradeId);
  if (order == open_.end()) return {};
  Paid onPaid = std::move(order->onPaid);
  open_.erase(order);
  return onPaid;
}

// The order stays open, only its user data is copied. The reference holds until the waiting list
// changes.
const pelora::pay::PayParams& PayOrders::wait(pelora::pay::PayParams success) {
  const std::string tradeId = success.getTradeId();
  const bool isToldAgain =
      !tradeId.empty() && (paidIds_.contains(tradeId) ||
                           std::ranges::count(waiting, tradeId, &pelora::pay::PayParams::getTradeId) > 0);
  const auto order = isToldAgain ? open_.end() : find(success.getPayId(), tradeId);
  if (order != open_.end()) success.setUserdata(order->userdata);
  return waiting.emplace_back(std::move(success));
}
