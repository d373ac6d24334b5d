#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/geometry.h"

namespace engine {

// An element of a UI file, free of its XML document.
struct UiElement {
  std::string kind;
  std::map<std::string, std::string, std::less<>> attributes;
  std::vector<UiElement> children;
  std::string place;  // "file:line"
  Vec2 shift;         // from its position, as one of a row of copies

  const std::string* find(std::string_view attribute) const;  // null when it has none
  void complain(std::string_view what) const;                 // an error in the log
};

// The root of an XML text. Nothing, and an error in the log, when it is broken or not called `root`.
std::optional<UiElement> parseUi(const std::string& xml, const std::string& file, std::string_view root);

}  // namespace engine
