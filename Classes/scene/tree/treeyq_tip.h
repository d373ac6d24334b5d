#pragma once

#include <string>

#include "Classes/scene/common/evt_layer.h"

// Asks whether the player takes a seat in a friend's tree house (yq, yao qing: invitation). Its opener sets
// both ids and then calls initUI().
class TreeyqTip : public EvtLayer {
 public:
  static TreeyqTip* create() { return engine::createWith<TreeyqTip>(); }
  void initUI();

  const std::string& getMsgid() const { return msgid_; }
  void setMsgid(std::string id) { msgid_ = std::move(id); }
  const std::string& getOptid() const { return optid_; }  // who invites
  void setOptid(std::string id) { optid_ = std::move(id); }

 private:
  void answer(int answer);

  std::string msgid_;
  std::string optid_;
};
