#pragma once

#include <string>

#include "engine/draw/color_layer.h"

namespace engine {
class Sprite;
}

// The big picture of a promoted game, over the darkened screen. A touch on it opens its link. It is
// closed by the back key, or in its upper right corner, where the picture itself must show a mark.
class PlaqueLayer : public engine::ColorLayer {
 public:
  static PlaqueLayer* create();
  bool init() override;

  void setImage(const std::string& file);  // one that is larger than the window shrinks to fit
  void setUrl(std::string url) { url_ = std::move(url); }

  bool onTouchBegan(const engine::Touch& touch) override;
  void onKeyReleased(int code) override;

 private:
  engine::Sprite* picture_ = nullptr;
  std::string url_;
};
