/*
 * Keeps a Java video view in step with this node. Playing or entering the stage opens a view under
 * a new number, update() reports its box, and leaving or destruction removes it. Leaving doesn't
 * reset plays_, so a node that enters again starts its video anew.
 */
#include "engine/video/video_player.h"

#include <cmath>

#include "engine/java/call.h"
#include "engine/stage/stage.h"

namespace engine {
namespace {

constexpr const char* kViews = "com/quimbel/engine/VideoViews";

// From the window's upper left corner.
Rect inPixels(const Rect& box) {
  // The stage counts y upwards: in a window 720 high with 1440 pixels, a box at 100 with height
  // 200 starts at pixel (720 - 100 - 200) * 2 = 840.
  const Size pixels = Stage::get().frameSize(), window = Stage::get().windowSize();
  const float x = pixels.width / window.width, y = pixels.height / window.height;
  return {std::round(box.x * x), std::round((window.height - box.y - box.height) * y),
          std::round(box.width * x), std::round(box.height * y)};
}

}  // namespace

VideoPlayer* VideoPlayer::create() { return createWith<VideoPlayer>(); }
VideoPlayer::~VideoPlayer() { closeView(); }

void VideoPlayer::play() {
  plays_ = true;
  if (isOnStage()) openView();
}

void VideoPlayer::onEnter() {
  Node::onEnter();
  if (plays_) openView();
}

void VideoPlayer::onExit() {
  closeView();
  Node::onExit();
}

void VideoPlayer::openView() {
  static int views = 0;
  closeView();
  view_ = ++views;
  java::call(kViews, "play", {view_, file_, loops_, hasFrame_});
  scheduleUpdate();
}

void VideoPlayer::closeView() {
  if (view_ != 0) java::call(kViews, "remove", {std::exchange(view_, 0)});
  // Forgotten with the view, so that the next one is told its place.
  shown_.reset();
}

void VideoPlayer::update(float) {
  const auto wanted =
      view_ != 0 && isVisibleWithParents() ? std::optional(inPixels(worldBox())) : std::nullopt;
  if (wanted == shown_) return;
  shown_ = wanted;
  if (!shown_) return java::call(kViews, "hide", {view_});
  java::call(kViews, "show",
             {view_, static_cast<int>(shown_->x), static_cast<int>(shown_->y),
              static_cast<int>(shown_->width), static_cast<int>(shown_->height)});
}

}  // namespace engine
