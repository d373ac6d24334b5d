/*
 * Checks which sounds the game's calls ask for, how often an effect may repeat, and what the
 * switches for music and effects do. The clock, the sound engine, the launch switches and the
 * shared AudioExtManager outlive a test, so the fixture resets them on the way in or out. Where
 * only the choice of a file matters, fileOf() leaves the engine without files and takes the wanted
 * name from the log.
 */
#include "Classes/audio/audio.h"

#include <gtest/gtest.h>

#include <functional>
#include <set>
#include <vector>

#include "Classes/audio/audio_ext.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/files/file_source.h"
#include "engine/sound/sound.h"
#include "framework/launch_switches.h"
#include "tests/Classes/audio/shipped_sounds.h"
#include "tests/framework/data_folder.h"

namespace {

namespace sound = engine::sound;
using sound::kNoSound;

constexpr char kHint[] = "music/game/Hint.ogg";

class AudioTest : public testing::Test {
 public:
  AudioTest() {
    engine::setTestClock(1'700'000'000'000);
    *AudioExtManager::getInstance() = {};
  }
  ~AudioTest() override {
    LaunchSwitches::setEn(0);
    audio_bg_enable(1);
    audio_sound_enable(true);
    sound::close();
    engine::useRealClock();
  }

  // The file that a call asks the engine for, or "". Without any files, the engine names it in the log.
  std::string fileOf(const std::function<void()>& call) {
    // Longer than a throttle's memory of eight seconds, so an earlier play of the same file cannot
    // silence this call.
    engine::advanceTestClock(10'000);
    engine::setFileSource(engine::looseFiles(engine::files().writableFolder(), {}));
    std::string file;
    // The name is the last word of the line. When a call asks for several files, their names are
    // joined, so the result differs from any one of them.
    engine::setLogSink(
        [&](const engine::LogLine& line) { file += line.text.substr(line.text.rfind(' ') + 1); });
    call();
    engine::setLogSink({});
    return file;
  }

  DataFolder folder;
};

TEST_F(AudioTest, TheThrottleKeepsAGapAndLimitsBursts) {
  // The gap must be exceeded: after a play at 0, Hint is refused at 120 and plays at 121. It also
  // gets at most four plays within 900 ms: after 0, 130, 260 and 390 the fifth waits until 901,
  // when the first falls out, and the next until 1031. The juice sound has a gap of 100 and no
  // such limit of four.
  const struct {
    const char* file;
    std::vector<int> times;
    const char* played;
  } cases[] = {
      {kHint, {0, 0, 120, 121}, "x--x"},
      {kHint, {0, 130, 260, 390, 520, 900, 901, 1030, 1031}, "xxxx--x-x"},
      {"music/game/Eliminate_milk.ogg", {0, 800, 801}, "x-x"},
      {"music/game/Eliminate_juice.ogg", {0, 100, 101, 202, 303, 404, 505}, "x-xxxxx"},
      // The clock is set back: that costs one play, not an hour of silence.
      {kHint, {3'600'000, 3'600'130, 3'600'260, 3'600'390, 0, 121}, "xxxx-x"},
  };
  audio_sound_enable(false);  // an accepted play gives 0 then, whether the file exists or not
  for (const auto& [file, times, played] : cases) {
    // A new manager for each row, so that no plays carry over.
    AudioExtManager manager;
    std::string got;
    for (const int time : times) {
      engine::setTestClock(1'000'000 + time);
      got += manager.playEffect(file, false) == kNoSound ? '-' : 'x';
    }
    EXPECT_EQ(got, played) << file;
  }
}

TEST_F(AudioTest, EachFileHasItsOwnThrottleAndIsStoppedByItself) {
  AudioExtManager& manager = *AudioExtManager::getInstance();
  const int hint = manager.playEffect(kHint, true);
  const int other = manager.playEffect("music/game/SwitchFailed.ogg", true);
  // This asks for the same file at the same moment and is refused, while the other file above was
  // accepted.
  EXPECT_EQ(audio_hint(), kNoSound);
  EXPECT_TRUE(sound::isEffectPlaying(hint));

  manager.stopEffect(kHint);
  EXPECT_FALSE(sound::isEffectPlaying(hint));
  EXPECT_TRUE(sound::isEffectPlaying(other));
  EXPECT_EQ(audio_hint(), kNoSound) << "the gap still counts";
  manager.stopAllEffect();
  EXPECT_FALSE(sound::isEffectPlaying(other));
}

TEST_F(AudioTest, AThrottleForgetsItsPlaysAfterEightSeconds) {
  Audio_Ext throttle;
  const int first = throttle.playEffect(kHint, false);
  EXPECT_EQ(throttle.getEffectId(), first);
  engine::advanceTestClock(8000);
  // Exactly 8000 ms later the first play still counts, and with two remembered there is no single
  // id to give. After 8001 more both are forgotten and the third stands alone.
  throttle.playEffect(kHint, false);
  EXPECT_EQ(throttle.getEffectId(), kNoSound);
  engine::advanceTestClock(8001);
  const int third = throttle.playEffect(kHint, false);
  EXPECT_GT(third, first);
  EXPECT_EQ(throttle.getEffectId(), third);
}

TEST_F(AudioTest, SwitchingEffectsOffStopsThemAndKeepsNewOnesSilent) {
  folder.put("music/Rain.ogg", *engine::files().read(kHint));
  const int rain = audio_rain();
  ASSERT_TRUE(sound::isEffectPlaying(rain));
  audio_sound_enable(false);
  // 0 means accepted but silent, unlike kNoSound for a refusal.
  EXPECT_EQ(audio_rain(), 0);
  EXPECT_EQ(audio_hint(), 0);
  audio_sound_enable(true);
  EXPECT_FALSE(sound::isEffectPlaying(rain));
  EXPECT_GT(audio_rain(), rain);
}

TEST_F(AudioTest, MusicPlaysOnlyWhileItIsOnAndSwitchingOnChoosesThePiece) {
  folder.put("music/BGM_Title.ogg", *engine::files().read(kHint));
  audio_play_bg_title();
  ASSERT_TRUE(sound::isMusicPlaying());
  audio_bg_enable(0);
  audio_play_bg_title();
  EXPECT_FALSE(sound::isMusicPlaying());

  for (const auto& [mode, file] :
       {std::pair{1, "music/BGM_Map.ogg"}, {2, "music/BGM_InGame.ogg"}, {3, "music/BGM_BOSS.ogg"}}) {
    const auto switchOn = [mode = mode] { audio_bg_enable(mode); };
    // The piece cannot be found here, yet the music counts as on: a second call with the same mode
    // asks for nothing.
    EXPECT_EQ(fileOf(switchOn), file);
    EXPECT_EQ(fileOf(switchOn), "") << "it is on already";
    // Off again, or the next mode would find the music already on.
    audio_bg_enable(-1);
  }
}

TEST_F(AudioTest, TheFirstRuleThatFitsAnElementGivesItsSound) {
  // The variant counts too: surfacecollect_01_01 gives Eliminate_water, but surfacecollect_01
  // gives HoneyCombDropHoney. An empty name means that no file is asked for.
  const std::pair<std::string, std::string> cases[] = {
      {"surfacecollect_01_01", "Eliminate_water"},
      {"surfacecollect_01", "HoneyCombDropHoney"},
      {"surfacecollect_02_03", "Eliminate_grass"},
      {"obstacle_12_00", "Eliminate_potion"},
      {"obstacle_13_02", "Eliminate_cornCob"},
      {"obstacle_13_01", ""},
      {"obstacle_05_00", ""},
      {"obstacle_01_02", "StatusChange"},
      {"surface_01_02", ""},
      {"fruit_01_01", ""},
  };
  for (const auto& row : cases)
    EXPECT_EQ(fileOf([&] { audio_eliminate_ele(row.first); }),
              row.second.empty() ? "" : "music/game/" + row.second + ".ogg");
}

TEST_F(AudioTest, VoicesFollowTheEditionAndTheTutorialsStep) {
  EXPECT_EQ(fileOf([] { audio_ftue(2, 1, 1); }), "music/game/Voice_Guide7.ogg");
  // Names are joined, so one empty result shows that all three calls stay silent.
  EXPECT_EQ(fileOf([] { audio_ftue(1, 4, 2), audio_ftue(3, 1, 1), audio_ftue(1, 2, 1); }), "");
  EXPECT_EQ(fileOf([] { audio_combo(3); }), "music/game/Combo3.ogg");
  EXPECT_EQ(fileOf(voice_welcome), "music/game/Voice_Welcome.ogg");
  LaunchSwitches::setEn(1);
  EXPECT_EQ(fileOf([] { audio_combo(3); }), "music/game/Combo3_en.ogg");
  EXPECT_EQ(fileOf(voice_welcome), "");
}

TEST_F(AudioTest, TheSoundsThatCanBeAskedForAreThoseThatAreShipped) {
  std::set<std::string> asked;
  const auto ask = [&](const auto& call) { asked.insert(fileOf(call)); };
  for (const auto play : {audio_play_bg_title, audio_play_bg_map, audio_play_bg_game, audio_play_boss_game,
                          audio_play_reward_game})
    ask(play);
  for (const int english : {0, 1}) {
    LaunchSwitches::setEn(english);
    for (int count = 1; count <= 6; ++count) ask([&] { audio_combo(count); });
    for (const auto play : {voice_complete, voice_welcome, voice_stepless, voice_addstep, voice_retry})
      ask(play);
  }
  for (const auto play :
       {audio_coin,     audio_diamond,     audio_tool,           audio_cloud,         audio_thunder,
        audio_rain,     audio_treeshake,   audio_treegrab,       audio_treelvup,      audio_treegrouth,
        audio_drop,     audio_switch_fail, audio_hint,           audio_tree_fruit,    audio_gopher_add,
        audio_pinwheel, audio_hsq,         audio_ladybug_change, audio_pinapple_bomb, audio_gamewin,
        audio_gamefail, audio_stepless,    audio_step_special,   audio_fruit_to_juice})
    ask(play);
  for (int count = 0; count <= 8; ++count) ask([&] { audio_eliminate(count); });
  for (int number = 0; number <= 55; ++number) {
    for (const auto play : {audio_touch, audio_enegy, audio_star, audio_eliminate_effect, audio_create_effect,
                            audio_use_tool, audio_guest_state, audio_hippo, voice_boss, voice_customer})
      ask([&] { play(number); });
    for (const int kind : {1, 2}) ask([&] { audio_ftue(kind, number, 1); });
  }
  // These are 480 ids, from surface_01 to top_30_02, with the kind padded to two digits.
  for (const std::string category : {"surface", "surfacecollect", "obstacle", "top"})
    for (int kind = 1; kind <= 30; ++kind)
      for (const char* variant : {"", "_00", "_01", "_02"})
        ask([&] {
          audio_eliminate_ele(category + (kind < 10 ? "_0" : "_") + std::to_string(kind) + variant);
        });
  asked.erase("");
  // Equality checks both ways: a file that is asked for but not shipped fails the test, and so
  // does a shipped file that no call asks for.
  EXPECT_EQ(asked, shippedSounds());
}

}  // namespace
