/*
 * Plays the animations of a small puppet on a real stage and compares poses, listener calls and
 * drawn pictures with values worked out by hand. The fixture loads the data through a file source,
 * runs a scene and adds skeletons whose listeners write into one shared list. Tests advance time
 * by whole frames of 1/60 s and then read bones, slots or that list. In the fixture data "nod"
 * turns the head from 0 to 60 degrees in 1 s, and "jump" lifts the root to 50 in 0.5 s, with the
 * head at 180.
 */
#include "engine/skeleton/skeleton.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/files/file_source.h"
#include "engine/stage/actions.h"
#include "engine/stage/stage.h"
#include "tests/engine/draw/null_painter.h"

namespace engine {
namespace {

using testing::ElementsAre;

class SkeletonTest : public testing::Test {
 protected:
  // The file source has to be set before the load, which reads the puppet's files through it.
  SkeletonTest() {
    setFileSource(looseFiles(folder_, {"tests/fixtures/skeleton/"}));
    Stage::restart();
    data_ = SkeletonData::load("puppet.json", SkeletonAtlas::load("puppet.atlas"));
    scene_ = Scene::create();
    Stage::get().scenes.run(scene_);
    run(1);
  }
  // Stage, texture cache and file source are global and outlive the fixture, so they are reset
  // here for the next test.
  ~SkeletonTest() override {
    data_ = nullptr;
    Stage::restart();
    TextureCache::get().clear();
    removeFolder(folder_);
    setFileSource(nullptr);
  }

  static void run(int frames) {
    for (int i = 0; i < frames; ++i) Stage::get().frame(1 / 60.0f);
  }

  // On stage, and writing down what its listeners hear.
  Skeleton* add(SkeletonData* data) {
    Skeleton* skeleton = Skeleton::create(data);
    skeleton->setStartListener([this](int track) { note("start", track); });
    skeleton->setCompleteListener([this](int track, int passes) {
      note("complete", track);
      // Extends the entry that note() has just added: "complete 5" becomes "complete 5,1" after
      // the first pass.
      heard_.back() += "," + std::to_string(passes);
    });
    skeleton->setEndListener([this](int track) { note("end", track); });
    skeleton->setEventListener([this](int track, const Skeleton::Event& event) {
      note(event.name + "/" + std::to_string(event.integer) + "/" + event.text, track);
    });
    scene_->addChild(skeleton);
    return skeleton;
  }
  void note(const std::string& what, int track) { heard_.push_back(what + " " + std::to_string(track)); }
  // Empties the list while returning it, so each expectation sees only what came since the last
  // call.
  std::vector<std::string> heard() { return std::exchange(heard_, {}); }

