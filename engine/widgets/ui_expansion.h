#pragma once

#include "engine/widgets/ui_element.h"

namespace engine {

// Writes out all that a UI file says in short: styles, pieces, includes, repeats and conditions
// (README.md). What is left below the root are plain elements, one for each node.
UiElement expandUi(const UiElement& root);

}  // namespace engine
