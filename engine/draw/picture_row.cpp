/*
 * Runs an endless action that chooses a sprite's picture by the time gone by. Starting remembers
 * the sprite's texture and part, advance() shows the frame that is due, and stop() puts the
 * remembered picture back.
 */
#include "engine/draw/picture_row.h"

#include "engine/draw/sprite.h"

namespace engine {
namespace {

// It makes its own rounds: between two of repeatForEver() the earlier picture would show for a frame.
class PictureRow : public Action {
 public:
  bool init(std::vector<Frame> frames, float secondsEach) {
    frames_ = std::move(frames);
    secondsEach_ = secondsEach;
    return true;
  }

  void startWithTarget(Node* target) override {
    Action::startWithTarget(target);
    elapsed_ = 0;
    if (const Sprite* own = sprite()) earlier_ = {own->texture(), own->part()};
  }

  float advance(float seconds) override {
    elapsed_ += seconds;
    // Leaving kReachedEarly aside, 3 frames of 0.5 seconds at 1.75 seconds give step 3, and 3 % 3
    // shows the first one again. No frames or no duration would mean dividing by zero.
    if (!frames_.empty() && secondsEach_ > 0)
      show(frames_[static_cast<size_t>((elapsed_ + kReachedEarly) / secondsEach_) % frames_.size()]);
    return kStillRuns;
  }

  void stop() override {
    // show() reaches the sprite through target(), so it comes before the base class's stop().
    show(earlier_);
    Action::stop();
  }

  Action* copy() const override { return pictureRow(frames_, secondsEach_); }

 private:
  Sprite* sprite() const { return dynamic_cast<Sprite*>(target()); }
  void show(const Frame& frame) const {
    if (Sprite* own = sprite()) own->setPicture(frame.texture.get(), frame.rect);
  }

  std::vector<Frame> frames_;
  float secondsEach_ = 0;
  double elapsed_ = 0;
  Frame earlier_;
};

}  // namespace

Action* pictureRow(std::vector<Frame> frames, float secondsEach) {
  return createWith<PictureRow>(std::move(frames), secondsEach);
}

}  // namespace engine
