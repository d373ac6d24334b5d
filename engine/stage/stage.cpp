/*
 * Runs the frame in a fixed order and keeps the sizes that relate pixels to design units. Other
 * modules hook in through step lists, which live outside the stage object and so survive
 * restart(). Ending and restarting share clear(), which lets the scenes leave before it empties
 * actions and timers.
 */
#include "engine/stage/stage.h"

#include <algorithm>
#include <array>
#include <deque>
#include <new>

#include "engine/base/counted.h"
#include "engine/base/log.h"
#include "engine/base/post.h"

namespace engine {
namespace {

bool hasEnded = false;

// In a deque, so that a step may register others while it runs.
using Steps = std::deque<std::function<void(float)>>;

// Never destroyed: modules register before main() and the stage outlives it.
Steps& steps(Stage::Step step) {
  static auto& instance = *new std::array<Steps, 5>;
  return instance[static_cast<size_t>(step)];
}

void run(Stage::Step step, float seconds) {
  // The size is read on each pass, so a step registered meanwhile still runs in this round.
  for (size_t i = 0; i < steps(step).size(); ++i) steps(step)[i](seconds);
}

}  // namespace

Stage::Stage() = default;
Stage::~Stage() = default;

// Never destroyed: nodes may be released after the engine has ended.
Stage& Stage::get() {
  static Stage& instance = *new Stage;
  return instance;
}

// What is cleared last releases what it holds, and that may start something once more.
void Stage::clear() {
  scenes.clear();
  run(Step::end, 0);
  for (int round = 0; round < 2; ++round) {
    dropPosted(!hasEnded);
    drainAutoreleased();
    actions.clear();
    timers.clear();
  }
}

Stage& Stage::restart() {
  Stage& stage = get();
  hasEnded = false;
  stage.clear();
  stage.~Stage();
  // Built in the same storage, so references handed out by get() go on naming the current stage.
  return *new (&stage) Stage;
}

void Stage::end() {
  hasEnded = true;
  get().clear();
}

bool Stage::ended() { return hasEnded; }

void Stage::addStep(Step step, std::function<void(float)> run) { steps(step).push_back(std::move(run)); }

void Stage::frame(float realSeconds) {
  if (paused_ || hasEnded) return;
  if (inFrame_) return logAssertion("stage.cpp", "frame", __LINE__, "a frame within a frame");
  inFrame_ = true;
  // A fresh frame ignores the measured length, which may span a long pause; a negative length
  // counts as 0.
  const float real = std::exchange(fresh_, false) ? interval_ : realSeconds > 0 ? realSeconds : 0;
  const float seconds = real * timeScale_;
  // Counted before anything runs, so that whatever starts during this frame bears its number and
  // waits for the next.
  ++frameNumber_;

  runPosted();
  run(Step::input, seconds);
  actions.advance(seconds, firstStep());
  timers.runTimers(seconds, firstStep());
  timers.runUpdates(seconds, firstStep());
  run(Step::animations, seconds);
  run(Step::layout, seconds);
  run(Step::draw, seconds);
  scenes.change();
  drainAutoreleased();
  inFrame_ = false;
}

void Stage::pause() { paused_ = true; }

void Stage::resume() {
  // Without a pause before it, resume() leaves the next frame's measured length in force.
  fresh_ = fresh_ || paused_;
  paused_ = false;
}

void Stage::setFrameSize(Size pixels) {
  frameSize_ = pixels;
  layOut();
}

void Stage::setDesignSize(Size design, Fit fit) {
  designSize_ = design;
  fit_ = fit;
  layOut();
}

void Stage::layOut() {
  windowSize_ = fit_ == Fit::none ? frameSize_ : designSize_;
  if (fit_ == Fit::fixedWidth && frameSize_.width > 0) {
    // The design height gives way to the frame's proportions: design width 320 on 640 x 1136
    // pixels gives 320 * 1136 / 640 = 568.
    windowSize_.height = designSize_.width * frameSize_.height / frameSize_.width;
  }
}

Vec2 Stage::designPoint(Vec2 pixel) const {
  if (frameSize_.width <= 0 || frameSize_.height <= 0) return {};
  // Pixels count y from the top, design units from the bottom: with that window, pixel 320, 284
  // becomes 160, 426.
  return {pixel.x / frameSize_.width * windowSize_.width,
          (1 - pixel.y / frameSize_.height) * windowSize_.height};
}

}  // namespace engine
