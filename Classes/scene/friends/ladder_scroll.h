#pragma once

// How far the invitation ladder is scrolled: from 0 down to its end. A finger can pull it beyond both,
// against a rubber band. Let go, it springs back from there, or else glides on for about the finger's last
// move.
class LadderScroll {
 public:
  static constexpr float kTick = 0.02f;  // seconds

  explicit LadderScroll(float end = 0) : end_(end) {}
  float offset() const { return offset_; }

  void grab();
  void drag(float delta);
  void letGo();
  bool tick();  // false once it rests

 private:
  enum class Motion { none, spring, glide };

  bool spring();
  bool glide();

  float end_;
  float offset_ = 0;
  float lastDelta_ = 0;
  Motion motion_ = Motion::none;
  float step_ = 0;
  float remaining_ = 0;  // of a glide
};
