#pragma once

#include "Classes/scene/modes/monster_base.h"

class BossForwardLevelInfo;
class BossForwardLevelLayer;

// The hamster of an advancing-boss level. His hit points are his hunger: he eats the pieces that hurt him and
// grows through three sizes. They are divided into parts, and his "attack" after each is a gift.
class BossForwardMonster : public MonsterBase {
 public:
  enum Act {
    spit = 0,
    startEating = 1,
    stand = 3,
    fidget = 4,
    win = 5,
    lose = 6,
    grow = 32,
    eat = 51,
    swallow = 52
  };

  static BossForwardMonster* create(const BossForwardLevelInfo& level, BossForwardLevelLayer& layer);
  using MonsterBase::init;
  bool init(const BossForwardLevelInfo& level, BossForwardLevelLayer& layer);

  void updateStep(int stepsLeft);                // he cries while there are none
  void setWinFlag(bool won) { mWinFlag = won; }  // he dances from the end of what he is doing

  bool isFinishHurt() const { return mHp == mReadyHp; }  // no piece is in the air
  void eatFruit() { setAnimation(swallow); }
  bool checkGrow() const { return dueSize() != mSizeStage; }
  void growUp();

  // In an activity, the hit points of a part; the last one repeats without end. 0 without any.
  float getPartHpValue(int part) const;
  int getAttackIdx() const;  // how many parts are done, if that is more than at his last attack; else -1
  // True when an attack is due. He then locks the board and attacks after the running pass of his animation.
  bool getAttackFlag();

 private:
  const char* getBossName() const override { return "spine/animal/hamster"; }
  void onAnimationEnd(int track, int passes) override;
  engine::Node* createPiece(const std::string& type) const override;
  engine::Action* flightFrom(engine::Vec2 start) override;
  void onArrival(const engine::Node* piece, int damage) override;

  void setAnimation(Act act);
  int dueSize() const;
  int countPartsDone() const;
  void attack();

  BossForwardLevelLayer* mLevelLayer = nullptr;
  const BossForwardLevelInfo* mLevelInfo = nullptr;
  bool mWinFlag = false;
  bool mAtkFlag = false;
  int mLastAttackIdx = 0;
  int mSizeStage = 1;
};
