/*
 * Moves the tracks of the skeletons on stage once a frame, turns their keys into a pose and draws
 * it as textured quads. A stage step runs through the listed skeletons; in each, tracks advance in
 * rising number and write into one shared set of bones and slots. What happens on the way is only
 * noted, and the listeners hear of it after that loop, as they may start or clear tracks. A play
 * number ties each notice to the animation it came from, so that notices of a replaced one are
 * dropped.
 */
#include "engine/skeleton/skeleton.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/draw/painter.h"
#include "engine/stage/stage.h"

namespace engine {

// All skeletons on stage, in the order in which they entered. One that leaves becomes a gap, which
// the next frame closes, so they may come and go while they are moved on.
struct RunningSkeletons {
  std::vector<Skeleton*> list;

  // Never destroyed, as the stage that calls it.
  static RunningSkeletons& get() {
    static auto& instance = *new RunningSkeletons;
    return instance;
  }

  void add(Skeleton* skeleton) {
    // No skeleton is listed twice. One that enters again during advance() may be met a second time
    // further on, where movedIn_ holds it back.
    remove(skeleton);
    list.push_back(skeleton);
  }
  void remove(Skeleton* skeleton) {
    // Overwritten and not erased, so that the index of a running advance() still points where it
    // did.
    std::replace(list.begin(), list.end(), skeleton, static_cast<Skeleton*>(nullptr));
  }

  void advance(float seconds) {
    // By index, since a listener may add to the list and so move its storage; what is added is
    // reached in the same run. Held keeps the skeleton until its own advance() has returned.
    for (size_t i = 0; i < list.size(); ++i)
      if (const Held<Skeleton> skeleton = list[i]) skeleton->advance(seconds);
    std::erase(list, nullptr);
  }
};

namespace {

constexpr double kEmptyPass = 1;     // of a looping animation without a length
constexpr double kBeforeStart = -1;  // so that events at second 0 are not missed

[[maybe_unused]] const bool registered = [] {
  Stage::addStep(Stage::Step::animations, [](float seconds) { RunningSkeletons::get().advance(seconds); });
  return true;
}();

float between(float a, float b, float share) { return a + (b - a) * share; }
Vec2 between(Vec2 a, Vec2 b, float share) { return a + (b - a) * share; }

// The value at a time: linear between two keys, held before the first and after the last.
SkeletonData::Key valueAt(const SkeletonData::Channel& channel, float time) {
  // Needs sorted keys and at least one. The search finds the first key later than the time, so of
  // two keys at one second the second counts, and the division below never meets a span of 0. With
  // x 10 at second 1 and x 20 at second 3, second 1.5 gives a share of 0.25 and x 12.5.
  const auto& keys = channel.keys;
  const auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                     [](float t, const SkeletonData::Key& key) { return t < key.second; });
  if (next == keys.begin()) return keys.front();
  const SkeletonData::Key& last = *std::prev(next);
  if (next == keys.end() || channel.kind == SkeletonData::Kind::picture) return last;
  const float share = (time - last.second) / (next->second - last.second);
  return {time, between(last.x, next->x, share), between(last.y, next->y, share)};
}

template <class... Arguments>
void call(std::function<void(Arguments...)> listener, std::type_identity_t<Arguments>... arguments) {
  if (listener) listener(arguments...);  // a copy: it may be replaced meanwhile
}

}  // namespace

Skeleton* Skeleton::create(SkeletonData* data) { return createWith<Skeleton>(data); }

bool Skeleton::init(SkeletonData* data) {
  turn_.start(0, true);
  data_ = data;
  const Size size = data ? data->size : Size{};
  setSize({std::max(size.width, 1.0f), std::max(size.height, 1.0f)});  // callers divide by it
  setSkin("default");
  setToSetupPose();
  return true;
}

Skeleton::~Skeleton() {
  if (isOnStage()) RunningSkeletons::get().remove(this);
}

void Skeleton::onEnter() {
  Node::onEnter();
  if (!isOnStage()) return;  // a child that entered has taken it off again
  RunningSkeletons::get().add(this);
  if (!paused_) turn_.resume(Stage::get().frameNumber());
}

void Skeleton::onExit() {
  RunningSkeletons::get().remove(this);
  // A resting turn also stops deliverNotices(), so what is left to report waits for the next
  // onEnter().
  turn_.pause(Stage::get().frameNumber());
  Node::onExit();
}

// --- Tracks

float Skeleton::play(int track, const std::string& animation, bool loop) {
  const SkeletonData::Animation* found = findAnimation(animation);
  const float duration = found ? found->duration : 0;
  // start() hands the old queue on to the new track, so what waited must go first.
  tracks_[track].queue.clear();
  start(track, animation, loop, 0);  // the last use of this object: a listener may let it go
  return duration;
}

