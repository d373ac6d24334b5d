#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/widgets/ui_element.h"

namespace engine {

// The attributes of an element of a UI file. What is missing has the given value; so has what can't
// be read, with a line in the log.
class Attributes {
 public:
  // Shares such as "50%" are those of the parent's size.
  explicit Attributes(const UiElement& element, Size parent = {}) : element_(element), parent_(parent) {}

  bool has(const char* name) const;
  std::string text(const char* name, std::string_view otherwise = {}) const;
  std::vector<std::string> words(const char* name) const;
  bool flag(const char* name, bool otherwise) const;  // "0" is false, everything else true
  int integer(const char* name, int otherwise) const;
  float number(const char* name, float otherwise) const { return numbers(name, {otherwise}, 1)[0]; }
  // Two numbers; a single one counts for both. Each may be a sum with shares: "100%-40".
  Vec2 pair(const char* name, Vec2 otherwise) const;
  Size size(const char* name, Size otherwise = {}) const;
  Rect rect(const char* name) const;
  Color color(const char* name, Color otherwise) const;  // "#rrggbb" or "#rrggbbaa"

  void complain(std::string_view what) const;
  void allowOnly(std::string_view names) const;  // complains of every other attribute

 private:
  std::vector<float> numbers(const char* name, std::vector<float> otherwise, size_t least) const;
  const UiElement& element_;
  Size parent_;
};

}  // namespace engine
