/*
 * Turns XML text into a tree of UiElement values that own all their strings, so the tree stays
 * valid after the parser's document is gone. parseUi checks the syntax and the root's name before
 * it copies anything. Each element keeps its file and line, so that a complaint made long after
 * parsing still points to the right place.
 */
#include "engine/widgets/ui_element.h"

#include <tinyxml2.h>

#include "engine/base/log.h"

namespace engine {
namespace {

// Elements are at most as deep as the XML reader allows.
UiElement copy(const tinyxml2::XMLElement& xml, const std::string& file) {
  UiElement element;
  element.kind = xml.Name();
  element.place = file + ":" + std::to_string(xml.GetLineNum());
  for (auto* a = xml.FirstAttribute(); a; a = a->Next()) element.attributes[a->Name()] = a->Value();
  for (auto* child = xml.FirstChildElement(); child; child = child->NextSiblingElement()) {
    element.children.push_back(copy(*child, file));
  }
  return element;
}

}  // namespace

const std::string* UiElement::find(std::string_view attribute) const {
  // The map's transparent comparison takes the string_view as it is, without a temporary string.
  const auto found = attributes.find(attribute);
  return found == attributes.end() ? nullptr : &found->second;
}

void UiElement::complain(std::string_view what) const {
  log(LogLevel::error, "ui", place + ": " + std::string(what) + " in <" + kind + ">");
}

std::optional<UiElement> parseUi(const std::string& xml, const std::string& file, std::string_view root) {
  tinyxml2::XMLDocument document;
  const bool parsed = document.Parse(xml.data(), xml.size()) == tinyxml2::XML_SUCCESS;
  if (parsed && document.RootElement() && document.RootElement()->Name() == root) {
    return copy(*document.RootElement(), file);
  }
  log(LogLevel::error, "ui", file + ": no UI file" + (parsed ? "" : std::string(": ") + document.ErrorStr()));
  return std::nullopt;
}

}  // namespace engine
