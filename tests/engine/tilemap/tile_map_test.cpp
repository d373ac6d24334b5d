/*
 * Checks the nodes that a tile map file turns into: a map with its layers as children, and in each
 * layer a sprite for a tile. Cells are given as column and row with row 0 at the top, while
 * positions count up from the lower left corner. Tests that need running actions first put the map
 * on stage and then run frames by hand. Most numbers follow from 4 by 7 cells of 90 points.
 */
#include "engine/tilemap/tile_map.h"

#include <gtest/gtest.h>

#include "engine/files/file_source.h"
#include "engine/stage/actions.h"
#include "engine/stage/stage.h"
#include "tests/engine/draw/null_painter.h"

namespace engine {
namespace {

// Notes where the lower left corners of the drawn pictures lie.
class NotingPainter : public NullPainter {
 public:
  // Kept in drawing order, so one comparison checks both place and order.
  std::vector<Vec2> corners;

  void quad(const Texture*, const std::array<Vertex, 4>& c, Blend) override {
    corners.push_back(c[0].position);
  }
};

class TileMapTest : public testing::Test {
 protected:
  TileMapTest() {
    setFileSource(looseFiles(testing::TempDir(), {"tests/fixtures/tilemap/"}));
    Stage::restart();
    map_ = TileMap::create("board.tmx");
  }
  // Undoes the setup backwards. The stage, the texture cache and the file source are shared, and
  // anything left in them would reach the next test.
  ~TileMapTest() override {
    map_ = nullptr;
    Stage::restart();
    TextureCache::get().clear();
    setFileSource(nullptr);
  }
  void putOnStage() {
    Scene* scene = Scene::create();
    scene->addChild(map_.get());
    Stage::get().scenes.run(scene);
    // A scene change takes effect at the end of a frame. After this one the map is on stage and
    // its actions run.
    Stage::get().frame(1 / 60.0f);
  }

