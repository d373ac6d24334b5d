/*
 * Plays one piece of music and up to kVoices effects at a time through SDL_mixer, with all state
 * in a single Player. The calls that start or preload sound open the device on demand; the others
 * reach the mixer only while it is open, but volumes, pause and hold are recorded either way. An
 * effect is decoded once per file and cached, resampled for a play at another pitch, and kept
 * alive by its voice while the channel reads its samples. Channels and music are mixed at a
 * fraction of their volume, and a limiter on the sound thread raises the finished sum again.
 */
#include "engine/sound/sound.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "engine/files/file_source.h"
#include "engine/sound/limiter.h"

namespace engine::sound {
namespace {

constexpr int kRate = 44100;
constexpr int kSpeakers = 2;
constexpr int kVoices = 32;  // effects at one time

// Reads bytes that lie elsewhere and must outlive it. We close readers ourselves: the mixer forgets
// that when a file is broken.
struct CloseReader {
  void operator()(SDL_RWops* reader) const { SDL_RWclose(reader); }
};
using Reader = std::unique_ptr<SDL_RWops, CloseReader>;
Reader readerOf(const std::string& data) {
  return Reader(SDL_RWFromConstMem(data.data(), static_cast<int>(data.size())));
}

// A decoded effect. Its samples are the mixer's own, or ours when they were resampled.
struct Effect {
  // When resampled, the chunk points into this vector, so it must not be resized once the chunk
  // exists.
  std::vector<int16_t> samples;
  Mix_Chunk* chunk = nullptr;

  Effect() = default;
  // A copy would free the same chunk twice.
  Effect(const Effect&) = delete;
  Effect& operator=(const Effect&) = delete;
  // The body runs before the members are destroyed, so the chunk goes before the samples it may
  // point to.
  ~Effect() {
    if (chunk) Mix_FreeChunk(chunk);
  }
};

struct Voice {
  // Stays set after the play has ended, so an id match alone does not prove that it still runs.
  int id = kNoSound;
  float gain = 1;
  // Holds the samples until another play takes this channel or the device is closed.
  std::shared_ptr<Effect> effect;
};

struct Player {
  // Stays true after a failed opening, until close() allows another attempt.
  bool tried = false;
  bool open = false;
  float musicVolume = 1;
  float effectsVolume = 1;

  std::string musicFile;
  std::string musicData;  // the mixer reads from it while the music lives
  Reader musicReader;
  Mix_Music* music = nullptr;
  bool musicPaused = false;
  bool held = false;

  std::map<std::string, std::shared_ptr<Effect>> effects;
  std::array<Voice, kVoices> voices;
  // Not reset by close(), so an id from before it cannot match a later play.
  int lastId = 0;

