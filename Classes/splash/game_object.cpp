/*
 * Builds pieces and reads their abilities from a property map. The flags start out false, and the
 * constructor sets those that the map names.
 */
#include "Classes/splash/game_object.h"

#include <algorithm>

GameObject::GameObject(Cell cell, engine::Sprite* sprite, const engine::ValueMap& properties)
    : GameTile(cell, sprite, properties) {
  loadProperties(properties);
}

GameObject* GameObject::create(Cell cell, engine::Sprite* sprite, const engine::ValueMap& properties) {
  auto* object = new GameObject(cell, sprite, properties);
  object->autorelease();
  return object;
}

void GameObject::loadProperties(const engine::ValueMap& properties) {
  // A key that is missing leaves its flag alone, so a later call with only "canFall" changes
  // nothing else.
  const auto load = [&properties](const char* key, bool& flag) {
    if (const auto found = properties.find(key); found != properties.end()) flag = found->second.asBool();
  };
  load("canFall", canFall_);
  load("canTouch", canTouch_);
  load("canPass", canPass_);
  load("crashRule", crashRule_);
  load("crashCollision", crashCollision_);
  load("crashEffect", crashEffect_);
}

// Looks for this very piece, not for one of the same type.
bool contains(const Objects& pieces, const GameObject* piece) {
  return std::find(pieces.begin(), pieces.end(), piece) != pieces.end();
}
