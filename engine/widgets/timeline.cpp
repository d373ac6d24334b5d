/*
 * Plays keyframe tracks as an action. Each advance moves the frame on by the time passed; apply
 * then walks through the target and everything below it and gives nodes with an action number the
 * values of their tracks at that frame. Copies share the track data, which is therefore never
 * changed in place. The end handler may start another stretch: startedAnew_ records this and keeps
 * the action running.
 */
#include "engine/widgets/timeline.h"

#include <algorithm>
#include <cmath>

#include "engine/widgets/action_number.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"

namespace engine {
namespace {

// The values that a track has at a frame.
TrackKey valueAt(const Track& track, float frame) {
  // Finds the first key after the frame. With keys at 10 and 30 and values 100 and 200, frame 20
  // gives a share of 0.5 and the value 150. Before the first key that key's value holds, after the
  // last key the last one's. The track needs at least one key, as an empty one would have nothing
  // to read.
  const auto next = std::upper_bound(track.keys.begin(), track.keys.end(), frame,
                                     [](float value, const TrackKey& key) { return value < key.frame; });
  if (next == track.keys.begin()) return *next;
  TrackKey value = *std::prev(next);
  const bool jumps = track.kind == TrackKind::visible || track.kind == TrackKind::picture;
  if (next == track.keys.end() || jumps) return value;
  // Cannot divide by zero: the next key lies after the frame, the earlier one at or before it.
  const float share = (frame - value.frame) / (next->frame - value.frame);
  value.value += (next->value - value.value) * share;
  return value;
}

// Runs at every step of a picture track, so it loads only when the file differs from the one
// shown.
void showPicture(Node& node, const std::string& file) {
  if (auto* image = dynamic_cast<Image*>(&node)) {
    if (image->file() != file) image->load(file);
  } else if (auto* button = dynamic_cast<Button*>(&node)) {
    if (button->file(Button::State::normal) != file) button->load(Button::State::normal, file);
  } else if (auto* sprite = dynamic_cast<Sprite*>(&node)) {
    if (!sprite->texture() || sprite->texture()->path() != file) sprite->setPicture(file);
  }
}

}  // namespace

Timeline* Timeline::create(TimelineData data) {
  Timeline* timeline = new (std::nothrow) Timeline;
  if (!timeline) return nullptr;
  timeline->autorelease();
  timeline->data_ = std::make_shared<const TimelineData>(std::move(data));
  timeline->to_ = timeline->data_->end;
  return timeline;
}

void Timeline::removeTrack(size_t index) {
  if (index >= tracks().size()) return;
  // Changes a duplicate, so copies that share the old data keep the track.
  auto rest = std::make_shared<TimelineData>(*data_);
  rest->tracks.erase(rest->tracks.begin() + static_cast<std::ptrdiff_t>(index));
  data_ = std::move(rest);
}

void Timeline::play(float fromFrame, bool loop) {
  start(std::clamp(fromFrame, 0.0f, data_->end), data_->end, loop);
}

bool Timeline::playSection(const std::string& name, bool loop) {
  for (const TimelineData::Section& section : data_->sections) {
    if (section.name != name) continue;
    start(section.from, section.to, loop);
    return true;
  }
  return false;
}

Action* Timeline::copy() const {
  Timeline* copy = create();
  if (!copy) return nullptr;
  copy->data_ = data_;
  // A copy begins at the start of the stretch, not at the frame this one has reached.
  copy->from_ = copy->frame_ = from_;
  copy->to_ = to_;
  copy->speed_ = speed_;
  copy->loop_ = loop_;
  copy->ended_ = ended_;
  return copy;
}

void Timeline::start(float from, float to, bool loop) {
  from_ = frame_ = from;
  to_ = to;
  loop_ = loop;
  startedAnew_ = true;
}

void Timeline::startWithTarget(Node* target) {
  Action::startWithTarget(target);
  frame_ = from_;
}

float Timeline::advance(float seconds) {
  const float perSecond = data_->framesPerSecond * std::max(speed_, 0.0f);
  const float length = to_ - from_;
  // Seconds since the end, negative before it. At 60 frames a second with the end at 30, frame 36
  // gives 0.1. An empty stretch uses up no time, so all of it is left over; at speed 0 the end is
  // never reached.
  float pastEnd = seconds;
  if (length > 0) {
    frame_ += seconds * perSecond;
    pastEnd = perSecond > 0 ? (frame_ - to_) / perSecond : kStillRuns;
  }
  if (!isDone(pastEnd)) {
    apply(*target());
    return kStillRuns;
  }

  // Shows the exact last frame, even when the step went beyond it.
  frame_ = to_;
  apply(*target());
  // An empty stretch cannot loop, as the remainder below needs a length above 0. From 10 to 40
  // with 36 frames owed, one pass of 30 is dropped and the frame becomes 16.
  const bool again = loop_ && length > 0;
  // What is owed beyond one more pass is dropped.
  if (again) frame_ = from_ + std::fmod(pastEnd * perSecond, length);
  // Cleared just before the call, so that only a start made by the handler counts. The handler is
  // copied because it may replace itself.
  startedAnew_ = false;
  if (const auto handler = ended_) handler();
  return again || startedAnew_ ? kStillRuns : pastEnd;
}

void Timeline::apply(Node& node) const {
  if (const auto* number = node.component<ActionNumber>()) {
    for (const Track& track : data_->tracks) {
      if (track.action != number->number) continue;
      const TrackKey key = valueAt(track, frame_);
      switch (track.kind) {
        case TrackKind::position:
          node.setPosition(key.value + number->shift);
          break;
        case TrackKind::scale:
          node.setScale(key.value.x, key.value.y);
          break;
        case TrackKind::rotation:
          node.setRotation(key.value.x);
          break;
        case TrackKind::alpha:
          node.setOpacity(static_cast<int>(std::lround(key.value.x)));
          break;
        case TrackKind::visible:
          node.setVisible(key.value.x != 0);
          break;
        case TrackKind::anchor:
          node.setAnchor(key.value);
          break;
        case TrackKind::picture:
          showPicture(node, key.picture);
          break;
      }
    }
  }
  // Also reached for nodes without a number, since nodes below them may carry one.
  for (const Held<Node>& child : node.children()) apply(*child);
}

}  // namespace engine
