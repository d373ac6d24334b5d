#pragma once

#include <deque>

#include "Classes/scene/modes/boss_fight_layer.h"

class BossForwardLevelInfo;
class BossForwardMonster;

// Feeding the hamster. The board waits while he eats, while he grows, and while he hands out the gift of each
// part of his hit points that a move has finished: special pieces, in place of plain fruits.
//
// The bar shows all that he has eaten, with every gift in its place. In an activity, where the last part
// repeats without end, it shows one part at a time.
class BossForwardLevelLayer : public BossFightLayer {
 public:
  void initLevelMode(const BaseLevelInfo* level) override;
  void customerEnter() override;
  void updateStep() override;
  int getLeftValue() override;
  void onMoveStep() override;
  void onUpdate() override;
  void onCollect(GameTile* tile, int amount) override;

  // --- For the hamster
  void onHurt();               // a piece has landed
  void bossAttack(int parts);  // unlocks the board when their gifts have landed

 private:
  MonsterBase* monster() const override;
  const BossForwardLevelInfo& info() const;
  bool isActivity() const;

  void addWholeBar();
  void addDamagePanel();
  void addGiftIcon(const std::vector<std::string>& gift, int part, float x);
  float barXAt(float percent) const;
  void syncHpBarOfPart();
  float percentOfCurPart() const;
  void showPartPercent(float percent);

  void finishEating();
  std::vector<std::string> takeGifts(int parts);

  BossForwardMonster* mBoss = nullptr;
  std::deque<std::vector<std::string>> mGiftTypes;  // of the parts to come
  int mPartIndex = 0;                               // the parts whose gifts were handed out
  bool mMoved = false;                              // since the last look for a gift
  bool mHurt = false;                               // since the last update
  bool mEatFlag = false;                            // the board waits for pieces in the air
};
