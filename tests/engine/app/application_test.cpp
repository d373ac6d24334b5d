/*
 * Runs the whole application, in an SDL window or for a picture, and checks what comes out of it.
 * The tests of ApplicationTest put their script in game.launch, which sets up a scene; timers
 * there push SDL events, move the clock or quit, and run() returns when the game has ended. What
 * was heard, drawn or called back is compared afterwards. The stage is global, so the fixture
 * restarts it around each test.
 */
#include "engine/app/application.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <functional>

#include "engine/app/device.h"
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/draw/color_layer.h"
#include "engine/draw/picture.h"
#include "engine/input/layer.h"
#include "engine/input/text_input.h"
#include "engine/input/touch.h"
#include "engine/sound/sound.h"
#include "engine/stage/actions.h"
#include "tests/engine/draw/offscreen.h"
#include "tests/engine/sound/wave.h"

namespace engine {
namespace {

// launch has to be set before run(), as an empty std::function throws. The notes carry the state
// of the music at the time of the call, so they show its order against the callbacks.
struct Game : Application {
  std::function<bool()> launch;
  std::vector<std::string> calls;
  bool launched() override { return launch(); }
  void enteredBackground() override { calls.push_back("background" + music()); }
  void willEnterForeground() override { calls.push_back("foreground" + music()); }
  void willEnd() override { calls.push_back("end"); }
  static std::string music() { return sound::isMusicPlaying() ? " with music" : ""; }
};

class ApplicationTest : public testing::Test {
 protected:
  void SetUp() override {
    // The 0 leaves a driver alone that the environment has already chosen.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    // Each run opens a screen of its own; the driver does not like to be loaded twice.
    static const auto keepsDriver = Screen::open({.width = 10, .height = 10}).release();
    ASSERT_NE(keepsDriver, nullptr);
    Stage::restart();
  }
  void TearDown() override { Stage::restart(); }

  RunOptions shot(float seconds) const {
    RunOptions options{.width = 100, .height = 100, .dataFolder = folder, .shotFile = folder + "shot.png"};
    options.shotAfter = seconds;
    return options;
  }
  // y counts from the bottom, the picture's rows from the top: (55, 5) is in row 94, at byte (9400
  // + 55) * 4 = 37820. Without a proper picture it gives a colour that no test asks for.
  Color shotAt(int x, int y) const {
    const auto picture = readPicture(folder + "shot.png");
    if (!picture || picture->width != 100) return {1, 2, 3, 4};
    const auto* p = reinterpret_cast<const uint8_t*>(picture->rgba.data()) + ((99 - y) * 100 + x) * 4;
    return {p[0], p[1], p[2], p[3]};
  }

