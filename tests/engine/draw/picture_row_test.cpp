/*
 * Runs a pictureRow action on a sprite and records which part of the sheet shows after each frame
 * and after the stop.
 */
#include "engine/draw/picture_row.h"

#include "engine/draw/sprite.h"
#include "tests/engine/stage/stage_fixture.h"

namespace engine {
namespace {

using PictureRow = StageTest;

TEST_F(PictureRow, ShowsEachFrameForItsTimeAndLeavesTheEarlierPicture) {
  Texture* sheet = Texture::fromPixels(4, 1, std::string(16, '\xff'));
  Sprite* sprite = Sprite::create(sheet, {3, 0, 1, 1});
  scene->addChild(sprite);
  sprite->run(pictureRow({{sheet, {0, 0, 1, 1}}, {sheet, {1, 0, 1, 1}}}, 2.25f * kFrame));
  std::string seen;
  for (int i = 0; i < 8; ++i) {
    frames(1);
    seen += std::to_string(static_cast<int>(sprite->part().x));
  }
  // Changes fall due at 2.25, 4.5 and 6.75 frames, so they show in the third, fifth and seventh.
  EXPECT_EQ(seen, "00110011");
  sprite->stopAllActions();
  EXPECT_EQ(sprite->part().x, 3);
}

}  // namespace
}  // namespace engine
