#pragma once

#include <optional>

#include "Classes/scene/common/ui.h"
#include "logic/grants.h"

// The three chests on the side line's map, one for every five maps passed. One is opened once the server has
// noted it; one that is out of reach shows what it holds. It must live as long as the map.
class SideChests {
 public:
  explicit SideChests(const Ui& map);
  SideChests(const SideChests&) = delete;
  SideChests& operator=(const SideChests&) = delete;

  void initBonus();  // draws them anew
  void onSubmitConfirmed();
  void hideContents();

 private:
  struct Claim {
    int chest;
    ItemList rewards;
  };

  engine::Button* button(int chest) const;
  void onClickBonus(int chest);
  void initBonusContent(int chest, const ItemList& rewards);

  Ui map_;
  std::optional<Claim> awaited_;
};
