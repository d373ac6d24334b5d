#pragma once

#include <functional>
#include <initializer_list>

#include "engine/stage/node.h"
#include "framework/names/items.h"

inline constexpr int kBoosters[] = {Item::hammer, Item::shuffle, Item::crossBomb, Item::magicWand,
                                    Item::threeMoves};

// The five buttons at the foot of a level, each with a badge for what the player has of it.
class BoosterBar {
 public:
  enum class Badge { count = 10, buy = 11, free = 12, timed = 13 };  // their tags

  BoosterBar(engine::Node& layer, bool visible, const std::function<void(int tool)>& tapped);

  void showBadge(int tool, Badge badge, int number = 0);
  // A glow that comes and goes, to recommend a booster.
  void startToolTipAction(int tool);
  void hideToolTips(std::initializer_list<int> tools);

 private:
  engine::Node& frameOf(int tool) const;

  engine::Node& mLayer;
};