  std::string folder_ = testing::TempDir() + "skeleton_test/";
  Held<SkeletonData> data_;
  Scene* scene_ = nullptr;
  std::vector<std::string> heard_;
};

TEST_F(SkeletonTest, PlayShowsTheBeginningAtOnceAndMovesFromTheNextFrameOn) {
  Skeleton* puppet = add(data_.get());
  EXPECT_EQ(puppet->size(), (Size{200, 300}));
  EXPECT_EQ(puppet->bone("head")->rotation, 90);
  EXPECT_EQ(*puppet->slotAlpha("top"), 1);
  EXPECT_FLOAT_EQ(puppet->play(0, "vanish", false), 0.5f);  // as long as its last key
  EXPECT_EQ(*puppet->slotAlpha("top"), 0);

  // Starts "nod" from inside a frame. The head is still at 0 after that frame, so the time of the
  // starting frame does not count.
  puppet->scheduleOnce("play", 0, [&] { puppet->play(1, "nod", true); });
  run(1);
  EXPECT_EQ(puppet->bone("head")->rotation, 0);
  run(30);
  EXPECT_NEAR(puppet->bone("head")->rotation, 30, 0.01);
  Stage::get().setTimeScale(2);
  puppet->setSpeed(0.25f);
  run(15);
  // 15 frames at time scale 2 and speed 0.25 are 0.125 s of animation, or 7.5 degrees on top of
  // 30.
  EXPECT_NEAR(puppet->bone("head")->rotation, 37.5, 0.01);
}

TEST_F(SkeletonTest, ReportsPassesAndEnds) {
  Skeleton* puppet = add(data_.get());
  puppet->play(5, "nod", false);
  EXPECT_THAT(heard(), ElementsAre("start 5"));
  run(59);
  EXPECT_TRUE(heard().empty());
  EXPECT_EQ(puppet->currentAnimation(5), "nod");
  run(1);
  EXPECT_THAT(heard(), ElementsAre("complete 5,1", "end 5"));
  EXPECT_EQ(puppet->currentAnimation(5), "");
  // The pose stays where the animation left it; its end does not bring back the setup pose.
  EXPECT_EQ(puppet->bone("head")->rotation, 60);

  puppet->play(5, "nod", true);
  run(180);
  EXPECT_THAT(heard(), ElementsAre("start 5", "complete 5,1", "complete 5,2", "complete 5,3"));
  // Clearing a track is silent: no "end" is heard, unlike when an animation runs out.
  puppet->clearTrack(5);
  run(60);
  EXPECT_TRUE(heard().empty());

  puppet->play(5, "talk", true);
  run(60);
  // The second "breath" belongs to the next pass, which begins in the very frame that completes
  // the first.
  EXPECT_THAT(heard(), ElementsAre("start 5", "breath/0/ 5", "word/2/hello 5", "stop/0/ 5", "complete 5,1",
                                   "breath/0/ 5"));
}

TEST_F(SkeletonTest, MissingAnimationsAndFilesStillReport) {
  std::vector<std::string> lines;
  setLogSink([&](const LogLine& line) { lines.push_back(line.text); });
  Held<SkeletonData> missing = SkeletonData::load("missing.json", SkeletonAtlas::load("puppet.atlas"));
  EXPECT_EQ(missing.get(), nullptr);
  EXPECT_EQ(SkeletonData::load("puppet.json", SkeletonAtlas::load("missing.atlas")), nullptr);
  // Runs the same checks with good data and with none, since a skeleton made from null must answer
  // like one that lacks the animation.
  for (SkeletonData* data : {data_.get(), missing.get()}) {
    Skeleton* puppet = add(data);
    EXPECT_GE(puppet->size().width, 1);
    EXPECT_FALSE(puppet->hasAnimation("fly"));
    EXPECT_EQ(puppet->play(3, "fly", false), 0);
    run(1);
    // Game code may wait for these calls, so a missing animation still starts, completes and ends,
    // within one frame.
    EXPECT_THAT(heard(), ElementsAre("start 3", "complete 3,1", "end 3"));
    puppet->play(3, "fly", true);
    run(120);
    // Looped, a missing animation reports two passes in 120 frames, not one in each frame.
    EXPECT_THAT(heard(), ElementsAre("start 3", "complete 3,1", "complete 3,2"));
    puppet->setSkin("red");
    puppet->setToSetupPose();
    EXPECT_EQ(puppet->bone("tail"), nullptr);
    EXPECT_EQ(puppet->slotAlpha("tail"), nullptr);
    EXPECT_EQ(puppet->boneParent("tail"), "");
    puppet->removeFromParent();
  }
  // The sink refers to the local lines, so it must be gone before the test returns.
  setLogSink({});
  EXPECT_THAT(lines, testing::Contains(testing::HasSubstr("missing.json")));
  EXPECT_THAT(lines, testing::Contains(testing::HasSubstr("missing.atlas")));
  EXPECT_THAT(lines, testing::Contains(testing::HasSubstr("puppet.json: no animation fly")));
}

TEST_F(SkeletonTest, HigherTracksCoverLowerOnesAndWritesOfCodeStay) {
  Skeleton* puppet = add(data_.get());
  puppet->bone("hat")->scale = {0, 0};
  puppet->play(300, "jump", false);
  puppet->play(0, "nod", true);
  EXPECT_EQ(puppet->bone("head")->rotation, 180);  // 300 covers 0, also when 0 starts later
  run(15);
  EXPECT_EQ(puppet->bone("head")->rotation, 180);
  // Half of the 0.5 s jump has passed, so the root is at half of 50.
  EXPECT_NEAR(puppet->bone("root")->position.y, 25, 0.01);
  run(20);  // 300 is over
  // "nod" went on underneath while it was covered: 35 frames give 35 degrees, not the 5 since the
  // jump ended.
  EXPECT_NEAR(puppet->bone("head")->rotation, 35, 0.01);
  EXPECT_EQ(puppet->bone("root")->position.y, 50);
  // No animation played here moves the hat, so the scale written at the start is still there.
  EXPECT_EQ(puppet->bone("hat")->scale, Vec2{});

  puppet->clearTracks();
  run(1);
  // Clearing the tracks freezes the pose; only setToSetupPose() brings the head back to 90.
  EXPECT_NEAR(puppet->bone("head")->rotation, 35, 0.01);
  puppet->setToSetupPose();
  EXPECT_EQ(puppet->bone("head")->rotation, 90);
}

TEST_F(SkeletonTest, PausedOrOffStageItRestsAndGoesOn) {
  const Held<Node> parent = Node::create();
  Skeleton* puppet = add(data_.get());
  // Keeps the puppet alive between leaving the scene and joining the other parent.
  const Held<Skeleton> held = puppet;
  puppet->removeFromParent();
  parent->addChild(puppet);
  puppet->play(0, "nod", true);
  puppet->pauseTracks();
  run(10);
  scene_->addChild(parent.get());
  run(60);
  // 60 frames on stage changed nothing, because the tracks were paused before the parent came on.
  EXPECT_EQ(puppet->bone("head")->rotation, 0);
  puppet->resumeTracks();
  run(30);
  EXPECT_NEAR(puppet->bone("head")->rotation, 30, 0.01);

  parent->removeFromParent();
  run(60);
  scene_->addChild(parent.get());
  EXPECT_NEAR(puppet->bone("head")->rotation, 30, 0.01);
  Stage::get().frame(5);  // the first step after a rest is a short one
  // One degree is 1/60 s of "nod", although the frame lasted 5 s.
  EXPECT_NEAR(puppet->bone("head")->rotation, 31, 0.01);
}

TEST_F(SkeletonTest, QueuedAnimationsFollow) {
  Skeleton* puppet = add(data_.get());
  // On an empty track without a delay, queue() starts the animation at once, as play() would.
  puppet->queue(0, "jump", false);
  EXPECT_EQ(puppet->currentAnimation(0), "jump");
  puppet->queue(0, "nod", true);
  puppet->queue(0, "talk", false, 0.5f);
  run(30);
  EXPECT_EQ(puppet->currentAnimation(0), "nod");
  // "nod" takes over in the frame in which "jump" ends, and stands at its beginning.
  EXPECT_NEAR(puppet->bone("head")->rotation, 0, 0.01);
  run(59);
  EXPECT_EQ(puppet->currentAnimation(0), "nod");
  run(1);  // the loop gives way when its pass is over, and the delay begins
  EXPECT_EQ(puppet->currentAnimation(0), "");
  run(30);
  EXPECT_EQ(puppet->currentAnimation(0), "talk");
  // The loop that gives way reports its pass but no "end"; the last "start 0" is that of "talk",
  // 30 frames after the pass.
  EXPECT_THAT(heard(), ElementsAre("start 0", "complete 0,1", "end 0", "start 0", "complete 0,1", "start 0"));

  puppet->queue(0, "nod", false);
  puppet->play(0, "jump", false);  // drops the queue
  run(30);
  EXPECT_EQ(puppet->currentAnimation(0), "");

  puppet->queue(7, "nod", false, 0.1f);  // alone, but with a delay
  EXPECT_EQ(puppet->currentAnimation(7), "");
  run(6);
  EXPECT_EQ(puppet->currentAnimation(7), "nod");
}

TEST_F(SkeletonTest, EverythingIsAllowedInListeners) {
  Skeleton* puppet = add(data_.get());
  puppet->setCompleteListener([&](int track, int) {
    note("complete", track);
    // The finished animation is still the current one while its complete listener runs.
    EXPECT_EQ(puppet->currentAnimation(track), "jump");
    // The listener replaces itself while running and uses its captures afterwards, so the skeleton
    // must keep the running function alive until it returns.
    puppet->setCompleteListener([this](int t, int) { note("later", t); });
    puppet->clearTracks();  // 2 is over in this frame too, but is not heard any more
    puppet->play(track, "jump", false);
  });
  puppet->play(1, "jump", false);
  puppet->play(2, "jump", false);
  heard();
  run(30);
  // The new animation's start is heard before the end of the old one, because play() is called
  // from within the complete listener.
  EXPECT_THAT(heard(), ElementsAre("complete 1", "start 1", "end 1"));
  run(30);
  EXPECT_THAT(heard(), ElementsAre("later 1", "end 1"));

  // Removed, with nobody else to hold it, by its own listener, while others come and go.
  puppet->setEndListener([&](int track) {
    puppet->removeFromParent();
    add(data_.get())->play(0, "nod", false);
    note("end", track);
  });
  puppet->play(1, "jump", false);
  run(30);
  // "start 0" comes before "end 1", since the listener adds and starts the new skeleton before it
  // writes its own note.
  EXPECT_THAT(heard(), ElementsAre("start 1", "later 1", "start 0", "end 1"));
  run(60);
  EXPECT_THAT(heard(), ElementsAre("complete 0,1", "end 0"));
}

TEST_F(SkeletonTest, AStartListenerMayRemoveTheNode) {
  Skeleton* puppet = add(data_.get());
  run(1);  // from now on only the scene holds it
  puppet->setStartListener([&](int) { puppet->removeFromParent(); });
  // The length, 1 s, must still come back, so play() may not rely on the scene's hold on the node
  // after calling the listener.
  EXPECT_EQ(puppet->play(0, "nod", false), 1);
}

TEST_F(SkeletonTest, AMixPassesOverFromTheOldPose) {
  Skeleton* puppet = add(data_.get());
  puppet->setMix("nod", "jump", 0.1f);
  puppet->play(1, "nod", false);
  run(60);
  puppet->clearTracks();
  puppet->queue(2, "jump", false);
  EXPECT_EQ(puppet->bone("head")->rotation, 60);
  run(3);
  // The mix lasts 6 frames. After 3 the head is halfway between the 60 left by "nod" and the 180
  // of "jump", although they ran on different tracks.
  EXPECT_NEAR(puppet->bone("head")->rotation, 120, 0.1);
  run(3);
  EXPECT_NEAR(puppet->bone("head")->rotation, 180, 0.1);
}

TEST_F(SkeletonTest, BonesAreFoundInTheNodesSpace) {
  Skeleton* puppet = add(data_.get());
  EXPECT_EQ(puppet->boneParent("hat"), "head");
  const Vec2 hat = puppet->bonePosition("hat");
  EXPECT_NEAR(hat.x, 0, 0.001);
  // The head is at (0, 110) and the hat 20 along the head's own x axis. Turned by 90 degrees, that
  // axis points up, which gives (0, 130).
  EXPECT_NEAR(hat.y, 130, 0.001);
  puppet->bone("head")->rotation = 0;
  EXPECT_EQ(puppet->bonePosition("hat"), (Vec2{20, 110}));
  puppet->setMirroredX(true);
  EXPECT_EQ(puppet->bonePosition("hat"), (Vec2{-20, 110}));
}

// Notes the middle and the colour of each drawn picture.
class NotingPainter : public NullPainter {
 public:
  struct Quad {
    Vec2 middle;
    float v;  // of the upper edge in the texture
    int alpha;
    friend bool operator==(const Quad&, const Quad&) = default;
  };
  std::vector<Quad> quads;

