#pragma once

#include <string>
#include <vector>

#include "Classes/game/type_names.h"
#include "Classes/splash/game_object.h"
#include "Classes/splash/layer_tiles.h"

enum class BoardMessage {
  ladybugAtTop = 0,        // it is about to leave the board
  coalaAtExit = 1,         // the koala has walked to its goal
  crushedWithSpecial = 2,  // a plain piece is crushed in one group with a special one
  flowerFull = 3,          // its butterflies are due
};

// All that the board tells whoever runs the level, and all that it asks of them. Engine thread only.
class CrashDelegate {
 public:
  virtual void onMoveStep() {}  // a swap counts as a move
  // A hit has reached a tile, which has not yet reacted. The cause is a type name or "".
  virtual void onCrash(CrashKind, GameTile*, const std::string& /*cause*/) {}
  virtual void onCollect(GameTile*, int /*amount*/) {}
  virtual void onUpdate() {}                           // each frame in which the board waits for the player
  virtual void onShapeCrash(Shape, int /*pieces*/) {}  // a matched group, before its pieces are hit
  // Two special pieces were swapped; or a rainbow piece was hit, with the first piece that it clears.
  virtual void onSwapEffectCrash(GameTile* /*first*/, GameTile* /*second*/) {}
  // The board has locked itself and stays so until it is unlocked. At a dead end no reshuffle helps.
  virtual void onNoMoves(bool /*deadEnd*/) {}
  // What stands on a belt, or on a moving grid, is about to go to another cell.
  virtual void onConvey(GameConveyor*, Cell /*destination*/, bool /*throughPortal*/) {}
  virtual void onConveyPath(GameConveyor*, Cell /*destination*/, const std::vector<Cell>& /*steps*/) {}
  virtual void onMessage(BoardMessage, int, int, GameTile* /*sender*/) {}  // the numbers are 0

  // The level wants these: hints prefer them and trees spare them.
  virtual bool isCustomType(const TileType&) { return false; }
  virtual bool isBestCrashDest(GameTile*) { return false; }     // butterflies fly there first
  virtual bool isObjectBeHandled(GameObject*) { return true; }  // false forbids to swap it
  // The board is quiet. True when the level has started crushes of its own, so that it must settle again.
  virtual bool checkOtherCrush() { return false; }

 protected:
  ~CrashDelegate() = default;
};
