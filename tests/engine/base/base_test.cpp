#include <gtest/gtest.h>

#include <thread>

#include "engine/base/counted.h"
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
  Held<Record> holder = kept;
  EXPECT_EQ(deaths, 0);
  drainAutoreleased();
  EXPECT_EQ(deaths, 1);
  holder = nullptr;
  EXPECT_EQ(deaths, 2);
}

TEST(Post, RunsInOrderNeverInsideAndRepostsWaitForTheNextFrame) {
  dropPosted();
  std::string order;
  post([&] {
    order += 'A';
    post([&] { order += 'D'; });
  });
  std::thread([&] { post([&] { order += 'B'; }); }).join();
  post([&] { order += 'C'; });
  EXPECT_EQ(order, "");
  runPosted();
  EXPECT_EQ(order, "ABC");
  runPosted();
  EXPECT_EQ(order, "ABCD");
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
  EXPECT_EQ(valueAt(map, "missing").asInt(), 0);
  EXPECT_TRUE(valueAt(map, "missing").isNull());
  EXPECT_FALSE(valueAt(map, "zero").isNull());
}

}  // namespace
}  // namespace engine
