#pragma once

#include "Classes/splash/game_object.h"

// Second base of the tiles that make a platter together. One of them stands for all: it shows the platter
// and takes its hits.
struct PlatterPart {
  bool isMain = false;
};

// A quarter of a fruit platter (pinpan).
class Pinpan : public GameObject, public PlatterPart {
 public:
  using GameObject::GameObject;
};

// Four tiles that lose one layer at each hit on any of them, and go together with the last.
class Platter : public engine::Counted {
 public:
  explicit Platter(const engine::ValueMap& properties);  // of its object in the map

  GameTile* mainPart() const;  // null when the map has given it none
  virtual engine::Node* paintNode() { return nullptr; }
  virtual void freshPlatter() {}  // shows the layers that are left

  Tiles parts;
  int num;  // layers
  GameManage* manager = nullptr;
};

// Made of Pinpans.
class FruitPlatter : public Platter {
 public:
  using Platter::Platter;
  engine::Node* paintNode() override;
  void freshPlatter() override;
};

// Made of GiftBoxes.
class GiftPlatter : public Platter {
 public:
  using Platter::Platter;
  void freshPlatter() override;
};
