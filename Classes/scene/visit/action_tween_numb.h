/*
 * Writes a whole number between two limits into a text label at every step of a timed action.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/stage/actions.h"
#include "engine/widgets/text.h"

// Counts the text on which it runs from one number to another.
class ActionTweenNumb : public engine::TimedAction {
 public:
  static ActionTweenNumb* create(float seconds, int64_t from, int64_t to) {
    return engine::createWith<ActionTweenNumb>(seconds, from, to);
  }
  bool init(float seconds, int64_t from, int64_t to) {
    from_ = from;
    to_ = to;
    return TimedAction::init(seconds);
  }

  void update(float share) override {
    // The fraction is cut off: from 100 to 200, a share of 0.255 shows 125. Counting down works
    // too, as the difference is then negative: 200 to 100 shows 175.
    const auto shown = from_ + static_cast<int64_t>(static_cast<double>(to_ - from_) * share);
    if (auto* label = dynamic_cast<engine::AnyText*>(target())) label->setText(std::to_string(shown));
  }

 private:
  int64_t from_ = 0;
  int64_t to_ = 0;
};
