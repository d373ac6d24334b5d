/*
 * Stretches falling pieces in the air and leaves their landing to playLanding, which sets the
 * scale back to 1 before the bounce.
 */
#include "Classes/game/pieces/falling_object.h"

#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/landing.h"

void default_fall_end(engine::Node* node) { playLanding(node, kUsualLanding); }

void FallingObject::fallStart(engine::Node* node) { node->setScale(0.85f, 1.15f); }

void FallingObject::fallEnd(engine::Node* node) { default_fall_end(node); }

void FragileObject::onCrash(CrashKind, const std::string&) { board->markTileRemoved(this); }
