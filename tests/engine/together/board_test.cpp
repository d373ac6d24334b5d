// Tiled maps, clips, skeletons and timelines together.
#include "engine/draw/clipping_node.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"
#include "engine/tilemap/tile_map.h"
#include "engine/widgets/action_number.h"
#include "engine/widgets/list_view.h"
#include "engine/widgets/ui_file.h"
#include "tests/engine/together/together_fixture.h"

namespace engine {
namespace {

// A board of 4 x 1 tiles of 10 x 10. The belt covers the first two of them, the piece is on the first.
class BoardTest : public TogetherTest {
 protected:
  void SetUp() override {
    TogetherTest::SetUp();
    folder.writePicture("belt.png", 1, {kBlue});
    folder.writePicture("pieces.png", 2, {kRed, kGreen});
    const auto set = [](const char* name, int first, int count) {
      const std::string columns = std::to_string(count);
      return "<tileset firstgid=\"" + std::to_string(first) + "\" name=\"" + name +
             "\" tilewidth=\"1\" tileheight=\"1\" tilecount=\"" + columns + "\" columns=\"" + columns +
             "\"><image source=\"" + name + ".png\"/></tileset>";
    };
    const auto layer = [](const char* name, const char* tiles) {
      return std::string("<layer name=\"") + name + "\" width=\"4\" height=\"1\"><data encoding=\"csv\">" +
             tiles + "</data></layer>";
    };
    folder.write("board.tmx", "<map width=\"4\" height=\"1\" tilewidth=\"10\" tileheight=\"10\">" +
                                  set("belt", 1, 1) + set("pieces", 2, 2) + layer("conveyor", "1,1,0,0") +
                                  layer("object", "2,0,0,0") + "</map>");
    board = TileMap::create("board.tmx");
    ASSERT_TRUE(board);
    scene->addChild(board.get());
    belt = board->findLayer("conveyor");
    objects = board->findLayer("object");
    objects->texture()->setSmooth(false);
    for (int column = 0; column < 2; ++column) belt->spriteAt(column, 0)->setSize({10, 10});
    objects->spriteAt(0, 0)->setSize({10, 10});
  }

  Held<TileMap> board;
  Held<TileLayer> belt, objects;
};

// Pieces on a belt are seen only above the belt's tiles, which may themselves be on their way.
TEST_F(BoardTest, PiecesShowOnlyAboveTheTilesOfAnotherLayer) {
  board->setScale(2);
  board->setPosition(10, 10);
  ClippingNode* clip = ClippingNode::create(belt.get());
  board->addChild(clip, 5);
  Sprite* piece = objects->spriteAt(0, 0);
  piece->run(moveBy(0.5f, {20, 0}));
  frames(15);
  objects->removeFromParent(false);
  clip->addChild(objects.get(), objects->z(), objects->name());
  draw();
  EXPECT_EQ(piece->x(), 15);
  EXPECT_EQ(at(25, 20), kBlue);  // the belt itself stays in sight
  EXPECT_EQ(at(40, 20), kRed);
  frames(8);
  draw();
  EXPECT_EQ(at(48, 20), kRed);
  EXPECT_EQ(at(52, 20), kBlack) << "beyond the belt";
  belt->spriteAt(1, 0)->run(moveBy(0.1f, {10, 0}));
  frames(7);
  draw();
  EXPECT_EQ(at(55, 20), kRed) << "the belt's tile has followed";
  EXPECT_EQ(at(40, 20), kBlack);

  // What is raised above the whole map is not cut.
  piece->setGlobalZ(100);
  piece->setX(35);
  piece->setOpacity(128);
  draw();
  EXPECT_EQ(at(80, 20), (Color{128, 0, 0}));
}

// Tiles and pieces are used again and again, and a movement must leave nothing behind.
TEST_F(BoardTest, ATimelineOnATileLastsAsLongAsTheTile) {
  folder.write("squash.csb", R"(<ui><node action="7"/><timeline fps="60" end="20">
      <track action="7" kind="scale"><key frame="0" v="1 1"/><key frame="10" v="1 0.5"/><key frame="20" v="1 1"/></track>
      </timeline></ui>)");
  const UiScene squash = loadUiScene("squash.csb");
  squash.timeline->setEndHandler([this] { note("end"); });
  const auto land = [&] {
    Sprite* sprite = objects->spriteAt(0, 0);
    ActionNumber::lend(*sprite, 7);
    sprite->run(squash.timeline->copy());
    frames(10);
    EXPECT_EQ(sprite->scaleY(), 0.5f);
    return Held<Sprite>(sprite);
  };
  const Held<Sprite> first = land();
  objects->setId(0, 0, 3);  // the piece becomes another one while it lands
  frames(10);
  EXPECT_EQ(objects->spriteAt(0, 0), first.get());
  EXPECT_EQ(first->scaleY(), 1);
  EXPECT_EQ(take(), "end");

  land();
  objects->removeTile(0, 0);
  objects->setId(0, 0, 2);
  frames(30);
  EXPECT_EQ(objects->spriteAt(0, 0)->scaleY(), 1);
  EXPECT_EQ(take(), "") << "the old tile's movement is over for good";
  land();
  frames(10);
  EXPECT_EQ(take(), "end");
}

// Its last event closes the dialog that owns the listeners, so none of them may be called any more.
TEST_F(BoardTest, ASkeletonClosesItsDialogInItsOwnEvent) {
  setFileSource(looseFiles("tests/fixtures/skeleton/", {"tests/fixtures/skeleton/"}));
  const Held<SkeletonData> data = SkeletonData::load("puppet.json", SkeletonAtlas::load("puppet.atlas"));
  ASSERT_TRUE(data);
  struct Dialog : Node {
    std::string heard;
  };
  for (const char* closing : {"stop", "complete"}) {
    SCOPED_TRACE(closing);
    auto* dialog = createWith<Dialog>();
    scene->addChild(dialog);
    ListView* list = ListView::create({100, 50});
    dialog->addChild(list);
    const auto hear = [this, dialog, closing](const std::string& what) {
      dialog->heard += what + " ";
      if (what != closing) return;
      note(dialog->heard);
      dialog->removeFromParent();
    };
    for (int i = 0; i < 3; ++i) {
      Panel* row = Panel::create({100, 30});
      Skeleton* puppet = Skeleton::create(data.get());
      puppet->setEventListener([hear](int, const Skeleton::Event& event) { hear(event.name); });
      puppet->setCompleteListener([hear](int, int) { hear("complete"); });
      puppet->setEndListener([hear](int) { hear("end"); });
      row->addChild(puppet);
      list->append(row);
      if (i == 1) puppet->play(0, "talk", false);
      if (i == 1) puppet->play(1, "nod", false);
    }
    frames(70);
    EXPECT_EQ(scene->childCount(), 1);  // the board
  }
  EXPECT_EQ(notes, "breath word stop , breath word stop complete ");
}

}  // namespace
}  // namespace engine
