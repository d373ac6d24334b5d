#pragma once

#include <functional>
#include <string>

#include "Classes/scene/common/evt_layer.h"

// The base of every popup: its content pops in over a dark backdrop and shrinks away again. While any
// dialog is open, the banner ad shows. A dialog keeps touches from the screen below only by the guard
// panel of its screen file.
class BaseDialog : public EvtLayer {
 public:
  bool init() override;  // starts the opening; delay and mask alpha must be set by then
  void onEnter() override;
  void onExit() override;

  // Shrinks and is gone 0.28 s later. From this call on it is not open and takes no tap.
  void closeLayer();
  // Called once, with false, when the dialog leaves the stage, unless the dialog has called it before.
  // It shares the node's exit callback with popNextWindows(), which wins.
  void setCloseFunc(std::function<void(bool accepted)> callback);
  void hideblack();  // no backdrop

  virtual float getDelay() const { return delay_; }  // seconds before it opens
  virtual void setDelay(float seconds) { delay_ = seconds; }
  // With setTouchDefault(): any touch that reaches it removes it at once.
  virtual bool getCloseClickBack() const { return closesOnTouch_; }
  virtual void setCloseClickBack(bool closes) { closesOnTouch_ = closes; }
  bool onTouchBegan(const engine::Touch&) override { return closesOnTouch_; }
  void onTouchEnded(const engine::Touch&) override;

  static void addOneDialog();
  static void subOneDialog();
  static void closeBanner();           // and counts no dialog as open
  static inline int dialogCounts = 0;  // on stage

 protected:
  using EvtLayer::EvtLayer;

  engine::Layer* content() const { return content_; }  // what pops in
  Ui loadContent(const std::string& name);             // adds name + ".csb" to it
  engine::Node* backdrop() const;                      // null when somebody has removed it
  // Off: neither its coming nor its going changes the banner.
  void setCountsAsOpen(bool counts) { countsAsOpen_ = counts; }
  void callCloseFunc(bool accepted);  // if there is one; it is forgotten
  // Another dialog, if there is one, will call it in this one's place.
  void passCloseFuncTo(BaseDialog* other) {
    if (other && closeFunc_) other->setCloseFunc(std::exchange(closeFunc_, nullptr));
  }

 private:
  void popIn(float settleSeconds);

  float delay_ = 0;
  bool closesOnTouch_ = false;
  bool countsAsOpen_ = true;
  bool closing_ = false;
  engine::Layer* content_ = nullptr;
  std::function<void(bool)> closeFunc_;
};
