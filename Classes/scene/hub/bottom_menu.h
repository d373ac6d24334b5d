#pragma once

#include "Classes/scene/common/evt_layer.h"

// A bar of five tabs for the screens that it names. A tap on another tab than its own raises
// Event::bottomTabTapped and changes nothing here. No screen has one at present.
class BottomMenu : public EvtLayer {
 public:
  enum Tab { friends = 1, mail, bag, settings, giftCode };

  static BottomMenu* create(int id) { return engine::createWith<BottomMenu>(id); }
  using EvtLayer::init;
  bool init(int id);
  void initEvt() override;

  int getId() const { return id_; }
  void setId(int id) { id_ = id; }  // not on the screen

 private:
  void gotoclick(int id) const;
  void showMailDot() const;

  int id_ = 0;
  Ui tabs_;
};
