/*
 * Checks that a payment is matched to the order it belongs to and counts once. An order is added
 * with its price point and data, may get a trade id later, and is used up by take() or wait().
 */
#include "logic/pay_orders.h"

#include <gtest/gtest.h>

namespace {

TEST(PayOrders, ASuccessGrantsWhatItsOwnOrderIsFor) {
  PayOrders orders;
  std::string granted;
  const auto place = [&](const char* name, const char* userdata) {
    orders.add(1, userdata, [&granted, name](int) { granted += name; });
  };
  const auto pay = [&](const char* tradeId) {
    granted.clear();
    if (const auto onPaid = orders.take(1, tradeId)) onPaid(1);
    return granted;
  };
  place("hammer", "5_1");
  place("drill", "6_1_7_1_8_1_9_1_10_1");  // longer than an order's data can be
  orders.setTradeId(1, "5_1", "first");
  // The stored data is cut to 15 characters, so the trade id finds its order by the shortened
  // text.
  orders.setTradeId(1, "6_1_7_1_8_1_9_1", "second");
  EXPECT_EQ(pay("second"), "drill");
  EXPECT_EQ(pay("first"), "hammer");

  place("cancelled", "");
  EXPECT_EQ(pay("first"), "") << "it was told twice";
  place("with an id", "");
  orders.setTradeId(1, "", "third");
  EXPECT_EQ(orders.take(2, "of another price point"), nullptr);
  // An id that was never set falls to an order still without one, while "first", already taken,
  // found nothing above.
  EXPECT_EQ(pay("unheard of"), "cancelled") << "the newest without an id";
  EXPECT_EQ(pay(""), "with an id");
  EXPECT_EQ(pay(""), "");
}

TEST(PayOrders, ASuccessThatWaitsIsForItsGoodsOnce) {
  PayOrders orders;
  const auto goods = [&](const char* tradeId) {
    pelora::pay::PayParams success;
    success.setPayId(1);
    success.setTradeId(tradeId);
    return orders.wait(success).getUserdata();
  };
  for (const char* id : {"granted", "waits"}) {
    orders.add(1, "5_1", [](int) {});
    orders.setTradeId(1, "5_1", id);
  }
  orders.add(1, "cancelled", {});
  orders.take(1, "granted");
  EXPECT_EQ(goods("granted"), "");
  EXPECT_EQ(goods("waits"), "5_1");
  EXPECT_EQ(goods("waits"), "") << "it was told twice";
}

}  // namespace
