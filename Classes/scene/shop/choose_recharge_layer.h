#pragma once

#include "Classes/scene/common/base_dialog.h"

// Lets the player choose how to pay for a pack of diamonds, and places the order. With the double offer,
// opening it uses that up, whether he pays or not.
class ChooseRechargeLayer : public BaseDialog {
 public:
  // Null when no pack has this price point.
  static ChooseRechargeLayer* create(int feeId, bool doubleOffer) {
    return engine::createWith<ChooseRechargeLayer>(feeId, doubleOffer);
  }
  using BaseDialog::init;
  virtual bool init(int feeId, bool doubleOffer);

  void setUserData(std::string goods) { m_userData = std::move(goods); }  // for Logic::orderPay()
  // Grants the pack, once for each paid order. The dialog may be gone by then.
  std::function<void(int feeId, int mode)> m_payCallback;

 private:
  void order(int feeId, int payType, int reportedMode);

  std::string m_userData;
};

class CfgShopDiamond;
bool isOnSale(const CfgShopDiamond& pack);  // its way of paying is on, and has a price for it
