/*
 * Checks the engine's small foundations: reference counts, the queue of posted calls, number
 * parsing and the conversions of Value. The counting tests watch a Record raise a counter as it
 * dies. They and the queue's test call drainAutoreleased() and runPosted() by hand, in place of a
 * frame.
 */
#include <gtest/gtest.h>

#include <limits>
#include <thread>

#include "engine/base/counted.h"
#include "engine/base/numbers.h"
#include "engine/base/post.h"
#include "engine/base/value.h"

namespace engine {
namespace {

struct Record : Counted {
  explicit Record(int* deaths) : deaths(deaths) {}
  Record(const Record&) = default;
  ~Record() override { ++*deaths; }
  int* deaths;
};

TEST(Counted, CopiesCountForThemselves) {
  int deaths = 0;
  auto* held = new Record(&deaths);
  held->retain();
  held->retain();
  {
    Record byValue = *held;
    // A copy starts at 1 whatever the original's count, and assigning it back leaves the target's
    // 3, one from new and two from retain().
    EXPECT_EQ(byValue.referenceCount(), 1);
    static_cast<Counted&>(*held) = byValue;
    EXPECT_EQ(held->referenceCount(), 3);
  }
  EXPECT_EQ(deaths, 1);
  std::thread([&] { delete held; }).join();  // plain delete works at any count, on any thread
  EXPECT_EQ(deaths, 2);
}

TEST(Counted, AutoreleasedObjectsLiveUntilTheFrameEnds) {
  int deaths = 0;
  auto* dropped = new Record(&deaths);
  dropped->autorelease();
  auto* kept = new Record(&deaths);
  kept->autorelease();
  // The holder's own reference keeps the object alive through the drain, which takes just the
  // autoreleased one.
  Held<Record> holder = kept;
  EXPECT_EQ(deaths, 0);
  drainAutoreleased();
  EXPECT_EQ(deaths, 1);
  holder = nullptr;
  EXPECT_EQ(deaths, 2);
}

TEST(Post, RunsInOrderNeverInsideAndRepostsWaitForTheNextFrame) {
  // The queue is global, and leftovers of other tests would run among these.
  dropPosted();
  std::string order;
  post([&] {
    order += 'A';
    post([&] { order += 'D'; });
  });
  // Joined before C is posted, so that B's place in the order is certain.
  std::thread([&] { post([&] { order += 'B'; }); }).join();
  post([&] { order += 'C'; });
  EXPECT_EQ(order, "");
  runPosted();
  EXPECT_EQ(order, "ABC");
  runPosted();
  EXPECT_EQ(order, "ABCD");
}

TEST(Numbers, AreReadAsFarAsTheyGo) {
  constexpr int64_t most = std::numeric_limits<int64_t>::max();
  // Reading stops at the first character that does not fit, so 1e9 is 1 as a whole number; one out
  // of range gives the nearest limit. The least is written as -most - 1, as its positive would
  // overflow.
  const std::pair<std::string_view, int64_t> whole[] = {{"", 0},
                                                        {"x1", 0},
                                                        {" \t+7x", 7},
                                                        {"-8,5", -8},
                                                        {"+-8", 0},
                                                        {"9223372036854775807", most},
                                                        {"1e9", 1},
                                                        {"1 2", 1},
                                                        {"99999999999999999999", most},
                                                        {"-99999999999999999999", -most - 1}};
  for (const auto& [text, number] : whole) EXPECT_EQ(leadingNumber<int64_t>(text), number) << text;
  const std::pair<std::string_view, double> fractions[] = {{"-0.5px", -0.5}, {" +1e3", 1000}, {".5", 0.5},
                                                           {"1,5", 1},       {"nano", 0},     {"-inf", 0}};
  for (const auto& [text, number] : fractions) EXPECT_EQ(leadingNumber<double>(text), number) << text;
  // The view ends before the 5, with no terminator there, so a reader that ran on would give
  // 12.75.
  EXPECT_EQ(leadingNumber<double>(std::string_view("12.75").substr(0, 4)), 12.7) << "not past the end";
}

TEST(Value, ConvertsBetweenKinds) {
  EXPECT_TRUE(Value("").asBool());
  EXPECT_FALSE(Value("0").asBool());
  EXPECT_FALSE(Value("false").asBool());
  EXPECT_FALSE(Value().asBool());
  EXPECT_EQ(Value("-12.7 apples").asInt(), -12);
  EXPECT_EQ(Value("apples").asInt(), 0);
  EXPECT_EQ(Value("1e300").asInt(), 2147483647);
  EXPECT_EQ(Value(ValueMap{{"a", 1}}).asText(), "");
  EXPECT_EQ(Value(0.5).asText(), "0.5");
  EXPECT_EQ(Value(3.0).asText(), "3");
  const ValueMap map{{"zero", 0}};
  // Both read as 0; only isNull tells a missing key from a stored zero.
  EXPECT_EQ(valueAt(map, "missing").asInt(), 0);
  EXPECT_TRUE(valueAt(map, "missing").isNull());
  EXPECT_FALSE(valueAt(map, "zero").isNull());
}

}  // namespace
}  // namespace engine
