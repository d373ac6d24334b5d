#pragma once

#include <deque>

#include "Classes/scene/modes/boss_fight_layer.h"
#include "Classes/scene/modes/boss_mark_point.h"

class BossLevelInfo;
class BossMonster;

// The fight with the ape. Pieces of the level's damage types fly at him until he falls. He marks cells one
// move ahead of each attack; a mark goes with the fruit under it, and those that are left get obstacles.
class BossLevelLayer : public BossFightLayer {
 public:
  void initLevelMode(const BaseLevelInfo* level) override;
  void customerEnter() override;
  void updateStep() override;
  int getLeftValue() override;
  void onMoveStep() override;
  void onUpdate() override;
  void onCollect(GameTile* tile, int amount) override;
  void onCrash(CrashKind kind, GameTile* tile, const std::string& cause) override;
  void onConvey(GameConveyor* belt, Cell destination, bool throughPortal) override;

  // --- For the ape. Marking and attacking lock the board while something flies.
  void setHp();
  void markAttackPoint();
  bool hasMarks() const { return !mMarkPoints.empty(); }
  void bossAttack();
  void customerWin();  // he has fallen

 private:
  MonsterBase* monster() const override;
  const BossLevelInfo& info() const;
  float startHp() const;
  void fillHpBar();
  void bossEnterAction();

  BossMonster* mBoss = nullptr;
  std::deque<std::vector<std::string>> mAtkTypes;  // the attacks to come; the last one repeats
  std::vector<engine::Held<BossMarkPoint>> mMarkPoints;
};
