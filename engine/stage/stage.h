#pragma once

#include <cstdint>
#include <functional>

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
  // Ends the stage in order (scenes leave, posts are dropped, actions and timers are gone) and
  // starts an empty one, at the same address. Neither this nor end() may be called within a frame.
  static Stage& restart();
  // Ends it for good: what is released, posted or started later does no harm, and nothing runs.
  static void end();
  static bool ended();

  Actions actions;
  Timers timers;
  Scenes scenes;

  // What other modules do within a frame. They stay for the life of the process, in the order of
  // registration. Animations advance by the frame's scaled seconds. The step "end" is none of a
  // frame: it runs when a stage has ended, for those who keep something that belongs to it.
  enum class Step { input, animations, layout, draw, end };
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
  // Whatever starts in a frame takes its first step in the next one. This counts the frames;
  // between two of them it is the number of the one before.
  uint64_t frameNumber() const { return frameNumber_; }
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
  void clear();
  void layOut();

  uint64_t frameNumber_ = 0;
  float interval_ = 1.0f / 60;
  float timeScale_ = 1;
  bool paused_ = false;
  bool fresh_ = true;  // the next frame counts one frame interval
  bool inFrame_ = false;
  Size frameSize_{640, 1136};
  Size designSize_;
  Size windowSize_{640, 1136};
  Fit fit_ = Fit::none;
};

}  // namespace engine
