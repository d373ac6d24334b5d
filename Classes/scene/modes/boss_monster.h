#pragma once

#include "Classes/scene/modes/monster_base.h"

class BossLevelInfo;
class BossLevelLayer;

// The ape of a boss level. Every few moves he attacks: one move before, he winds up and has the level mark
// cells; then he strikes, and the level throws obstacles on the marks that are left.
//
// "Steps" are the moves that the player has left, so they count down.
class BossMonster : public MonsterBase {
 public:
  // The skeleton calls them "action_1" and so on; the wind-up is "action_3_start" and "action_3_loop".
  enum Act {
    idle = 1,
    enter = 2,
    strike = 4,
    weary = 6,
    flinch = 7,
    fall = 8,
    gloat = 9,
    windUp = 301,
    threaten = 302
  };

  static BossMonster* create(const BossLevelInfo& level, BossLevelLayer& layer, float startHp);
  using MonsterBase::init;
  bool init(const BossLevelInfo& level, BossLevelLayer& layer, float startHp);

  void setAnimation(Act act);
  bool hurt(const GameTile& tile) override;

  void onMoveStep(int steps);
  // While the board rests: winds up or strikes when that is due, but only once a piece has been collected
  // since the last look. True when he strikes; the board is then locked until he has.
  bool getAttackFlag(int steps);
  void updateStep(int steps);  // he gloats when there are none; added ones put his attack off by as many
  void animationToNormal();    // no mark is left, so the attack is off

 private:
  enum class Attack { none, announced, marked };

  const char* getBossName() const override { return "spine/animal/orangutan_ani"; }
  void onAnimationEnd(int track, int passes) override;
  engine::Node* createPiece(const std::string& type) const override;
  engine::Action* flightFrom(engine::Vec2 start) override;
  void onArrival(const engine::Node* piece, int damage) override;

  void addAnimation(Act from, Act to);  // passes over from the one
  Act restingAct() const;
  void addDamageBoard();
  void showDamageBoard();
  void blizzard(const engine::Node& piece, int damage);  // shows the hit
  void hurtCall();

  BossLevelLayer* mBossLayer = nullptr;
  int mAtkCD = 0;
  int mATKStep = 0;  // the steps at which he strikes next
  Attack mAttackState = Attack::none;
  int mBoutDamages = 0;  // since he last looked whether to attack; -1 when nothing was collected since
  int mLastStep = -1;
  int mShownDamage = 0;
};
