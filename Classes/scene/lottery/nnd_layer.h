#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/lottery/nnd_type.h"
#include "engine/physics/physics_world.h"

namespace engine {
class Skeleton;
}

// The capsule machine (niu niu dan). For juice, the ten capsules of one side roll into the glass globe, a
// blower throws them about, and one comes out. Which one was drawn beforehand: the physics are only the show.
// Its close button removes its parent.
//
// nnd_layer.cpp builds it, anew after each turn; nnd_turn.cpp is the turn. All places in its screen file
// count from the node "machine".
class NndLayer : public EvtLayer {
 public:
  static constexpr size_t kCapsules = 10;

  static NndLayer* create() { return engine::createWith<NndLayer>(); }
  bool init() override;
  void update(float) override;

  // By slot. A capsule for which a list has nothing stays without that.
  void setGoodsImage(std::vector<std::string> pictures, NndType kind);
  void setGoodsNums(std::vector<int> counts, NndType kind);
  void setProbabilityV(std::vector<int> weights, NndType kind) { side(kind).weights = std::move(weights); }
  void setCostText(std::string text, NndType kind);

  // Draws goodsIndex by its share of the sum. It stays as it is unless there are ten weights with a sum above
  // 0.
  void createGoodsIndexByPb(const std::vector<int>& weights);

  int goodsIndex = 0;
  // Once a turn each: when the slot is drawn and the juice paid, and when its capsule opens.
  std::function<void(int slot, NndType)> onDrawn = [](int, NndType) {};
  std::function<void(int slot, NndType)> prizeCallback = [](int, NndType) {};

 private:
  // The names of a side's nodes and animations
  struct Names {
    const char *button, *rack, *curveCentre, *pathStart, *curveEntry, *curveExit;
    const char *knobPlace, *buttonPlace, *cost, *farWall;
    const char *knobRests, *knobOpens, *knobCloses;
  };
  struct Side {
    std::vector<std::string> pictures;
    std::vector<int> counts;
    std::vector<int> weights;
    std::string costText;
    std::vector<engine::Node*> capsules;
    engine::Skeleton* knob = nullptr;
    engine::Skeleton* button = nullptr;
  };
  static constexpr NndType kKinds[] = {NndType::left, NndType::right};
  static constexpr float kShareInGlobe = 0.9f;  // of a capsule's radius: they overlap a little

  static const Names& names(NndType kind);
  Side& side(NndType kind) { return sides_[kind == NndType::left ? 0 : 1]; }
  engine::Vec2 placeOf(std::string_view name) const { return ui_.find(name)->position(); }
  float widthOf(std::string_view name) const { return ui_.find(name)->size().width; }
  void setSolid(std::string_view name, bool solid);

  void initUI();
  void initBtnUI();
  void initPhyUI();
  void initSide(NndType kind);
  engine::Node* createBall();
  void showGoods(NndType kind);
  static engine::Skeleton* createSpineSk();
  engine::Skeleton* addSkeleton(const char* placeholder, const char* animation, bool loop);
  void btnCloseClick();

  void askForTurn(NndType kind);
  void pull(NndType kind);
  void runBallAction(NndType kind);
  engine::Action* getBallAction(const engine::Node& capsule, NndType kind) const;
  void judgeToBigBall();
  void runBallTimer();
  void runBall(bool run);
  void judgeRunBall();
  void deliver(engine::Node& capsule);
  void goodsJump(engine::Node& capsule);
  void handOver();

  Ui ui_;
  engine::PhysicsWorld world_;
  std::array<Side, 2> sides_;
  engine::Skeleton* pointer_ = nullptr;
  NndType currentType_ = NndType::left;
  bool isBlowing_ = false;
};
