#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/splash/tile_type.h"
#include "engine/skeleton/skeleton.h"

class BaseGameLayer;
class GameTile;

// A boss: an animal with hit points, which the pieces of some types take off. It is a child of the play
// layer.
//
// A piece counts twice over: against the ready HP when it is collected, so that the level knows at once when
// the boss is beaten, and against the HP that the bar shows when it has flown there.
class MonsterBase : public engine::Node {
 public:
  static constexpr int kZ = -15;

  // Which of the damage types a piece hurts through, or -1; of several, the one that hurts most. Exactly: as
  // itself or, for a fruit with a line or diagonals, as its colour. Otherwise: as one of a group, such as
  // all special fruits or all potions.
  int getCustomerIndex(const TileType& type, bool exact) const;
  bool isHurtBy(const TileType& type) const;
  const std::vector<std::string>& getDamageTypes() const { return mDamageTypes; }  // as type names

  // A collected piece hurts in each of the two ways that fits it, and flies once for each. True when it did.
  virtual bool hurt(const GameTile& tile);

  float getFullHp() const { return mFullHp; }
  float getHp() const { return mHp; }
  float getReadyHp() const { return mReadyHp; }
  bool isBeaten() const { return mReadyHp <= 0; }  // though the last pieces may still be in the air
  int getHpPercent() const;                        // rounded up; in a team's level the points themselves

  void setDeadFunc(std::function<void()> dead) { mDeadFunc = std::move(dead); }  // called once
  engine::Skeleton* getAnimation() const { return mAnimation; }

 protected:
  // The elements and their damages go side by side.
  void initMonster(BaseGameLayer& layer, const std::vector<std::string>& elements, std::vector<float> damages,
                   float hp);

  virtual const char* getBossName() const = 0;  // the files of its skeleton
  // Each animation plays on the track of its own number, so that its end tells which one it was.
  virtual void onAnimationEnd(int track, int passes) = 0;
  virtual engine::Node* createPiece(const std::string& type) const = 0;  // null without a picture
  virtual engine::Action* flightFrom(engine::Vec2 start) = 0;
  virtual void onArrival(const engine::Node* piece, int damage) = 0;  // null: it had no picture to fly

  engine::Skeleton* mAnimation = nullptr;
  int mSkeletionIndex = -1;  // the number of the animation that plays
  float mHp = 0;
  float mReadyHp = 0;
  std::function<void()> mDeadFunc;

 private:
  void send(const std::string& type, engine::Vec2 start, int damage);

  BaseGameLayer* mLayer = nullptr;
  std::vector<std::string> mDamageTypes;
  std::vector<float> mDamageValues;
  float mFullHp = 0;
};
