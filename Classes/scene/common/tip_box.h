#pragma once

#include <string>

#include "Classes/scene/common/base_dialog.h"

// The short message that pops up in the middle of the screen, stays a moment and flies off. It takes no
// touches. Screens raise one with EvtLayer::showtip() and its kin, which see to it that there is only one.
class TipBox : public BaseDialog {
 public:
  static constexpr int kNormal = 0;  // stays 3 s, as does every kind but the next
  static constexpr int kShort = 1;   // 1.5 s

  // The text is shown as it is.
  static TipBox* create(std::string text, int kind);
  TipBox(std::string text, int kind);
  bool init() override;

  const std::string& text() const { return text_; }

 private:
  void initUI();

  std::string text_;
  int kind_;
};

// Whether a node is a dialog, and more than such a message.
inline bool isRealDialog(const engine::Node& node) {
  return dynamic_cast<const BaseDialog*>(&node) && !dynamic_cast<const TipBox*>(&node);
}
// Whether one lies in the scene, or on a layer of it.
bool holdsRealDialog(const engine::Node& scene);
// Whether the busy page or a touch guard lies over the scene. A dialog that opens now would take no tap.
bool isGuarded(const engine::Node& scene);