  Held<TileMap> map_;
};

TEST_F(TileMapTest, LayersAreChildrenInFileOrderAndHiddenOnesAreFound) {
  ASSERT_TRUE(map_);
  EXPECT_EQ(map_->size(), (Size{360, 630}));
  TileLayer* surface = map_->findLayer("surface");
  TileLayer* top = map_->findLayer("top");
  ASSERT_TRUE(surface && top);
  EXPECT_FALSE(surface->isVisible());
  EXPECT_EQ(surface->z(), 0);
  EXPECT_EQ(top->z(), 2);
  EXPECT_EQ(top->size(), (Size{360, 630}));
  // Column 2 starts at 2 * 90. Row 3 ends four rows below the top, at 630 - 4 * 90.
  EXPECT_EQ(top->tilePosition(2, 3), (Vec2{180, 270}));

  // The layer no longer answers to its name in the file, which leaves that name to a plain node.
  top->setName("cover");
  Node* other = Node::create();
  map_->addChild(other, 0, std::string("top"));
  EXPECT_EQ(map_->findLayer("top"), nullptr);  // a plain node is no layer
}

TEST_F(TileMapTest, ABoardKeepsItsChildrenWhenItReadsItsFile) {
  Held<TileMap> board = Held<TileMap>::adopt(new TileMap);
  Node* early = Node::create();
  board->addChild(early);
  EXPECT_FALSE(board->initWithFile("missing.tmx"));
  EXPECT_EQ(board->childCount(), 1);
  EXPECT_TRUE(board->initWithFile("board.tmx"));
  // The early child and the three layers of the file. The failed attempt before it added nothing.
  EXPECT_EQ(board->childCount(), 4);
  EXPECT_EQ(early->parent(), board.get());
}

TEST_F(TileMapTest, ATileKeepsItsSpriteWhenItsIdChanges) {
  putOnStage();
  TileLayer* layer = map_->findLayer("object");
  // An empty cell and cells outside the map give null or 0. Column 4 is one past the last.
  EXPECT_EQ(layer->spriteAt(0, 3), nullptr);
  EXPECT_EQ(layer->spriteAt(-1, 0), nullptr);
  EXPECT_EQ(layer->idAt(4, 0), 0);

  Sprite* sprite = layer->spriteAt(2, 3);
  ASSERT_TRUE(sprite);
  // The middle of the cell: its corner at 180, 270 plus half a tile each way.
  EXPECT_EQ(sprite->position(), (Vec2{225, 315}));
  EXPECT_EQ(sprite->part(), (Rect{90, 90, 90, 90}));
  sprite->setAnchor({0.5f, 0});
  sprite->setPosition(225, 270);
  sprite->setScale(0.5f);
  sprite->setOpacity(10);
  sprite->run(repeatForEver(wait(1)), 7);

  // Another id swaps only the part of the picture. Place, anchor, scale, opacity and the running
  // action belong to the sprite and stay.
  layer->setId(2, 3, 1);
  EXPECT_EQ(layer->spriteAt(2, 3), sprite);
  EXPECT_EQ(sprite->part(), (Rect{0, 0, 90, 90}));
  EXPECT_EQ(sprite->position(), (Vec2{225, 270}));
  EXPECT_EQ(sprite->anchor(), (Vec2{0.5f, 0}));
  EXPECT_EQ(sprite->scale(), 0.5f);
  EXPECT_EQ(sprite->opacity(), 10);
  EXPECT_TRUE(sprite->actionByTag(7));

  // Kept alive so that it can be looked at after its removal, and so that the new sprite cannot
  // get the same address and pass for it.
  const Held<Sprite> old = sprite;
  layer->removeTile(2, 3);
  EXPECT_EQ(layer->spriteAt(2, 3), nullptr);
  EXPECT_EQ(old->parent(), nullptr);
  EXPECT_EQ(old->runningActions(), 0);

  layer->setId(2, 3, 2);
  Sprite* fresh = layer->spriteAt(2, 3);
  ASSERT_TRUE(fresh && old != fresh);
  EXPECT_EQ(fresh->scale(), 1);
  EXPECT_EQ(fresh->opacity(), 255);
  EXPECT_EQ(fresh->position(), (Vec2{225, 315}));

  // A sprite that removed itself does not take the tile's picture with it for good.
  fresh->removeFromParent();
  // The id is the same as before, yet the call must not be skipped: the cell has lost its sprite
  // and needs one again.
  layer->setId(2, 3, 2);
  EXPECT_EQ(layer->spriteAt(2, 3)->parent(), layer);
}

TEST_F(TileMapTest, ALayerShowsOnlyTilesOfItsOwnSet) {
  TileLayer* top = map_->findLayer("top");
  // Ids of this layer's set start at 7, so 1 belongs to another set and the cell stays empty. 8 is
  // the second tile, one tile to the right in the picture.
  top->setId(0, 0, 1);
  EXPECT_EQ(top->idAt(0, 0), 0);
  EXPECT_EQ(top->spriteAt(0, 0), nullptr);
  top->setId(0, 0, 8);
  EXPECT_EQ(top->spriteAt(0, 0)->part(), (Rect{90, 0, 90, 90}));
}

TEST_F(TileMapTest, ALayerMovesUnderAnotherNodeWithItsRunningActions) {
  putOnStage();
  const Held<TileLayer> layer = map_->findLayer("object");
  Sprite* sprite = layer->spriteAt(0, 0);
  sprite->run(moveBy(0.1f, {60, 0}));
  Node* clipper = Node::create();
  map_->addChild(clipper);
  Stage::get().frame(1 / 60.0f);
  // Without the false the move would be cleaned up. It has done 10 of its 60 points here and needs
  // five more frames of the six below, ending at 45 + 60.
  layer->removeFromParent(false);
  clipper->addChild(layer.get(), layer->z(), layer->name());
  // The layer is now a grandchild of the map, and only children are searched.
  EXPECT_EQ(map_->findLayer("object"), nullptr);
  for (int i = 0; i < 6; ++i) Stage::get().frame(1 / 60.0f);
  EXPECT_FLOAT_EQ(sprite->x(), 105);
  EXPECT_EQ(layer->spriteAt(0, 0), sprite);
}

TEST_F(TileMapTest, AGlobalZDrawsANodeAboveTheWholeMapButNotAboveOthers) {
  Node* screen = Node::create();
  screen->addChild(map_.get());
  Sprite* dialog = Sprite::create("elements.png", {0, 0, 10, 10});
  dialog->setPosition(1005, 5);
  screen->addChild(dialog);
  map_->findLayer("object")->spriteAt(0, 0)->setGlobalZ(100);  // the first of four tiles

  NotingPainter painter;
  screen->visit(painter, Transform{}, 1);
  // The raised tile at 0, 540 would come first, but is drawn after the other three. The dialog,
  // outside the map, still comes last.
  const std::vector<Vec2> expected = {{90, 540}, {180, 270}, {270, 0}, {0, 540}, {1000, 0}};
  EXPECT_EQ(painter.corners, expected);
}

}  // namespace
}  // namespace engine
