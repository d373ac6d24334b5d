#pragma once

#include "Classes/game/pieces/falling_object.h"

// The pieces that are no fruit and have little to them. The flags of their pictures say whether they fall,
// match or can be swapped.

// --- Nothing removes these. Jam spreads from a jar (guojiang ping), and never onto bricks.
class Bricks : public GameObject {
  using GameObject::GameObject;
};
class GuojiangPing : public GameObject {
  using GameObject::GameObject;
};

// Is collected where the map has a basket. The number tells from which cell it came.
class ChestnutObject : public FallingObject {
 public:
  using FallingObject::FallingObject;
  int getNo() const { return number_; }
  void setNo(int number) { number_ = number; }

 private:
  int number_ = 0;
};

// --- One hit removes these. Yumi is corn, yumi xin its cob.
class Yumi : public FragileObject {
  using FragileObject::FragileObject;
};
class YumiXin : public FragileObject {
  using FragileObject::FragileObject;
};
class CoconutJuice : public FragileObject {
  using FragileObject::FragileObject;
};

// Leaves a water mark on its cell.
class Drip : public GameObject {
 public:
  using GameObject::GameObject;
  void onCrash(CrashKind kind, const std::string& cause) override;
  void fallStart(engine::Node* node) override;
  void fallEnd(engine::Node* node) override;
};

// --- These take as many hits as their variant says. Luobokuang is a crate of carrots, guolan a fruit basket.
class Luobokuang : public GameObject {
 public:
  using GameObject::GameObject;
  void onCrash(CrashKind kind, const std::string& cause) override;
};
class CountedObject : public FallingObject {
 public:
  using FallingObject::FallingObject;
  void onCrash(CrashKind kind, const std::string& cause) override;
};
class Marshmallow : public CountedObject {
  using CountedObject::CountedObject;
};
class Juice : public CountedObject {
  using CountedObject::CountedObject;
};
class Guolan : public CountedObject {
  using CountedObject::CountedObject;
};

// --- These turn into something else.
// Jelly: becomes a fruit of the colour that is matched beside it.
class Guodong : public FallingObject {
 public:
  using FallingObject::FallingObject;
  void onCrash(CrashKind kind, const std::string& cause) override;
};
// Effects crack it into a CoconutJuice.
class Coconut : public FallingObject {
 public:
  using FallingObject::FallingObject;
  void onCrash(CrashKind kind, const std::string& cause) override;
};
// Effects open it, and an open one blasts the cells around it.
class DragonFruit : public FallingObject {
 public:
  using FallingObject::FallingObject;
  void onCrash(CrashKind kind, const std::string& cause) override;
};
