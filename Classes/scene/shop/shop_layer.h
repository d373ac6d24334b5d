#pragma once

#include "Classes/scene/common/base_dialog.h"
#include "framework/views/touch_listener.h"

class CfgShopDiamond;
class GiftCarousel;
class ShopItemDialog;
namespace engine {
class Scene;
class ScrollView;
}  // namespace engine

// The shop. One page sells gift packs and goods for diamonds, the other diamonds for money
// (shop_diamonds.cpp). Openers give it tags of their own: find it by its name.
class ShopLayer : public BaseDialog, public TouchListener {
 public:
  static constexpr const char* kName = "ShopLayer";
  static constexpr int kGoodsPage = 0;
  static constexpr int kDiamondPage = 2;  // as is every number but 0

  // The flag changes nothing.
  static ShopLayer* create(int page, bool flag = true) { return engine::createWith<ShopLayer>(page, flag); }
  static engine::Scene* createScene(int page);
  using BaseDialog::init;
  virtual bool init(int page, bool flag = false);
  void initEvt() override;

  void refreshItems(int page);  // shows it
  // Lets a gift pack or goods, by the kinds of ShopItemDialog, fly from where they were last tapped to the
  // bag.
  void showanim(int kind, int id, int count);

  // It takes every touch that no button does.
  bool onTouchBegan(const engine::Touch& touch) override;
  void onTouchMoved(const engine::Touch& touch) override;
  void onTouchEnded(const engine::Touch& touch) override;
  void ontouchCancelled(const engine::Touch& touch) override { onTouchEnded(touch); }

 private:
  void buildCarousel();
  void refreshGift(const Ui& page, int giftId);
  void showNoAdsHint();
  void addGoods();
  void offerGift(int giftId, engine::Node* tapped);
  void openOffer(ShopItemDialog* offer, engine::Node* tapped);

  // --- shop_diamonds.cpp
  void addDiamondPage();
  void removeDiamondPage();
  void addDiamondItems(int payType, engine::ScrollView& list);
  void fillFreeOffer(const Ui& cell);
  void fillPack(const Ui& cell, const CfgShopDiamond& pack);
  void buyPack(const CfgShopDiamond& pack);
  void markVideoAsWatched();
  void addNotice(const char* key, int tag);

  Ui ui_;
  GiftCarousel* carousel_ = nullptr;
  engine::Held<engine::Node> flyAnchor_;
  bool firstChargeDouble_ = false;
  engine::Held<engine::Button> freeDiamondButton_;  // outlives its page
};
