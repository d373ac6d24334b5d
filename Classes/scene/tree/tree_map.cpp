/*
 * Builds a tree from the ground up and keeps its stages, heads, house and cloud in step with the
 * owner's progress. initTrunk() must come first, as it makes the nodes that the other methods
 * fill. updataHeight() then empties and refills trunk, markers and chests, and finds the current
 * stage by walking the stages in ascending order and asking the subclass for their stars. That
 * stage, currStage_, decides which marker is highlighted and where the owner's head goes.
 */
#include "Classes/scene/tree/tree_map.h"

#include <algorithm>

#include "Classes/scene/hub/main_cloud.h"
#include "Classes/scene/skins/skins.h"
#include "Classes/scene/tree/crown.h"
#include "Classes/scene/tree/sprite_btn.h"
#include "Classes/scene/tree/stage_points.h"
#include "Classes/scene/tree/tree_heads.h"
#include "Classes/scene/tree/tree_house.h"
#include "engine/base/log.h"
#include "logic/logic.h"

namespace {

constexpr float kWidth = 640;
constexpr float kMiddle = kWidth / 2;
constexpr float kOverlapOfPieces = 1.3f;
constexpr const char* kPiecePicture = "ui/tree/shuganxunhuan.png";

// A missing picture is logged, and leaves a gap.
engine::Sprite* standingPicture(const std::string& file, engine::Vec2 foot) {
  engine::Sprite* picture = engine::Sprite::create();
  picture->setPicture(file);
  picture->setAnchor({0.5f, 0});
  picture->setPosition(foot);
  return picture;
}

// Loads the picture just to measure it; a missing one counts as 0 high.
float heightOf(const std::string& picture) {
  const engine::Texture* texture = engine::TextureCache::get().load(picture);
  return texture ? texture->size().height : 0;
}

}  // namespace

void TreeMap::loadStageSheet() { engine::FrameCache::get().addSheet(Skins::getInstance()->get_stage()); }

// The markers are made before the heads, which are given them to stand on. Heads have the highest
// order, 12, and so lie above markers, trunk and top.
void TreeMap::initTrunk() {
  loadStageSheet();
  base_ = standingPicture("ui/tree/dashudibu.png", {kMiddle, 0});
  addChild(base_, 9);

  top_ = Node::create();
  top_->setSize({kWidth, heightOf("ui/tree/house.png") + 300});
  top_->setAnchor({0.5f, 0});
  top_->addChild(standingPicture("ui/tree/dashudinbu.png", {310, 0}), 1);
  addChild(top_, 10);

  addChild(trunk_ = Node::create(), 11);
  addChild(gifts_ = Node::create(), 11);
  addChild(markers_ = StageMarkers::create(), 11);
  addChild(heads_ = TreeHeads::create(markers_), 12);
}

// Can be called again, for instance for another skin: the old house goes first, and the seats of
// the new one are filled afterwards.
void TreeMap::initHouse() {
  if (house_) house_->removeFromParent();
  house_ = TreeHouse::create();
  house_->setPosition(kMiddle, 440);
  top_->addChild(house_, 1);
  initTreehy();
}

void TreeMap::setCrown(Crown* crown) {
  crown_ = crown;
  crown->setAnchor({0.5f, 0});
  crown->setPosition(kMiddle, 0);
  top_->addChild(crown, 0, "crown");
}

void TreeMap::setCloud(MainCloud* cloud) {
  cloud_ = cloud;
  cloud->setVisible(false);
  cloud->setPosition(size().width / 2, size().height + 1300);
  addChild(cloud, 1000);
}

