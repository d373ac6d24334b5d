/*
 * Builds an on/off switch from a background, a state picture with a caption, and a knob that is a
 * button. on_ decides everything shown: the knob's place, the picture and the caption's side. A
 * tap flips on_, redraws the state, slides the knob and passes the new value to CommonUtil.
 * Creation only shows the given state and does not pass it on.
 */
#include "framework/views/setting_switch.h"

#include "engine/draw/label.h"
#include "engine/stage/actions.h"
#include "framework/common_util.h"

namespace {

constexpr int kPartTag = 1;  // of the knob and of the state's picture
constexpr float kKnobInset = 20;
constexpr float kCaptionInset = 40;

}  // namespace

SettingSwitch* SettingSwitch::create(bool on, engine::Sprite* background, std::string onImage,
                                     std::string offImage, const std::string& knobPressedImage,
                                     const std::string& knobImage, std::string onText, std::string offText,
                                     const std::string& kind, int touchPriority) {
  SettingSwitch* made = background ? engine::createWith<SettingSwitch>() : nullptr;
  if (!made) return nullptr;
  made->on_ = on;
  // Any kind other than kMusic switches the sound effects.
  made->isMusic_ = kind == kMusic;
  made->onSide_ = {std::move(onImage), std::move(onText)};
  made->offSide_ = {std::move(offImage), std::move(offText)};
  // The state and the background must be set before initContent(), since knobX() works from both.
  made->background_ = background;
  return made->initContent(knobImage, knobPressedImage, touchPriority) ? made : nullptr;
}

bool SettingSwitch::initContent(const std::string& knobImage, const std::string& knobPressedImage,
                                int touchPriority) {
  knob_ = ZkButton::create(knobImage, knobPressedImage);
  if (!knob_) return false;
  knob_->setSelectedType(ButtonStyle::none);
  knob_->setTouchPriority(touchPriority);
  knob_->setTarget([this](Node* sender) { onClicked(sender); });
  knob_->setPosition(knobX(), background_->size().height / 2);
  addChild(background_, 0);
  // The knob's order of 2 keeps it above the state pictures, which are added later with 0.
  background_->addChild(knob_, 2, kPartTag);
  showSide();
  return true;
}

// On a background 120 wide the knob stands at 100 when on and at 20 when off.
float SettingSwitch::knobX() const { return on_ ? background_->size().width - kKnobInset : kKnobInset; }

void SettingSwitch::showSide() {
  if (statePicture_) statePicture_->removeFromParent();
  const Side& side = on_ ? onSide_ : offSide_;
  statePicture_ = engine::Sprite::create(side.image);
  // Without a picture there is no caption either, as the caption is its child. The knob still
  // works.
  if (!statePicture_) return;
  statePicture_->setPosition(background_->size().width / 2, background_->size().height / 2);
  background_->addChild(statePicture_, 0, kPartTag);

  const auto [width, height] = statePicture_->size();
  engine::Label* caption = engine::Label::create(side.caption, "黑体", 24);
  // The caption stands on the side that the knob leaves free: left when on, right when off. It is
  // placed by the picture's width, not the background's.
  caption->setPosition(on_ ? kCaptionInset : width - kCaptionInset, height / 2);
  statePicture_->addChild(caption);
}

void SettingSwitch::onClicked(engine::Node* sender) {
  if (!sender || sender->tag() != kPartTag) return;
  // The flip comes first, because showSide(), knobX() and the calls below all read the new state.
  on_ = !on_;
  showSide();
  knob_->run(engine::moveTo(0.1f, {knobX(), knob_->y()}));
  if (isMusic_) {
    CommonUtil::getInstance()->setMusicOnOff(on_);
  } else {
    CommonUtil::getInstance()->setAudioOnOff(on_);
  }
}
