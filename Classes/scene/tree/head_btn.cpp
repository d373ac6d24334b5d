/*
 * Builds a button from a backing picture, the player's head and a frame on top, and lets it hop by
 * a repeated action on its anchor. The stage that a click reports is read at that moment, so
 * setStage() and setIdx() may follow init().
 */
#include "Classes/scene/tree/head_btn.h"

#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "framework/action_tween_ext.h"
#include "logic/logic.h"

namespace {

constexpr int kBobbing = 40;

}  // namespace

bool HeadBtn::init(engine::Sprite* picture, bool isOwner, const std::string& id) {
  if (!SpriteBtn::init() || !setPicture(isOwner ? "ui/tree/txk01.png" : "ui/tree/txk03.png")) return false;
  id_ = id;
  initHead(picture);
  if (Sprite* frame = Sprite::create(isOwner ? "ui/tree/txk02.png" : "ui/tree/txk04.png")) {
    frame->setAnchor({0, 0});
    addChild(frame, 2);
  }
  setAnchor({0.5f, 0});
  setTouchEnabled(true);
  setGrowsWhenPressed(false);
  addClickEventListener([this] {
    // Heads further back in the stack share the place and would otherwise report the same tap.
    if (idx_ != 0) return;
    Logic::getInstance()->dispatchEvent(Event::headTapped, 0, stage_, "");
    engine::log(engine::fillText("HeadBtn click = %d", {stage_}));
  });
  return true;
}

void HeadBtn::initHead(engine::Sprite* picture) {
  if (picture_) picture_->removeFromParent();
  picture_ = picture;
  const engine::Size natural = picture->size();
  // Each side is fitted by itself: 140 by 100 becomes 70 by 70 with scales 0.5 and 0.7. A picture
  // without width keeps its scale, as there is nothing to divide by.
  if (natural.width > 0) picture->setScale(kPictureSize / natural.width, kPictureSize / natural.height);
  picture->setPosition(size().width / 2, 68);
  addChild(picture);
}

void HeadBtn::startBobbing() {
  const auto rise = [this](float seconds, float from, float to) {
    return ActionTweenExt::create(seconds, "bob", from, to, [this](float height, const std::string&) {
      // An anchor counts in parts of the drawn height and moves the picture the other way: at a
      // height of 100, a hop of 15 needs -0.15.
      setAnchor({0.5f, -height / (size().height * scaleY())});
    });
  };
  // Otherwise a second call would leave two hops that both set the anchor.
  stopBobbing();
  run(engine::repeatForEver(engine::sequence(
          {rise(0.15f, 0, 15), rise(0.2f, 15, -10), rise(0.12f, -10, 0), engine::wait(1.3f)})),
      kBobbing);
}

void HeadBtn::stopBobbing() {
  stopActionByTag(kBobbing);
  setAnchor({0.5f, 0});
}
