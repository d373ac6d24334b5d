#pragma once

#include <cmath>
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/skeleton/skeleton_data.h"
#include "engine/stage/node.h"
#include "engine/stage/turn.h"

namespace engine {

// A skeletal animation on the stage.
//
// Its position is the skeleton's origin; anchor and size never shift it. Children hang in the
// skeleton's space.
//
// Animations play on tracks. Each frame the tracks apply in rising number, and each writes only
// what it has keys for; nothing is reset. So higher tracks cover lower ones, and what code sets
// stays until an animation has keys for it. An animation that plays once frees its track when it
// is over, and its pose stays.
//
// Tracks move on while the node is on stage and not paused by pauseTracks(). Clean-up does not
// touch them: a node that is added again goes on.
//
// Without data, or with an unknown name, all still works and reports as if there were an empty
// animation: played once it is over in the next frame, and looping it reports a pass each second.
class Skeleton : public Node {
 public:
  static Skeleton* create(SkeletonData* data);  // null data: an empty node
  ~Skeleton() override;
  bool init(SkeletonData* data);

  // --- Tracks: any number from 0; they cost nothing until they are used
  // Replaces what plays on the track and what is queued there, and shows the beginning at once.
  // Gives the duration in seconds, 0 for an unknown animation.
  float play(int track, const std::string& animation, bool loop);
  // Plays after all that is on the track, and after a delay; a looping animation gives way when its
  // running pass is over. On an empty track and without a delay it is play().
  void queue(int track, const std::string& animation, bool loop, float delay = 0);
  void clearTrack(int track);  // the pose stays
  void clearTracks();
  void pauseTracks();
  void resumeTracks();
  void setSpeed(float factor) { speed_ = std::isfinite(factor) && factor > 0 ? factor : 0; }
  float speed() const { return speed_; }
  bool hasAnimation(const std::string& name) const { return findAnimation(name) != nullptr; }
  std::string currentAnimation(int track) const;  // "" when nothing plays
  // When one animation starts after the other, on its track or anew on an empty one, the pose
  // passes over in this time.
  void setMix(const std::string& from, const std::string& to, float seconds);

  // --- Listeners, one of each kind. Within them everything is allowed, and the track's current
  // animation is still the one that is reported. What is left to report when a listener takes the
  // node off the stage, or pauses the tracks, waits until they go on.
  using Event = SkeletonData::Event;
  void setStartListener(std::function<void(int track)> f) { onStart_ = std::move(f); }
  // After each pass, looping or not; passes count from 1 since the start.
  void setCompleteListener(std::function<void(int track, int passes)> f) { onComplete_ = std::move(f); }
  // After complete, when an animation that plays once is over. Not for replaced and cleared ones.
  void setEndListener(std::function<void(int track)> f) { onEnd_ = std::move(f); }
  void setEventListener(std::function<void(int track, const Event&)> f) { onEvent_ = std::move(f); }

  // --- Looks
  void setSkin(const std::string& name);  // an unknown one: the skin "default", if there is one
  void setToSetupPose();
  void setMirroredX(bool mirrored) { mirrored_ = mirrored; }  // apart from the scale; not the children
  bool isMirroredX() const { return mirrored_; }

  // --- Bones and slots; null when there is none of that name. What they point to is right at once,
  // may be written, and lives as long as the node.
  BonePose* bone(const std::string& name);  // in the parent bone
  std::string boneParent(const std::string& name) const;
  Vec2 bonePosition(const std::string& name) const;  // in the node's space
  float* slotAlpha(const std::string& name);

  Vec2 anchor() const override { return anchor_; }
  void setAnchor(Vec2 anchor) override { anchor_ = anchor; }
  void onEnter() override;
  void onExit() override;
  void draw(Painter& painter, const Transform& toWorld, float opacity) override;

 private:
  friend struct RunningSkeletons;
  struct SlotState {
    int part;  // of the atlas, or none, or hidden
    float alpha;
  };
  struct Queued {
    std::string animation;
    bool loop;
    double delay;
  };
  struct Track {
    bool playing = false;  // else it waits for the first one in the queue
    std::string name;
    const SkeletonData::Animation* animation = nullptr;  // null for an unknown one
    bool loop = false;
    double time = 0;  // within the pass; while it waits, what is left of the delay
    int passes = 0;
    std::vector<Queued> queue;  // no deque: that allocates even while it is empty

    uint64_t play = 0;    // tells the plays of a track apart
    double reported = 0;  // events up to this time of the pass have been
    Turn turn;
    // While it passes over from another animation, the pose at the start.
    double mix = 0;
    double mixed = 0;
    std::vector<BonePose> oldBones;
    std::vector<SlotState> oldSlots;
  };
  // What happened on a track. The listeners hear of it once all tracks have moved on.
  struct Notice {
    enum class Kind { event, pass, end, next };  // next: what is queued may start
    Kind kind;
    int track;
    uint64_t play;
    const Event* event = nullptr;
    int passes = 0;
    bool last = false;  // the animation played once, and is over
    double late = 0;    // how long ago, for what comes next on the track
  };

  const SkeletonData::Animation* findAnimation(const std::string& name) const;
  void advance(float seconds);
  void advanceTrack(int number, Track& track, double seconds);
  void noteEvents(int number, Track& track, double until);
  void deliverNotices();
  bool isPlaying(const Notice& notice) const;
  void start(int number, const std::string& animation, bool loop, double time);
  void startNext(int number, double late);
  void prepareMix(Track& track, const std::string& before);
  void show(const Track& track);
  Transform inNode() const { return {mirrored_ ? -1.0f : 1.0f, 0, 0, 1, 0, 0}; }

  Held<SkeletonData> data_;
  std::vector<BonePose> bones_;
  std::vector<SlotState> slots_;
  const SkeletonData::Skin* skin_ = nullptr;  // null without data
  std::map<int, Track> tracks_;
  std::vector<Notice> notices_;
  std::map<std::pair<std::string, std::string>, double> mixes_;
  std::string lastStarted_;
  uint64_t plays_ = 0;
  Turn turn_;  // rests off stage and while paused
  uint64_t movedIn_ = 0;
  bool paused_ = false;
  bool mirrored_ = false;
  float speed_ = 1;
  Vec2 anchor_;

  std::function<void(int)> onStart_;
  std::function<void(int, int)> onComplete_;
  std::function<void(int)> onEnd_;
  std::function<void(int, const Event&)> onEvent_;
};

}  // namespace engine
