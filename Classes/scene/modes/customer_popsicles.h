#pragma once

#include "Classes/scene/modes/customer_base.h"

class BaseGameLayer;

// The seal of a popsicle level. Its panel shows the popsicles of one layer of ice. A target is found by any
// text that holds its type name, such as the file of a popsicle's picture.
class CustomerPopsicles : public CustomerBase {
 public:
  static CustomerPopsicles* create(const BaseLevelInfo* level, const std::vector<std::string>& types,
                                   BaseGameLayer* layer);
  using CustomerBase::init;
  bool init(const BaseLevelInfo* level, const std::vector<std::string>& types, BaseGameLayer* layer);

  void showTargets();  // the panel pops in
  void freshTargets(const std::vector<std::string>& types,
                    const std::vector<int>& ordered);  // the next layer
  void blowPopsicles();                                // it blows new ice over the board

  // Sends a popsicle, which is counted as arrived 2.15 s later. False, and nothing happens, when it is no
  // target.
  bool removeOneIce(const std::string& picture, engine::Vec2 from, float rotation);
  void setAnimation(int event, bool loops) override;

 private:
  bool accepts(int event) const override;
  int getTargetIdxByType(const std::string& text) const override;
  bool launch(const std::string& picture, engine::Vec2 from, engine::Vec2, int) override;
  bool fly(const std::string& picture, engine::Vec2 from, float rotation);
  void removeOneCall(int index, const std::string& type) override;
  void buildPanel(const std::vector<std::string>& types, float countScale);

  BaseGameLayer* layer = nullptr;
  engine::Node* targetPanel = nullptr;
};
