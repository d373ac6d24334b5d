#pragma once

#include "Classes/scene/modes/attack_cells.h"
#include "Classes/scene/modes/mode_layer.h"

class MonsterBase;
namespace engine {
class Label;
class ProgressNode;
}  // namespace engine

// What the levels of the ape and of the hamster share: a bar for the boss, and things that he throws on the
// board.
class BossFightLayer : public ModeLayer {
 public:
  void initLevelMode(const BaseLevelInfo* level) override;
  bool isCustomType(const TileType& type) override;  // it hurts the boss

 protected:
  static constexpr int kBarZ = 18;
  static constexpr int kThrowZ = 20;

  virtual MonsterBase* monster() const = 0;  // null until he has come

  // The bar is hidden until the level begins.
  void addHpBar(const char* frame, const char* filling, engine::Vec2 middle);
  engine::Label* addHpLabel(float x, int tag, const std::string& text);  // at the height of the bar
  // A team's boss has as many hit points as its target says. The bar then begins as a sixth of the full ones,
  // and a label counts the whole sixths.
  void showTeamTarget(float fullHp);
  void showTeamSixths(float fullHp, int hp);

  bool skipsUpdate();

  // From where the node stands to a cell. The first of a volley swings out to the left, the others to the
  // right.
  engine::TimedAction* flightTo(Cell cell, const engine::Node& node, bool isFirst) const;
  struct Throw {
    engine::Node* piece = nullptr;  // null when the type has no picture, and nothing flies
    float seconds = 0;
  };
  Throw throwPiece(const std::string& type, engine::Vec2 start, Cell cell,
                   bool isFirst);  // it lands as a tile

  AttackCells mAttackCells;
  engine::ProgressNode* mHpBar = nullptr;
  engine::Label* mHpLabel = nullptr;
  int mDelayFrames = 0;  // so many updates are skipped, and one more

 private:
  std::vector<engine::Skeleton*> animals() const override;
};