  Limiter limiter;  // the sound thread's
};

// Never destroyed: the process may end while the sound thread still mixes.
Player& player() {
  static auto& instance = *new Player;
  return instance;
}

void warn(const std::string& text) { log(LogLevel::warning, "sound", text); }

// std::clamp would let NaN through, and rounding that gives no usable number.
float limited(float value, float low, float high) {
  return std::isnan(value) ? low : std::clamp(value, low, high);
}

// MIX_MAX_VOLUME is 128 and the headroom 4, so volume 1 becomes 32 and 0.5 becomes 16. Anything
// below 1/64 rounds to silence.
int toMixer(float volume) {
  return static_cast<int>(std::lround(limited(volume, 0, 1) * MIX_MAX_VOLUME / Limiter::kHeadroom));
}

// Runs on the sound thread. The cast holds because the device is opened with 16-bit samples.
void limitMix(int /*channel*/, void* stream, int bytes, void* limiter) {
  static_cast<Limiter*>(limiter)->apply(
      {static_cast<int16_t*>(stream), static_cast<size_t>(bytes) / sizeof(int16_t)});
}

// Opens the device with the first sound; a machine without one is asked only once.
bool isOpen() {
  Player& p = player();
  if (p.tried) return p.open;
  p.tried = true;
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
    warn(std::string("no sound: ") + SDL_GetError());
    return false;
  }
  // The last 0 allows no change of format: SDL converts for the hardware if it must. limitMix()
  // and withPitch() rely on 16-bit stereo.
  if (Mix_OpenAudioDevice(kRate, AUDIO_S16SYS, kSpeakers, 1024, nullptr, 0) != 0) {
    warn(std::string("no sound: ") + Mix_GetError());
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  Mix_AllocateChannels(kVoices);
  // Must come before the registration: from then on the sound thread uses the limiter.
  p.limiter = {};
  Mix_RegisterEffect(MIX_CHANNEL_POST, limitMix, nullptr, &p.limiter);
  // Applies a volume that was set before the device was open.
  Mix_VolumeMusic(toMixer(p.musicVolume));
  return p.open = true;
}

// Only successes enter the cache; a missing or broken file is read again at the next call.
std::shared_ptr<Effect> loadEffect(const std::string& file) {
  auto& effects = player().effects;
  if (const auto found = effects.find(file); found != effects.end()) return found->second;

  const auto data = files().read(file);
  if (!data) {
    warn("no such effect: " + file);
    return nullptr;
  }
  auto effect = std::make_shared<Effect>();
  // The 0 leaves closing to our reader, which happens at the end of this statement. By then
  // everything is decoded, so the file's bytes may go too.
  effect->chunk = Mix_LoadWAV_RW(readerOf(*data).get(), 0);
  if (!effect->chunk) {
    warn("unreadable effect: " + file + ": " + Mix_GetError());
    return nullptr;
  }
  return effects[file] = effect;
}

// The mixer plays at one speed only, so another pitch is another row of samples.
std::shared_ptr<Effect> withPitch(const Effect& original, float pitch) {
  const auto* from = reinterpret_cast<const int16_t*>(original.chunk->abuf);
  const size_t frames = original.chunk->alen / sizeof(int16_t) / kSpeakers;
  // 1000 frames become 500 at pitch 2 and 2000 at pitch 0.5.
  const auto newFrames = static_cast<size_t>(static_cast<double>(frames) / pitch);
  // Also catches an effect without frames, for which frames - 1 below would wrap around.
  if (newFrames == 0) return nullptr;

  auto effect = std::make_shared<Effect>();
  effect->samples.resize(newFrames * kSpeakers);
  for (size_t i = 0; i < newFrames; ++i) {
    // Blends the two nearest frames: at pitch 1.5, frame 3 comes from place 4.5, half of frame 4
    // and half of frame 5. Past the last frame, both neighbours are that frame.
    const double place = static_cast<double>(i) * pitch;
    const size_t left = std::min(static_cast<size_t>(place), frames - 1);
    const size_t right = std::min(left + 1, frames - 1);
    const double share = place - static_cast<double>(left);
    for (size_t s = 0; s < kSpeakers; ++s) {
      const double a = from[left * kSpeakers + s], b = from[right * kSpeakers + s];
      effect->samples[i * kSpeakers + s] = static_cast<int16_t>(a + (b - a) * share);
    }
  }
  // The mixer does not copy these samples, which is why the Effect owns them.
  effect->chunk = Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(effect->samples.data()),
                                    static_cast<Uint32>(effect->samples.size() * sizeof(int16_t)));
  return effect->chunk ? effect : nullptr;
}

// The channel on which a play still runs.
std::optional<int> channelOf(int id) {
  const Player& p = player();
  // Unused voices carry kNoSound, which this keeps from ever matching.
  if (!p.open || id <= 0) return {};
  for (int channel = 0; channel < kVoices; ++channel)
    if (p.voices[static_cast<size_t>(channel)].id == id && Mix_Playing(channel)) return channel;
  return {};
}

void dropMusic() {
  Player& p = player();
  // The order matters: the music reads through the reader, and the reader from musicData.
  if (p.music) Mix_FreeMusic(p.music);
  p.music = nullptr;
  p.musicReader.reset();
  p.musicFile.clear();
  p.musicData.clear();
}

void pauseOrResumeMusic() {
  const Player& p = player();
  if (!p.open) return;
  // Music runs only when neither reason to rest applies, so lifting one leaves the other in force.
  p.held || p.musicPaused ? Mix_PauseMusic() : Mix_ResumeMusic();
}

}  // namespace