void TreeMap::initHeadSp(const std::string& label) {
  const int last = lastStageOf(std::clamp(owner().getTreeLv(), 1, 100'000));
  // The stage after the highest passed one, but never beyond the tree's last. If the last is 15, a
  // top level of 7 gives 8, and 15 gives 15.
  heads_->addOwner(owner().getId(), std::min(owner().getToplv(), last - 1) + 1, label);
  heads_->stack();
}

int TreeMap::updataHeight(int treeLevel, bool animate) {
  // The outer maximum wins, so at least the base is built even if the level or the limit is 0.
  const int levels = std::max(std::min(treeLevel, Logic::getInstance()->getLvLimit()), 1);
  // nextStage_ has to start at 0, because initStageNode() moves it on as it meets passed stages.
  currStage_ = nextStage_ = 0;
  loadStageSheet();  // a visit may have put a friend's frames in its place
  trunk_->removeAllChildren();
  markers_->removeAllChildren();
  gifts_->removeAllChildren();

  const float baseHeight = base_->size().height;
  const float pieceHeight = heightOf(kPiecePicture);
  // Where a piece stands, each 1.3 lower against its neighbour so that no seam shows. With a base
  // of 300 and pieces of 200, piece 1 stands at 297.7 and piece 2 at 496.4.
  const auto footOf = [&](int piece) {
    return baseHeight + static_cast<float>(piece - 1) * pieceHeight - 1 -
           kOverlapOfPieces * static_cast<float>(piece);
  };
  lvPosY_ = {20};
  initStageNode(1, {0, 0}, animate && levels == 1);
  for (int piece = 1; piece < levels; ++piece) {
    // Entry 0 is tree level 1, so piece 1 adds the lower end of level 2. The overlap is left out
    // here.
    lvPosY_.push_back(static_cast<int>(baseHeight + static_cast<float>(piece - 1) * pieceHeight));
    trunk_->addChild(standingPicture(kPiecePicture, {308, footOf(piece)}), 1, kFirstPieceTag + piece);
    initStageNode(piece + 1, {0, footOf(piece)}, animate && piece + 1 == levels);
  }

  // One piece fewer than levels was built, so this is the upper end of the last one, or of the
  // base when there is just one level.
  top_->setPosition(kMiddle, footOf(levels));
  setSize({kWidth, baseHeight + static_cast<float>(levels - 1) * pieceHeight + top_->size().height + 500});
  if (cloud_) cloud_->setPosition(kMiddle, size().height + 1400);

  // With no stage passed, nextStage_ is still 0 and becomes 1; with all passed it lies one past
  // the end and is brought back to the last.
  currStage_ = std::clamp(nextStage_, 1, lastStageOf(levels));
  if (!animate) updataHeadPos(false);
  // The stages were drawn as not current while the current one was still unknown, so it is drawn
  // again.
  updateStageNode(currStage_);
  // Half a piece into the highest level, plus 200. Four levels with pieces of 200 give 2.5 * 200 +
  // 200 = 700.
  return static_cast<int>((static_cast<float>(std::max(levels - 2, 0)) + 0.5f) * pieceHeight) + 200;
}

void TreeMap::initStageNode(int treeLevel, engine::Vec2 origin, bool animate) {
  constexpr float kPopInStart = 3;
  const StagePoints& points = StagePoints::of(treeLevel);
  for (size_t i = 0; i < points.stages.size(); ++i) {
    const int stage = firstStageOf(treeLevel) + static_cast<int>(i);
    std::optional<engine::Vec2> flower;
    if (stage % StagePoints::kStagesOfFlower == 0)
      flower = origin + points.flowers[i / StagePoints::kStagesOfFlower];
    // A stage whose marker cannot be made is skipped whole: it gets no chest and does not move
    // nextStage_.
    FruitBtn* marker = markers_->add(stage, origin + points.stages[i], flower);
    if (!marker) continue;

    const std::optional<int> stars = starsOf(stage);
    markers_->show(stage, stars, false);
    marker->addClickEventListener([this, stage] { onStageTapped(stage); });
    // Having stars at all counts as passed, even 0 of them. nextStage_ is at this moment the stage
    // after the last passed one below, which opens the first stage still to play.
    marker->setTouchEnabled(stars || stage == nextStage_ || stage <= owner().getToplv() ||
                            Logic::getInstance()->getLogLvMode() >= 1);
    if (stars) {
      nextStage_ = stage + 1;
    } else if (animate) {
      markers_->popIn(stage, kPopInStart + StageMarkers::kPopInStep * static_cast<float>(i + 1),
                      kPopInStart + StageMarkers::kNumbersFollow);
    }
    onStageAdded(stage, origin + points.chests[i]);
  }
}

void TreeMap::updateStageNode(int stage) { markers_->show(stage, starsOf(stage), stage == currStage_); }

int TreeMap::getPosByLv(int treeLevel) const {
  return treeLevel >= 1 && treeLevel <= std::ssize(lvPosY_) ? lvPosY_[static_cast<size_t>(treeLevel - 1)]
                                                            : -1;
}

int TreeMap::getPosByStage(int stage) const {
  const FruitBtn* marker = markers_->fruit(stage);
  return marker ? static_cast<int>(marker->y()) : 0;
}

// Without "keep" the owner is set to the current stage and the heads are stacked again before
// placing; with it they are just placed as they stand.
void TreeMap::updataHeadPos(bool keep) {
  if (!keep) {
    heads_->setOwnerStage(currStage_);
    heads_->stack();
  }
  heads_->place();
}

// Any player's picture is refreshed, but only the owner's head moves. onOwnerRested() follows when
// its walk is over.
void TreeMap::updataHeadSp(const std::string& id, float delay) {
  heads_->refresh(id);
  if (id != heads_->ownerId()) return;
  heads_->setOwnerStage(currStage_);
  heads_->walkOwner(delay, [this] { onOwnerRested(); });
}

void TreeMap::onHeadDownloaded(const std::string& id) {
  engine::log("------EVT_HEAD_DOWNLOAD_OK = " + id);
  updataHeadSp(id, 0);
  // The house's seats are filled anew too, not just the heads on the stages.
  initTreehy();
}

void TreeMap::resetHeadOrder() { heads_->stack(); }
void TreeMap::setAllHeadVisable(bool visible) { heads_->showAll(visible); }
void TreeMap::showyezi() { crown_->showyezi(); }

bool TreeMap::onTouchBegan(const engine::Touch&) {
  heads_->hideBubbles();
  return false;
}
