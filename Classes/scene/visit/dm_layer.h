#pragma once

#include <string>

#include "Classes/scene/common/evt_layer.h"

// A few new messages of a board drift over the screen (dm, dan mu: bullet comments); then it removes itself.
// Make it before the board is stamped as seen.
class DmLayer : public EvtLayer {
 public:
  static DmLayer* create(const std::string& ownerId) { return engine::createWith<DmLayer>(ownerId); }
  using EvtLayer::init;
  bool init(const std::string& ownerId);
  void initEvt() override;
};
