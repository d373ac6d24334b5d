#pragma once

#include "Classes/scene/common/base_dialog.h"
#include "net/replies/shop_replies.h"

// The lucky wheel. A turn costs diamonds or a video. Its prize is drawn and granted at once, without the
// server; what follows only shows it.
class TurnTableLayer : public BaseDialog {
 public:
  static constexpr int kPrice = 25;

  // Null unless the server's prizes are eight known items, numbered 1 to 8 in their order.
  static TurnTableLayer* create() { return engine::createWith<TurnTableLayer>(); }
  bool init() override;
  void initEvt() override;

 private:
  void showPrizes();
  void showTurnButton();
  void showDiamonds();
  void moveLightTo(int cell);
  void turnForDiamonds();
  void turnForVideo();
  void showTurn(int cell);
  void endRotate();
  void tryToClose();

  Ui ui_;
  std::vector<DzpItem> prizes_;
  int targetIndex_ = 1;  // the cell drawn last
  bool rotating_ = false;
};
