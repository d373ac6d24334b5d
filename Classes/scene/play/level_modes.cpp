/*
 * Pairs each listed level mode with the layer class that plays it and the skeletons it shows.
 * BaseGameLayer::create takes the class from a row, and preload in level_start.cpp takes the
 * skeletons from the same row, so both follow from one entry. A class named here is made through
 * engine::createWith with the level, the start boosters and the target, and has to accept these
 * three.
 */
#include "Classes/scene/play/level_modes.h"

#include "Classes/scene/modes/boss_forward_level_layer.h"
#include "Classes/scene/modes/boss_level_layer.h"
#include "Classes/scene/modes/chestnut_level_layer.h"
#include "Classes/scene/modes/fruit_level_layer.h"
#include "Classes/scene/modes/ice_candy_level_layer.h"
#include "Classes/scene/modes/ladybug_level_layer.h"
#include "Classes/scene/modes/mud_level_layer.h"
#include "Classes/scene/modes/order_level_layer.h"
#include "Classes/scene/modes/path_level_layer.h"
#include "Classes/scene/modes/popsicles_level_layer.h"

std::map<LevelModeType, LevelMode>& levelModes() {
  // Built on the first call and kept for the whole run. Callers get the table itself, so a row
  // changed through the reference holds for every level made later.
  static std::map<LevelModeType, LevelMode> modes{
      {LevelModeType::order,
       LevelMode::of<OrderLevelLayer>({"bear_ani", "rabbit_ani", "leopard_ani", "monkey_ani", "dog_ani"})},
      {LevelModeType::mud, LevelMode::of<MudLevelLayer>({"Hippo_ani"})},
      {LevelModeType::iceCandy, LevelMode::of<IceCandyLevelLayer>({"penguin1_ani", "penguin2_ani"})},
      {LevelModeType::chestnut, LevelMode::of<ChestnutLevelLayer>({"squirrel_ani"})},
      {LevelModeType::boss, LevelMode::of<BossLevelLayer>({"bear_ani", "rabbit_ani", "leopard_ani",
                                                           "monkey_ani", "dog_ani", "orangutan_ani"})},
      {LevelModeType::juice, LevelMode::of<FruitLevelLayer>({"hedgehog"})},
      {LevelModeType::popsicles, LevelMode::of<PopsiclesLevelLayer>({"seal"})},
      {LevelModeType::ladybug, LevelMode::of<LadybugLevelLayer>({"Bbear"})},
      {LevelModeType::path, LevelMode::of<PathLevelLayer>({"Mkoala"})},
      {LevelModeType::bossForward, LevelMode::of<BossForwardLevelLayer>({"hamster"})},
  };
  return modes;
}
