/*
 * Runs the preloader on a fresh stage, frame by frame, and checks its progress, its end and its
 * hold on the pictures.
 */
#include "Classes/scene/preload.h"

#include <gtest/gtest.h>

#include "engine/stage/stage.h"
#include "tests/framework/data_folder.h"
#include "tests/framework/pictures.h"

namespace {

struct PreloadTest : testing::Test {
  PreloadTest() : stage(engine::Stage::restart()) {}
  void frames(int count) {
    for (int i = 0; i < count; ++i) stage.frame(1 / 60.f);
  }
  engine::Stage& stage;
  DataFolder folder;
};

TEST_F(PreloadTest, LoadsOneThingAFrameAndStopsByItself) {
  folder.put("music/game/list.txt", "a.ogg\nb.ogg\n");
  Preloader preloader;
  EXPECT_EQ(preloader.getLoadPer(), 0);
  preloader.loadall();
  frames(1);
  // One of 17 things is loaded after the first frame, so 16 more frames make it 100.
  EXPECT_FLOAT_EQ(preloader.getLoadPer(), 100 / 17.f);
  frames(16);
  EXPECT_EQ(preloader.getLoadPer(), 100);
  EXPECT_FALSE(stage.timers.isSet(&preloader, "preload"));
}

TEST_F(PreloadTest, HoldsItsPicturesUntilItIsPurged) {
  folder.put("ui/dh.png", kOnePixel);
  Preloader preloader;
  // The second round shows that a purged preloader can load again.
  for (int round = 0; round < 2; ++round) {
    preloader.loadall();
    frames(20);
    // This drops textures that nobody holds, so one still found afterwards is held by the
    // preloader.
    engine::TextureCache::get().removeUnused();
    EXPECT_NE(engine::TextureCache::get().find("ui/dh.png"), nullptr);
    preloader.purgeAll();
    EXPECT_EQ(preloader.getLoadPer(), 0);
    engine::TextureCache::get().removeUnused();
    EXPECT_EQ(engine::TextureCache::get().find("ui/dh.png"), nullptr);
  }
}

}  // namespace
