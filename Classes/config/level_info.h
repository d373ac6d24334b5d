#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Classes/config/table.h"
#include "Classes/config/task_target.h"

enum class LevelClassify { mainLine = 1, teamTask, juiceEvent, sideLine, activity };

// A level as the tables define it; the catalogues (all_level_info.h, all_activity_info.h) fill it
// and nothing changes it afterwards. Classic levels are of this class, the other modes have their
// own. Elements go by their element names.
class BaseLevelInfo {
 public:
  virtual ~BaseLevelInfo() = default;

  FIELDS_OF(BaseLevelInfo)
  FIELD(int, id, Id, unmapped)
  FIELD(int, num, Num, unmapped)
  FIELD(LevelModeType, levelModeType, LevelModeType, unmapped)
  FIELD(std::vector<int>, reward, Reward, unmapped)              // fruit for each star
  FIELD(std::vector<int>, rewardEnergy, RewardEnergy, unmapped)  // energy for each star
  FIELD(std::vector<std::string>, fallCube, FallCube, unmapped)  // what falls in
  FIELD(std::vector<float>, fallProb, FallProb, unmapped)        // and its chances
  FIELD(std::vector<int>, rank, Rank, unmapped)                  // the score for each star
  FIELD(int, step, Step, unmapped)
  FIELD(LevelClassify, classify, Classify, unmapped)
  FIELD(std::vector<std::string>, elements, Elements, unmapped)      // what the level is known for
  FIELD(std::vector<std::string>, mapPathVec, MapPathVec, unmapped)  // its maps, in the order of play

  // The cells that all tables with maps share; map names become paths in that folder.
  void readMapColumns(const table::Cells& cells, const std::string& folder);
  // What only levels of this mode have, from column 7 on.
  virtual void readModeColumns(const table::Cells&) {}

  virtual TaskTarget getTaskTarget() const;
  int starsFor(int score) const;

 protected:
  TaskTarget target(std::string type, int count) const;  // one thing to collect
};

// A level without values, of the class of its mode.
std::shared_ptr<BaseLevelInfo> createLevelInfo(LevelModeType mode);

class BossLevelInfo : public BaseLevelInfo {
 public:
  FIELDS_OF(BossLevelInfo)
  FIELD(float, hp, HP, column(7))
  FIELD(int, atkCD, AtkCD, column(10))            // moves between two attacks
  FIELD(int, atkCDStart, AtkCDStart, column(11))  // moves before the first one
  FIELD(std::vector<std::string>, damageTypes, DamageTypes, column(8))
  FIELD(std::vector<float>, damageValues, DamageValues, column(9))  // one for each damage type
  using Attacks = std::vector<std::vector<std::string>>;
  FIELD(Attacks, atkTypes, ATKTypes, column(12))  // what each attack throws

  void readModeColumns(const table::Cells& cells) override;
  TaskTarget getTaskTarget() const override;
};

class OrderLevelInfo : public BaseLevelInfo {
 public:
  FIELDS_OF(OrderLevelInfo)
  FIELD(std::vector<std::string>, targetTypes, TargetTypes, column(7))
  FIELD(std::vector<int>, targetCounts, TargetCounts, column(8))  // one for each type

  void readModeColumns(const table::Cells& cells) override;
  TaskTarget getTaskTarget() const override;
};

// Mud, ice candies, chestnuts, popsicles and paths.
class SnackLevelInfo : public BaseLevelInfo {
 public:
  FIELDS_OF(SnackLevelInfo)
  FIELD(int, targetCounts, TargetCounts, column(7))  // of chestnuts
  FIELD(int, flushMax, FlushMax, column(8))          // most chestnuts on the board at a time

  void readModeColumns(const table::Cells& cells) override;
  TaskTarget getTaskTarget() const override;
  // What the first map holds: layers of "mud1", or things under the "ice".
  int getCountsFromTileMap(const std::string& kind) const;
};

class LadybugLevelInfo : public BaseLevelInfo {
 public:
  FIELDS_OF(LadybugLevelInfo)
  FIELD(int, flushMax, FlushMax, column(8))  // most ladybugs on the board after new ones came
  FIELD(int, targetCounts, TargetCounts, column(7))
  FIELD(int, flushCD, FlushCD, unmapped)          // moves until new ladybugs come
  FIELD(int, flushCounts, FlushCounts, unmapped)  // how many come
  FIELD(int, moveRange, MoveRange, unmapped)      // in no table
  using Attacks = std::vector<std::vector<std::string>>;
  FIELD(Attacks, atkTypes, ATKTypes, column(10))  // what a ladybug that flies off may leave

  void readModeColumns(const table::Cells& cells) override;
  TaskTarget getTaskTarget() const override;
};

class BossForwardLevelInfo : public BaseLevelInfo {
 public:
  FIELDS_OF(BossForwardLevelInfo)
  FIELD(float, hp, HP, column(7))
  FIELD(std::vector<std::string>, damageTypes, DamageTypes, column(8))
  FIELD(std::vector<float>, damageValues, DamageValues, column(9))  // one for each damage type
  // Where the boss gives a gift: percents of its hit points, but in activities the hit points of
  // each part
  FIELD(std::vector<float>, giftHpPercent, GiftHpPercent, column(10))
  using Gifts = std::vector<std::vector<std::string>>;
  FIELD(Gifts, giftTypes, GiftTypes, column(11))

  void readModeColumns(const table::Cells& cells) override;
  TaskTarget getTaskTarget() const override;
};
