/*
 * Checks which class FruitFactory builds for a type text on each layer of the map, and which
 * details it reads from the level. The two table tests go through expectClasses, which calls one
 * create method of the factory directly, outside any level data. The later tests load a whole
 * small board and ask the finished pieces what they were given, so they also cover the way from
 * the map to the factory.
 */
#include "Classes/game/fruit_factory.h"

#include <typeinfo>

#include "Classes/game/pieces/butterfly.h"
#include "Classes/game/pieces/coala.h"
#include "Classes/game/pieces/comb.h"
#include "Classes/game/pieces/covers.h"
#include "Classes/game/pieces/creatures.h"
#include "Classes/game/pieces/flowers.h"
#include "Classes/game/pieces/fruit.h"
#include "Classes/game/pieces/fruit_pai.h"
#include "Classes/game/pieces/fruit_tree_object.h"
#include "Classes/game/pieces/grids.h"
#include "Classes/game/pieces/juice_pot.h"
#include "Classes/game/pieces/lady_bug.h"
#include "Classes/game/pieces/obstacles.h"
#include "Classes/game/pieces/pine_apple.h"
#include "Classes/game/pieces/roses.h"
#include "Classes/game/pieces/surfaces.h"
#include "tests/board/board_fixture.h"

namespace {

struct FruitFactoryTest : BoardTest {
  struct Case {
    const char* type;
    // Holding a reference is fine here, since the object that typeid yields lives until the
    // program ends.
    const std::type_info& expected;  // void for no tile
  };
  void loadAnyBoard() { load({.object = {"X"}}); }  // GCC 12 crashes on this within a template
  template <class Create>
  void expectClasses(Create create, std::initializer_list<Case> cases) {
    // The board is loaded before the factory is made, because the factory is built on the pointer
    // taken from it.
    loadAnyBoard();
    FruitFactory factory(board.get());
    for (const auto& [type, expected] : cases) {
      // create is a pointer to a member function, so one helper serves the objects, conveyors,
      // surfaces and tops. The tile gets only a type among its properties; a class that needs more
      // from the map has to cope with its absence here.
      GameTile* tile = (factory.*create)({0, 0}, nullptr, {{"type", type}});
      // Nothing reads held. It adopts the new tile for the rest of this pass, and has to accept
      // null for the types that yield no tile.
      const auto held = engine::Held<GameTile>::adopt(tile);
      // typeid of the dereferenced tile gives its exact class, so a base class or a subclass of
      // the expected one fails. Null is caught first, as typeid would throw on it, and is shown as
      // void. Comparing names makes a failure print both classes.
      EXPECT_STREQ((tile ? typeid(*tile) : typeid(void)).name(), expected.name()) << type;
      EXPECT_TRUE(!tile || tile->board == board.get()) << type;
    }
  }
};

// The kind is matched as text, and the edge cases are mixed in with the plain ones. The fruit tree
// is written with "5", not "05". Kinds 06 and 13 also look at the variant and give nothing for one
// they don't know: "13_01" is a Yumi, "13_1" is no tile. Kinds without a class of their own, even
// "x", become a GameObject, whereas an empty type or one of another layer gives nothing.
TEST_F(FruitFactoryTest, ChoosesTheClassOfAPiece) {
  // clang-format off
  expectClasses(&FruitFactory::createObject, {
      {"fruit_01_01", typeid(Fruit)},            {"fruit_11_01", typeid(Fruit)},
      {"random_01_08", typeid(Fruit)},           {"fruit_00_08", typeid(LadyBug)},
      {"obstacle_01_03", typeid(Luobokuang)},    {"obstacle_02_01", typeid(Drip)},
      {"obstacle_03_01", typeid(Marshmallow)},   {"obstacle_04_01", typeid(Chicken)},
      {"obstacle_5_01", typeid(FruitTreeObject)}, {"obstacle_06_01", typeid(Coconut)},
      {"obstacle_06_02", typeid(CoconutJuice)},  {"obstacle_06_03", typeid(void)},
      {"obstacle_07_01", typeid(Guodong)},       {"obstacle_08_02", typeid(NiGuai)},
      {"obstacle_09_01", typeid(Pinpan)},        {"obstacle_10_01", typeid(FruitPai)},
      {"obstacle_11_01", typeid(Bricks)},        {"obstacle_12_01", typeid(JuicePot)},
      {"obstacle_13_01", typeid(Yumi)},          {"obstacle_13_02", typeid(YumiXin)},
      {"obstacle_13_1", typeid(void)},           {"obstacle_14_01", typeid(ChestnutObject)},
      {"obstacle_15_01", typeid(GameObject)},    {"obstacle_16_09", typeid(PineApple)},
      {"obstacle_17_01", typeid(Juice)},         {"obstacle_18_01", typeid(Comb)},
      {"obstacle_19_02", typeid(DragonFruit)},   {"obstacle_20_01", typeid(Coala)},
      {"obstacle_21_01", typeid(CoalaEnd)},      {"obstacle_22_01", typeid(Guolan)},
      {"obstacle_23_01", typeid(GuojiangPing)},  {"obstacle_24_01", typeid(Butterfly)},
      {"obstacle_25_01", typeid(Flowers)},       {"obstacle_26_01", typeid(GameObject)},
      {"obstacle_x_01", typeid(GameObject)},     {"top_01_01", typeid(void)},
      {"", typeid(void)}});
  // clang-format on
}

// A missing zero changes the result: "conveyor_05_01" is a MoveGrid, but "conveyor_5_01" falls
// through to the ordinary GameConveyor. The surfaces and tops have no such fallback, so an unknown
// kind there gives no tile.
TEST_F(FruitFactoryTest, ChoosesTheClassesOfTheOtherLayersByTheKindAsText) {
  expectClasses(&FruitFactory::createConveyor, {{"conveyor_05_01", typeid(MoveGrid)},
                                                {"conveyor_06_01", typeid(MagicGrid)},
                                                {"conveyor_5_01", typeid(GameConveyor)}});
  expectClasses(&FruitFactory::createSurface, {{"surface_01_01", typeid(Ice)},
                                               {"surface_02_01", typeid(Mud)},
                                               {"surface_03_01", typeid(Huanseqi)},
                                               {"surface_04_01", typeid(Dobler)},
                                               {"surface_05_01", typeid(ColorClear)},
                                               {"surface_06_01", typeid(Road)},
                                               {"surface_1_01", typeid(void)}});
  // The second type has no variant at all and must still be recognised by its kind.
  expectClasses(&FruitFactory::createSurface1, {{"surfacecollect_01_01", typeid(WaterMark)},
                                                {"surfacecollect_02", typeid(RoadRock)},
                                                {"surfacecollect_03_01", typeid(void)}});
  expectClasses(&FruitFactory::createTop, {{"top_01_01", typeid(Web)},
                                           {"top_02_01", typeid(IceCube)},
                                           {"top_03_01", typeid(Cover)},
                                           {"top_04_01", typeid(Guojiang)},
                                           {"top_05_01", typeid(GiftBox)},
                                           {"top_06_01", typeid(Rose)},
                                           {"top_00_00", typeid(void)}});
}

TEST_F(FruitFactoryTest, APieNeedsEachPlainColourOfTheLevelOnce) {
  // Of the six elements two remain. The second "fruit_02_01" is a repeat, "fruit_11_01" and
  // "fruit_03_04" are not plain fruits, and the last is no fruit.
  load({.object = {"p"},
        .legend = {{'p', "obstacle_10_01"}},
        .elements = {"fruit_02_01", "fruit_01_01", "fruit_02_01", "fruit_11_01", "fruit_03_04",
                     "obstacle_06_01"}});
  // The colours keep the order in which the level first names them, so "02" stands before "01".
  EXPECT_EQ(at<FruitPai>({0, 0})->getNeedColors(), (std::vector<std::string>{"02", "01"}));
}

// The last row of a picture is y = 0, so the cells with y = 1 are the top row, where new pieces
// come in.
TEST_F(FruitFactoryTest, AChestnutHasItsOwnNumberOrThatOfTheCellWhereItComesIn) {
  load({.object = {"c c",  //
                   "c c"},
        .legend = {{'c', "obstacle_14_01"}},
        .objects = {{"ground", {0, 1}, {{"chestnutArray", "3"}}},
                    {"ground", {1, 1}, {{"chestnutArray", "3"}}},
                    {"object", {1, 1}, {{"chestnutArray", "5"}}},
                    {"ground", {0, 0}, {{"chestnutArray", "3"}}}},
        .refill = "R"});
  // This piece has no number itself and takes the 3 of the ground below it.
  EXPECT_EQ(at<ChestnutObject>({0, 1})->getNo(), 3);
  // Both the ground and the piece have a number here, and the piece's own 5 wins over the 3.
  EXPECT_EQ(at<ChestnutObject>({1, 1})->getNo(), 5);
  // The ground has a 3 here as well, but no piece comes in at this lower cell, so the number stays
  // 0.
  EXPECT_EQ(at<ChestnutObject>({0, 0})->getNo(), 0);
}

TEST_F(FruitFactoryTest, ARoadLeadsWhereTheMapSays) {
  load({.object = {"X X"},
        .surface = {"r r"},
        .legend = {{'r', "surface_06_03"}},
        .objects = {{"surface", {0, 0}, {{"leadTo", "2,7"}}}, {"surface", {1, 0}, {{"leadTo", "2"}}}}});
  // The text is read as x and then y. With only one number, as in the next check, there is no
  // direction and the road gets kNoStep.
  EXPECT_EQ(at<Road>({0, 0}, "surface")->nextDirection, (Cell{2, 7}));
  EXPECT_EQ(at<Road>({1, 0}, "surface")->nextDirection, kNoStep);
}

}  // namespace
