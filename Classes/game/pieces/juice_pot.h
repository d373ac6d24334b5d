#pragma once

#include "Classes/game/pieces/falling_object.h"

// A hit sets it shaking, and after the move it bursts and dyes its diagonal neighbours. Its variant is its
// colour.
class JuicePot : public FallingObject {
 public:
  using FallingObject::FallingObject;

  bool isTriggerd() const { return triggered; }
  void triggleBomb();
  void runShakeAction(engine::Node* node);

  void onCrash(CrashKind kind, const std::string& cause) override;
  void onConvey() override;
  void fallEnd(engine::Node* node) override;

 private:
  bool triggered = false;
};