  const std::string folder = testing::TempDir() + "application_test/";
  Game game;
};

TEST_F(ApplicationTest, AShotStepsTimeByItself) {
  int draws[2] = {};
  for (int& draw : draws) {
    game.launch = [&] {
      Scene* scene = Scene::create();
      ColorLayer* red = ColorLayer::create(kRed, {10, 10});
      scene->addChild(red);
      // One point a second, so after 50 seconds the square covers x from 50 to 60: red at 55,
      // black at 45.
      red->run(moveBy(100, {100, 0}));
      std::srand(99);  // a launch may seed by the time
      // Both generators go into the number, so that either one can spoil the match of the two
      // runs.
      scene->scheduleOnce("draw", 1, [&] { draw = std::rand() ^ randomInt(0, 1 << 30); });
      Stage::get().scenes.run(scene);
      return true;
    };
    RunOptions options = shot(50);
    options.seed = 7;
    ASSERT_EQ(run(game, options), EXIT_SUCCESS);
    EXPECT_EQ(shotAt(55, 5), kRed);
    EXPECT_EQ(shotAt(45, 5), kBlack);
    EXPECT_TRUE(Stage::ended());
    Stage::restart();
  }
  EXPECT_NE(draws[0], 0);
  EXPECT_EQ(draws[0], draws[1]) << "the same seed gives the same game";
}

TEST_F(ApplicationTest, AFailedLaunchRunsNoSceneAndLeavesItsMessage) {
  bool entered = false;
  game.launch = [&] {
    Scene* scene = Scene::create();
    scene->setEnterCallback([&] { entered = true; });
    // The scene is only asked for here; a failed launch must keep it from being entered, yet still
    // leave the message in the picture.
    Stage::get().scenes.run(scene);
    showMessage("no room", "LauchFailed");
    return false;
  };
  EXPECT_EQ(run(game, shot(0.5f)), EXIT_FAILURE);
  EXPECT_FALSE(entered);
  EXPECT_EQ(shotAt(15, 50), (Color{245, 245, 245}));
  EXPECT_EQ(shotAt(2, 2), kBlack);
}

void push(SDL_EventType type, const std::function<void(SDL_Event&)>& fill) {
  SDL_Event event{};
  event.type = type;
  fill(event);
  // SDL copies the event into its queue, so the local one may go.
  SDL_PushEvent(&event);
}

void pushButton(SDL_EventType type, int x, int y) {
  push(type, [&](SDL_Event& event) {
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = x;
    event.button.y = y;
  });
}

TEST_F(ApplicationTest, TheWindowIsTheStagesHandAndEye) {
  std::vector<std::string> heard;
  game.launch = [&] {
    Stage::get().setDesignSize({640, 1136}, Fit::fixedWidth);
    // The width is fixed at 640, so a window of 108 by 216 makes the height 216 * 640 / 108 =
    // 1280. The click at (54, 108) is its middle, (320, 640).
    EXPECT_EQ(Stage::get().windowSize(), (Size{640, 1280}));
    EXPECT_TRUE(writeFile(folder + "tune.wav", wave(kRate)));
    sound::playMusic(folder + "tune.wav", true);
    Scene* scene = Scene::create();
    Stage::get().scenes.run(scene);
    const auto listener = Held<TouchListener>::adopt(new TouchListener);
    listener->began = [&](const Touch& touch) {
      heard.push_back("at " + std::to_string(touch.point.x) + " " + std::to_string(touch.point.y));
      return true;
    };
    listener->ended = [&](const Touch&) { heard.push_back("up"); };
    Input::get().add(listener.get(), scene);
    Input::get().listenToKeys(scene, [&](int code, bool pressed) {
      heard.push_back("key " + std::to_string(code) + (pressed ? " down" : " up"));
    });
    scene->scheduleOnce("input", 0.05f, [] {
      pushButton(SDL_MOUSEBUTTONDOWN, 54, 108);
      pushButton(SDL_MOUSEBUTTONUP, 54, 108);
      for (const auto type : {SDL_KEYDOWN, SDL_KEYUP}) {
        push(type, [](SDL_Event& event) { event.key.keysym.sym = SDLK_ESCAPE; });
      }
    });
    // The music must be silent by the time enteredBackground is called and play again before
    // willEnterForeground, which the notes in calls show.
    scene->scheduleOnce("background", 0.1f, [] {
      push(SDL_WINDOWEVENT, [](SDL_Event& event) { event.window.event = SDL_WINDOWEVENT_MINIMIZED; });
      push(SDL_WINDOWEVENT, [](SDL_Event& event) { event.window.event = SDL_WINDOWEVENT_RESTORED; });
    });
    scene->scheduleOnce("end", 0.2f, [] { push(SDL_QUIT, [](SDL_Event&) {}); });
    return true;
  };
  EXPECT_EQ(run(game, {.width = 108, .height = 216, .dataFolder = folder}), EXIT_SUCCESS);
  EXPECT_EQ(heard, (std::vector<std::string>{"at 320.000000 640.000000", "up", "key 6 down", "key 6 up"}));
  EXPECT_EQ(game.calls, (std::vector<std::string>{"background", "foreground with music", "end"}));
}

TEST_F(ApplicationTest, AnOpenWindowHearsThatTheLaptopHasSlept) {
  game.launch = [&] {
    setTestClock(wallMillis(), uptimeMillis());
    Scene* scene = Scene::create();
    Stage::get().scenes.run(scene);
    // A jump of 59 seconds must pass as a slow frame; the nine hours below must bring a foreground
    // call, with no background before it.
    scene->scheduleOnce("a slow frame", 0.05f, [] { advanceTestClock(59'000); });
    scene->scheduleOnce("the lid is closed", 0.1f, [&] {
      game.calls.push_back("sleeps");
      advanceTestClock(9 * 3600'000);
    });
    scene->scheduleOnce("end", 0.2f, quit);
    return true;
  };
  EXPECT_EQ(run(game, {.width = 108, .height = 216, .dataFolder = folder}), EXIT_SUCCESS);
  // The test clock is global and would stay in force for the tests that follow.
  useRealClock();
  EXPECT_EQ(game.calls, (std::vector<std::string>{"sleeps", "foreground", "end"}));
}

TEST_F(ApplicationTest, ControlVTypesTheFirstLineOfTheClipboard) {
  struct Field : TextReceiver {
    void insertText(const std::string& text) override { typed += text; }
    void deleteBackward() override {}
    std::string typed;
  } field;
  game.launch = [&] {
    Scene* scene = Scene::create();
    Stage::get().scenes.run(scene);
    scene->scheduleOnce("paste", 0.05f, [&field, scene] {
      TextInput::get().attach(&field);
      SDL_SetClipboardText("10007\r\nmore");
      // The first v comes without Ctrl and must add nothing; if both pasted, the field would hold
      // 1000710007. The paste ends at the line break.
      for (const Uint16 held : {KMOD_NONE, KMOD_LCTRL})
        push(SDL_KEYDOWN, [held](SDL_Event& event) { event.key.keysym = {{}, SDLK_v, held, 0}; });
      scene->scheduleOnce("end", 0.05f, quit);
    });
    return true;
  };
  EXPECT_EQ(run(game, {.width = 108, .height = 216, .dataFolder = folder}), EXIT_SUCCESS);
  EXPECT_EQ(field.typed, "10007");
}

TEST_F(ApplicationTest, AWindowOfAnotherShapeShowsTheStageInItsMiddle) {
  Vec2 touched;
  Rect area;
  game.launch = [&] {
    // The stage's 50 by 100 fits the 300 by 200 window at a scale of 2, so it fills 100 by 200 and
    // begins at x = (300 - 100) / 2 = 100. The click at (175, 50) becomes (75 / 2, 100 - 50 / 2) =
    // (37.5, 75).
    Stage::get().setFrameSize({50, 100});  // as if it had been made wider since
    Scene* scene = Scene::create();
    Stage::get().scenes.run(scene);
    const auto listener = Held<TouchListener>::adopt(new TouchListener);
    listener->began = [&](const Touch& touch) {
      touched = touch.point;
      area = Screen::current()->stageArea();
      quit();
      return true;
    };
    Input::get().add(listener.get(), scene);
    scene->scheduleOnce("input", 0.05f, [] { pushButton(SDL_MOUSEBUTTONDOWN, 175, 50); });
    return true;
  };
  EXPECT_EQ(run(game, {.width = 300, .height = 200, .dataFolder = folder}), EXIT_SUCCESS);
  EXPECT_EQ(area.x, 100);
  EXPECT_EQ(area.width, 100);
  EXPECT_NEAR(touched.x, 37.5, 0.01);
  EXPECT_NEAR(touched.y, 75, 0.01);
}

TEST(Device, SpeaksTwoLetters) {
  EXPECT_EQ(languageCode().size(), 2u);
  setLanguageCode("zh");
  EXPECT_EQ(languageCode(), "zh");
  setLanguageCode("");
}

}  // namespace
}  // namespace engine
