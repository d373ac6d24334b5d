#pragma once

#include <string>

#include "Classes/scene/common/ui.h"
#include "logic/grants.h"

// Small things that the shops and the dialogs for lives and fruit have in common.

Ui copyOf(const Ui& cell);  // of a list's template; it lives until the frame ends, unless it is added

// The digits of a count begin with "/", which they draw as a times sign.
std::string timesText(int count);
std::string priceText(float diamonds);  // "88", "10.5"

// An item that the table lacks leaves the picture as it is.
void showItemPicture(const Ui& ui, const std::string& name, int item);
// The five slots of a gift pack, "Image_51" to "Image_55". Those without an item are hidden.
void showPackSlots(const Ui& pack, const ItemList& items);
// "numb" on the narrow badge "green" or the wide one "green_0"; or none of the three.
void showOwnedBadge(const Ui& row, int count, bool visible);

// Moves the children of a bar by that much, and below the phone's notch.
void pinToTop(const engine::Node& bar, engine::Vec2 shift);

engine::Vec2 middleInWorld(const engine::Node& node);
