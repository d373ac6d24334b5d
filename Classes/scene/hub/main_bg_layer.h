#pragma once

#include <vector>

#include "Classes/scene/common/scroll_layer.h"

// The landscape behind a tree: sky, drifting clouds and three ranges of hills, each in a plane that follows
// the map at its own pace. Places and paces are in config/mainbgConfig.csv.
class MainBgLayer : public engine::Layer, public ScrollBackground {
 public:
  static MainBgLayer* create() { return engine::createWith<MainBgLayer>(); }  // null when the table is short
  bool init() override;
  void freshBg();  // fills the planes anew
  void move(float dy, float scale, float height) override;

 private:
  void addCloud(engine::Node& plane, int number) const;

  // For each plane
  std::vector<float> layerX_, layerY_, layerSpeed_;
  std::vector<engine::Node*> planes_;
};

// Puts the landscape on a screen, and over it a scroller that holds this map of a tree.
ScrollLayer* addMapOverLandscape(engine::Node& screen, engine::Node* map);
