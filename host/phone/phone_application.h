#pragma once

#include "engine/app/application.h"
#include "host/phone/phone.h"

namespace host {

// The game with the app's activity around it: run this in its place.
class PhoneApplication : public engine::Application {
 public:
  explicit PhoneApplication(engine::Application& game) : game_(game) {}

  engine::Screen::Bits glAttributes() const override { return game_.glAttributes(); }
  bool launched() override {
    if (!game_.launched()) return false;
    appHasLaunched();
    return true;
  }
  void enteredBackground() override {
    game_.enteredBackground();
    setAppActive(false);
  }
  void willEnterForeground() override {
    game_.willEnterForeground();
    setAppActive(true);
  }
  void willEnd() override { game_.willEnd(); }

 private:
  engine::Application& game_;
};

}  // namespace host