  void quad(const Texture*, const std::array<Vertex, 4>& c, Blend) override {
    // Corners 0 and 3 lie opposite each other, so their mean is the middle. Rounding allows exact
    // comparison after the rotations.
    const Vec2 middle = (c[0].position + c[3].position) / 2;
    quads.push_back({{std::round(middle.x), std::round(middle.y)}, c[2].texture.y, c[0].color.a});
  }
};

TEST_F(SkeletonTest, DrawsSlotsInTheirSkinFromItsOrigin) {
  const Held<Skeleton> puppet = add(data_.get());
  data_ = nullptr;  // the node keeps it
  // Draws the current pose without advancing time, so changes can be compared one by one.
  const auto drawn = [&] {
    NotingPainter painter;
    puppet->visit(painter, Transform{}, 1);
    return painter.quads;
  };
  using Quad = NotingPainter::Quad;
  puppet->setPosition(1000, 0);
  puppet->setAnchor({0.5f, 0.5f});
  EXPECT_EQ(puppet->anchor(), (Vec2{0.5f, 0.5f}));
  // The anchor of 0.5 does not shift the pictures: they are placed from the skeleton's origin at
  // 1000.
  EXPECT_THAT(drawn(), ElementsAre(Quad{{1000, 110}, 0, 255}, Quad{{1000, 130}, 0, 255}));

  puppet->setSkin("red");  // the hat's bone lies on its side
  EXPECT_THAT(drawn(), ElementsAre(Quad{{1000, 110}, 0, 255}, Quad{{995, 130}, 0.5f, 255}));
  puppet->setMirroredX(true);
  EXPECT_EQ(drawn()[1], (Quad{{1005, 130}, 0.5f, 255}));
  puppet->setMirroredX(false);
  puppet->setSkin("unknown");
  // An unknown skin shows the same pictures as before "red" was set.
  EXPECT_EQ(drawn()[1], (Quad{{1000, 130}, 0, 255}));

  puppet->setOpacity(102);
  *puppet->slotAlpha("top") = 0.5f;
  // An opacity of 102 applies to both slots, and the slot's own alpha of 0.5 halves it to 51.
  EXPECT_THAT(drawn(), ElementsAre(Quad{{1000, 110}, 0, 102}, Quad{{1000, 130}, 0, 51}));
  puppet->play(0, "vanish", false);
  EXPECT_EQ(drawn().size(), 1u);  // alpha 0
  run(15);
  *puppet->slotAlpha("top") = 1;
  EXPECT_EQ(drawn().size(), 1u);  // no picture
  run(15);
  EXPECT_EQ(drawn()[1], (Quad{{1000, 130}, 0, 102}));
}

TEST_F(SkeletonTest, BrokenFilesGiveNoData) {
  createFolder(folder_);
  SkeletonAtlas* atlas = SkeletonAtlas::load("puppet.atlas");
  // Nesting this deep could exhaust the stack of a parser that recurses without a limit.
  const std::string deep(100'000, '[');
  for (const std::string& text :
       {std::string("{"), std::string("[]"), deep,
        std::string(R"({"bones":[{"name":"a","parent":"b"},{"name":"b"}]})"),
        std::string(R"({"bones":[{"name":"a"}],"slots":[{"name":"s","bone":"b"}]})")}) {
    ASSERT_TRUE(writeFile(folder_ + "broken.json", text));
    EXPECT_EQ(SkeletonData::load("broken.json", atlas), nullptr) << text.substr(0, 80);
  }
  // Wrong kinds read as missing values, and unknown names are left out.
  ASSERT_TRUE(writeFile(folder_ + "odd.json", R"({"size":7,"bones":[{"name":"a","x":"3"}],
      "slots":[{"name":"s","bone":"a","picture":"nose"}],
      "animations":{"go":{"bones":{"b":{"move":[[0,1,1]]},"a":{"move":[[1],5],"turn":{}}}}}})"));
  Skeleton* odd = Skeleton::create(SkeletonData::load("odd.json", atlas));
  // The length comes from the key [1] at 1 s, whose missing coordinates read as 0; the entry 5,
  // which is no key, is passed over.
  EXPECT_EQ(odd->play(0, "go", false), 1);
  EXPECT_EQ(odd->bone("a")->position, Vec2{});
}

}  // namespace
}  // namespace engine
