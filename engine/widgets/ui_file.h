#pragma once

#include <functional>
#include <string>

#include "engine/base/counted.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/timeline.h"

namespace engine {

// Readers of UI scene files: trees of nodes as XML (README.md beside this file describes it). Each
// read gives a new tree without a parent, released automatically. A missing or broken file gives
// null; what is wrong with it is logged.

// The root of name + ".csb".
Panel* loadUi(const std::string& name);

// The root of the file with exactly this name.
Panel* loadUiPanel(const std::string& file);

// The tree and the timeline of the file with exactly this name. Both are null for a missing file; a
// file without a timeline gives an empty one.
struct UiScene {
  Held<Panel> root;
  Held<Timeline> timeline;
};
UiScene loadUiScene(const std::string& file);

// Where text="@key" gets its text. An empty answer counts as a missing key.
void setUiTexts(std::function<std::string(const std::string& key)> lookUp);

}  // namespace engine
