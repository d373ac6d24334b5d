#pragma once

#include <functional>

#include "engine/input/layer.h"
#include "host/sheet/question.h"

namespace host {

// Shows one question. It is the phone's and no dialog of the game: it neither counts as one nor brings
// up the banner. Whoever gets the answer takes it away.
class QuestionSheet : public engine::Layer {
 public:
  using Answer = std::function<void(bool goesOn)>;

  static QuestionSheet* create(const Question& question, const Answer& answer);

  void onKeyReleased(int code) override;  // back cancels

 private:
  void show(const Question& question, const Answer& answer);

  Answer answer_;
};

}  // namespace host
