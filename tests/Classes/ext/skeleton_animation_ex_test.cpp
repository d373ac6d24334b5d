/*
 * Checks that the skeleton cache reads its files once per JSON name, forgets them when told to,
 * and does not remember a failed reading.
 */
#include "Classes/ext/skeleton_animation_ex.h"

#include <gtest/gtest.h>

#include "tests/framework/data_folder.h"
#include "tests/framework/pictures.h"

namespace {

struct SkeletonAnimationExTest : testing::Test {
  SkeletonAnimationExTest() {
    folder.put("a.png", kOnePixel);
    folder.put("a.atlas", "a.png\npart 0 0 1 1\n");
    folder.put("a.json", R"({"size":[1,1],"animations":{"stand":{"time":1}}})");
  }
  bool stands(const char* atlas = "a.atlas") {
    const engine::Skeleton* skeleton = cache.create("a.json", atlas, 0.5f);
    EXPECT_EQ(skeleton->scale(), 0.5f);
    return skeleton->hasAnimation("stand");
  }

  DataFolder folder;
  SkeletonAnimationEx cache;
};

TEST_F(SkeletonAnimationExTest, ReadsTheFilesOnceUntilTheyAreDisposedOf) {
  EXPECT_TRUE(stands());
  folder.put("a.json", "{}");
  // Still true although the JSON is now empty and this atlas does not exist: the JSON name alone
  // finds the entry.
  EXPECT_TRUE(stands("another.atlas"));
  cache.disposeAnimation("a.json");
  EXPECT_FALSE(stands());
  engine::drainAutoreleased();
}

TEST_F(SkeletonAnimationExTest, MissingFilesGiveAnEmptyNodeAndAreTriedAgain) {
  EXPECT_FALSE(stands("missing.atlas"));
  // The failure was not kept, so the right atlas works without disposing first.
  EXPECT_TRUE(stands());
  engine::drainAutoreleased();
}

}  // namespace
