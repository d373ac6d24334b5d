#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "Classes/scene/common/ui.h"

class LevelRankBoard;
namespace engine {
class DrawNode;
}

// The <rank-dock> at the foot of a dialog: the friends' board, the national one, and their tabs. The national
// board is made when it is first asked for, and pushes the dialog's parts up as it rises. It must live as
// long as the dialog.
class RankDock {
 public:
  struct Part {
    const char* name;
    float rise;
  };
  // How things stand when the board is up.
  struct Slide {
    float boardRise = 0;
    std::vector<Part> parts;
    float frameShrinks = 0;  // "di_shang", which hangs from its top
    int ticks = 14;          // of 0.02 s
    // Cuts away what the parts pass over. The mask grows from its lower edge; the base is always there.
    engine::DrawNode* stencil = nullptr;
    engine::Rect mask;
    std::optional<engine::Rect> baseMask{};
    const char* fades = nullptr;  // the children of this node
    bool bouncesUpOnly = false;   // else in the direction of the slide
  };
  using MakeBoard = std::function<LevelRankBoard*(int rankKind)>;

  RankDock(const Ui& dialog, Slide slide, MakeBoard makeBoard);
  RankDock(const RankDock&) = delete;
  RankDock& operator=(const RankDock&) = delete;

  std::function<bool()> isBusy = [] { return false; };  // then the tabs do nothing
  std::function<void()> onNationalTab = [] {};
  void stopFilling();  // the national list stays as it is

 private:
  enum class Move { down = 0, up = 1, downAtOnce = 2 };
  struct Moving {
    engine::Node* node;
    float restsAt;
    float rise;
  };

  void chooseTab(bool national);
  void addCountryRank();
  void doDownAction(Move move);
  void place(float bounce);

  Ui ui_;
  const Slide slide_;
  const MakeBoard makeBoard_;
  LevelRankBoard* friends_;
  LevelRankBoard* nation_ = nullptr;
  std::vector<Moving> moving_;
  const float frameHeight_;
  float progress_ = 0;  // 0 is down, 1 up; everything is placed by it
};
