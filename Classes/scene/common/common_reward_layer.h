#pragma once

#include <map>
#include <vector>

#include "Classes/scene/common/base_dialog.h"
#include "framework/views/touch_listener.h"

// Shows what the player has just received. The icons pop in; on a tap, or after two seconds, each flies to
// where such goods are kept. It grants nothing, and it adds itself to the running scene. The close callback
// hears true once the player has collected.
class CommonRewardLayer : public BaseDialog, public TouchListener {
 public:
  // The kinds of layout. Around diamonds, these come first and in the middle.
  static constexpr int kDiamondsIfAny = 0;
  static constexpr int kAroundDiamonds = 1;  // every other kind keeps the order

  // Ids of the item table, or 0 for lives; what can't be shown is left out. Null for an empty list.
  static CommonRewardLayer* create(std::vector<int> ids, std::vector<int> counts, int kind);
  static CommonRewardLayer* create(int id, int count);
  using BaseDialog::init;
  virtual bool init(std::vector<int> ids, std::vector<int> counts, int kind);
  virtual bool init(int id, int count);

  bool onTouchBegan(const engine::Touch& touch) override;
  void doAction();                         // collects, once
  static engine::Vec2 getVecById(int id);  // where an item flies

 private:
  struct Icon {
    engine::Held<engine::Node> holder;
    int count;
  };

  void addIcon(int id, int count, engine::Vec2 place, float delay);
  void flyAway(int id, const Icon& icon, engine::Vec2 target, float delay);

  std::map<int, Icon> icons_;  // the first of each item
  bool collecting_ = false;
};
