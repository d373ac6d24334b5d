/*
 * Limits how often one sound file may start. AudioExtManager finds or creates the Audio_Ext of a
 * path, and that object compares the wall clock with the plays it remembers before it passes the
 * request on to QM_PLAY_EFFECT.
 */
#include "Classes/audio/audio_ext.h"

#include <iterator>

#include "Classes/audio/players.h"
#include "engine/base/clock.h"
#include "engine/sound/sound.h"

namespace {

constexpr int64_t kWindowMillis = 900;
constexpr int64_t kForgetAfterMillis = 8000;

struct OwnPace {
  const char* partOfPath;
  int64_t minSubTime;
  int secondCount;
};
// Files that need another pace than the defaults in audio_ext.h; the text may stand anywhere in
// the path, and the first row that fits counts.
constexpr OwnPace kOwnPaces[] = {{"Eliminate_milk", 800, 2}, {"Eliminate_juice", 100, 12}};

void setPace(Audio_Ext& throttle, const std::string& path) {
  for (const OwnPace& pace : kOwnPaces) {
    if (path.find(pace.partOfPath) == std::string::npos) continue;
    throttle.setMinSubTime(pace.minSubTime);
    throttle.setSecondCount(pace.secondCount);
    return;
  }
}

}  // namespace

int Audio_Ext::playEffect(const std::string& path, bool loop) {
  const int64_t now = engine::wallMillis();
  // Without this the difference below would stay negative, and the sound refused, until the clock
  // had caught up. This call is still refused, but the wait starts anew from here.
  if (now < lastPlayTime) lastPlayTime = now;  // the device's clock was set back
  // This only forgets the plays and does not stop them; stopEffect can no longer reach their ids
  // afterwards.
  if (now - lastPlayTime > kForgetAfterMillis) plays.clear();
  // A refusal leaves lastPlayTime alone, so a steady stream of requests still gets through: with
  // 120 ms, a play at 0 blocks one at 100 but not one at 200.
  if (now - lastPlayTime <= minSubTime) return engine::sound::kNoSound;

  // With a secondCount of 3, plays at 0, 130, 260 and 390 pass. At 520 four are remembered and the
  // oldest is 520 ms old, so the request is refused; from 901 on the oldest makes room for a new
  // one.
  if (!plays.empty() && std::ssize(plays) > secondCount) {
    const int64_t age = now - plays.front().time;  // below 0 it was played by the clock before, long ago
    if (age >= 0 && age <= kWindowMillis) return engine::sound::kNoSound;
    plays.pop_front();
  }
  lastPlayTime = now;
  plays.push_back({now, QM_PLAY_EFFECT(path, loop)});
  return plays.back().effectId;
}

void Audio_Ext::stopEffect() {
  for (const Play& play : plays) engine::sound::stopEffect(play.effectId);
  plays.clear();
}

int Audio_Ext::getEffectId() const {
  return plays.size() == 1 ? plays.front().effectId : engine::sound::kNoSound;
}

AudioExtManager* AudioExtManager::getInstance() {
  static AudioExtManager instance;
  return &instance;
}

int AudioExtManager::playEffect(const std::string& path, bool loop) {
  const auto [entry, isNew] = throttles.try_emplace(path);
  // The pace is set once, when the path is first played; later changes made through the setters
  // are kept.
  if (isNew) setPace(entry->second, path);
  return entry->second.playEffect(path, loop);
}

void AudioExtManager::stopEffect(const std::string& path) {
  if (const auto entry = throttles.find(path); entry != throttles.end()) entry->second.stopEffect();
}

void AudioExtManager::stopAllEffect() {
  for (auto& [path, throttle] : throttles) throttle.stopEffect();
}
