/*
 * Shows a short message that removes itself once its sequence of actions has run, and answers
 * whether dialogs or guards lie over a scene. The message is a dialog by type but is kept out of
 * the count of open ones, and the search for real dialogs leaves it out too.
 */
#include "Classes/scene/common/tip_box.h"

#include <algorithm>

#include "Classes/scene/common/loading_layer.h"
#include "engine/stage/actions.h"
#include "framework/views/touch_swallow_layer.h"

TipBox* TipBox::create(std::string text, int kind) {
  // Handed to the pool before init(), so that a box whose init() fails is still released.
  auto* box = new TipBox(std::move(text), kind);
  box->autorelease();
  return box->init() ? box : nullptr;
}

TipBox::TipBox(std::string text, int kind) : text_(std::move(text)), kind_(kind) { setCountsAsOpen(false); }

bool TipBox::init() {
  if (!BaseDialog::init()) return false;
  initUI();
  return true;
}

void TipBox::initUI() {
  using namespace engine;
  hideblack();
  const Ui ui = Ui::load("ui/tk_1", this);
  ui.setText("txt_2", text_);

  Node* box = ui.root();
  box->setAnchor({0.5f, 0.5f});
  box->setPosition(windowCentre());
  box->setScale(0.2f);
  // A normal message is gone after 0.2 + 3 + 0.4 = 3.6 s, a short one after 2.1 s.
  box->run(sequence({ease::backOut(scaleTo(0.2f, 1)), wait(kind_ == kShort ? 1.5f : 3),
                     ease::backOut(moveBy(0.4f, {0, 600 + centringOffset().y})),
                     call([this] { removeFromParent(); })}));
}

// Looks two levels deep, at the scene's children and at theirs; a dialog nested further down is
// not found.
bool holdsRealDialog(const engine::Node& scene) {
  return std::ranges::any_of(scene.children(), [](const auto& layer) {
    return isRealDialog(*layer) ||
           std::ranges::any_of(layer->children(), [](const auto& child) { return isRealDialog(*child); });
  });
}

bool isGuarded(const engine::Node& scene) {
  return std::ranges::any_of(scene.children(), [](const auto& child) {
    return dynamic_cast<const LoadingLayer*>(child.get()) ||
           dynamic_cast<const TouchSwallowLayer*>(child.get());
  });
}
