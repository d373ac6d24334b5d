#pragma once

#include "Classes/scene/tree/tree_map.h"

class TreeCrown;
namespace engine {
class Skeleton;
}

// The player's own tree, the map of the main screen. Its maker calls updataHeight() and puts it into a
// ScrollLayer; from then on it follows the game's events by itself.
class TreeLayer : public TreeMap {
 public:
  static TreeLayer* create() { return engine::createWith<TreeLayer>(); }
  bool init() override;
  void initEvt() override;
  int evtListener(int event, int value, int param, const std::string& text) override;
  void update(float) override;  // hides what is far from the view

  // The stages of a tree level pop in one by one. Gives when that is over.
  float runStageNodeAction(int treeLevel, float delay);
  void stopStageNodeAction();

  // --- tree_layer_levels.cpp: into a level, and back from it
  // Opens the dialog before the level. A delay means that the player comes from the level before.
  void gotoStage(int stage, float delay);
  void gotoStageFromGame(int stage, bool delayed) { gotoStage(stage, delayed ? 1 : 0); }
  static inline int m_currentLevel = 1;  // the stage that was opened last

  // --- tree_layer_top.cpp: the signs under the house, and the tree's growth
  void initTreeUp();  // shows the upgrade button, if it is due; at the first entry it also offers the upgrade

 private:
  const PlayerInfo& owner() const override;
  std::optional<int> starsOf(int stage) const override;
  void onStageTapped(int stage) override;
  void onOwnerRested() override;
  void onStageAdded(int stage, engine::Vec2 chestPlace) override;
  void initHouse() override;
  void initTreehy() override;

  void followProgress(int event, int param);
  void followWeather(int event);
  void followFruit(int event, int value);
  void followPeople(int event, int param, const std::string& text);
  void followSkins(int event, int param);

  void initUI();
  void initHyHeadSp();
  void initTreeFruit();
  void showCloud();
  void stopRainSound();
  void applySkins(int kind);
  void showBoard(bool hasNews);
  void openBoard();

  float showanim();
  void updatePassHeight(float delay, int nextStage);
  void showStageReward(int stage);
  void onStageRewardClosed();
  void showStageRewardCallback(int stage);
  void takeStageReward(int stage);
  void onChestTapped(int stage);
  void updatePassHeight2(float delay, int nextStage);
  bool introducesFeature(int nextStage);
  void openCurrentStageSoon();

  void addSigns();
  void hideTreeUp();
  void onUpgradeTapped();
  void startTreeUp();

  TreeCrown* ownCrown_ = nullptr;
  engine::Node* upButton_ = nullptr;
  engine::Skeleton* upGlow_ = nullptr;
  bool busy_ = false;  // the decorations screen is open, and the tree is its model
  bool friendHeadsBuilt_ = false;
  int rainSound_ = 0;
  // Kept while a stage's reward shows
  float passDelay_ = 0;
  int passNextStage_ = 0;
};
