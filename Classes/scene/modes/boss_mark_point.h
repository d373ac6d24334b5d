#pragma once

#include <string>

#include "Classes/splash/cell.h"
#include "engine/stage/node.h"

// The ape's mark on a cell, with the type of what he is going to throw there.
class BossMarkPoint : public engine::Node {
 public:
  static BossMarkPoint* create(Cell cell, std::string type);
  using Node::init;
  bool init(Cell cell, std::string type);

  Cell getPos() const { return mCell; }
  const std::string& getStrType() const { return mType; }

  void pulse();  // about the scale that it has now
  // The new cell counts from the end of the ride, or the next belt of the same turn would take it along too.
  void onConvey(engine::Action* ride, Cell destination);

 private:
  Cell mCell;
  std::string mType;
};