void Skeleton::queue(int track, const std::string& animation, bool loop, float delay) {
  // Asked before the next line creates the track. A track in the map is in use, either playing or
  // waiting out a delay.
  const bool empty = !tracks_.contains(track);
  tracks_[track].queue.push_back({animation, loop, delay});
  if (empty) startNext(track, 0);
}

void Skeleton::clearTrack(int track) { tracks_.erase(track); }
void Skeleton::clearTracks() { tracks_.clear(); }

void Skeleton::pauseTracks() {
  paused_ = true;
  turn_.pause(Stage::get().frameNumber());
}

void Skeleton::resumeTracks() {
  paused_ = false;
  if (isOnStage()) turn_.resume(Stage::get().frameNumber());
}

std::string Skeleton::currentAnimation(int track) const {
  const auto found = tracks_.find(track);
  return found == tracks_.end() ? std::string() : found->second.name;
}

void Skeleton::setMix(const std::string& from, const std::string& to, float seconds) {
  mixes_[{from, to}] = seconds;
}

const SkeletonData::Animation* Skeleton::findAnimation(const std::string& name) const {
  const int index = data_ ? data_->findAnimation(name) : SkeletonData::kNone;
  return index < 0 ? nullptr : &data_->animations[static_cast<size_t>(index)];
}

void Skeleton::start(int number, const std::string& animation, bool loop, double time) {
  Track& old = tracks_[number];
  Track track;
  track.playing = true;
  track.name = animation;
  track.animation = findAnimation(animation);
  if (data_ && !track.animation)
    log(LogLevel::warning, "skeleton", data_->file + ": no animation " + animation);
  track.loop = loop;
  track.time = time;
  track.reported = kBeforeStart;
  track.queue = std::move(old.queue);
  // A fresh number, so notices of the play that ends here no longer match.
  track.play = ++plays_;
  track.turn.start(Stage::get().frameNumber(), false);
  // Passes over from what played on this track or, if it was free or waiting, from the last
  // animation started on any track. It must come before both names are overwritten below.
  prepareMix(track, old.playing ? old.name : lastStarted_);
  old = std::move(track);
  lastStarted_ = animation;

  // The tracks above go on covering this one.
  for (auto at = tracks_.find(number); at != tracks_.end(); ++at) show(at->second);
  const Held<Skeleton> alive = this;
  call(onStart_, number);
}

// What waits in the queue, after its delay; without any the track is free.
void Skeleton::startNext(int number, double late) {
  Track& track = tracks_[number];
  if (track.queue.empty()) {
    tracks_.erase(number);
    return;
  }
  // Lateness is taken off the delay. With a delay of 0.5 and 0.2 late, 0.3 are left to wait; with
  // no delay the result is -0.2, and the next animation starts 0.2 seconds in.
  const double delay = track.queue.front().delay - late;
  if (delay > kReachedEarly) {
    Track waiting;
    waiting.time = delay;
    waiting.queue = std::move(track.queue);
    waiting.queue.front().delay = 0;  // counted by the track from now on
    waiting.play = ++plays_;
    waiting.turn.start(Stage::get().frameNumber(), false);
    track = std::move(waiting);
    return;
  }
  const Queued next = std::move(track.queue.front());
  track.queue.erase(track.queue.begin());
  start(number, next.animation, next.loop, -delay);
}

void Skeleton::prepareMix(Track& track, const std::string& before) {
  const auto mix = mixes_.find({before, track.name});
  if (mix == mixes_.end() || mix->second <= 0) return;
  track.mix = mix->second;
  // The whole pose as it stands, with what other tracks and code have written. Without a mix the
  // copies stay empty and show() does not read them.
  track.oldBones = bones_;
  track.oldSlots = slots_;
}

// --- Each frame

void Skeleton::advance(float seconds) {
  const Stage& stage = Stage::get();
  const uint64_t frame = stage.frameNumber();
  // One that changed its parent in this step is listed anew, but moves on only once.
  if (!turn_.hasCome(frame) || std::exchange(movedIn_, frame) == frame) return;
  deliverNotices();  // those that had to wait
  if (turn_.isPaused()) return;

  seconds = turn_.take(seconds, stage.firstStep());
  // No listener runs in this loop, so the map cannot change under it. A track whose turn has not
  // come is shown all the same, to cover what the lower ones have just written.
  for (auto& [number, track] : tracks_) {
    if (track.turn.hasCome(frame)) {
      advanceTrack(number, track, static_cast<double>(track.turn.take(seconds, stage.firstStep())) * speed_);
    }
    show(track);
  }
  deliverNotices();
}

