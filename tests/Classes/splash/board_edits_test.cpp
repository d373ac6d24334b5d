/*
 * Checks what each edit of a board does to three things that can differ for a while: the entries
 * in the cells, the sprites that show them and the events told to the factory. Boards are loaded
 * from short texts in which R and G are fruits and a dot is an empty cell. The last text row has y
 * 0, so in a column of R over G the cell (0, 0) holds G. Several edits leave the sprite where it
 * was on purpose, so that it can be moved visibly afterwards.
 */
#include "tests/Classes/splash/plain_board.h"

namespace {

using engine::Vec2;
using testing::ElementsAre;

struct BoardEdits : PlainBoardTest {
  // Pieces tell the factory when they go. The board and the objects waiting for release must
  // therefore end here, while the factory member still exists; the base class destructor would run
  // too late.
  ~BoardEdits() override {
    board = nullptr;
    engine::drainAutoreleased();
  }
  // Loading tells of every piece as well, so the list is emptied and holds only what the edit
  // causes.
  void loadTelling(const BoardText& text) {
    load(text, &factory);
    factory.told.clear();
  }
  TellingFactory factory;
};

// The new piece takes over the sprite and enters before the old one goes, and the old one is never
// told to exit.
TEST_F(BoardEdits, InsertInPlaceOfAPieceThatGetsNoExit) {
  loadTelling({.object = {"R ."}});
  const engine::Sprite* sprite = board->getObjectOf({0, 0})->getSprite();
  EXPECT_EQ(board->insertObject({0, 0}, "fruit_02_01")->getSprite(), sprite);
  EXPECT_THAT(factory.told, ElementsAre("02 enters", "01 goes"));
  EXPECT_EQ(rows(), Rows{"G ."});
  EXPECT_EQ(pictureAt({0, 0}), "fruit_02_01");
}

TEST_F(BoardEdits, InsertIntoTheLayerOfTheType) {
  load({.object = {"R ."}, .legend = {{'n', "top_02_01"}}});
  // The layer follows from the type, so the tile lands in the top layer without the caller naming
  // it.
  EXPECT_TRUE(board->isOnBoard(board->insertGameTile({1, 0}, "top_02_01")));
  EXPECT_EQ(rows("top"), Rows{". n"});
  EXPECT_EQ(rows(), Rows{"R ."});
}

TEST_F(BoardEdits, ChangeNothingForWhatHasNoPictureOrNoCell) {
  load({.object = {"R", "G"}, .withoutLayers = {"surface"}});
  EXPECT_EQ(board->insertObject({0, 0}, "fruit_99_01"), nullptr);
  EXPECT_THAT(logged, testing::HasSubstr("fruit_99_01"));
  EXPECT_EQ(board->insertGameTile({0, 0}, "fruit_99_01"), nullptr);
  EXPECT_EQ(board->insertGameTile({0, 0}, "surface_02_01"), nullptr);
  EXPECT_EQ(board->insertObject({0, 0}, "top_02_01"), nullptr);
  EXPECT_EQ(board->insertObject({0, 0}, 0), nullptr);
  // (1, 0) would have the tag of (0, 1).
  EXPECT_EQ(board->insertObject({1, 0}, "fruit_03_01"), nullptr);
  board->removeObjectOf({1, 0});
  board->shiftObjectTo(board->getObjectOf({0, 0}), {1, 0});
  board->changeGameTilePos(board->getObjectOf({0, 0}), {1, 0});
  board->swapObject(board->getObjectOf({0, 0}), nullptr);
  board->swapGameTile(board->getObjectOf({0, 0}), board->getConveyorOf({0, 1}));
  EXPECT_EQ(rows(), (Rows{"R", "G"}));
  EXPECT_EQ(pictureAt({0, 0}), "fruit_02_01");
}

TEST_F(BoardEdits, RemoveTileSpriteAndPaintNode) {
  loadTelling({.object = {"R"}});
  board->removeGameTile(board->getObjectOf({0, 0}));
  EXPECT_THAT(factory.told, ElementsAre("01 exits", "01 goes"));
  EXPECT_EQ(board->getLayer("object")->childCount(), 0);
  EXPECT_EQ(board->getPaintLayer("object")->childCount(), 0);
}

TEST_F(BoardEdits, ShiftAPieceWhichStillShowsWhereItWas) {
  loadTelling({.object = {"R", "."}});
  GameObject* piece = board->getObjectOf({0, 1});
  // The changed anchor shows whether the shift keeps the visible box or merely copies a position
  // that assumes the usual anchor.
  piece->getSprite()->setAnchor({0.5f, 0});
  const engine::Rect shown = piece->getSprite()->box();
  board->shiftObjectTo(piece, {0, 0});
  EXPECT_EQ(rows(), (Rows{".", "R"}));
  // The piece leaves its cell but lives on, so it exits without going.
  EXPECT_THAT(factory.told, ElementsAre("01 exits"));
  EXPECT_EQ(piece->getSprite()->box(), shown);
  EXPECT_EQ(piece->getSprite(), board->getSpriteOf("object", piece->getPos()));
  EXPECT_EQ(pictureAt({0, 1}), "");
}

TEST_F(BoardEdits, SwapTwoPiecesWhichStillShowWhereTheyWere) {
  loadTelling({.object = {"R G"}});
  GameObject *red = board->getObjectOf({0, 0}), *green = board->getObjectOf({1, 0});
  board->swapObject(red, green);
  EXPECT_EQ(rows(), Rows{"G R"});
  EXPECT_EQ(pictureAt({0, 0}), "fruit_02_01");
  // Cells are 90 wide, so their centres lie at 45 and 45 + 90 = 135. The entries have changed
  // places, but each sprite still stands in its old cell.
  EXPECT_EQ(red->getSprite()->position(), (Vec2{45, 45}));
  EXPECT_EQ(green->getSprite()->position(), (Vec2{135, 45}));
  EXPECT_EQ(red->getSprite(), board->getSpriteOf("object", {1, 0}));
  EXPECT_TRUE(board->isOnBoard(red) && board->isOnBoard(green));
  EXPECT_TRUE(factory.told.empty());
}

TEST_F(BoardEdits, MoveEntryPictureAndOldEntryOneByOneAsABeltDoes) {
  loadTelling({.object = {"R ."}});
  GameObject* piece = board->getObjectOf({0, 0});
  // The order matters: the entry is written to the new cell while the old one still stands, so the
  // piece is briefly in both. The picture follows, and only then is the old entry removed, which
  // must not end the piece.
  board->changeGameTilePos(piece, {1, 0});
  EXPECT_EQ(rows(), Rows{"R R"});
  EXPECT_EQ(pictureAt({1, 0}), "");

  board->changeGameTile(piece, board->getGidByType("fruit_01_01"));
  board->removeObjectOf({0, 0});
  EXPECT_EQ(rows(), Rows{". R"});
  EXPECT_EQ(piece->getSprite()->position(), (Vec2{135, 45}));
  EXPECT_TRUE(factory.told.empty());
}

TEST_F(BoardEdits, ChangeAPictureButNotTheType) {
  load({.object = {"R"}});
  GameObject* piece = board->getObjectOf({0, 0});
  // The sprite is moved away first to show that a change of picture also puts it back to the
  // centre of its cell.
  piece->getSprite()->setPosition(1, 2);
  board->changeGameTile(piece, "fruit_03_01");
  EXPECT_EQ(pictureAt({0, 0}), "fruit_03_01");
  EXPECT_EQ(rows(), Rows{"R"});
  EXPECT_EQ(piece->getSprite()->position(), (Vec2{45, 45}));
}

TEST_F(BoardEdits, CopyOnlyOntoAnotherPiece) {
  loadTelling({.object = {"R G ."}});
  // The three targets are another piece, an empty cell and a place beyond the row; only the first
  // may change anything.
  for (const int x : {1, 2, 3}) board->copyObjectTo(board->getObjectOf({0, 0}), {x, 0});
  EXPECT_EQ(rows(), Rows{"R R ."});
  EXPECT_THAT(factory.told, ElementsAre("02 exits", "02 goes", "01 enters"));
}

}  // namespace
