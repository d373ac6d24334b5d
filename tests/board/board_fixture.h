#pragma once

#include "Classes/game/game_manage.h"
#include "tests/board/board_text.h"
#include "tests/engine/stage/stage_fixture.h"
#include "tests/framework/data_folder.h"

// Writes down what a board reports, as "move", "shape 1 of 4", "crash 2 obstacle_01_03 at 1,0 by
// fruit_01_01", "collect fruit_01_01 at 0,0", "collect fruit_01_01 at 0,0 x2", "combine fruit_01_02
// fruit_02_04", "no moves", "dead end", "convey 0,0 to 1,0", "convey 0,0 to 3,2 by portal", "path 0,0 to
// 2,0", "message 3 obstacle_25_01 at 2,2".
class RecordingDelegate : public CrashDelegate {
 public:
  virtual ~RecordingDelegate() = default;
  std::vector<std::string> startingWith(const std::string& start) const;

  void onMoveStep() override;
  void onCrash(CrashKind kind, GameTile* tile, const std::string& cause) override;
  void onCollect(GameTile* tile, int amount) override;
  void onShapeCrash(Shape shape, int pieces) override;
  void onSwapEffectCrash(GameTile* first, GameTile* second) override;
  void onNoMoves(bool deadEnd) override;
  void onConvey(GameConveyor* belt, Cell destination, bool throughPortal) override;
  void onConveyPath(GameConveyor* grid, Cell destination, const std::vector<Cell>& steps) override;
  void onMessage(BoardMessage message, int, int, GameTile* sender) override;

  std::vector<std::string> reports;
  bool outOfMoves = false;  // from "no moves" or "dead end" until the board is unlocked
};

// A board on a fresh stage, with the same random numbers and the built-in timings in every test. Log lines
// below the level "info" are dropped.
class BoardTest : public engine::StageTest {
 public:
  BoardTest();
  ~BoardTest() override;

  // Both take the place of the board before; no frame has run yet. With load() pieces fall and crushes take
  // their course, but nothing looks for matches. With play() the rules run too, as in a level.
  void load(const BoardText& text);
  void play(const BoardText& text);

  void seconds(float seconds);
  // Runs frames until nothing falls, is locked or is being crushed and, after play(), the board waits for the
  // player or has reported that no move is left. Fails when that takes a minute of the game.
  void settle();
  // A finger drags the piece to a neighbour and lifts. Then the swap has only just begun.
  void drag(Cell from, Cell to);
  void tap(Cell cell);
  void move(Cell from, Cell to);  // settles, drags and settles

  Rows rows(const std::string& layer = "object") const;
  std::string typeAt(Cell cell, const std::string& layer = "object") const;  // "" for none
  template <class Tile = GameObject>
  Tile* at(Cell cell, const std::string& layer = "object") const {
    return dynamic_cast<Tile*>(board->getGameTileOf(layer, cell));
  }

  DataFolder folder;
  RecordingDelegate heard;
  engine::Held<GameManage> board;

 private:
  void dropBoard();
  RecordingDelegate* listener() const;  // a test may have put its own in the place of heard
  bool isSettled() const;
  bool press(Cell cell);

  Legend legend_;
};