void Skeleton::advanceTrack(int number, Track& track, double seconds) {
  using Kind = Notice::Kind;
  // While waiting, time runs down. With 0.1 left and a step of 0.3 it reaches -0.2, and the notice
  // carries 0.2 as late. Its passes stay 0, which marks the end of a delay.
  if (!track.playing) {
    track.time -= seconds;
    if (track.time <= kReachedEarly)
      notices_.push_back({.kind = Kind::next, .track = number, .play = track.play, .late = -track.time});
    return;
  }
  double duration = track.animation ? track.animation->duration : 0;
  if (track.loop && duration <= kReachedEarly) duration = kEmptyPass;
  track.time += seconds;
  track.mixed += seconds;
  if (track.time + kReachedEarly < duration) return noteEvents(number, track, track.time);

  noteEvents(number, track, duration);
  // Usually one; what a slow frame has passed over is counted but not reported.
  const double passes = track.loop ? std::min(std::floor((track.time + kReachedEarly) / duration), 1e6) : 1;
  // With a duration of 2 and a time of 5.1, two passes are over and late is 1.1: one notice, with
  // passes raised by 2. The cap of 1e6 keeps the conversion to int in range.
  const double late = track.time - passes * duration;
  track.passes += static_cast<int>(passes);
  Notice notice{
      .kind = Kind::pass, .track = number, .play = track.play, .passes = track.passes, .late = late};
  notice.last = !track.loop;
  notices_.push_back(notice);
  if (notice.last) {
    notice.kind = Kind::end;
    notices_.push_back(notice);
  }
  // The copy keeps passes and last, by which deliverNotices() tells this from the end of a delay.
  notice.kind = Kind::next;
  notices_.push_back(notice);

  track.time = track.loop ? late : duration;
  if (!track.loop) return;
  // The new pass has already run for late seconds, and its events up to there are noted behind the
  // next notice. If a queued animation takes over at that notice, they are dropped.
  track.reported = kBeforeStart;
  noteEvents(number, track, track.time);
}

void Skeleton::noteEvents(int number, Track& track, double until) {
  // Takes what lies after the last reported second and up to the new one, so an event is noted
  // once a pass even when a step ends right on it.
  const double after = std::exchange(track.reported, until);
  if (!track.animation) return;
  for (const Event& event : track.animation->events)
    if (event.second > after && event.second <= until)
      notices_.push_back({.kind = Notice::Kind::event, .track = number, .play = track.play, .event = &event});
}

bool Skeleton::isPlaying(const Notice& notice) const {
  const auto found = tracks_.find(notice.track);
  return found != tracks_.end() && found->second.play == notice.play;
}

void Skeleton::deliverNotices() {
  while (!notices_.empty() && !turn_.isPaused()) {
    // Copied and removed before a listener runs: if that pauses the tracks, the rest waits in
    // order without this one.
    const Notice notice = notices_.front();
    notices_.erase(notices_.begin());
    if (!isPlaying(notice)) continue;  // an earlier listener has replaced or cleared it
    switch (notice.kind) {
      case Notice::Kind::event:
        call(onEvent_, notice.track, *notice.event);
        break;
      case Notice::Kind::pass:
        // If this listener starts something else on the track, the end notice that follows no
        // longer matches and is dropped, so the end of a last pass is reported here instead.
        call(onComplete_, notice.track, notice.passes);
        // An animation that its own listener has replaced is over all the same.
        if (notice.last && !isPlaying(notice) && !turn_.isPaused()) call(onEnd_, notice.track);
        break;
      case Notice::Kind::end:
        call(onEnd_, notice.track);
        break;
      case Notice::Kind::next:
        // The end of a delay, or of an animation played once, leads on, if only to free the track.
        // A looping one gives way only to something queued, else startNext() would erase it.
        if (!notice.passes || notice.last || !tracks_[notice.track].queue.empty())
          startNext(notice.track, notice.late);
        break;
    }
  }
}

void Skeleton::show(const Track& track) {
  if (!track.animation) return;
  // A start just before its delay has run out, or a pass counted as over slightly early, leaves a
  // time a little below 0.
  const auto time = static_cast<float>(std::max(track.time, 0.0));
  const bool mixes = track.mixed < track.mix;
  const float share = mixes ? static_cast<float>(track.mixed / track.mix) : 1;
  for (const SkeletonData::Channel& channel : track.animation->channels) {
    const SkeletonData::Key value = valueAt(channel, time);
    const auto target = static_cast<size_t>(channel.target);
    switch (channel.kind) {
      case SkeletonData::Kind::move:
        bones_[target].position = {value.x, value.y};
        if (mixes)
          bones_[target].position = between(track.oldBones[target].position, {value.x, value.y}, share);
        break;
      case SkeletonData::Kind::turn: {
        bones_[target].rotation = value.x;
        if (!mixes) break;
        // From 350 to 10 the remainder is 20, not -340, so halfway the bone stands at 360.
        const float old = track.oldBones[target].rotation;
        bones_[target].rotation = old + std::remainder(value.x - old, 360.0f) * share;  // the short way
        break;
      }
      case SkeletonData::Kind::scale:
        bones_[target].scale = {value.x, value.y};
        if (mixes) bones_[target].scale = between(track.oldBones[target].scale, {value.x, value.y}, share);
        break;
      case SkeletonData::Kind::picture:
        slots_[target].part = static_cast<int>(value.x);
        break;
      case SkeletonData::Kind::alpha:
        slots_[target].alpha = value.x;
        if (mixes) slots_[target].alpha = between(track.oldSlots[target].alpha, value.x, share);
        break;
    }
  }
}

