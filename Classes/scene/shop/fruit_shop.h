#pragma once

#include "Classes/scene/common/base_dialog.h"

class FruitShopCft;

// Trades goods for fruit, each offer once. The stock and the time of the next one are the server's; the trade
// itself needs no connection. Asking for a new stock is the opener's business.
class FruitShop : public BaseDialog {
 public:
  static FruitShop* create() { return engine::createWith<FruitShop>(); }
  bool init() override;
  void initEvt() override;
  void update(float) override;  // the countdown

 private:
  void updatalist();
  void showFruit();
  void buy(const FruitShopCft& offer, int index, const Ui& row);

  Ui ui_;
};
