#pragma once

#include "Classes/scene/common/base_dialog.h"

// The pages beside the activity's screen: its rules, its rewards, and where the winner of a prize leaves his
// phone number.
class ActivityOverLayer : public BaseDialog {
 public:
  enum class Kind { rules = 1, rewards = 2, phone = 3 };

  static ActivityOverLayer* create(Kind kind, float delay) {
    return engine::createWith<ActivityOverLayer>(kind, delay);
  }
  using BaseDialog::init;
  virtual bool init(Kind kind, float delay);

  static bool judgeOfTell(const std::string& text);  // whether it is a phone number: eleven ASCII digits

 private:
  void initPhonePage();
  void submit(const std::string& phone);
  void tellSurePage();  // asks before the player leaves without a number
};
