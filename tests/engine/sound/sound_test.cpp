/*
 * Plays generated waves through SDL's dummy driver and checks ids, levels, lengths and the
 * interplay of pause and hold. The files come from a map in memory, so a test can erase an entry
 * to prove that a sound is not read again. What is mixed can be measured by a callback that
 * SDL_mixer runs on its audio thread. Playback therefore goes on beside the test, which polls with
 * a time limit instead of counting frames.
 */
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
#include "tests/engine/sound/wave.h"

namespace engine {
namespace {

using namespace std::chrono_literals;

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
  // No entry can be opened as part of a file on disk, so the sounds have to come through read().
  std::optional<FilePart> open(const std::string&) const override { return {}; }
  void setSearchPaths(std::vector<std::string>) override {}
  std::vector<std::string> searchPaths() const override { return {}; }
  int mount(const std::string&) override { return 0; }
  std::string writableFolder() const override { return ""; }
};

// What reached the speakers.
struct Heard {
  // The audio thread writes these while the test reads them, hence atomics.
  std::atomic<int> frames = 0;  // that were not silent
  std::atomic<int> left = 0;    // the highest level
  std::atomic<int> right = 0;

  static void listen(void* self, Uint8* stream, int bytes) {
    auto& heard = *static_cast<Heard*>(self);
    const auto* samples = reinterpret_cast<const int16_t*>(stream);
    // Samples are 16 bits wide with left and right in turn, so bytes / 2 counts samples and each
    // step of two is one frame.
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
    // Set again for each test, because one of them names a driver that does not exist, and the
    // environment outlives the fixture.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    // "short.wav" lasts 0.1 s, "long.wav" 5 s, and "broken.ogg" has the beginning of an Ogg file
    // but no sound.
    files_->entries = {
        {"short.wav", wave(kRate / 10)}, {"long.wav", wave(kRate * 5)}, {"broken.ogg", "OggS?"}};
    setFileSource(files_);
  }
  // Volumes and the file source are global, so they go back to their defaults for the next test.
  ~SoundTest() override {
    sound::close();
    sound::setEffectsVolume(1);
    sound::setMusicVolume(1);
    setFileSource(nullptr);
  }

  static bool within(std::chrono::milliseconds limit, const std::function<bool()>& holds) {
    const auto end = std::chrono::steady_clock::now() + limit;
    while (!holds() && std::chrono::steady_clock::now() < end) std::this_thread::sleep_for(2ms);
    // Asks once more after the limit, so a condition met during the last sleep still counts.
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
  // Ids count on by one for each sound started; the two failed calls above used up none that shows
  // here.
  EXPECT_EQ(loop, once + 1);
  EXPECT_TRUE(within(5s, [&] { return !sound::isEffectPlaying(once); }));
  EXPECT_TRUE(sound::isEffectPlaying(loop));

  // An id that has ended, was never given out or is no id at all must leave the other sounds
  // alone.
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
  // At pitch 2 the 4410 frames become 2205. A volume of 5 counts as 1. Pan 1 silences the left
  // side while the right keeps its full level. Gain 0.5 at volume 0.5 leaves 8000 / 4 = 2000.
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
    // The callback points to the local heard, so it is taken off before that goes out of scope.
    Mix_SetPostMix(nullptr, nullptr);
    EXPECT_NEAR(heard.frames, c.frames, 2);
    EXPECT_NEAR(heard.left, c.left, kLevel / 50);
    EXPECT_NEAR(heard.right, c.right, kLevel / 50);
  }
}

TEST_F(SoundTest, MusicStopsPausesAndStartsAgainWithoutReading) {
  // Nothing has been played yet: resume and stop must do no harm then.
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
  // With the file gone, the next play can only work from what was kept in memory.
  files_->entries.erase("long.wav");
  sound::playMusic("long.wav", true);
  EXPECT_TRUE(sound::isMusicPlaying());
  // Takes the place of the endless loop; otherwise the music would never stop within the limit.
  sound::playMusic("short.wav", false);
  EXPECT_TRUE(within(5s, [] { return !sound::isMusicPlaying(); }));
}

TEST_F(SoundTest, AHoldSilencesWhatPlaysAndWhatStartsMeanwhile) {
  const int before = sound::playEffect("long.wav");
  Heard heard;
  Mix_SetPostMix(Heard::listen, &heard);
  EXPECT_TRUE(within(5s, [&] { return heard.frames > 0; }));
  sound::setHeld(true);
  const int meanwhile = sound::playEffect("short.wav");
  sound::playMusic("long.wav", true);
  std::this_thread::sleep_for(100ms);  // what was mixed already
  // Counts afresh, since sound from before the hold has already been noted.
  heard.frames = 0;
  std::this_thread::sleep_for(300ms);
  EXPECT_EQ(heard.frames, 0);
  // A held effect counts as playing, both the one that was under way and the one started during
  // the hold.
  EXPECT_TRUE(sound::isEffectPlaying(before) && sound::isEffectPlaying(meanwhile));

  sound::setHeld(false);
  EXPECT_TRUE(sound::isMusicPlaying());
  // The short sound was started during the hold and ends only after it, so its time did not run
  // meanwhile.
  EXPECT_TRUE(within(5s, [&] { return !sound::isEffectPlaying(meanwhile); }));
  EXPECT_TRUE(sound::isEffectPlaying(before));
  EXPECT_GT(heard.frames, 0);
  Mix_SetPostMix(nullptr, nullptr);
}

// Each letter is a call: play, stop, Pause and resume as ads do, Hold and let go.
TEST_F(SoundTest, AHoldAndAPauseDontEndEachOther) {
  const std::map<char, std::function<void()>> calls = {{'p', [] { sound::playMusic("long.wav", true); }},
                                                       {'s', sound::stopMusic},
                                                       {'P', sound::pauseMusic},
                                                       {'r', sound::resumeMusic},
                                                       {'H', [] { sound::setHeld(true); }},
                                                       {'l', [] { sound::setHeld(false); }}};
  // Pause and hold are separate states, and music sounds only when neither is set. In "pHr" the
  // resume does not lift the hold. In "pPHrl" it ends the pause, which shows once the hold is let
  // go. In "pPHpl" the new play ends the pause as well.
  const std::map<std::string, bool> plays = {
      {"pH", false},   {"pHl", true},   {"pHr", false}, {"pPHl", false}, {"pHPl", false},
      {"pPHrl", true}, {"pPHlr", true}, {"pPp", true},  {"pPHp", false}, {"pPHpl", true},
      {"pHsl", false}, {"pHslp", true}, {"Hlp", true},  {"pHslr", false}};
  for (const auto& [letters, expected] : plays) {
    for (const char letter : letters) calls.at(letter)();
    EXPECT_EQ(sound::isMusicPlaying(), expected) << letters;
    // Lets go first and then stops, so no hold or music carries over into the next row.
    sound::setHeld(false);
    sound::stopMusic();
  }
}

TEST_F(SoundTest, WithoutASoundDeviceEverythingIsHarmless) {
  // No sound function has been called in this test yet, so the device is still to be opened, and
  // with this name it cannot be.
  setenv("SDL_AUDIODRIVER", "there is no such driver", 1);
  sound::playMusic("long.wav", true);
  sound::pauseMusic();
  sound::resumeMusic();
  sound::setHeld(true);
  sound::setHeld(false);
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
