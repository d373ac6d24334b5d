#pragma once

#include <deque>

#include "Classes/scene/modes/mode_layer.h"

class Coala;
class CustomerPath;

// A little koala walks home over several pages, each a board of its own. They lie to the right of or below
// one another, and all but the one on which is played are locked. The view pans from the last page to the
// first at the start, and on to the next whenever the koala reaches an exit.
class PathLevelLayer : public ModeLayer {
 public:
  PathLevelLayer();
  ~PathLevelLayer() override;
  void initLevelMode(const BaseLevelInfo* level) override;
  void customerEnter() override;
  void updateStep() override;
  int getLeftValue() override;  // the pages, with this one
  void onUpdate() override;
  void onMessage(BoardMessage message, int, int, GameTile* sender) override;
  bool isBestCrashDest(
      GameTile* tile) override;  // a piece that can be matched and lies on a rock in the road

  // True when the next page lies to the right, as the exit is above the diagonal from the upper left corner.
  static bool getMapDiretion(const GameManage& page);

 private:
  // While the koala leaves a page the level is neither won nor lost.
  enum class Change { none, due, underWay };

  std::vector<engine::Skeleton*> animals() const override;
  Coala* koala() const;  // of the page on which is played; may be null
  void layOutPages();
  void showMaps();
  void coalaComein();
  void showGoalUnder(const GameTile& arrived);
  void leavePage();
  void changeNextMap();
  void playNextPage();

  CustomerPath* mCustomer = nullptr;
  std::deque<engine::Held<GameManage>> mPages;  // from the one on which is played
  Change mChange = Change::none;
  bool mLost = false;  // the koala shows that no move is left
  bool mWon = false;
};
