/*
 * Puts a typing box in a field's place and draws its cursor. replace() copies the field's look
 * once, so later changes to the field don't reach the box; update() then blinks the cursor and
 * keeps it behind the last character.
 */
#include "Classes/scene/common/edit_box.h"

#include <algorithm>
#include <cmath>

#include "Classes/scene/common/evt_layer.h"
#include "engine/base/utf8.h"
#include "engine/draw/color_layer.h"
#include "engine/draw/font.h"
#include "engine/draw/nine_slice.h"

EditBox* EditBox::replace(engine::TextField* field, const Options& options) {
  // Set on the field first, because the box copies this colour from it below.
  field->setPlaceholderColor(EvtLayer::getInputPlaceHoldColor());
  field->setVisible(false);

  EditBox* box = engine::createWith<EditBox>();
  box->setName(field->name() + "_box");
  box->setSize({field->size().width + options.extra.width, field->size().height + options.extra.height});
  box->setAnchor(field->anchor());
  box->setPosition(field->position());
  box->setFont(field->font(), field->fontSize());
  box->setTextColor(field->textColor());
  box->setPlaceholder(field->placeholder());
  box->setPlaceholderColor(field->placeholderColor());
  box->setLimit(options.limit);
  if (engine::NineSlice* ground = EvtLayer::getEditBoxBgS9sp()) {
    ground->setAnchor({0, 0});
    ground->setSize(box->size());
    box->addChild(ground, -1);
  }
  // With neither a given parent nor one of the field, the box is returned without being added
  // anywhere.
  if (Node* parent = options.parent ? options.parent : field->parent()) parent->addChild(box, options.z);
  return box;
}

bool EditBox::init() {
  if (!TextField::init()) return false;
  cursor_ = engine::ColorLayer::create(engine::Color{});
  cursor_->setVisible(false);
  addChild(cursor_);
  scheduleUpdate();
  return true;
}

void EditBox::update(float seconds) {
  // Each second has 0.6 s of cursor and 0.4 s without. Going back to 0 while the keyboard is
  // closed makes the cursor show at once when it opens.
  blinkTime_ = isKeyboardOpen() ? std::fmod(blinkTime_ + seconds, 1.f) : 0;
  cursor_->setVisible(isKeyboardOpen() && blinkTime_ < 0.6f);
  if (!cursor_->isVisible()) return;

  engine::Font& letters = engine::Font::named(font());
  int width = 0;
  for (const char32_t character : engine::decodeUtf8(text()))
    width += letters.advance(character, static_cast<int>(fontSize()));
  cursor_->setColor(textColor());
  cursor_->setSize({2, fontSize()});
  // A text wider than the box leaves the cursor at the right edge.
  cursor_->setPosition(std::min(static_cast<float>(width), size().width), (size().height - fontSize()) / 2);
}
