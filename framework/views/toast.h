#pragma once

#include <initializer_list>
#include <string>

#include "engine/base/text_format.h"
#include "engine/stage/node.h"

// A short message near the middle of the screen that rises a little, stays, fades and removes itself.
class Toast : public engine::Node {
 public:
  static constexpr int kShort = 0;  // stays 1 s
  static constexpr int kLong = 1;   // 2.5 s

  // On the given or the running scene, hidden until show(). Null without a scene.
  static Toast* makeText(engine::Node* scene, const std::string& text, int kind);
  static Toast* makeText(const std::string& text, int kind);
  // Makes a short one and shows it. Without arguments the text is taken as it is.
  static void showText(const std::string& text, std::initializer_list<engine::FormatArgument> arguments = {});

  void show();
  virtual bool initWithText(const std::string& text, int kind);

 private:
  float seconds_ = 0;
};
