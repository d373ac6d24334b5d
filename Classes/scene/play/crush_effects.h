#pragma once

#include <array>
#include <string>
#include <vector>

#include "Classes/scene/play/combination.h"
#include "Classes/scene/play/effect_bumper.h"
#include "Classes/splash/game_tile.h"

class BaseGameLayer;

// The colours of the fruits, from 1, as the files of their effects are named: red, green, blue, yellow,
// purple, orange.
inline constexpr std::array<const char*, 6> color_effec{"hong", "lv", "lan", "huang", "zi", "cheng"};

// What the player sees and hears when something on the board is crushed. Positions are the play layer's.
class CrushEffects {
 public:
  static constexpr int kAnyColour = 16;

  explicit CrushEffects(BaseGameLayer& level);

  void showCrush(CrashKind kind, const GameTile& tile);
  void showCombination(const Combination& combination, const GameTile& first, const GameTile& second);
  void forgetCombination() { mSwapEffectCells.clear(); }  // the board rests
  void showPoints(engine::Vec2 position, int points);

  void addCreashEffect(engine::Vec2 position, EffectKind kind, int colour);  // of a fruit
  void addCreashEleEffect(engine::Vec2 position, const TileType& type);      // of anything else

 private:
  void showEffect(const std::string& name, engine::Vec2 position, float angle);
  void showEffectNormal(const std::string& name, engine::Vec2 position);
  void addSparks(const char* colour, engine::Vec2 position, float rotation);

  BaseGameLayer& mLevel;
  EffectBumper mEffectBumper;
  EffectBumper mNormalEffectBumper;
  std::vector<Cell> mSwapEffectCells;  // of two special pieces whose common effect has been shown
};
