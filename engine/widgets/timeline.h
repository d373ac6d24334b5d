#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/stage/action.h"

namespace engine {

// What a track changes, and how its values are written in a UI file.
enum class TrackKind { position, scale, rotation, alpha, visible, anchor, picture };

struct TrackKey {
  float frame = 0;
  Vec2 value;           // a single number is x; visible is x != 0
  std::string picture;  // for pictures
};

// Changes one thing of the nodes that carry its action number. Between two keys values run evenly;
// visible and picture jump at each key.
struct Track {
  int action = 0;
  TrackKind kind = TrackKind::position;
  std::vector<TrackKey> keys;  // at least one, by rising frame
};

struct TimelineData {
  float framesPerSecond = 60;
  float end = 0;
  struct Section {
    std::string name;
    float from = 0;
    float to = 0;
  };
  std::vector<Section> sections;
  std::vector<Track> tracks;
};

// Plays the movements of a UI file as an action: run it on the file's root, or on any node that
// carries one of its action numbers (see ActionNumber::lend). Tracks change the node itself and
// everything below it.
//
// Without data it is over at once, but still calls back: others wait for that.
class Timeline : public Action {
 public:
  static Timeline* create(TimelineData data = {});

  const std::vector<Track>& tracks() const { return data_->tracks; }
  void removeTrack(size_t index);  // copies keep theirs

  // Before it runs, or while it does. Without a call it plays everything once.
  void play(float fromFrame, bool loop);
  bool playSection(const std::string& name, bool loop);  // false, and nothing changes, when there is none
  void setSpeed(float factor) { speed_ = factor; }       // below 0 counts as 0
  // After the last frame has shown; for a looping one after each pass. It may play something else.
  void setEndHandler(std::function<void()> handler) { ended_ = std::move(handler); }
  float frame() const { return frame_; }

  Action* copy() const override;
  void startWithTarget(Node* target) override;
  float advance(float seconds) override;
  bool startsAtOnce() const override { return to_ <= from_; }

 private:
  void start(float from, float to, bool loop);
  void apply(Node& node) const;

  std::shared_ptr<const TimelineData> data_;  // shared between copies
  float from_ = 0;
  float to_ = 0;
  float frame_ = 0;
  float speed_ = 1;
  bool loop_ = false;
  bool startedAnew_ = false;
  std::function<void()> ended_;
};

}  // namespace engine
