/*
 * Sets a pot shaking at its first hit and ignores later ones. The triggered flag stays set, so
 * that being conveyed or landing can start the shake again on the node in use.
 */
#include "Classes/game/pieces/juice_pot.h"

#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/shake.h"

namespace {

constexpr float kShakeSeconds = 0.1f;

}  // namespace

void JuicePot::triggleBomb() {
  if (triggered) return;
  triggered = true;
  runShakeAction(getSprite());
}

void JuicePot::runShakeAction(engine::Node* node) { startShake(board, node, kShakeSeconds); }

void JuicePot::onCrash(CrashKind, const std::string&) { triggleBomb(); }

void JuicePot::onConvey() {
  FallingObject::onConvey();
  if (triggered) runShakeAction(getSprite());
}

void JuicePot::fallEnd(engine::Node* node) {
  if (triggered) runShakeAction(node);
  FallingObject::fallEnd(node);
}
