#pragma once

#include "Classes/scene/common/base_dialog.h"

class CfgToolInfo;

// Offers a booster to a player who has tapped one that he lacks. The close function hears true once he has
// collected what he bought, and false when he declines.
class GameAddTool : public BaseDialog {
 public:
  // The kinds of offer. From kFirstPack on they are ever larger packs of boosters and diamonds, for money.
  static constexpr int kForDiamonds = 0;  // one or three; it leaves the other boosters open to taps
  static constexpr int kForMoney = 1;
  static constexpr int kFirstPack = 2;

  // Null when the player lacks the diamonds for one, or the thing is not sold for money.
  static GameAddTool* create(int toolId, int offerKind) {
    return engine::createWith<GameAddTool>(toolId, offerKind);
  }
  using BaseDialog::init;
  virtual bool init(int toolId, int offerKind);

  virtual bool getBuyEnable() const { return buyEnable_; }  // something was bought
  virtual void setBuyEnable(bool bought) { buyEnable_ = bought; }
  virtual int getTid() const { return tid_; }
  virtual void setTid(int toolId) { tid_ = toolId; }

  std::function<void()> afterShopCallback;  // the player is back from buying diamonds

 private:
  bool offerForDiamonds(const CfgToolInfo& tool);
  bool offerForMoney(const CfgToolInfo& tool);
  bool offerPack(const CfgToolInfo& tool, int kind);
  void buyForDiamonds(const CfgToolInfo& tool, int count, double price);
  void jumpToShop();
  // What shows the goods and ends the dialog. It may be called when that is long gone.
  std::function<void()> showRechargeTips(int count, int diamonds);

  Ui ui_;
  bool buyEnable_ = false;
  int tid_ = 0;
};
