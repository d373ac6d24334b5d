#pragma once

#include <memory>
#include <string>

#include "engine/widgets/ui_element.h"

namespace engine {

// Reads a UI file and writes out all that it says in short: styles, pieces, includes, repeats and conditions
// (README.md). What is left below the root are plain elements, one for each node. Null for a missing or
// broken file. A change of the kit or of an included file counts from the next frame on.
std::shared_ptr<const UiElement> readExpandedUi(const std::string& file);

}  // namespace engine
