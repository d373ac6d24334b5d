/*
 * Reads the steps of a belt and the traits of a cover from the type name and the picture's
 * properties.
 */
#include "Classes/splash/layer_tiles.h"

using engine::valueAt;

// Text that readCell cannot read gives kNoStep.
GameConveyor::GameConveyor(Cell cell, engine::Sprite* sprite, const engine::ValueMap& properties)
    : GameTile(cell, sprite, properties),
      offsetIn_(readCell(valueAt(properties, "offsetIn").asText()).value_or(kNoStep)),
      offsetOut_(readCell(valueAt(properties, "offsetOut").asText()).value_or(kNoStep)) {}

// The base is built first, so the type can be read here: "02" as variant gives 2 hp.
GameTop::GameTop(Cell cell, engine::Sprite* sprite, const engine::ValueMap& properties)
    : GameTile(cell, sprite, properties),
      hp(getTileType().variantNumber()),
      crashCollision(valueAt(properties, "crashCollision").asBool()),
      crashEffect(valueAt(properties, "crashEffect").asBool()),
      canCover(valueAt(properties, "canCover").asBool()) {}
