#pragma once

#include "Classes/scene/common/base_dialog.h"

class CfgShopGift;
class CfgToolInfo;

// Sells one item, or one of the shop's gift packs, for diamonds; or tells the player that he has too few, and
// leads him to the shop. After a purchase comes Event::itemBought.
class ShopItemDialog : public BaseDialog {
 public:
  enum Kind : int { kDiamondPrompt = -1, kGiftPack = 0, kGoods = 1, kItem = 2 };

  // Goods and items are the same face: with a source below 1 the id is that of the shop's goods, else an
  // item's. Null when the tables lack it.
  static ShopItemDialog* create(int kind, int id, int source) {
    return engine::createWith<ShopItemDialog>(kind, id, source);
  }
  static ShopItemDialog* createForItem(int item) { return create(kItem, item, 1); }
  static ShopItemDialog* createDiamondPrompt() { return create(kDiamondPrompt, 1, 0); }
  using BaseDialog::init;
  virtual bool init(int kind, int id, int source);

  virtual bool getFromMap() const { return fromMap_; }  // only a note of the opener
  virtual void setFromMap(bool fromMap) { fromMap_ = fromMap; }
  // Whether an offer makes way for the diamond prompt, or stays below it.
  virtual bool getCloseWhenNeedDiamond() const { return closeWhenNeedDiamond_; }
  virtual void setCloseWhenNeedDiamond(bool closes) { closeWhenNeedDiamond_ = closes; }

  std::function<void()> shopExitFunc;  // the player leaves a shop that the prompt has opened

  bool onTouchBegan(const engine::Touch&) override { return true; }
  void onTouchEnded(const engine::Touch&) override {}

 private:
  Ui loadFace(const char* file, float lower);
  void showDiamondPrompt();
  void showItem(const CfgToolInfo& item);
  void showGift(const CfgShopGift& gift);
  void buyItem(const CfgToolInfo& item, int count);
  void buyGift(const CfgShopGift& gift);
  void finishPurchase();
  void askForDiamonds();
  void offerOtherWays();
  void goToShop();

  int id_ = 0;
  bool fromMap_ = false;
  bool closeWhenNeedDiamond_ = false;
};
