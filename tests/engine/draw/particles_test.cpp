/*
 * Runs particle sources on the offscreen stage and looks at their number or at drawn pixels. Time
 * passes only through frames(), in steps of 1/60 second, so a test steps first and draws
 * afterwards.
 */
#include "engine/draw/particles.h"

#include <gtest/gtest.h>

#include "tests/engine/draw/offscreen.h"

namespace engine {
namespace {

class ParticlesTest : public OffscreenTest {
 protected:
  void SetUp() override {
    OffscreenTest::SetUp();
    folder.writePicture("dot.png", 1, {kWhite});
  }
  void frames(int count) {
    for (int i = 0; i < count; ++i) Stage::get().frame(1 / 60.0f);
  }
  // As a member it outlives TearDown(), so the files last until the stage has been restarted.
  const TestFolder folder;
};

TEST_F(ParticlesTest, AreBornAndDieAndRemoveTheirSource) {
  // Held keeps the source alive while it is off the stage and after it has removed itself.
  const Held<Particles> source =
      Particles::create({{"max", 10}, {"rate", 60}, {"duration", 0.5}, {"life", 0.1}, {"speed", 10}});
  source->setRemoveWhenFinished(true);
  scene->addChild(source.get());
  frames(1);
  EXPECT_EQ(source->count(), 1);
  frames(20);
  // 60 born in a second that live 0.1 seconds make about 6 at a time.
  EXPECT_NEAR(source->count(), 6, 1);
  // Off stage they rest; clean-up does not touch them.
  source->removeFromParent();
  frames(60);
  EXPECT_NEAR(source->count(), 6, 1);
  scene->addChild(source.get());
  // The duration takes 30 frames and 21 have passed. At 33 the last particles, which live 6
  // frames, are still there; at 45 they are gone.
  frames(12);
  EXPECT_FALSE(source->isFinished());
  frames(12);
  EXPECT_TRUE(source->isFinished());
  EXPECT_EQ(source->parent(), nullptr);

  Particles* empty = Particles::create({});
  scene->addChild(empty);
  frames(5);
  draw();
  EXPECT_EQ(empty->count(), 0);
}

TEST_F(ParticlesTest, FindTheirPictureBesideTheirFile) {
  std::filesystem::create_directories(folder.path() + "effects");
  std::filesystem::rename(folder.path() + "dot.png", folder.path() + "effects/spark.png");
  folder.write("effects/a.plist", R"(<plist><dict><key>textureFileName</key><string>spark.png</string>
      <key>max</key><integer>1</integer><key>rate</key><integer>1000</integer><key>duration</key><integer>-1</integer>
      <key>size</key><integer>10</integer></dict></plist>)");
  // The list names spark.png without a folder, and the root holds no such file.
  Particles* source = Particles::createFromFile("effects/a.plist");
  source->setPosition(50, 50);
  scene->addChild(source);
  frames(1);
  draw();
  EXPECT_EQ(at(50, 50), kWhite);
}

TEST_F(ParticlesTest, FollowTheirSourceOrStay) {
  ValueMap description{{"textureFileName", "dot.png"},
                       {"max", 1},
                       {"rate", 1000},
                       {"duration", -1},
                       {"life", 100},
                       {"size", 10},
                       {"color", "{255,0,0,255}"}};
  for (const bool free : {false, true}) {
    SCOPED_TRACE(free);
    description["free"] = free;
    Particles* source = Particles::create(description);
    source->setPosition(20, 20);
    scene->addChild(source);
    // The only particle is born here and lives 100 seconds, so after the move its place tells the
    // two kinds apart.
    frames(2);
    source->setPosition(70, 70);
    frames(1);
    draw();
    EXPECT_EQ(at(20, 20), free ? kRed : kBlack);
    EXPECT_EQ(at(70, 70), free ? kBlack : kRed);
    source->removeFromParent();
  }
}

}  // namespace
}  // namespace engine
