#pragma once

#include "Classes/splash/game_object.h"

// A honeycomb. It fills by one variant after each move; a full one covers its neighbours and begins again.
class Comb : public GameObject {
 public:
  using GameObject::GameObject;
  void grow();
  void reset();
  bool isFull() const;
};
