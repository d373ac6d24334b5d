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

  void advance(float seconds) {
    for (size_t i = 0; i < list.size(); ++i)
      if (const Held<Skeleton> skeleton = list[i]) skeleton->advance(seconds);
    std::erase(list, nullptr);
  }
};

namespace {

constexpr double kEarly = 0.001;     // a time counts as reached so much before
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
  data_ = data;
  const Size size = data ? data->size : Size{};
  setSize({std::max(size.width, 1.0f), std::max(size.height, 1.0f)});  // callers divide by it
  setSkin("default");
  setToSetupPose();
  return true;
}

void Skeleton::onEnter() {
  RunningSkeletons::get().list.push_back(this);
  awakeSince_ = Stage::get().frameNumber();
  justAwake_ = true;
  Node::onEnter();
}

void Skeleton::onExit() {
  auto& list = RunningSkeletons::get().list;
  std::replace(list.begin(), list.end(), this, static_cast<Skeleton*>(nullptr));
  Node::onExit();
}

// --- Tracks

float Skeleton::play(int track, const std::string& animation, bool loop) {
  const SkeletonData::Animation* found = findAnimation(animation);
  const float duration = found ? found->duration : 0;
  tracks_[track].queue.clear();
  start(track, animation, loop, 0);  // the last use of this object: a listener may let it go
  return duration;
}

void Skeleton::queue(int track, const std::string& animation, bool loop, float delay) {
  const bool empty = !tracks_.contains(track);
  tracks_[track].queue.push_back({animation, loop, delay});
  if (empty) startNext(track, 0);
}

void Skeleton::clearTrack(int track) { tracks_.erase(track); }
void Skeleton::clearTracks() { tracks_.clear(); }

void Skeleton::resumeTracks() {
  if (!paused_) return;
  paused_ = false;
  awakeSince_ = Stage::get().frameNumber();
  justAwake_ = true;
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
  track.queue = std::move(old.queue);
  track.play = ++plays_;
  track.startedIn = Stage::get().frameNumber();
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
  const double delay = track.queue.front().delay - late;
  if (delay > kEarly) {
    Track waiting;
    waiting.time = delay;
    waiting.queue = std::move(track.queue);
    waiting.queue.front().delay = 0;  // counted by the track from now on
    waiting.play = ++plays_;
    waiting.startedIn = Stage::get().frameNumber();
    track = std::move(waiting);
    return;
  }
  const Queued next = std::move(track.queue.front());
  track.queue.pop_front();
  start(number, next.animation, next.loop, -delay);
}

void Skeleton::prepareMix(Track& track, const std::string& before) {
  const auto mix = mixes_.find({before, track.name});
  if (mix == mixes_.end() || mix->second <= 0) return;
  track.mix = mix->second;
  track.oldBones = bones_;
  track.oldSlots = slots_;
}

// --- Each frame

void Skeleton::advance(float seconds) {
  const uint64_t frame = Stage::get().frameNumber();
  const float firstStep = Stage::get().firstStep();
  if (paused_ || (justAwake_ && awakeSince_ == frame)) return;
  if (std::exchange(justAwake_, false)) seconds = std::min(seconds, firstStep);

  notices_.clear();
  for (auto& [number, track] : tracks_) {
    if (!track.fresh || track.startedIn != frame) {
      const float step = track.fresh ? std::min(seconds, firstStep) : seconds;
      advanceTrack(number, track, static_cast<double>(step) * speed_);
      track.fresh = false;
    }
    show(track);
  }
  for (const Notice& notice : notices_) deliver(notice);
}

void Skeleton::advanceTrack(int number, Track& track, double seconds) {
  if (!track.playing) {
    track.time -= seconds;
    if (track.time <= kEarly) notices_.push_back({number, track.play, nullptr, 0, true, -track.time});
    return;
  }
  const double before = track.fresh ? kBeforeStart : track.time;
  double duration = track.animation ? track.animation->duration : 0;
  if (track.loop && duration <= kEarly) duration = kEmptyPass;
  track.time += seconds;
  track.mixed += seconds;
  if (track.time + kEarly < duration) return noteEvents(number, track, before, track.time);

  noteEvents(number, track, before, duration);
  if (!track.loop) {
    const double late = track.time - duration;
    track.time = duration;
    notices_.push_back({number, track.play, nullptr, ++track.passes, true, late});
    return;
  }
  const double passes = std::min(std::floor((track.time + kEarly) / duration), 1e6);
  track.time -= passes * duration;
  track.passes += static_cast<int>(passes);
  notices_.push_back({number, track.play, nullptr, track.passes, false, track.time});
  noteEvents(number, track, kBeforeStart, track.time);
}

void Skeleton::noteEvents(int number, const Track& track, double after, double until) {
  if (!track.animation) return;
  for (const Event& event : track.animation->events)
    if (event.second > after && event.second <= until)
      notices_.push_back({number, track.play, &event, 0, false, 0});
}

bool Skeleton::isPlaying(const Notice& notice) const {
  const auto found = tracks_.find(notice.track);
  return found != tracks_.end() && found->second.play == notice.play;
}

void Skeleton::deliver(const Notice& notice) {
  if (!isPlaying(notice)) return;  // an earlier listener has replaced or cleared it
  if (notice.event) return call(onEvent_, notice.track, *notice.event);
  if (notice.passes > 0) {
    call(onComplete_, notice.track, notice.passes);
    if (notice.last) call(onEnd_, notice.track);
  }
  if (isPlaying(notice) && (notice.last || !tracks_[notice.track].queue.empty()))
    startNext(notice.track, notice.late);
}

void Skeleton::show(const Track& track) {
  if (!track.animation) return;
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
  skin_ = found == data_->skins.end() ? &data_->skins.at("default") : &found->second;
}

void Skeleton::setToSetupPose() {
  if (!data_) return;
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
    const int parent = data_->bones[i].parent;
    const Transform own = bones_[i].transform();
    places[i] = (parent < 0 ? toWorld * inNode() : places[static_cast<size_t>(parent)]) * own;
  }

  for (size_t i = 0; i < slots_.size(); ++i) {
    const SkeletonData::Slot& slot = data_->slots[i];
    const SkeletonData::Dress& dress = (*skin_)[i];
    const bool dressed = slots_[i].part == slot.part && dress.part >= 0;
    const int part = dressed ? dress.part : slots_[i].part;
    const float alpha = std::clamp(slots_[i].alpha, 0.0f, 1.0f) * opacity;
    if (part < 0 || alpha <= 0) continue;

    const auto& [size, shares] = data_->atlas->parts[static_cast<size_t>(part)];
    const Transform place = places[static_cast<size_t>(slot.bone)] * dress.place;
    const Color tint{color().r, color().g, color().b, static_cast<uint8_t>(std::lround(alpha * 255))};
    const float x = size.width / 2, y = size.height / 2;
    painter.quad(data_->atlas->texture.get(),
                 {Vertex{place.apply({-x, -y}), {shares.x, shares.top()}, tint},
                  Vertex{place.apply({x, -y}), {shares.right(), shares.top()}, tint},
                  Vertex{place.apply({-x, y}), {shares.x, shares.y}, tint},
                  Vertex{place.apply({x, y}), {shares.right(), shares.y}, tint}});
  }
}

}  // namespace engine
