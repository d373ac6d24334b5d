#pragma once

#include <functional>

#include "Classes/scene/common/ui.h"
#include "logic/grants.h"

// The three chests on the side line's map, one for every five maps passed. One is opened once the server has
// noted it; one that is out of reach shows what it holds. It must live as long as the map.
class SideChests {
 public:
  // Scrolls the map until a height on it can be seen, then goes on.
  using BringIntoSight = std::function<void(float y, std::function<void()> then)>;

  SideChests(const Ui& map, BringIntoSight bringIntoSight);
  SideChests(const SideChests&) = delete;
  SideChests& operator=(const SideChests&) = delete;

  void initBonus();        // draws them anew
  void onPaid(int chest);  // Event::claimPaid
  void hideContents();

 private:
  engine::Button* button(int chest) const;
  void onClickBonus(int chest);
  void initBonusContent(int chest, const ItemList& rewards);

  Ui map_;
  BringIntoSight bringIntoSight_;
};
