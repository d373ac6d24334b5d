#pragma once

#include <array>
#include <functional>
#include <memory>

#include "engine/base/geometry.h"
#include "engine/stage/action.h"
#include "engine/stage/scene.h"
#include "engine/stage/timers.h"

namespace engine {

enum class Fit { none = 0, exact = 1, fixedWidth = 4 };

// The frame loop and what lives in it. There is one stage at a time; tests start a fresh one
// with Stage::restart() and step it by hand, the window's loop steps the same one.
//
// One frame runs: posted functions, input, actions, timers, per-frame updates, animations,
// layout, drawing, scene change, automatic releases. engine/README.md tells why.
class Stage {
 public:
  static Stage& get();
  // Ends the stage in order (scenes leave, posts are dropped) and starts an empty one.
  static Stage& restart();
  // Ends it for good: what is released or posted later does no harm. get() must not be called
  // again, and ended() tells so.
  static void end();
  static bool ended();

  Actions actions;
  Timers timers;
  Scenes scenes;

  // What other modules do within a frame. They stay for the life of the process, in the order of
  // registration. Animations advance by the frame's scaled seconds.
  enum class Step { input, animations, layout, draw };
  static void addStep(Step step, std::function<void(float seconds)> run);

  // One frame of this real length. The first frame and the first after resume() count one frame
  // interval instead.
  void frame(float realSeconds);
  void pause();  // in the background: no frame runs, posted functions wait
  void resume();
  bool isPaused() const { return paused_; }

  float frameInterval() const { return interval_; }  // as set, not as measured
  void setFrameInterval(float seconds) { interval_ = seconds; }
  float timeScale() const { return timeScale_; }
  void setTimeScale(float scale) { timeScale_ = scale; }
  // How long the first step of something new may be at most.
  float firstStep() const { return interval_ * timeScale_; }

  // The window in pixels and the design units that lie over it. Before a design size is set, the
  // window size is the real one.
  void setFrameSize(Size pixels);
  void setDesignSize(Size design, Fit fit);
  Size frameSize() const { return frameSize_; }
  Size windowSize() const { return windowSize_; }  // in design units
  Fit fit() const { return fit_; }
  Vec2 designPoint(Vec2 pixel) const;  // from pixels, y down

  Stage();
  ~Stage();

 private:
  void layOut();

  float interval_ = 1.0f / 60;
  float timeScale_ = 1;
  bool paused_ = false;
  bool fresh_ = true;
  Size frameSize_{640, 1136};
  Size designSize_;
  Size windowSize_{640, 1136};
  Fit fit_ = Fit::none;
};

}  // namespace engine
