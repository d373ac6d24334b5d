#pragma once

#include "Classes/scene/common/pw_manager.h"

inline PWManager& gifts() { return *PWManager::getInstance(); }

// A free window of three hammers without any condition, and with no place to show at yet.
inline engine::Held<CfgWindowItem> giftWindow(int id, const std::function<void(CfgWindowItem&)>& change) {
  const auto window = engine::Held<CfgWindowItem>::adopt(new CfgWindowItem);
  window->setId(id);
  window->setSwitch(1);
  window->setItem({4});
  window->setNum({3});
  window->setButton(1);
  window->setPicture("ui/gift/welcome.png");
  change(*window);
  window->fix();
  return window;
}

inline void receive(std::vector<engine::Held<CfgWindowItem>> windows) {
  ConfigRsp reply;
  reply.items = std::move(windows);
  gifts().setNetConfig(&reply);
}

// As if they had come before this start.
inline void install(std::vector<engine::Held<CfgWindowItem>> windows) {
  receive(std::move(windows));
  gifts().init();
}
