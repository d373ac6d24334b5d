#pragma once

#include <string>

#include "Classes/splash/tile_type.h"
#include "engine/skeleton/skeleton.h"

class BaseGameLayer;
namespace engine {
class Label;
}

// The glass for one kind of fruit in a juice level. It fills in three stages, and a tag shows the fruit and
// how many drops are still wanted.
class JuiceCup : public engine::Node {
 public:
  // Null for a type that is not one of the six fruits.
  static JuiceCup* create(int count, const std::string& typeName, const BaseGameLayer& level);
  using Node::init;
  bool init(int count, const std::string& typeName, const BaseGameLayer& level);

  const TileType& getType() const { return type; }
  bool isCollectType(const std::string& typeName) const;  // whatever its variant
  void onCollect();                                       // a drop has arrived

 private:
  void stand(int finishedTrack);

  TileType type;
  int initialCount = 0;
  int countLeft = 0;
  int animState = 0;  // the track that plays: a hundred times the stage while it fills, then one more
  engine::Skeleton* glass = nullptr;
  engine::Node* tag = nullptr;
  engine::Label* countLabel = nullptr;
};
