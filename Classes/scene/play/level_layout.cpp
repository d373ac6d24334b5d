/*
 * Turns places of the 640 × 1136 design into places in the real window.
 */
#include "Classes/scene/play/level_layout.h"

#include <algorithm>

#include "Classes/scene/common/ui.h"
#include "engine/stage/stage.h"
#include "framework/names/items.h"

engine::Vec2 screenMargin() {
  const engine::Size window = windowSize();
  if (engine::Stage::get().fit() == engine::Fit::fixedWidth) return {0, (window.height - 1136) / 2};
  return {(window.width - 640) / 2, 0};
}

float fromTop(float designY) { return windowSize().height - 1136 + designY; }

engine::Vec2 boosterPlace(int tool) {
  constexpr int kRow[] = {Item::hammer, Item::crossBomb, Item::magicWand, Item::shuffle, Item::threeMoves};
  // An item that isn't in the row gets slot 5, one past the last button.
  const auto slot = static_cast<float>(std::ranges::find(kRow, tool) - std::begin(kRow));
  // The spare width is shared out among the five: 740 wide gives a margin of 50 and a button every
  // 120.
  return {164 + slot * (100 + screenMargin().x * 2 / 5), 40};
}
