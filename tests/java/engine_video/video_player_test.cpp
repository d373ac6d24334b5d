/*
 * Puts a video node on a stage whose frame has twice the design size, and checks that Java's view
 * is told to play, show, hide and go once per change and not in each frame.
 */
#include "engine/video/video_player.h"

#include <gmock/gmock.h>

#include "engine/stage/stage.h"
#include "tests/java/jvm.h"

using VideoPlayerTest = JavaTest;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::MatchesRegex;

TEST_F(VideoPlayerTest, KeepsJavasViewOverItsBoxWhileItIsOnStage) {
  engine::Stage& stage = engine::Stage::restart();
  stage.setFrameSize({1280, 2272});
  stage.setDesignSize({640, 1136}, engine::Fit::exact);
  const auto callsOfSomeFrames = [&] {
    for (int i = 0; i < 3; ++i) stage.frame(1 / 60.f);
    return takeCalls();
  };
  engine::Scene* scene = engine::Scene::create();
  engine::VideoPlayer* video = engine::VideoPlayer::create();
  video->setFile("a.mp4");
  video->setLooping(true);
  video->setSize({100, 50});
  video->setPosition(10, 1000);
  video->play();
  scene->addChild(video);
  // Even play() stays silent until the scene runs.
  EXPECT_THAT(takeCalls(), IsEmpty());

  stage.scenes.run(scene);
  // Everything doubles, and Java counts from the top: 2272 - 2 * (1000 + 50) = 172.
  EXPECT_THAT(callsOfSomeFrames(),
              ElementsAre(MatchesRegex(R"(VideoViews.play\([0-9]+, "a.mp4", true, false\))"),
                          MatchesRegex(R"(VideoViews.show\([0-9]+, 20, 172, 200, 100\))")));
  scene->setVisible(false);
  EXPECT_THAT(callsOfSomeFrames(), ElementsAre(testing::StartsWith("VideoViews.hide")));
  video->removeFromParent();
  EXPECT_THAT(callsOfSomeFrames(), ElementsAre(testing::StartsWith("VideoViews.remove")));
  engine::Stage::restart();
}