void playMusic(const std::string& file, bool loop) {
  if (!isOpen()) return;
  Player& p = player();
  if (!p.music || p.musicFile != file) {
    // Clears musicFile as well, so after a failed load the same name is read again.
    dropMusic();
    auto data = files().read(file);
    if (!data) return warn("no such music: " + file);
    // The bytes must be in their final place before the reader is made, since moving a short
    // string changes their address.
    p.musicData = std::move(*data);
    p.musicReader = readerOf(p.musicData);
    p.music = Mix_LoadMUS_RW(p.musicReader.get(), 0);
    if (!p.music) return warn("unreadable music: " + file + ": " + Mix_GetError());
    p.musicFile = file;
  }
  if (Mix_PlayMusic(p.music, loop ? -1 : 0) != 0) warn(file + ": " + Mix_GetError());
  p.musicPaused = false;
  // A new start is not paused by itself, so a hold has to be applied again.
  pauseOrResumeMusic();
}

void stopMusic() {
  if (player().open) Mix_HaltMusic();
}

void pauseMusic() {
  player().musicPaused = true;
  pauseOrResumeMusic();
}

void resumeMusic() {
  player().musicPaused = false;
  pauseOrResumeMusic();
}

void setMusicVolume(float volume) {
  player().musicVolume = volume;
  if (player().open) Mix_VolumeMusic(toMixer(volume));
}

bool isMusicPlaying() { return player().open && Mix_PlayingMusic() && !Mix_PausedMusic(); }

void preloadEffect(const std::string& file) {
  if (isOpen()) loadEffect(file);
}

int playEffect(const std::string& file, bool loop, float pitch, float pan, float gain) {
  if (!isOpen()) return kNoSound;
  auto effect = loadEffect(file);
  // The resampled copy is not cached and belongs to this play alone. A pitch of 0, below 0 or NaN
  // plays the original.
  if (effect && pitch != 1 && pitch > 0) effect = withPitch(*effect, std::clamp(pitch, 0.5f, 2.0f));
  if (!effect) return kNoSound;

  const int channel = Mix_GroupAvailable(-1);
  if (channel < 0) return kNoSound;  // every voice is taken
  Player& p = player();
  Voice& voice = p.voices[static_cast<size_t>(channel)];
  gain = limited(gain, 0, 1);
  const float side = limited(pan, -1, 1);
  Mix_Volume(channel, toMixer(gain * p.effectsVolume));
  // Only the far side gets quieter: pan 0.5 gives left 127 and right 255, the middle 255 on both.
  Mix_SetPanning(channel, static_cast<Uint8>(255 * std::min(1.0f, 1 - side)),
                 static_cast<Uint8>(255 * std::min(1.0f, 1 + side)));
  if (Mix_PlayChannel(channel, effect->chunk, loop ? -1 : 0) < 0) {
    warn(file + ": " + Mix_GetError());
    return kNoSound;
  }
  if (p.held) Mix_Pause(channel);
  // Assigned only after a successful start. The earlier effect of this channel loses its owner
  // here, when the channel no longer reads it.
  voice = {++p.lastId, gain, std::move(effect)};
  return voice.id;
}

void stopEffect(int id) {
  if (const auto channel = channelOf(id)) Mix_HaltChannel(*channel);
}

void stopAllEffects() {
  if (player().open) Mix_HaltChannel(-1);
}

void setEffectsVolume(float volume) {
  Player& p = player();
  p.effectsVolume = limited(volume, 0, 1);
  if (!p.open) return;
  // Each voice keeps its own gain: 0.5 at an effects volume of 0.5 gives 0.25, or 8 for the mixer.
  for (int channel = 0; channel < kVoices; ++channel)
    Mix_Volume(channel, toMixer(p.voices[static_cast<size_t>(channel)].gain * p.effectsVolume));
}

bool isEffectPlaying(int id) { return channelOf(id).has_value(); }

void setHeld(bool held) {
  Player& p = player();
  p.held = held;
  if (!p.open) return;
  held ? Mix_Pause(-1) : Mix_Resume(-1);
  pauseOrResumeMusic();
}

void close() {
  Player& p = player();
  if (p.open) {
    // Playback halts first, then music, voices and cache release their data, and the device closes
    // last. Volumes and the hold survive for the next opening.
    Mix_HaltChannel(-1);
    Mix_HaltMusic();
    dropMusic();
    p.voices.fill({});
    p.effects.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  p.tried = p.open = false;
}

}  // namespace engine::sound
