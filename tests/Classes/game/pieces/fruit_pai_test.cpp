/*
 * Bakes pies for boards with different numbers of colours and fills their slices by hits with
 * fruits. The slices are children of the pie's paint node, found by the two digits of their
 * colour. A cause counts when it names a fruit whose colour the pie has a slice for and still
 * lacks; the last one needed removes the pie and sets off a crash of the fruits.
 */
#include "Classes/game/pieces/fruit_pai.h"

#include "tests/Classes/game/pieces/piece_fixture.h"

namespace {

struct FruitPaiTest : PieceTest {
  FruitPai* bake(size_t colours) {
    BoardText text{.object = {"p . R"}, .legend = {{'p', "obstacle_10_01"}}};
    // Only the number of elements matters here: it decides how many slices the pie gets.
    text.elements.resize(colours);
    load(text);
    return at<FruitPai>({0, 0});
  }
  engine::Sprite* slice(const char* kind) const {
    return static_cast<engine::Sprite*>(at({0, 0})->paintNode()->childByName(kind));
  }
  std::string pictureOf(const char* kind) const {
    return slice(kind)->texture() ? slice(kind)->texture()->path() : "";
  }
};

TEST_F(FruitPaiTest, HasASliceForEachColour) {
  const struct {
    size_t colours;
    // The third slice stands two steps from the first, each step being 360 divided by the colours:
    // with 5 colours 2 * 72 = 144.
    float third;  // the angle of that slice
    const char* picture;
  } cases[] = {{4, 180, "images/paitip_03_02.png"},
               {5, 144, "images/paitip_03_03.png"},
               {6, 120, "images/paitip_03_01.png"},
               {3, 240, ""}};
  for (const auto& [colours, third, picture] : cases) {
    EXPECT_EQ(static_cast<size_t>(bake(colours)->paintNode()->childCount()), colours);
    EXPECT_EQ(slice("03")->rotation(), third);
    EXPECT_EQ(pictureOf("03"), picture);
  }
  EXPECT_EQ(bake(0)->paintNode()->childCount(), 0);
}

TEST_F(FruitPaiTest, OnlyANewColourThatItNeedsFillsASliceAndSpinsIt) {
  FruitPai* pie = bake(4);
  hit({0, 0}, CrashKind::neighbour, "fruit_02_04");
  seconds(0.1f);
  EXPECT_EQ(pictureOf("02"), "images/pai_02_02.png");
  EXPECT_NEAR(pie->paintNode()->rotation(), 360, 0.01f);

  // Refused in turn: a colour already filled, one beyond the four, a piece that is no fruit, a
  // fruit without a number and no cause at all. None may start another spin.
  for (const char* cause : {"fruit_02_01", "fruit_05_01", "obstacle_01_01", "fruit", ""})
    pie->onAffected(cause);
  EXPECT_EQ(pie->getColors(), std::vector<std::string>{"02"});
  EXPECT_EQ(pie->paintNode()->runningActions(), 0);
}

TEST_F(FruitPaiTest, TheLastColourSetsOffThePinwheelAlsoWhileThePieIsBusy) {
  FruitPai* pie = bake(4);
  // The four hits come without a frame between them, so the later ones reach a pie still busy with
  // the first.
  for (const char* cause : {"fruit_01_01", "fruit_02_01", "fruit_03_01", "fruit_04_01"})
    board->crashCollisionFromChess(pie, DURATION_CRASH, "", cause);
  settle();
  EXPECT_EQ(heard.startingWith("collect"),
            (Rows{"collect obstacle_10_01 at 0,0", "collect fruit_01_01 at 2,0"}));
  EXPECT_EQ(heard.startingWith("crash 5"), Rows{"crash 5 fruit_01_01 at 2,0"});
  EXPECT_FALSE(at<FruitPai>({0, 0}));
}

}  // namespace
