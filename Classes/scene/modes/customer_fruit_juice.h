#pragma once

#include "Classes/scene/modes/customer_base.h"

// The hedgehog of a juice level. It shows no counts: the level's cups do, and each drop is sent to its cup.
// With an extra other than 0 a drop begins with a larger splash.
class CustomerFruitJuice : public CustomerBase {
 public:
  static CustomerFruitJuice* create(const BaseLevelInfo* level, const std::vector<std::string>& elements);
  using CustomerBase::init;
  bool init(const BaseLevelInfo* level, const std::vector<std::string>& elements);

  void drunkJuice(const std::string& type);  // empties a cup in the colour of that fruit, in 1.2 s

 private:
  bool launch(const std::string& type, engine::Vec2 from, engine::Vec2 target, int extra) override;
};
