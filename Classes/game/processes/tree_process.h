#pragma once

#include <string>

#include "Classes/game/processes/game_process.h"
#include "Classes/splash/game_tile.h"

// Each full tree drops up to three of what it bears on fruits chosen by chance, and begins again. Pieces take
// the place of the fruit, water goes under it. A tree that finds no fruit stays full.
class TreeProcess : public GameProcess {
 public:
  static TreeProcess* create(GameManage* board) { return engine::createWith<TreeProcess>(board); }
  bool isEnable() const override;
  bool handle() override;

 private:
  void produceFruit(GameTile* tree, const std::string& type, Cell dest, float duration);
};
