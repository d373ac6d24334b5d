#pragma once

#include <vector>

#include "Classes/splash/game_object.h"
#include "Classes/splash/layer_tiles.h"

// A cover on a vine. Each hit opens it further, but it goes only with its whole vine.
class Rose : public GameTop {
 public:
  static constexpr char kClear[] = "clear";  // the cause with which its vine removes it

  using GameTop::GameTop;
  engine::Node* createPaintNode() override;
  void onEnter() override;
  void onCrash(CrashKind kind, const std::string& cause) override;

  // It is the vine that calls these, for all its cells at once.
  static void bindObject(GameObject* object);
  static void unbindObject(GameObject* object);
};

// A line of roses. It holds the pieces on its cells for as long as it lives.
class RoseVine : public engine::Counted {
 public:
  RoseVine(GameManage* board, std::vector<Cell> cells);
  ~RoseVine() override;

  const std::vector<Cell>& getCells() const { return cells; }
  bool isCleared() const;  // all its roses are in bloom

 private:
  GameManage* board;
  std::vector<Cell> cells;
  Objects objects;
};
