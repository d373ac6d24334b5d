#pragma once

#include "Classes/game/pieces/falling_object.h"

class Butterfly : public FragileObject {
 public:
  using FragileObject::FragileObject;

  // What so many flying butterflies hit, the most useful first; fewer when the board has no more.
  static Tiles getButterflyDests(GameManage* board, int count);
};
