#pragma once

#include "Classes/scene/common/evt_layer.h"

// The friends who can be invited (yao qing) to one seat of the tree house, as the next list of friends has
// them. No screen opens it at present.
class Treeyq : public EvtLayer {
 public:
  static Treeyq* create() { return engine::createWith<Treeyq>(); }
  bool init() override;
  void initEvt() override;
  int evtListener(int event, int value, int param, const std::string& text) override;

  int getpos() const { return pos_; }
  void setpos(int seat) { pos_ = seat; }  // 0 to 2

 private:
  void updataList();

  engine::ListView* list_ = nullptr;
  int pos_ = 0;
};