// --- Looks

void Skeleton::setSkin(const std::string& name) {
  if (!data_) return;
  const auto found = data_->skins.find(name);
  // The entry default must exist, or at() throws; the Reader makes it before the other skins.
  skin_ = found == data_->skins.end() ? &data_->skins.at("default") : &found->second;
}

void Skeleton::setToSetupPose() {
  if (!data_) return;
  // The size changes only the first time. Later calls write in place, so pointers from bone() and
  // slotAlpha() stay good.
  bones_.resize(data_->bones.size());
  slots_.resize(data_->slots.size());
  for (size_t i = 0; i < bones_.size(); ++i) bones_[i] = data_->bones[i].pose;
  for (size_t i = 0; i < slots_.size(); ++i) slots_[i] = {data_->slots[i].part, data_->slots[i].alpha};
}

BonePose* Skeleton::bone(const std::string& name) {
  const int index = data_ ? data_->findBone(name) : SkeletonData::kNone;
  return index < 0 ? nullptr : &bones_[static_cast<size_t>(index)];
}

std::string Skeleton::boneParent(const std::string& name) const {
  const int index = data_ ? data_->findBone(name) : SkeletonData::kNone;
  const int parent = index < 0 ? SkeletonData::kNone : data_->bones[static_cast<size_t>(index)].parent;
  return parent < 0 ? std::string() : data_->bones[static_cast<size_t>(parent)].name;
}

Vec2 Skeleton::bonePosition(const std::string& name) const {
  // Climbs from the bone to its root, each transform taking the point into the parent's space.
  // Mirroring comes last, as it is no part of the pose.
  Vec2 point;
  for (int i = data_ ? data_->findBone(name) : SkeletonData::kNone; i >= 0;
       i = data_->bones[static_cast<size_t>(i)].parent)
    point = bones_[static_cast<size_t>(i)].transform().apply(point);
  return inNode().apply(point);
}

float* Skeleton::slotAlpha(const std::string& name) {
  const int index = data_ ? data_->findSlot(name) : SkeletonData::kNone;
  return index < 0 ? nullptr : &slots_[static_cast<size_t>(index)].alpha;
}

void Skeleton::draw(Painter& painter, const Transform& toWorld, float opacity) {
  if (!data_) return;
  static std::vector<Transform> places;  // of the bones; kept, so that a steady frame allocates nothing
  places.resize(bones_.size());
  for (size_t i = 0; i < bones_.size(); ++i) {
    // Parents stand before their children in the data, so the parent's place is already worked out
    // here.
    const int parent = data_->bones[i].parent;
    const Transform own = bones_[i].transform();
    places[i] = (parent < 0 ? toWorld * inNode() : places[static_cast<size_t>(parent)]) * own;
  }

  for (size_t i = 0; i < slots_.size(); ++i) {
    const SkeletonData::Slot& slot = data_->slots[i];
    const SkeletonData::Dress& dress = (*skin_)[i];
    // The skin's picture counts only while the slot shows its setup picture. With part 3 in the
    // setup and 7 in the skin, a state of 3 draws 7, but a state of 5 draws 5.
    const bool dressed = slots_[i].part == slot.part && dress.part >= 0;
    const int part = dressed ? dress.part : slots_[i].part;
    const float alpha = std::clamp(slots_[i].alpha, 0.0f, 1.0f) * opacity;
    if (part < 0 || alpha <= 0) continue;

    const auto& [size, shares] = data_->atlas->parts[static_cast<size_t>(part)];
    const Transform place = places[static_cast<size_t>(slot.bone)] * dress.place;
    const Color tint = tinted({}, color(), alpha);
    // Half sizes, as the picture is centred on its place. Corners at -y take shares.top() and
    // those at y take shares.y, so y in the texture runs against y in the node.
    const float x = size.width / 2, y = size.height / 2;
    painter.quad(data_->atlas->texture.get(),
                 {Vertex{place.apply({-x, -y}), {shares.x, shares.top()}, tint},
                  Vertex{place.apply({x, -y}), {shares.right(), shares.top()}, tint},
                  Vertex{place.apply({-x, y}), {shares.x, shares.y}, tint},
                  Vertex{place.apply({x, y}), {shares.right(), shares.y}, tint}});
  }
}

}  // namespace engine
