// Measures the files of assets/music/, as the mixer decodes them and as they leave the engine.

#include "tests/Classes/audio/shipped_sounds.h"

#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <future>
#include <numbers>
#include <span>
#include <vector>

#include "engine/sound/sound.h"
#include "tests/framework/data_folder.h"

namespace {

namespace sound = engine::sound;

using Samples = std::vector<float>;  // of the left speaker, from -1 to 1
constexpr size_t kRate = 44100;

bool isMusic(const std::string& file) { return file.starts_with("music/BGM_"); }
bool loops(const std::string& file) {
  return isMusic(file) || file == "music/Rain.ogg" || file == "music/HappyTree_Shake.ogg";
}

void append(Samples& samples, const Uint8* stream, size_t bytes) {
  const auto* both = reinterpret_cast<const int16_t*>(stream);
  for (size_t i = 0; i < bytes / sizeof(int16_t); i += 2) samples.push_back(both[i] / 32768.0f);
}

float peakOf(std::span<const float> samples) {
  const auto [lowest, highest] = std::ranges::minmax(samples);
  return std::max(-lowest, highest);
}

// Of the loudest fifth of a second, in dB. Tones below 300 Hz count for less.
double loudnessOf(const Samples& samples) {
  constexpr size_t kMoment = kRate / 5;
  std::vector<double> energy(kMoment, 0);  // from the start up to each sample
  double low = 0, most = 0;
  for (const float sample : samples) {
    low += (sample - low) * 2 * std::numbers::pi * 300 / kRate;
    energy.push_back(energy.back() + (sample - low) * (sample - low));
    most = std::max(most, energy.back() - energy[energy.size() - 1 - kMoment]);
  }
  return 10 * std::log10(most / kMoment);
}

// Where the end meets the start, the wave neither rests nor bends much more than it does nearby.
void expectSmoothSeam(const Samples& loop) {
  constexpr size_t kNear = kRate / 50, kRest = kRate / 200;
  Samples around(loop.end() - kNear, loop.end());
  around.insert(around.end(), loop.begin(), loop.begin() + kNear);
  float atSeam = 0, nearby = 0;
  for (size_t i = 1; i + 1 < around.size(); ++i) {
    float& bend = i == kNear - 1 || i == kNear ? atSeam : nearby;
    bend = std::max(bend, std::abs(around[i - 1] - 2 * around[i] + around[i + 1]));
  }
  EXPECT_LT(atSeam, 2 * nearby) << "a click";
  for (size_t i = 0; i + kRest <= around.size(); i += kRest)
    EXPECT_GT(peakOf(std::span(around).subspan(i, kRest)), 0.001f) << "a gap";
}

class ShippedSounds : public testing::Test {
 protected:
  ShippedSounds() {
    // A device that does not take its time.
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", "/dev/null", 1);
    setenv("SDL_DISKAUDIODELAY", "2", 1);
    sound::preloadEffect("music/Touch.ogg");  // opens it
  }
  ~ShippedSounds() override {
    sound::close();
    setenv("SDL_AUDIODRIVER", "dummy", 1);
  }

  // Of a long piece only the first and the last five seconds, for speed.
  static Samples decoded(const std::string& file) {
    constexpr size_t kBytesOfEnd = 5 * kRate * 2 * sizeof(int16_t);
    Samples samples;
    if (Mix_Chunk* chunk = Mix_LoadWAV(("assets/" + file).c_str())) {
      const size_t head = std::min<size_t>(chunk->alen, kBytesOfEnd);
      const size_t tail = std::min<size_t>(chunk->alen - head, kBytesOfEnd);
      append(samples, chunk->abuf, head);
      append(samples, chunk->abuf + chunk->alen - tail, tail);
      Mix_FreeChunk(chunk);
    }
    return samples;
  }

  // So many samples of what leaves the engine, from the first stretch that is not silent.
  static Samples record(size_t count, const std::function<void()>& start) {
    struct Tape {
      size_t count;
      Samples samples{};
      std::promise<void> full{};
    } tape{count};
    const auto listen = [](void* data, Uint8* stream, int bytes) {
      Tape& tape = *static_cast<Tape*>(data);
      if (tape.samples.size() >= tape.count) return;
      append(tape.samples, stream, static_cast<size_t>(bytes));
      if (peakOf(tape.samples) == 0) tape.samples.clear();
      if (tape.samples.size() >= tape.count) tape.full.set_value();
    };
    Mix_SetPostMix(listen, &tape);
    start();
    tape.full.get_future().wait_for(std::chrono::seconds(30));
    Mix_SetPostMix(nullptr, nullptr);
    tape.samples.resize(count);
    return tape.samples;
  }

  DataFolder folder;
};

TEST_F(ShippedSounds, NoneClipsClicksOrStandsOut) {
  for (const std::string& file : shippedSounds()) {
    SCOPED_TRACE(file);
    const Samples samples = decoded(file);
    ASSERT_GT(samples.size(), kRate / 10);
    EXPECT_LT(peakOf(samples), 0.8f);
    const double loudness = loudnessOf(samples);
    EXPECT_GT(loudness, -28);
    EXPECT_LT(loudness, isMusic(file) ? -22 : -16);
    if (loops(file))
      expectSmoothSeam(samples);
    else
      EXPECT_LT(peakOf(std::array{samples.front(), samples.back()}), 0.01f) << "begins or ends with a click";
  }
}

TEST_F(ShippedSounds, TheEngineLoopsMusicWithoutAddingOrDroppingASample) {
  constexpr char kShortLoop[] = "music/HappyTree_Shake.ogg";
  const Samples once = decoded(kShortLoop);
  Samples wrong = record(2 * once.size(), [&] { sound::playMusic(kShortLoop, true); });
  for (size_t i = 0; i < wrong.size(); ++i) wrong[i] -= once[i % once.size()];
  EXPECT_LT(peakOf(wrong), 0.001f);
}

TEST_F(ShippedSounds, AllBlastsAtOnceOverTheMusicDoNotClip) {
  std::set<std::string> blasts = shippedSounds();
  std::erase_if(blasts, [](const std::string& file) { return file.find("Special") == file.npos; });
  for (const std::string& blast : blasts) sound::preloadEffect(blast);
  const Samples heard = record(kRate, [&] {
    for (const std::string& blast : blasts) sound::playEffect(blast);
    sound::playMusic("music/BGM_InGame.ogg", true);
  });
  EXPECT_GT(peakOf(heard), 0.8f);
  EXPECT_LT(peakOf(heard), 0.95f);
}

}  // namespace
