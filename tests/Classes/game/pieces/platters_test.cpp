/*
 * Loads pieces that span several cells and compares the pictures drawn for their number of layers.
 * Any covered cell leads to the same platter, whose main part carries the drawing at the corner
 * given by the map object. A changed number shows after freshPlatter. Fruit platters stack a
 * picture for each layer, while gifts swap a single one.
 */
#include "Classes/game/pieces/platters.h"

#include "tests/board/board_fixture.h"

namespace {

using PlattersTest = BoardTest;

std::string pictureOf(const engine::Node* node) {
  // The cast to a reference throws if the node is no sprite, so a wrong kind of node fails the
  // test. A sprite without a texture gives an empty path.
  const engine::Texture* texture = dynamic_cast<const engine::Sprite&>(*node).texture();
  return texture ? texture->path() : "";
}

Rows layersOf(Platter& platter) {
  Rows layers;
  for (const auto& layer : platter.paintNode()->children())
    layers.push_back(pictureOf(layer.get()) + " z" + std::to_string(layer->z()));
  return layers;
}

TEST_F(PlattersTest, AFruitPlatterStacksOnePictureForEachLayer) {
  load({.object = {"X p p",  //
                   "X p p"},
        .legend = {{'p', "obstacle_09_01"}},
        .objects = {{.group = "object", .cell = {1, 0}, .properties = {{"num", "5"}}, .until = {2, 1}}}});
  // Looked up from the corner opposite the main part, which shows that all of the area from 1,0 to
  // 2,1 belongs together.
  Platter& platter = *board->getPlatterOf(at({2, 1}));
  EXPECT_EQ(platter.mainPart(), at({1, 0}));
  EXPECT_EQ(platter.paintNode()->position(), board->getPositionAt({1, 0}));
  // The children come in drawing order: layers 5, 4 and 3 lie at z 0, 1 and 2, and the top two
  // share z 4.
  EXPECT_EQ(layersOf(platter), (Rows{"images/obstacle_09_05.png z0", "images/obstacle_09_04.png z1",
                                     "images/obstacle_09_03.png z2", "images/obstacle_09_01.png z4",
                                     "images/obstacle_09_02.png z4"}));
  // Going from five layers to one must also take away the four old pictures, not just add to them.
  platter.num = 1;
  platter.freshPlatter();
  EXPECT_EQ(layersOf(platter), Rows{"images/obstacle_09_01.png z4"});
}

TEST_F(PlattersTest, AGiftShowsThePictureOfItsLayersOrNone) {
  load({.object = {"X R G",  //
                   "X G R"},
        .top = {". g g",  //
                ". g g"},
        .legend = {{'g', "top_05_01"}},
        .objects = {{.group = "top", .cell = {1, 0}, .properties = {{"num", "3"}}, .until = {2, 1}}}});
  Platter& gift = *board->getPlatterOf(board->getTopOf({2, 1}));
  // Kept across the changes below, so the gift has to redraw this very node instead of making a
  // new one.
  const engine::Node* shown = gift.mainPart()->paintNode();
  EXPECT_EQ(shown->box().x, board->getPositionAt({1, 0}).x);
  EXPECT_EQ(pictureOf(shown), "images/lh-ceng03.png");
  // Zero still shows the picture for one layer, and a number without a picture, such as 77, leaves
  // the node bare.
  for (const auto& [num, picture] :
       {std::pair{1, "images/lh-ceng01.png"}, {0, "images/lh-ceng01.png"}, {77, ""}}) {
    gift.num = num;
    gift.freshPlatter();
    EXPECT_EQ(pictureOf(shown), picture) << num;
  }
}

TEST_F(PlattersTest, WithoutAMainPartNothingIsDrawn) {
  load({.object = {"p"}, .legend = {{'p', "obstacle_09_01"}}});
  // Put together by hand, since no map object spans the piece: it has a part and a manager but no
  // main part to carry a drawing.
  FruitPlatter platter(engine::ValueMap{{"num", 2}});
  platter.manager = board.get();
  platter.parts = {at({0, 0})};
  platter.freshPlatter();
  EXPECT_FALSE(platter.paintNode());
  EXPECT_FALSE(at({0, 0})->paintNode());
}

}  // namespace
