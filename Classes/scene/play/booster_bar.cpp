/*
 * Builds a row of booster buttons and switches the badge and the glow on each. The constructor
 * hangs everything on the layer: a frame per tool, and in it the button, the glow and all badges,
 * hidden at first. Later calls keep no pointers but find the parts again by tag, so the tags and
 * the parent of each part must stay as the constructor set them.
 */
#include "Classes/scene/play/booster_bar.h"

#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/pictures.h"
#include "engine/base/text_format.h"
#include "engine/draw/label.h"
#include "engine/stage/actions.h"
#include "framework/views/zk_button.h"

using namespace engine;

namespace {

using Badge = BoosterBar::Badge;

constexpr int kFrameTag = 100;  // plus the item
constexpr int kGlowTag = 99;
// Equal to the tag of the count badge, which does no harm: the number is a child of the badge, and
// the badge a child of the frame.
constexpr int kNumberTag = 10;
constexpr char kCountBadge[] = "ui/gq/zxm_ts_djts02.png";
constexpr char kWideCountBadge[] = "ui/gq/zxm_ts_djts04.png";

Sprite* addBadge(Node& frame, Badge badge, const char* picture, Vec2 place) {
  Sprite* sprite = addPicture(frame, picture, place, 2, static_cast<int>(badge));
  sprite->setVisible(false);
  return sprite;
}

Label* addNumber(Node* badge) {
  Label* number = addDigits(*badge, kSmallDigits, 0, middleOf(*badge), 0, kNumberTag);
  number->setScale(0.8f);
  return number;
}

}  // namespace

BoosterBar::BoosterBar(Node& layer, bool visible, const std::function<void(int tool)>& tapped)
    : mLayer(layer) {
  for (const int tool : kBoosters) {
    Node& frame =
        *addPicture(layer, "ui/gq/game_tool.png", boosterPlace(tool), LevelZ::buttons, kFrameTag + tool);
    frame.setVisible(visible);
    const Vec2 middle = middleOf(frame);
    // Pictures are numbered from 0 at the hammer, so they follow the order of the item ids.
    const int picture = tool - Item::hammer;

    // Stays 0 if no button could be made; the timed badge then sits 15 below the frame's middle.
    // With a button 100 high it sits 35 above.
    float buttonHeight = 0;
    if (ZkButton* button = ZkButton::create(fillText("ui/gq/game_tool_%d.png", {picture}))) {
      button->setSelectedType(ButtonStyle::darkened);
      button->setTarget([tapped, tool](Node*) { tapped(tool); });
      button->setPosition(middle);
      button->setVisible(visible);
      button->setName(fillText("booster_%d", {tool}));
      frame.addChild(button, 0, tool);
      buttonHeight = button->size().height;
    }
    addPicture(frame, fillText("ui/gq/game_tool_%d_1.png", {picture}), middle, 0, kGlowTag)
        ->setVisible(false);

    const Vec2 corner{frame.size().width - 10, frame.size().height - 25};
    addNumber(addBadge(frame, Badge::count, kCountBadge, corner));
    addNumber(addBadge(frame, Badge::buy, "ui/gq/zxm_ts_djts01.png", corner))->setText("+");
    addNumber(addBadge(frame, Badge::free, "ui/gq/zxm_ts_djts03.png", corner));
    addBadge(frame, Badge::timed, "ui/limit.png", middle + Vec2{0, buttonHeight / 2 - 15});
  }
}

// The tool must be one of kBoosters, as a frame that is not there would be dereferenced.
Node& BoosterBar::frameOf(int tool) const { return *mLayer.childByTag(kFrameTag + tool); }

void BoosterBar::showBadge(int tool, Badge badge, int number) {
  const Node& frame = frameOf(tool);
  for (const Badge each : {Badge::count, Badge::buy, Badge::free, Badge::timed})
    frame.childByTag(static_cast<int>(each))->setVisible(each == badge);
  // The plus sign must stay as it is, and the timed badge has no label at all.
  if (badge != Badge::count && badge != Badge::free) return;

  auto* shown = static_cast<Sprite*>(frame.childByTag(static_cast<int>(badge)));
  // 99 still fits the narrow badge, 100 takes the wide one. The number is centred again below
  // because the picture's size may have changed.
  if (badge == Badge::count) shown->setPicture(number < 100 ? kCountBadge : kWideCountBadge);
  auto* label = static_cast<Label*>(shown->childByTag(kNumberTag));
  label->setText(std::to_string(number));
  label->setPosition(middleOf(*shown));
}

void BoosterBar::startToolTipAction(int tool) {
  Node* glow = frameOf(tool).childByTag(kGlowTag);
  // Without this, a second call would add another pair of endless actions to the first.
  glow->stopAllActions();
  glow->setVisible(true);
  glow->setScale(1);
  glow->setOpacity(0);
  glow->run(repeatForEver(sequence({scaleTo(0.7f, 1.15f), scaleTo(0.7f, 1), wait(2)})));
  // Both cycles last 3.4 s, so the fade stays in step with the swelling and the glow is gone
  // during the 2 s pause.
  glow->run(repeatForEver(sequence({fadeTo(0.25f, 255), wait(0.9f), fadeTo(0.25f, 0), wait(2)})));
}

void BoosterBar::hideToolTips(std::initializer_list<int> tools) {
  // The glow's actions are only hidden here; startToolTipAction clears them before it starts new
  // ones.
  for (const int tool : tools) frameOf(tool).childByTag(kGlowTag)->setVisible(false);
}
