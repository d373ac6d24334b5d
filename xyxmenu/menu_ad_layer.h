#pragma once

#include <string>

#include "engine/input/layer.h"
#include "xyxmenu/menu_item_ad.h"

namespace pelora {
class XYXConfig;
}

// A row of up to four promoted games, picked at random, across the lower end of the window. It reports
// their shows and clicks, and gives the place of a clicked one to a game that is not in the row.
class MenuADLayer : public engine::Layer {
 public:
  // Null when the configuration has no entries. It must outlive the layer. Icons that may not be shown
  // (MenuItemAD::create) are left out.
  static MenuADLayer* create(const pelora::XYXConfig* config, const std::string& position);
  bool init(const pelora::XYXConfig* config, const std::string& position);

  void setVisible(bool visible) override;

 private:
  void onItemEvent(MenuItemAD& item, MenuItemAdEvent event);
  void switchEntry(MenuItemAD& item);

  const pelora::XYXConfig* config_ = nullptr;
  engine::Menu* menu_ = nullptr;
};
