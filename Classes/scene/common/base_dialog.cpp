/*
 * A dialog is a black backdrop with a content layer above it. init() builds both unseen, popIn()
 * fades in the one and grows the other, and closeLayer() reverses this and removes the dialog. The
 * opening actions share a tag, by which closing can stop them halfway. onEnter() and onExit() keep
 * the number of open dialogs, and the banner is refreshed or closed along with it.
 */
#include "Classes/scene/common/base_dialog.h"

#include "engine/base/log.h"
#include "engine/draw/color_layer.h"
#include "engine/stage/actions.h"
#include "framework/names/ad_positions.h"
#include "logic/logic.h"
#include "source/pelora/ad/ad_manager.h"

namespace {

constexpr int kBackdropTag = 9870;
constexpr int kOpeningTag = 9871;  // of the actions

void refreshBanner() {
  Logic& logic = *Logic::getInstance();
  if (logic.isAd(AdPosition::banner, -1, 0)) logic.showAd(AdPosition::banner, "0", false);
}

// A finger that is down already must not become a click either.
void endPresses(const engine::Node& node) {
  // Goes down through all descendants, since a pressed button may lie deep inside the loaded
  // content.
  for (const engine::Held<engine::Node>& child : node.children()) {
    auto* widget = dynamic_cast<engine::Widget*>(child.get());
    if (widget && widget->isPressed()) widget->setTouchEnabled(false);
    endPresses(*child);
  }
}

}  // namespace

bool BaseDialog::init() {
  if (!EvtLayer::init()) return false;
  auto* black = engine::ColorLayer::create({0, 0, 0, 255});
  black->setSize({2 * size().width, 2 * size().height});
  black->setOpacity(0);
  addChild(black, 0, kBackdropTag);
  content_ = engine::Layer::create();
  content_->setScale(0);
  addChild(content_, 2);

  if (delay_ > 0) {
    run(engine::sequence({engine::wait(delay_), engine::call([this] { popIn(0.05f); })}), kOpeningTag);
  } else {
    popIn(0.08f);
  }
  return true;
}

void BaseDialog::popIn(float settleSeconds) {
  using namespace engine;
  // Only the low byte of the mask alpha counts: 300 would fade to 44.
  if (Node* black = backdrop()) black->run(ease::in(fadeTo(0.3f, getMaskAlpha() & 0xff), 1.2f), kOpeningTag);
  content_->run(sequence({ease::in(scaleTo(0.15f, 1.1f), 0.3f), scaleTo(settleSeconds, 1)}), kOpeningTag);
}

Ui BaseDialog::loadContent(const std::string& name) { return Ui::load(name, content_); }

engine::Node* BaseDialog::backdrop() const { return childByTag(kBackdropTag); }

void BaseDialog::hideblack() {
  if (engine::Node* black = backdrop()) black->setVisible(false);
}

void BaseDialog::closeLayer() {
  using namespace engine;
  // A second call while the dialog shrinks must not start the closing again.
  if (std::exchange(closing_, true)) return;
  markClosed();
  endPresses(*this);
  // Over all that it shows, so that the second tap of a double one hits neither a button nor what
  // the shrinking guard panel lays bare.
  Layer* shield = Layer::create();
  shield->setTouchEnabled(true);
  addChild(shield, std::numeric_limits<int>::max());

  // An opening that still waits for its delay would otherwise pop the content in during the
  // closing.
  stopActionByTag(kOpeningTag);
  if (Node* black = backdrop()) {
    black->stopActionByTag(kOpeningTag);
    black->run(fadeOut(1));
  }
  content_->stopActionByTag(kOpeningTag);
  content_->run(ease::out(scaleTo(0.2f, 0), 0.3f));
  // By 0.28 seconds the content, which takes 0.2, has shrunk away; the backdrop goes with the
  // dialog, partway through its fade.
  run(sequence({wait(0.28f), removeSelf()}));
}

void BaseDialog::onTouchEnded(const engine::Touch&) {
  if (closesOnTouch_) removeFromParent();
}

void BaseDialog::setCloseFunc(std::function<void(bool)> callback) {
  closeFunc_ = std::move(callback);
  // A dialog that leaves without an answer reports false. An exit callback that is already set is
  // kept, and then it alone decides what happens on leaving.
  if (!exitCallback()) setExitCallback([this] { callCloseFunc(false); });
}

void BaseDialog::callCloseFunc(bool accepted) {
  // The callback is taken out before it runs, so an answer of true is not followed by a false on
  // exit, and the callback may itself set a new one.
  if (const auto callback = std::exchange(closeFunc_, nullptr)) callback(accepted);
}

void BaseDialog::onEnter() {
  if (countsAsOpen_) addOneDialog();
  EvtLayer::onEnter();
  if (closing_) markClosed();  // it was covered while it closed
}

void BaseDialog::onExit() {
  if (countsAsOpen_) subOneDialog();
  EvtLayer::onExit();
}

void BaseDialog::addOneDialog() {
  ++dialogCounts;
  refreshBanner();
  engine::log(engine::fillText(" ------------ addOneDialog -----------  dialogCounts =%d", {dialogCounts}));
}

void BaseDialog::subOneDialog() {
  // From 2 the count falls to 1 and the banner is refreshed; from 1 or less closeBanner() closes
  // it and sets the count to 0, so it never goes negative here.
  if (dialogCounts > 1) {
    --dialogCounts;
    refreshBanner();
  } else {
    closeBanner();
    engine::log(" ------------ banner -----------  close ");
  }
  engine::log(engine::fillText(" ------------ subOneDialog -----------  dialogCounts =%d", {dialogCounts}));
}

void BaseDialog::closeBanner() {
  pelora::ad::ADManager::closeAd(AdPosition::banner);
  dialogCounts = 0;
}
