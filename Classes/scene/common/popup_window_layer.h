#pragma once

#include "Classes/scene/common/base_dialog.h"

class CfgWindowItem;

// One gift window, built from its record: a picture and a button that buys, takes or just closes, and perhaps
// a price, a close button, an offer to share and a countdown. When goods were granted, its close callback
// goes over to the reward popup.
class PopupWindowLayer : public BaseDialog {
 public:
  static PopupWindowLayer* create(CfgWindowItem* window);  // null without its picture
  PopupWindowLayer();
  ~PopupWindowLayer() override;
  using BaseDialog::init;
  virtual bool init(CfgWindowItem* window);

  bool onTouchBegan(const engine::Touch&) override { return true; }
  void onTouchEnded(const engine::Touch&) override {}

 private:
  void addShareOption(engine::Vec2 button);
  void addPrice();
  void addCloseButton();
  void addCountdown();
  void showRemaining(engine::Text& label) const;

  void onAction();
  // What gives the goods. It may be called when the dialog is long gone.
  std::function<void()> granting(bool bought);

  engine::Held<CfgWindowItem> window_;
  int remaining_ = 0;  // seconds
  const std::shared_ptr<bool> shares_ = std::make_shared<bool>(false);
};
