/*
 * Runs a value tween in steps of a quarter second and checks the values handed to its callback.
 */
#include "framework/action_tween_ext.h"

#include <gmock/gmock.h>

#include "engine/stage/node.h"
#include "engine/stage/stage.h"

TEST(ActionTweenExt, HandsOutItsValuesFromStartToEnd) {
  engine::Stage& stage = engine::Stage::restart();
  const engine::Held<engine::Node> node = engine::Node::create();
  // The node is on no scene, so it has to be woken by hand for its actions to run.
  node->resume();
  std::vector<std::pair<float, std::string>> values;
  node->run(ActionTweenExt::create(
      1, "fruit", 10, 30, [&](float value, const std::string& key) { values.emplace_back(value, key); }));
  node->run(ActionTweenExt::create(1, "nobody listens", 0, 1, {}));
  for (int i = 0; i < 6; ++i) stage.frame(0.25f);
  ASSERT_GE(values.size(), 4u);
  // One step of 0.25 from 10 towards 30 gives at most 15.
  EXPECT_LE(values.front().first, 15);
  EXPECT_EQ(values.back(), std::pair(30.f, std::string("fruit")));
  EXPECT_TRUE(std::ranges::is_sorted(values));
  EXPECT_EQ(node->runningActions(), 0);
  engine::Stage::restart();
}
