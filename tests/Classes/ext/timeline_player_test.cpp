/*
 * Plays the tracks of one named child of a timeline file on another node, and checks where that
 * node ends up after a number of frames. The fixture writes a ten-frame timeline with two
 * children; played() adds a node and starts a child's tracks on it, and frames() then moves time
 * on.
 */
#include "Classes/ext/timeline_player.h"

#include "engine/widgets/action_number.h"
#include "tests/engine/stage/stage_fixture.h"
#include "tests/framework/data_folder.h"

namespace {

using engine::Node;
using engine::Vec2;

struct TimelinePlayerTest : engine::StageTest {
  TimelinePlayerTest() {
    folder.put("a.csb", R"(<ui size="10 10">
      <node name="one" action="1" custom="note"/> <node name="two" action="2"/>
      <timeline fps="60" end="10">
        <track action="1" kind="rotation"><key frame="0" v="0"/><key frame="10" v="100"/></track>
        <track action="1" kind="position"><key frame="0" v="1 1"/></track>
        <track action="2" kind="position"><key frame="0" v="2 2"/></track>
      </timeline></ui>)");
  }
  Node* played(const char* child, bool loop = false) {
    Node* node = addNode();
    player.playWithNode(node, "a.csb", child, loop);
    return node;
  }

  DataFolder folder;
  TimelinePlayer player;
};

TEST_F(TimelinePlayerTest, EachNodePlaysTheTracksOfItsChildInItsOwnTime) {
  const Node* once = played("one");
  frames(3);
  // The file is spoilt after the first use, so the later nodes can move only if its content was
  // kept.
  folder.put("a.csb", "no longer read");
  const Node* looping = played("one", true);
  const Node* stranger = played("nobody");
  frames(12);

  EXPECT_EQ(once->rotation(), 100);
  EXPECT_EQ(once->position(), (Vec2{1, 1}));
  EXPECT_EQ(once->runningActions(), 0);
  EXPECT_EQ(once->component<engine::ActionNumber>()->custom, "note");
  // Ten degrees a frame: after 12 frames the loop is 2 frames into its second round, at 20.
  EXPECT_NEAR(looping->rotation(), 20, 0.1);
  EXPECT_EQ(stranger->position(), Vec2{});
}

TEST_F(TimelinePlayerTest, DropsOnlyTheFirstPositionTrackAndOnlyAtTheFirstReading) {
  player.addTimeline("a.csb", true);
  // The second call must not take away another track; if it did, "two" would lose its position as
  // well.
  player.addTimeline("a.csb", true);
  const Node* one = played("one");
  const Node* two = played("two");
  frames(10);
  EXPECT_EQ(one->position(), Vec2{});
  EXPECT_EQ(one->rotation(), 100);
  EXPECT_EQ(two->position(), (Vec2{2, 2}));
}

TEST_F(TimelinePlayerTest, ANodeKeepsTheNumberThatItHas) {
  Node* node = addNode();
  // The node already has number 2, so playing "one" moves it by the tracks of "two", which have no
  // rotation.
  engine::ActionNumber::lend(*node, 2);
  player.playWithNode(node, "a.csb", "one", false);
  frames(10);
  EXPECT_EQ(node->position(), (Vec2{2, 2}));
  EXPECT_EQ(node->rotation(), 0);
}

TEST_F(TimelinePlayerTest, WithoutItsFileAMovementIsOverAtOnce) {
  Node* node = addNode();
  // Looping is asked for, yet the action must end, or the call after it in the sequence would
  // never come.
  node->run(engine::sequence(
      {player.createAction(node, "missing.csb", "one", true), engine::call([this] { note("over"); })}));
  frames(1);
  EXPECT_EQ(notes, "over");
}

}  // namespace
