#pragma once

#include <map>

#include "Classes/scene/modes/customer_base.h"

// The bear of a ladybug level. It has one target, for which ladybugs of all colours count.
class CustomerLadybug : public CustomerBase {
 public:
  static CustomerLadybug* create(const BaseLevelInfo* level);
  using CustomerBase::init;
  bool init(const BaseLevelInfo* level);

 private:
  int getTargetIdxByType(const std::string&) const override { return 0; }
  bool launch(const std::string& type, engine::Vec2 from, engine::Vec2 target, int extra) override;
  void removeOneCall(int index, const std::string& type) override;
  void fly(engine::Node& ladybug, const std::string& type, engine::Vec2 from, engine::Vec2 target);
  int chooseSide(engine::Vec2 from) const;

  engine::Node* targetPanel = nullptr;
  // The flights under way by their start, with the side to which each swings first.
  std::map<std::pair<float, float>, int> flightSides;
};
