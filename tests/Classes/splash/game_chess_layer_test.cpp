/*
 * Loads boards from map files and checks what the loading builds and what can be changed
 * afterwards: tiles and their factory, the order of drawing, marks, walls and layers. Nothing
 * falls here, so each result comes from the load or from the call just made. Maps that the text
 * form cannot express are made by adding XML to a generated file. The three fixture names stand
 * for one class and only group the tests.
 */
#include <set>

#include "engine/draw/clipping_node.h"
#include "tests/Classes/splash/plain_board.h"

namespace {

using BoardLoading = PlainBoardTest;
using BoardWalls = PlainBoardTest;
using BoardLayers = PlainBoardTest;
using engine::Vec2;
using testing::ElementsAre;
using testing::HasSubstr;

// Puts text in front of the first place where before is found. before has to occur in the file,
// otherwise insert throws for a position past the end.
std::string inserted(std::string file, const std::string& before, const std::string& text) {
  return file.insert(file.find(before), text);
}

TEST_F(BoardLoading, BuildsEachLayerWithRowsCountedFromBelow) {
  const BoardText text{.object = {"R G #", "B . X"},
                       .top = {"n . #", ". . ."},
                       .surface = {". . #", ". m ."},
                       .surfacecollect = {". w #", ". . ."},
                       .legend = {{'n', "top_02_01"}, {'m', "surface_02_03"}, {'w', "surfacecollect_01_01"}}};
  load(text);
  EXPECT_EQ(rows(), text.object);
  EXPECT_EQ(rows("top"), text.top);
  EXPECT_EQ(rows("surface"), text.surface);
  EXPECT_EQ(rows("surfacecollect"), text.surfacecollect);
  // The middle of the cell: 1 * 90 + 45 on both axes.
  EXPECT_EQ(board->getObjectOf({1, 1})->getSprite()->position(), (Vec2{135, 135}));
  for (const Cell outside : {Cell{3, 0}, {-1, 1}, {0, 2}, {0, -1}})
    EXPECT_EQ(board->getObjectOf(outside), nullptr);
  EXPECT_EQ(board->createGameTile("mark", {0, 0}), nullptr);
  EXPECT_EQ(logged, "");
}

TEST_F(BoardLoading, FailsWithoutFileGroundOrPieces) {
  loadFile("no map");
  EXPECT_FALSE(board);
  for (const char* layer : {"conveyor", "object"}) {
    // Log lines add up over the loads, so without this the second layer could pass on the message
    // of the first.
    logged.clear();
    load({.object = {"R"}, .withoutLayers = {layer}});
    EXPECT_FALSE(board) << layer;
    EXPECT_THAT(logged, HasSubstr("initWithTMXFile"));
  }
}

TEST_F(BoardLoading, HasTheFactoryMakeThePiecesFromTheUpperRowDown) {
  TellingFactory factory;
  load({.object = {"R G", "* B"},
        .objects = {{"object", {1, 0}, {{"num", "1"}}}, {"object", {1, 0}, {{"num", "2"}}}}},
       &factory);
  // The first string of the map is made first, then the lower one. Of two objects on one cell the
  // later one counts, hence 2. The piece that the factory refuses leaves no line here and an empty
  // cell in the rows.
  EXPECT_THAT(factory.told, ElementsAre("01 enters", "02 enters", "03 reads 2", "03 enters"));
  EXPECT_EQ(rows(), (Rows{"R G", ". B"}));
  EXPECT_TRUE(board->getPropertiesOf("object", {-1, 1}).empty()) << "it would have the tag of (1, 0)";
  // The pieces write to the list in factory when they go, and the board of the fixture would
  // outlive this local factory.
  board = nullptr;
}

TEST_F(BoardLoading, DrawsEachPaintLayerJustAboveItsLayer) {
  load({.object = {"R"}});
  const std::vector<engine::Held<engine::Node>> expected{
      board->getLayer("conveyor"),     board->getLayer("surface"),
      board->getPaintLayer("surface"), board->getLayer("surfacecollect"),
      board->getBackLayer(),           board->getPaintLayer("surfacecollect"),
      board->getClippingNode(),        board->getPaintLayer("object"),
      board->getLayer("top"),          board->getPaintLayer("top"),
      board->getLayer("mark")};
  EXPECT_TRUE(board->children() == expected);
  // The pieces are no direct child of the board: their layer hangs in the clipping node, and the
  // ground as its stencil lets them show only where there is ground.
  EXPECT_EQ(board->getLayer("object")->parent(), board->getClippingNode());
  EXPECT_EQ(board->getClippingNode()->stencil(), board->getLayer("conveyor"));
}

TEST_F(BoardLoading, ChoosesAmongGroupsOfOneName) {
  std::string file = mapFileOf({.object = {"R"}});
  for (const std::string number : {"1", "2"}) {
    file = inserted(file, "</map>",
                    "<objectgroup name='top'><properties><property name='priority' value='" + number +
                        "'/></properties><object x='0' y='0' width='90' height='90' type='" + number +
                        "'/></objectgroup>");
  }
  // Makes the random choice repeatable. Twelve loads are to bring up both groups at least once,
  // while asking by priority gives the second group whatever was chosen.
  std::srand(1);
  std::set<std::string> chosen;
  for (int loads = 0; loads < 12; ++loads) {
    loadFile(file);
    chosen.insert(engine::valueAt(board->getPropertiesOf("top", {0, 0}), "type").asText());
    EXPECT_EQ(board->getObjectGroupByPriority("top", 2)->objects.at(0).at("type").asText(), "2");
  }
  EXPECT_THAT(chosen, ElementsAre("1", "2"));
}

TEST_F(BoardLoading, PlacesTheMarks) {
  load({.object = {"R", "G"}, .objects = {portal({0, 1}, {0, 0}), basket({0, 0}), wall({0, 0}, {0, 1})}});
  std::vector<float> lowerEdges;
  for (const auto& mark : board->getLayer("mark")->children()) lowerEdges.push_back(mark->box().y);
  // In the order of the objects. Cell (0, 0) reaches from 0 to 90, so the basket hangs a whole
  // cell below it, and the picture of the wall begins half a cell under the border at 90.
  EXPECT_THAT(lowerEdges, testing::Pointwise(testing::FloatEq(), {60.f, -90.f, 45.f}));
}

TEST_F(BoardLoading, LeavesNoTileBehindThatAnActionHolds) {
  TellingFactory factory;
  load({.object = {"R G B"}}, &factory);
  // The action owns the tile through its capture, while the node that runs it belongs to the tile
  // or the board. The wait of 9 seconds cannot run out within the test, so the tiles go only if
  // the board ends these actions itself.
  const auto hold = [](engine::Node* node, engine::Held<GameTile> tile) {
    node->run(engine::sequence({engine::wait(9), engine::call([tile] {})}));
  };
  hold(board->getObjectOf({0, 0})->getSprite(), board->getObjectOf({0, 0}));
  hold(board->getObjectOf({1, 0})->paintNode(), board->getObjectOf({1, 0}));
  hold(board.get(), board->getObjectOf({2, 0}));
  // Releases what waits in the pool, so that the actions and the board are the only holders left.
  engine::drainAutoreleased();
  factory.told.clear();
  board = nullptr;
  frames(1);
  EXPECT_THAT(factory.told, testing::UnorderedElementsAre("01 goes", "02 goes", "03 goes"));
}

TEST_F(BoardWalls, CloseADiagonalOnlyWithItsCorner) {
  const Cell left{1, 1}, right{2, 1}, above{1, 2}, diagonal{2, 2};
  const Rows full{"R R R R", "R R R R", "R R R R"};
  const struct {
    const char* what;
    Rows object;
    std::vector<MapObject> walls;
    bool open;
  } cases[] = {{"one wall", full, {wall(left, right)}, true},
               {"a corner", full, {wall(left, right), wall(left, above)}, false},
               {"a long wall", full, {wall(left, right), wall(above, diagonal)}, false},
               {"a hole", {"R # R R", "R R R R", "R R R R"}, {wall(left, right)}, false}};
  // A slanting step from (1, 1) to (2, 2) needs one open way round, by (2, 1) or by (1, 2). The
  // first wall shuts the former; each later case also shuts the latter, by a wall before it, a
  // wall behind it or a hole in its place. The step down to (2, 0) stays open by (1, 0).
  for (const auto& [what, object, walls, open] : cases) {
    SCOPED_TRACE(what);
    load({.object = object, .objects = walls});
    EXPECT_FALSE(board->isLinkable(left, right));
    EXPECT_FALSE(board->isLinkable(right, left));
    EXPECT_EQ(board->isLinkable(left, diagonal), open);
    EXPECT_EQ(board->isLinkable(diagonal, left), open);
    EXPECT_TRUE(board->isLinkable(left, {2, 0}));
  }
}

TEST_F(BoardWalls, OnTheEdgePartNoCells) {
  load({.object = {"R R", "R R"}, .objects = {wall({-1, 0}, {0, 0}), wall({0, -1}, {0, 0})}});
  // The steps serve as cells here, as they start from (0, 0).
  for (const Cell step : {kUp, kRight, kUp + kRight}) EXPECT_TRUE(board->isLinkable({0, 0}, step));
}

TEST_F(BoardWalls, AreThoseOfTheMapOnTheGroundAfterAReload) {
  load({.object = {"R R R"}, .objects = {wall({0, 0}, {1, 0})}});
  // Added by hand and not part of the map, so the reload has to drop it and keep the wall between
  // (0, 0) and (1, 0).
  board->insertUnlink({1, 0}, {2, 0});
  EXPECT_FALSE(board->isLinkable({2, 0}, {1, 0}));
  board->reload();
  EXPECT_TRUE(board->isLinkable({2, 0}, {1, 0}));
  EXPECT_FALSE(board->isLinkable({0, 0}, {1, 0}));

  // Without ground on either side the wall of the map is not set up again.
  for (const int x : {0, 1}) board->removeGameTileOf("conveyor", {x, 0});
  board->reload();
  EXPECT_TRUE(board->isLinkable({0, 0}, {1, 0}));
}

TEST_F(BoardLayers, AreFoundWhereverTheyHangButNotWhenHidden) {
  load({.object = {"R"}, .withoutLayers = {"surfacecollect"}});
  engine::TileLayer* top = board->getLayer("top");
  const int gid = board->getGidByType("top_02_01");
  EXPECT_EQ(board->getTypeByGid(gid), "top_02_01");

  top->run(engine::wait(1));
  // The move to another parent must not stop the action, which the count below confirms.
  resetNodeParent(top, board->getClippingNode());
  EXPECT_EQ(board->getLayer("top"), top);
  EXPECT_EQ(board->getGidByType("top_02_01"), gid);
  EXPECT_EQ(top->runningActions(), 1);

  top->setVisible(false);
  EXPECT_EQ(board->getLayer("top"), nullptr);
  // In turn: a hidden layer, one that the map lacks, an unknown picture and no type. Each gives
  // number 0, which means no tile in a map file.
  for (const char* type : {"top_02_01", "surfacecollect_01_01", "fruit_99_01", ""}) {
    EXPECT_EQ(board->getGidByType(type), 0) << type;
    EXPECT_EQ(board->createSpriteByType(type), nullptr) << type;
  }
}

TEST_F(BoardLayers, OfSurfacesComeOneAfterTheOther) {
  const BoardText text{
      .object = {"R G"}, .surface = {"a ."}, .legend = {{'a', "surface_02_01"}, {'b', "surface_02_02"}}};
  // This load only serves to learn the tile number that the second layer is written with.
  load(text);
  const std::string next =
      "<layer name='surface'><properties><property name='priority' value='1'/></properties>"
      "<data encoding='csv'>0," +
      std::to_string(board->getGidByType("surface_02_02")) + "</data></layer>";
  loadFile(inserted(mapFileOf(text), "<layer name='surface'>", next));
  // The added layer stands first in the file but has priority 1, so the other one is shown.
  EXPECT_EQ(rows("surface"), Rows{"a ."});

  board->getPaintLayer("surface")->addChild(engine::Node::create());
  board->uninstallLayer("surface");
  EXPECT_EQ(rows("surface"), Rows{". ."});
  EXPECT_EQ(board->getPaintLayer("surface")->childCount(), 0);
  // Uninstalling clears the tiles and the paint layer, but both layers stay known and can still be
  // installed.
  EXPECT_EQ(board->getLayersByName("surface").size(), 2u);

  board->installLayer(board->getLayerByPriority("surface", 1));
  EXPECT_EQ(rows("surface"), Rows{". b"});
  EXPECT_EQ(board->getLayerByPriority("surface", 2), nullptr);
}

TEST_F(BoardLayers, PutASpriteThatIsAskedForBackIntoItsCell) {
  load({.object = {"R G"}});
  engine::Sprite* sprite = board->getObjectOf({1, 0})->getSprite();
  sprite->setAnchor({0, 0});
  sprite->setPosition(1, 2);
  // The question itself puts anchor and position right, so it has to come before the box is
  // compared.
  EXPECT_EQ(board->getSpriteOf("object", {1, 0}), sprite);
  EXPECT_EQ(sprite->box(), (engine::Rect{90, 0, 90, 90}));
  EXPECT_EQ(board->createSpriteByType("fruit_02_01")->part(), sprite->part());
}

TEST_F(BoardLayers, LoseOneDarknessAtATime) {
  load({.object = {"R G"}});
  const int before = board->childCount();
  board->litOf({{0, 0}});
  board->litTurnOff();
  board->litTurnOff();
  board->litOf({{0, 0}});
  board->litTurnOn();
  // Compared with the count right after loading, so the layers of the board itself do not matter:
  // after all five calls one extra child is left.
  EXPECT_EQ(board->childCount(), before + 1);
}

}  // namespace
