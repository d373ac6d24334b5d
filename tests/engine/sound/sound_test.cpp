#include "engine/sound/sound.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <map>
#include <thread>

#include "engine/files/file_source.h"

namespace engine {
namespace {

using namespace std::chrono_literals;

constexpr int kRate = 44100;
constexpr int16_t kLevel = 8000;

// A sound of one constant level, so that what comes out can be counted and measured.
std::string wave(int frames) {
  const auto number = [](uint32_t value, int bytes) {
    std::string text;
    for (int i = 0; i < bytes; ++i) text += static_cast<char>(value >> (8 * i));
    return text;
  };
  std::string samples;
  for (int i = 0; i < frames * 2; ++i) samples += number(kLevel, 2);
  const auto size = static_cast<uint32_t>(samples.size());
  return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(2, 2) +
         number(kRate, 4) + number(kRate * 4, 4) + number(4, 2) + number(16, 2) + "data" + number(size, 4) +
         samples;
}

// Files that exist nowhere on the disk, as those inside a package.
class PackedFiles : public FileSource {
 public:
  std::map<std::string, std::string> entries;

  std::string fullPath(const std::string& name) const override { return exists(name) ? name : ""; }
  bool exists(const std::string& name) const override { return entries.contains(name); }
  int64_t size(const std::string& name) const override {
    return exists(name) ? static_cast<int64_t>(entries.at(name).size()) : 0;
  }
  std::optional<std::string> read(const std::string& name) const override {
    return exists(name) ? std::optional(entries.at(name)) : std::nullopt;
  }
  std::optional<FilePart> open(const std::string&) const override { return {}; }
  void setSearchPaths(std::vector<std::string>) override {}
  std::vector<std::string> searchPaths() const override { return {}; }
  int mount(const std::string&) override { return 0; }
  std::string writableFolder() const override { return ""; }
};

// What reached the speakers.
struct Heard {
  std::atomic<int> frames = 0;  // that were not silent
  std::atomic<int> left = 0;    // the highest level
  std::atomic<int> right = 0;

  static void listen(void* self, Uint8* stream, int bytes) {
    auto& heard = *static_cast<Heard*>(self);
    const auto* samples = reinterpret_cast<const int16_t*>(stream);
    for (int i = 0; i + 1 < bytes / 2; i += 2) {
      heard.frames += samples[i] != 0 || samples[i + 1] != 0;
      heard.left = std::max<int>(heard.left, samples[i]);
      heard.right = std::max<int>(heard.right, samples[i + 1]);
    }
  }
};

class SoundTest : public testing::Test {
 protected:
  SoundTest() {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    files_->entries = {
        {"short.wav", wave(kRate / 10)}, {"long.wav", wave(kRate * 5)}, {"broken.ogg", "OggS?"}};
    setFileSource(files_);
  }
  ~SoundTest() override {
    sound::close();
    sound::setEffectsVolume(1);
    sound::setMusicVolume(1);
    setFileSource(nullptr);
  }

  static bool within(std::chrono::milliseconds limit, const std::function<bool()>& holds) {
    const auto end = std::chrono::steady_clock::now() + limit;
    while (!holds() && std::chrono::steady_clock::now() < end) std::this_thread::sleep_for(2ms);
    return holds();
  }

