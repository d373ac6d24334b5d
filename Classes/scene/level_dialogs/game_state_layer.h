#pragma once

#include <memory>

#include "Classes/scene/common/base_dialog.h"
#include "Classes/scene/play/level_screens.h"

class BaseGameLayer;
class CfgReviveItem;
class RankDock;
namespace engine {
class DrawNode;
}

// The dialog that interrupts or ends a level: paused, out of moves, lost, won. It is a child of the play
// layer. Each group of operations is defined in the file that stands above it.
class GameStateLayer : public BaseDialog {
 public:
  using State = level_screens::State;

  // --- game_state_layer.cpp
  // The code is a State. Null for any other, and when the offer of more moves has no price.
  static GameStateLayer* create(BaseGameLayer* gameLayer, int state);
  GameStateLayer();
  ~GameStateLayer() override;
  using BaseDialog::init;
  virtual bool init(BaseGameLayer* gameLayer, int state);
  void onEnter() override;
  State state() const { return state_; }

  // --- state_won.cpp
  // Fills the dialog of a win, once, before it is shown. The rewards are those for new stars.
  void setWinAtt(int score, int stars, int fruit, int energy);

  // --- state_buttons.cpp
  void initEvt() override;
  int evtListener(int eventId, int value, int param, const std::string& text) override;

 private:
  // game_state_layer.cpp
  void load(const std::string& file);
  int levelNumber() const;
  void buildPause();
  void buildFail();
  void finish(int giftPosition, const char* speechKey);
  void showSpeech(const std::string& key);
  void bindSwitches();
  void checkLivesAfter(float seconds);
  static void showAdIfDue(const char* position, int level);

  // state_won.cpp
  void buildWin();
  void addLightAndKoala();
  void addStars();

  // state_out_of_moves.cpp
  bool buildOffer();
  bool showPack(const engine::Held<CfgReviveItem>& offer);
  void shareForMoves(const std::string& key, int offerId);
  bool isFreeWayOpen(const CfgReviveItem& offer) const;
  void showFreeWay(const CfgReviveItem& offer);

  // state_other_lines.cpp: in the juice event and on the side line
  void activityZero();
  void initLevelPos();
  void fuxianFail();
  void fuxianZero();
  void showSideProgress();
  void offerRevival(const char* forDiamonds, const char* forItem, const char* diamondLabel);
  void reviveForDiamonds();

  // state_buttons.cpp
  void bindButtons();
  void onClose();
  void onRetry(const char* report);
  void onQuit();
  void onNext();
  void useOwnMoves();
  void buyMovesForDiamonds();
  void buyMovesForMoney();
  void offerVideo(const char* position, const char* report);
  static void showRecordedVideo(const char* position, int level);
  bool checkVideo() const;  // whether the level may go on for one
  void openGiftBox(const char* button);
  void goOn(int moves);  // as bought, and closes
  // What gives five moves that were paid with money. When the dialog has gone by then, they come as an item.
  std::function<void()> grantingPaidMoves();
  void closeThen(std::function<void()> action);  // once the dialog is gone
  void report(const char* click) const;          // with the level's number

  BaseGameLayer* gameLayer_ = nullptr;
  State state_ = State::paused;
  Ui ui_;
  engine::DrawNode* lightStencil_ = nullptr;
  std::unique_ptr<RankDock> ranks_;
};
