#pragma once

#include <string>

#include "framework/singleton.h"

// Which decorations are on show, and where their files are: in assets/skins/<id>/. They are the player's
// own, those of a visited friend, or those being tried on; who owns what is in SkinInfo.
class Skins : public CSingleton<Skins> {
 public:
  enum Kind : int { kFruit = 1, kHouse = 2, kTrunk = 3 };
  // The parameter of Event::skinChanged is one of those, or this.
  static constexpr int kAllKinds = 0;

  // --- Paths. A negative id is the one on show. Those of skeletons lack ".json" and ".atlas".
  std::string get_treeskin(int id = -1) const;  // no path: the skin's name in skeletons that show fruit
  std::string get_fruit(int id = -1) const;
  std::string get_fruit_bar(int id = -1) const;      // the icon of the fruit counter
  std::string get_treefruit_bar(int id = -1) const;  // and of the counter of fruit on the tree
  std::string get_fruit_anim(int id = -1) const;     // a falling fruit; a pattern for the variants 1 to 3
  std::string get_fruit_light(int id = -1) const;
  std::string get_fruit_lizi(int id = -1) const;  // a hanging fruit with its sparkles (li zi)
  std::string get_house(int id = -1) const;
  std::string get_house_head_mask(int id = -1) const;  // the part of the house before the seats
  std::string get_stage(int id = -1) const;            // the sheet of the stage markers
  std::string get_stage_png(int id = -1) const;
  std::string get_stage_guozi(int id = -1) const;  // a marker's fruit (guo zi) by itself

  // --- Changes. Fruit and trunk repaint the icons that other screens show under fixed names; the tree
  // follows on Event::skinChanged, which the caller raises.
  void cgFruit(int id);
  void cgHouse(int id) { house_id = id; }
  void cgStage(int id);
  void loadSelf();  // what the player wears
  void loadHy();    // what the visited friend (hao you) wears

  int fruit_id = 1;
  int house_id = 1;
  int stage_id = 1;
};