  std::shared_ptr<PackedFiles> files_ = std::make_shared<PackedFiles>();
};

TEST_F(SoundTest, EffectsHaveIdsAndStopAloneOrTogether) {
  sound::preloadEffect("short.wav");
  files_->entries.erase("short.wav");  // plays from memory now
  EXPECT_EQ(sound::playEffect("missing.ogg"), sound::kNoSound);
  EXPECT_EQ(sound::playEffect("broken.ogg"), sound::kNoSound);

  const int once = sound::playEffect("short.wav");
  const int loop = sound::playEffect("short.wav", true);
  const int other = sound::playEffect("long.wav");
  EXPECT_GE(once, 1);
  EXPECT_EQ(loop, once + 1);
  EXPECT_TRUE(within(5s, [&] { return !sound::isEffectPlaying(once); }));
  EXPECT_TRUE(sound::isEffectPlaying(loop));

  sound::stopEffect(once);  // has ended
  sound::stopEffect(0);
  sound::stopEffect(-1);
  sound::stopEffect(12345);
  EXPECT_TRUE(sound::isEffectPlaying(loop));
  sound::stopEffect(loop);
  EXPECT_FALSE(sound::isEffectPlaying(loop));
  EXPECT_TRUE(sound::isEffectPlaying(other));
  sound::stopAllEffects();
  EXPECT_FALSE(sound::isEffectPlaying(other));
}

TEST_F(SoundTest, PitchPanGainAndVolumeReachTheSpeakers) {
  struct Case {
    float pitch, pan, gain, volume;
    int frames, left, right;
  };
  const int tenth = kRate / 10;
  for (const Case& c : {Case{1, 0, 1, 5, tenth, kLevel, kLevel}, Case{2, 0, 1, 1, tenth / 2, kLevel, kLevel},
                        Case{0.5f, 1, 1, 1, tenth * 2, 0, kLevel}, Case{1, -1, 0.5f, 1, tenth, kLevel / 2, 0},
                        Case{1, 0, 0.5f, 0.5f, tenth, kLevel / 4, kLevel / 4}}) {
    SCOPED_TRACE(testing::Message() << "pitch " << c.pitch << " pan " << c.pan << " gain " << c.gain);
    sound::preloadEffect("short.wav");  // opens the device
    Heard heard;
    Mix_SetPostMix(Heard::listen, &heard);
    sound::setEffectsVolume(c.volume);
    const int id = sound::playEffect("short.wav", false, c.pitch, c.pan, c.gain);
    EXPECT_TRUE(within(5s, [&] { return !sound::isEffectPlaying(id); }));
    Mix_SetPostMix(nullptr, nullptr);
    EXPECT_NEAR(heard.frames, c.frames, 2);
    EXPECT_NEAR(heard.left, c.left, kLevel / 50);
    EXPECT_NEAR(heard.right, c.right, kLevel / 50);
  }
}

TEST_F(SoundTest, MusicStopsPausesAndStartsAgainWithoutReading) {
  sound::resumeMusic();
  sound::stopMusic();
  sound::playMusic("missing.ogg", true);
  EXPECT_FALSE(sound::isMusicPlaying());

  sound::playMusic("long.wav", true);
  EXPECT_TRUE(sound::isMusicPlaying());
  sound::pauseMusic();
  EXPECT_FALSE(sound::isMusicPlaying());
  sound::resumeMusic();
  EXPECT_TRUE(sound::isMusicPlaying());
  sound::stopMusic();
  sound::resumeMusic();
  EXPECT_FALSE(sound::isMusicPlaying());
  files_->entries.erase("long.wav");
  sound::playMusic("long.wav", true);
  EXPECT_TRUE(sound::isMusicPlaying());
  sound::playMusic("short.wav", false);
  EXPECT_TRUE(within(5s, [] { return !sound::isMusicPlaying(); }));
}

TEST_F(SoundTest, WithoutASoundDeviceEverythingIsHarmless) {
  setenv("SDL_AUDIODRIVER", "there is no such driver", 1);
  sound::playMusic("long.wav", true);
  sound::pauseMusic();
  sound::resumeMusic();
  sound::setMusicVolume(5);
  sound::setEffectsVolume(5);
  sound::preloadEffect("short.wav");
  EXPECT_EQ(sound::playEffect("short.wav"), sound::kNoSound);
  sound::stopEffect(1);
  sound::stopAllEffects();
  EXPECT_FALSE(sound::isMusicPlaying());
}

}  // namespace
}  // namespace engine
