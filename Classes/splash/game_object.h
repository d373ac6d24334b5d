#pragma once

#include "Classes/splash/game_tile.h"

// A piece: a tile of the layer "object". What it can do is told by flags from the tile set; covers and
// vines take some of them away for a while.
class GameObject : public GameTile {
 public:
  GameObject(Cell cell, engine::Sprite* sprite, const engine::ValueMap& properties);
  static GameObject* create(Cell cell, engine::Sprite* sprite, const engine::ValueMap& properties);

  void loadProperties(const engine::ValueMap& properties);  // sets the flags that are named there

  bool canFall() const { return canFall_; }
  bool canTouch() const { return canTouch_; }                      // players can swap it
  bool canPass() const { return canPass_; }                        // others fall through it
  bool isCrashRuleEnable() const { return crashRule_; }            // it makes lines and shapes
  bool isCrashCollisionEnable() const { return crashCollision_; }  // matches beside it hit it
  bool isCrashEffectEnable() const { return crashEffect_; }        // effects hit it
  void setCanFall(bool can) { canFall_ = can; }
  void setCanTouch(bool can) { canTouch_ = can; }
  void setCrashRule(bool on) { crashRule_ = on; }
  void setCrashCollision(bool on) { crashCollision_ = on; }
  void setCrashEffect(bool on) { crashEffect_ = on; }

  // Before it gets its paint node: the properties of the map's object on its cell, often none.
  virtual void loadCustomProperty(const engine::ValueMap&) {}
  // Around each fall, with the node that shows it meanwhile.
  virtual void fallStart(engine::Node*) {}
  virtual void fallEnd(engine::Node*) {}

 private:
  bool canFall_ = false;
  bool canTouch_ = false;
  bool canPass_ = false;
  bool crashRule_ = false;
  bool crashCollision_ = false;
  bool crashEffect_ = false;
};

using Objects = std::vector<engine::Held<GameObject>>;

bool contains(const Objects& pieces, const GameObject* piece);
