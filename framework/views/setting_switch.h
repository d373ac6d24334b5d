#pragma once

#include <string>

#include "framework/views/zk_button.h"

// A switch with a sliding knob that turns the music or the sound on and off. It does not read the
// setting: its maker says how it stands.
class SettingSwitch : public engine::Node {
 public:
  static constexpr char kMusic[] = "m1";  // any other kind is the sound

  // The background becomes its child. Null without it or without the knob's picture.
  static SettingSwitch* create(bool on, engine::Sprite* background, std::string onImage, std::string offImage,
                               const std::string& knobPressedImage, const std::string& knobImage,
                               std::string onText, std::string offText, const std::string& kind,
                               int touchPriority);

  bool isOn() const { return on_; }
  void onClicked(engine::Node* sender);

 private:
  struct Side {
    std::string image;
    std::string caption;
  };

  bool initContent(const std::string& knobImage, const std::string& knobPressedImage, int touchPriority);
  void showSide();
  float knobX() const;

  bool on_ = false;
  bool isMusic_ = false;
  Side onSide_;
  Side offSide_;
  engine::Sprite* background_ = nullptr;
  engine::Sprite* statePicture_ = nullptr;  // null when its file is missing
  ZkButton* knob_ = nullptr;
};
