/*
 * Loads maps and checks the board before a single move is made. Random cells are filled, and the
 * objects of the map become portals, platters, vines, roads and the hide layer. Most of these need
 * tiles that are already on the board, so a map object and the letters at its cell have to fit
 * together. Cells count from the lower left and are 90 wide, which puts the middle of 0,0 at
 * 45,45.
 */
#include "Classes/game/pieces/covers.h"
#include "Classes/game/pieces/surfaces.h"
#include "engine/skeleton/skeleton.h"
#include "tests/board/board_fixture.h"

namespace {

using engine::Vec2;
using SetUpTest = BoardTest;

TEST_F(SetUpTest, AMapThatCannotBeReadGivesNoBoard) {
  EXPECT_EQ(GameManage::create("TileMap/nowhere.tmx", {"fruit_01_01", "fruit_02_01"}), nullptr);
}

TEST_F(SetUpTest, RandomPiecesBecomePlainFruitsOfTheLevelWithAMoveAndNoMatch) {
  for (unsigned seed = 0; seed < 30; ++seed) {
    // The fill draws from std::rand, so each seed gives another board that can be repeated.
    std::srand(seed);
    load({.object = {"? ? ? ?", "? R R ?", "? ? ? ?"},
          .elements = {"fruit_05_01", "fruit_01_01", "fruit_02_01", "fruit_03_01", "fruit_04_02",
                       "fruit_11_01", "obstacle_06_01"}});
    SCOPED_TRACE(testing::PrintToString(rows()));
    // Of the seven elements four are plain fruits, with the letters P, R, G and B. Y may not
    // appear, because fruit_04_02 has an effect.
    for (const std::string& row : rows()) EXPECT_EQ(row.find_first_not_of("RGBP "), std::string::npos);
    for (const GameObject* piece : board->getAllObjects())
      EXPECT_EQ(board->getTypeByGid(board->getGidAt(board->getLayer("object"), piece->getPos())),
                piece->getType());
    // The two fruits given by the map keep their place. Characters 2 to 4 of the middle row are
    // cells 1 and 2 with the space between them.
    EXPECT_EQ(rows()[1].substr(2, 3), "R R");
    // No three in a row may exist yet, but one swap must be able to make some.
    EXPECT_TRUE(board->getShapeCrashObjects().empty());
    EXPECT_TRUE(board->isCrashAble());
  }
}

TEST_F(SetUpTest, ARandomPieceCanDoWhatAFruitCanUnlessItIsCovered) {
  load({.object = {"R ? ?"}, .top = {". . i"}, .legend = {{'i', "top_02_01"}}});
  const auto flags = [&](Cell cell) {
    const GameObject* piece = at(cell);
    return std::vector{piece->canFall(),
                       piece->canTouch(),
                       piece->canPass(),
                       piece->isCrashRuleEnable(),
                       piece->isCrashEffectEnable(),
                       piece->isCrashCollisionEnable()};
  };
  EXPECT_EQ(flags({1, 0}), flags({0, 0}));
  EXPECT_FALSE(at({2, 0})->canTouch());
  board->removeGameTileOf("top", {2, 0});
  // The cover takes away abilities just as long as it lies there; without it the random piece
  // equals the one given by the map.
  EXPECT_EQ(flags({2, 0}), flags({0, 0}));
}

TEST_F(SetUpTest, TheFillEndsWhereNoMoveCanBeHad) {
  // One kind of fruit on two cells can never give a move, so a fill that retried until there was
  // one would not end. With no plain fruit among the elements the random pieces stay as they are.
  load({.object = {"? ?"}, .elements = {"fruit_02_01"}});
  EXPECT_EQ(rows(), Rows{"G G"});
  load({.object = {"? ?"}, .elements = {"obstacle_06_01", "fruit_11_01"}});
  EXPECT_EQ(rows(), Rows{"? ?"});
}

TEST_F(SetUpTest, PortalMarksShowAtTheEdgesOfTheirCells) {
  load({.object = {"R G", "B Y"},
        .objects = {{.group = "mark", .cell = {0, 0}, .tile = "mark_01_01"},
                    {.group = "mark", .cell = {1, 1}, .tile = "mark_01_02"},
                    {.group = "mark", .cell = {1, 0}}}});
  std::map<std::string, Vec2> shown;
  for (const auto& child : board->children())
    if (const auto* portal = dynamic_cast<engine::Skeleton*>(child.get()))
      shown[portal->currentAnimation(0)] = portal->position();
  // The marks stand 30 from the middle of their cells: 45 - 30 = 15 for the lower edge and 135 +
  // 30 = 165 for the upper one. The mark without a tile shows nothing.
  EXPECT_EQ(shown, (std::map<std::string, Vec2>{{"csm2_xia", {45, 15}}, {"csm1_shang", {135, 165}}}));
}

TEST_F(SetUpTest, APlatterHasThePiecesAtTheCornersOfItsRectangle) {
  load({.object = {"p p p R", "p p p p"},
        .legend = {{'p', "obstacle_09_01"}},
        .objects = {{.group = "object", .cell = {2, 0}, .properties = {{"num", "2"}}, .until = {3, 1}},
                    {.group = "object", .cell = {0, 0}, .properties = {{"num", "3"}}, .until = {1, 1}}}});
  const auto platters = board->getFruitPlatters();
  ASSERT_EQ(platters.size(), 2u);
  // The map names the platter at 2,0 first, but the list goes by cell, so the one at 0,0 with num
  // 3 leads.
  EXPECT_EQ(platters[0]->num, 3);
  EXPECT_EQ(platters[0]->parts, (Tiles{at({0, 0}), at({1, 0}), at({1, 1}), at({0, 1})}));
  // The corner at 3,1 holds an R and is left out, so this platter has three parts. The parts go
  // round from the lower left corner, which is the main one.
  EXPECT_EQ(platters[1]->parts, (Tiles{at({2, 0}), at({3, 0}), at({2, 1})}));
  EXPECT_EQ(platters[1]->mainPart(), at({2, 0}));
  EXPECT_FALSE(at<Pinpan>({3, 0})->isMain);
  EXPECT_NE(platters[0]->paintNode(), nullptr);
}

TEST_F(SetUpTest, AVineHasAStemBetweenNeighboursAndItsDiagonalsAreWalls) {
  load({.object = {"R G B Y P", "G B Y P R"},
        .top = {". . r . r", "r r . . ."},
        .legend = {{'r', "top_06_01"}},
        .objects = {{.group = "top", .cell = {0, 0}, .line = {{1, 0}, {2, 1}, {4, 1}}}}});
  const auto stem = [&](const char* name) { return board->getPaintLayer("top")->childByName(name); };
  // A stem is named after the later of its two cells and stands halfway: 1,0 and 2,1 have their
  // middles at 135,45 and 225,135, which gives 180,90. From 2,1 to 4,1 is two cells, so no stem
  // joins them.
  ASSERT_TRUE(stem("RoseVine:x=1,y=0") && stem("RoseVine:x=2,y=1"));
  EXPECT_EQ(stem("RoseVine:x=1,y=0")->position(), (Vec2{90, 45}));
  EXPECT_EQ(stem("RoseVine:x=2,y=1")->position(), (Vec2{180, 90}));
  EXPECT_FALSE(stem("RoseVine:x=0,y=0") || stem("RoseVine:x=4,y=1"));
  // The stem from 1,0 to 2,1 crosses the line between these two cells and so blocks it. The
  // diagonal to the left has no stem across it.
  EXPECT_FALSE(board->isLinkable({2, 0}, {1, 1}));
  EXPECT_TRUE(board->isLinkable({1, 0}, {0, 1}));
  EXPECT_FALSE(at({4, 1})->canTouch());
  EXPECT_TRUE(at({3, 1})->canTouch());
}

TEST_F(SetUpTest, RoadsAreLinkedFromTheStartWhenThereIsAnEnd) {
  const Legend legend{{'s', "surface_06_01 1,0"},
                      {'-', "surface_06_03"},
                      {'J', "surface_06_08"},
                      {'e', "surface_06_02 0,-1"}};
  const auto ways = [&] {
    std::vector<Cell> found;
    for (const auto& road : board->getGameTileList("surface")->all<Road>())
      found.push_back(road->nextDirection);
    return found;
  };
  BoardText text{.object = {". . .", ". . ."}, .surface = {". - e", "s - J"}, .legend = legend};
  load(text);
  // Roads are listed from the bottom row up. The way runs right from s, right again, then up at J
  // to the end e, which has no next step; the upper - is not on the way.
  EXPECT_EQ(ways(), (std::vector{kRight, kRight, kUp, kNoStep, kNoStep}));

  text.objects = {{.group = "surface", .cell = {1, 0}, .properties = {{"leadTo", "0,1"}}}};
  load(text);
  // leadTo overrides the computed step of its own road, here 1,0, and leaves the other roads as
  // they were.
  EXPECT_EQ(ways(), (std::vector{kRight, kUp, kUp, kNoStep, kNoStep}));

  load({.object = {". . ."}, .surface = {"s - J"}, .legend = legend});
  EXPECT_EQ(ways(), std::vector(3, kNoStep));
}

TEST_F(SetUpTest, TheHideLayerLiesJustAboveTheGround) {
  load({.object = {"R G"}, .objects = {{.group = "hide", .cell = {0, 0}}}});
  const auto children = board->children();
  const auto place = [&](const engine::Node* node) {
    // Children later in the list are drawn over earlier ones, so comparing the places compares the
    // heights.
    return std::find(children.begin(), children.end(), node);
  };
  EXPECT_LT(place(board->getLayer("conveyor")), place(board->getHideLayer()));
  EXPECT_LT(place(board->getHideLayer()), place(board->getLayer("surface")));
}

}  // namespace
