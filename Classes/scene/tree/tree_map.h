#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Classes/scene/common/evt_layer.h"

class Crown;
class MainCloud;
class PlayerInfo;
class StageMarkers;
class TreeHeads;
class TreeHouse;

// A fruit tree as a map, for a ScrollLayer: a base, one piece of trunk for each further level of the tree,
// the stages along them with the players' heads, and on top the house and the crown. TreeLayer is the
// player's own, VisitTreeLayer a friend's. Heights are in the map's own space.
class TreeMap : public EvtLayer {
 public:
  // Builds trunk and stages anew; "animate" lets the highest tree level's stages pop in, and leaves the
  // heads where they are. Gives a height to scroll to when the current stage has no marker.
  int updataHeight(int treeLevel, bool animate);

  int getPosByLv(int treeLevel) const;  // its lower end; -1 when it is not shown
  int getPosByStage(int stage) const;   // 0 when it is not shown
  int getPosCurrStage() const { return getPosByStage(currStage_); }
  int currentStage() const { return currStage_; }

  // --- Heads
  void updataHeadPos(bool keep);  // places all; unless "keep", the owner's goes to the current stage
  // Takes the player's picture anew. The owner's head then jumps to the current stage.
  void updataHeadSp(const std::string& id, float delay);
  void resetHeadOrder();  // stacks those that share a stage; they move when they are placed next
  void setAllHeadVisable(bool visible);

  void showyezi();  // leaves (ye zi) fall from the crown
  Crown* crown() const { return crown_; }

  bool onTouchBegan(const engine::Touch&) override;

 protected:
  // --- What tells one tree from another
  virtual const PlayerInfo& owner() const = 0;
  virtual std::optional<int> starsOf(int stage) const = 0;  // nothing for a stage that is not passed
  virtual void onStageTapped(int /*stage*/) {}
  virtual void onStageAdded(int /*stage*/, engine::Vec2 /*chestPlace*/) {}
  virtual void onOwnerRested() {}           // the owner's head, after a jump
  virtual void updateStageNode(int stage);  // draws it as it is now
  virtual void initHouse();                 // anew, in the skin that is on show
  virtual void initTreehy() = 0;            // fills the house's seats

  // The parts, to be made once and in this order. The owner's head bears the label.
  void initTrunk();
  void setCrown(Crown* crown);
  void initHeadSp(const std::string& label);
  void setCloud(MainCloud* cloud);  // hidden

  void onHeadDownloaded(const std::string& id);

  engine::Node* trunk_ = nullptr;  // its pieces above the base
  engine::Node* top_ = nullptr;
  engine::Node* gifts_ = nullptr;  // emptied with the stages
  StageMarkers* markers_ = nullptr;
  TreeHeads* heads_ = nullptr;
  TreeHouse* house_ = nullptr;
  MainCloud* cloud_ = nullptr;
  int currStage_ = 0;  // the next one to play, or the last one when all are passed

  static constexpr int kFirstPieceTag = 1000;  // that of tree level 1, if it had one

 private:
  void loadStageSheet();
  void initStageNode(int treeLevel, engine::Vec2 origin, bool animate);

  engine::Node* base_ = nullptr;
  Crown* crown_ = nullptr;
  std::vector<int> lvPosY_;
  int nextStage_ = 0;  // while building: the one after the last passed stage so far
};
