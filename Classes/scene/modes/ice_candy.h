#pragma once

#include <string>
#include <vector>

#include "Classes/splash/cell.h"
#include "engine/base/value.h"
#include "engine/draw/sprite.h"

class GameChessLayer;

// An ice candy or a popsicle. It lies under the surfaces of a rectangle of cells, and is free when all of
// them are gone.
class IceCandy : public engine::Sprite {
 public:
  enum class Kind { candy, popsicle };
  enum class Effect { none, line, boom, rainbow };  // the variant of a popsicle's type, less one
  enum class Uncovered { nothing = -1, aCell = 0, all = 1 };

  // From a rectangle of the map's group "hide"; null when there is no picture for its type and size.
  static IceCandy* create(const engine::ValueMap& object, const GameChessLayer& board, Kind kind);
  using Sprite::init;
  bool init(const engine::ValueMap& object, const GameChessLayer& board, Kind kind);

  const std::string& getObjectType() const { return objectType; }  // a popsicle's type name
  const std::string& getImageFile() const { return imageFile; }
  Effect getEffect() const { return effect; }
  Cell getOrigin() const { return origin; }  // its lower left cell
  int getColumns() const { return columns; }
  int getRows() const { return rows; }
  bool isSingleCell() const { return columns == 1 && rows == 1; }

  Uncovered removeIceRect(Cell cell);  // `all` for any cell once it is free
  bool containPos(Cell cell) const;    // it is still covered there
  bool isWillCollect() const { return covered.empty(); }

  void onConvey(engine::Action* move, Cell destination);  // it answers for its old cells until it is there
  void doBlinkAction();

 private:
  std::string objectType;
  std::string imageFile;
  Effect effect = Effect::none;
  Cell origin;
  int columns = 0;
  int rows = 0;
  std::vector<Cell> covered;
  engine::Sprite* overlay = nullptr;
};
