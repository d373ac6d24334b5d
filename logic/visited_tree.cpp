/*
 * Puts a friend's skins or fruit into the members of Logic that describe the visited tree, then
 * raises the matching event.
 */
#include "logic/visited_tree.h"

#include "logic/logic.h"

void setVisitedSkins(Logic& logic, const SkinInfo& skins) {
  logic.hySkinInfo.combine(skins, 1);
  // The level is read from hyPlayer, which must already be the visited friend.
  logic.hySkinInfo.unlockByLevel(logic.hyPlayer.getToplv());
  logic.dispatchEventDelay(Event::friendSkinsReady, 0);
}

void setVisitedFruit(Logic& logic, const FruitInfo& fruit) {
  logic.hyFruitInfo = fruit;
  logic.hyPlayer.settreeFruit(fruit.numb);
  logic.treeTime.setItem(fruit.optid, fruit.cangrab, fruit.time);
  logic.dispatchEventDelay(Event::friendTreeReady, 0);
}
