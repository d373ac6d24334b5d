#pragma once

#include <limits>

#include "Classes/scene/common/base_dialog.h"

class CfgGiftInfo;

// Three dialogs that each sell a pack of ConfigGift for money. Nothing in the game opens them. Without its
// row in that table a dialog can't be made.
class GiftPackDialog : public BaseDialog {
 public:
  struct Pack {
    const char* file;
    const char* closeButton;
    const char* buyButton;
    int giftId;
    int pricePoint;
    size_t itemsGranted = std::numeric_limits<size_t>::max();  // from the first on
    int mark = 0;                                              // an item that comes with it, unseen
    bool reportsPriceOfRow = false;                            // else that of the price point
    int flight;                                                // a mode of RechargeSuccTip
    float flightDelay = 0;
  };

 protected:
  using BaseDialog::init;
  bool init(const Pack& pack);  // which must last

  Ui ui_;
  const CfgGiftInfo* gift_ = nullptr;

 private:
  void buy(const Pack& pack);
};

// Sold once: whoever opens it asks Logic::isxinGiftEnable() first.
class NoviceGift : public GiftPackDialog {
 public:
  static NoviceGift* create() { return engine::createWith<NoviceGift>(); }
  bool init() override;
};

class PreferentialGiftLayer : public GiftPackDialog {
 public:
  static PreferentialGiftLayer* create() { return engine::createWith<PreferentialGiftLayer>(); }
  bool init() override;
};

// Its countdown runs from the game's first start, and begins anew whenever it has ended.
class TimeLimitGiftLayer : public GiftPackDialog {
 public:
  static TimeLimitGiftLayer* create() { return engine::createWith<TimeLimitGiftLayer>(); }
  bool init() override;

 private:
  void startCountdown(int period);

  int remainingSeconds_ = 0;
};
