/*
 * Builds a sprite or a number from a strip of digits, puts it on its parent with its middle at the
 * given place, and hands it back for further changes.
 */
#include "Classes/scene/play/pictures.h"

#include "engine/draw/label.h"

using namespace engine;

Sprite* addPicture(Node& parent, const std::string& file, Vec2 middle, int z, int tag) {
  Sprite* sprite = Sprite::create(file);
  // A sprite without a picture stands in, so the calls below have something to work on.
  if (!sprite) sprite = Sprite::create();
  sprite->setPosition(middle);
  parent.addChild(sprite, z, tag);
  return sprite;
}

Label* addDigits(Node& parent, const Digits& digits, int number, Vec2 middle, int z, int tag) {
  Label* label = Label::createWithStrip(std::to_string(number), digits.picture, digits.cell, digits.first);
  label->setAnchor({0.5f, 0.5f});
  label->setPosition(middle);
  parent.addChild(label, z, tag);
  return label;
}
