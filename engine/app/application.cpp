/*
 * Runs an application from its launch to its end, in a window or just long enough to save one
 * picture. run() sets up files, seeds and screen, launches the application, then hands over to
 * runWindow(), which follows real time, or to takeShot(), which moves a test clock by itself. Both
 * step the stage, whose draw step paints on the screen in shown. Two variables connect the parts:
 * shown turns drawing on, and quits ends either loop.
 */
#include "engine/app/application.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <thread>
#include <utility>

#include "engine/app/overlay.h"
#include "engine/app/window_events.h"
#include "engine/base/background_work.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/draw/painter.h"
#include "engine/files/file_source.h"
#include "engine/files/key_value_store.h"
#include "engine/sound/sound.h"
#include "engine/stage/stage.h"

namespace engine {
namespace {

// Set by quit() and cleared by the next run(). The loops look at it once per pass, so the frame in
// progress is finished.
bool quits = false;

void seedAll(const std::optional<unsigned>& seed) {
  if (!seed) return;
  std::srand(*seed);
  seedRandom(*seed);
}

// The wanted size, or as much of it as the display has room for.
void fitDisplay(int& width, int& height) {
  SDL_Rect room{};
  // Without a usable answer the wanted size stays.
  if (SDL_GetDisplayUsableBounds(0, &room) != 0 || room.w <= 0 || room.h <= 0) return;
  constexpr int kTitleBar = 40;
  // One scale for both sides keeps the proportions, and the 1.0 prevents enlarging. A wanted 1000
  // x 1456 in a room of 1920 x 768 gives 728 / 1456 = 0.5, so 500 x 728.
  const double scale = std::min({1.0, double(room.w) / width, double(room.h - kTitleBar) / height});
  width = static_cast<int>(std::lround(width * scale));
  height = static_cast<int>(std::lround(height * scale));
}

std::unique_ptr<Screen> openScreen(const Application& application, const RunOptions& options) {
  const bool hidden = !options.shotFile.empty();
  if (hidden) {
    // The override priority also beats the environment variables. The drivers must be chosen
    // before SDL starts them.
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // they become events, which nobody reads then
  }
  Screen::Options wanted{.title = options.title, .width = options.width, .height = options.height};
  wanted.bits = application.glAttributes();
  wanted.resizable = !hidden;
  // The display can only be asked while video runs, so it is started for that and given back.
  if (!hidden && SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) {
    fitDisplay(wanted.width, wanted.height);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }
  return Screen::open(wanted);
}

// The screen on which the frames are drawn; null while nothing needs to be seen.
Screen* shown = nullptr;

void drawFrame(float) {
  // The early frames of takeShot() end here: the stage moves on, but nothing is painted.
  if (!shown) return;
  Painter& painter = shown->beginFrame();
  if (Scene* scene = Stage::get().scenes.onStage()) scene->visit(painter, Transform{}, 1);
  Overlay::get().draw(painter);
  shown->endFrame();
}

// Steps the stage as often as the given time needs, and moves the clocks along. Only the last
// frame is drawn.
bool takeShot(Screen& screen, const RunOptions& options) {
  setTestClock(wallMillis(), uptimeMillis());
  double seconds = 0;
  while (!shown) {
    const float interval = Stage::get().frameInterval();
    const double next = seconds + static_cast<double>(interval);
    // With frames of 1/60 s and a shot after 0.02 s, the second frame is drawn, at 0.033. The
    // millisecond of slack absorbs rounding: for 0.05 s it is the third frame, not the fourth.
    if (quits || next > static_cast<double>(options.shotAfter) - 1e-3) shown = &screen;
    // Rounds the totals, not the interval, so the error never adds up: at 60 frames a second the
    // steps are 17, 16 and 17 ms, together 50.
    advanceTestClock(std::llround(next * 1000) - std::llround(seconds * 1000));
    seconds = next;
    Stage::get().frame(interval);
    BackgroundWork::waitFor(0, std::chrono::milliseconds(20));  // replies must keep up with this clock
  }
  useRealClock();
  const bool written = screen.savePicture(options.shotFile);
  if (!written) log(LogLevel::error, "app", "cannot write " + options.shotFile);
  return written;
}

// A laptop whose lid is closed tells nobody. No frame is as slow as that.
constexpr int64_t kMillisOfASleep = 60'000;

void runWindow(Screen& screen, Application& application) {
  using Clock = std::chrono::steady_clock;
  shown = &screen;
  WindowEvents events(screen, application);
  auto last = Clock::now();
  int64_t lastUptime = uptimeMillis();
  while (!quits && events.handle()) {
    const int64_t uptime = uptimeMillis(), away = uptime - std::exchange(lastUptime, uptime);
    Stage& stage = Stage::get();
    if (stage.isPaused()) {
      // Without a place to put it, SDL leaves the event in the queue, where handle() finds it on
      // the next pass.
      SDL_WaitEventTimeout(nullptr, 100);
      // Keeps the pause out of the next frame's time.
      last = Clock::now();
      continue;
    }
    if (away > kMillisOfASleep) application.willEnterForeground();
    const auto now = Clock::now();
    const float seconds = std::chrono::duration<float>(now - last).count();
    last = now;
    stage.frame(seconds);
    Overlay::get().countFrame(seconds);
    screen.show();
    // A display that is faster, or does not wait, must not speed up the frames.
    const auto due = now + std::chrono::duration<float>(stage.frameInterval() * 0.97f);
    // At 60 frames a second this wakes about 16.2 ms after the pass began, a little before the
    // full 16.7, which leaves the exact moment to a display that waits.
    std::this_thread::sleep_until(std::chrono::time_point_cast<Clock::duration>(due));
  }
}

}  // namespace

int run(Application& application, const RunOptions& options) {
  // Once per process, since the stage's steps outlast a run; a second step would draw each frame
  // twice.
  [[maybe_unused]] static const bool once = (Stage::addStep(Stage::Step::draw, drawFrame), true);
  quits = false;
  setLogLevel(options.logLevel);
  if (!options.dataFolder.empty()) {
    createFolder(options.dataFolder);
    setFileSource(looseFiles(options.dataFolder));
    closeSettings();
  }
  seedAll(options.seed);
  const std::unique_ptr<Screen> screen = openScreen(application, options);
  if (options.needsDisplay && options.shotFile.empty() && !(screen && screen->isSeen())) {
    log(LogLevel::error, "app", "there is no display to play on; --shot FILE writes a picture without one");
    return EXIT_FAILURE;
  }
  if (!screen) return EXIT_FAILURE;
  Stage::get().setFrameSize(screen->sizeInPixels());

  bool good = application.launched();
  // Seeded again, so that play starts from the same numbers however many the launch has drawn.
  seedAll(options.seed);
  // After a failed launch the loop still runs, with no scene, so that a message can be read.
  if (!good) Stage::get().scenes.clear();
  if (good && !options.icon.empty()) screen->setIcon(options.icon);
  Overlay::get().setMessageStays(!good);

  if (options.shotFile.empty()) {
    runWindow(*screen, application);
  } else {
    // takeShot() stands first, so that the picture is written even when the launch failed.
    good = takeShot(*screen, options) && good;
  }

  // From here on nothing may draw. The settings are saved after willEnd(), so that changes made
  // there are kept, and the stage ends last.
  shown = nullptr;
  Overlay::get().clear();
  Stage::get().scenes.clear();
  application.willEnd();
  settings().save();
  sound::close();
  Stage::end();
  return good ? EXIT_SUCCESS : EXIT_FAILURE;
}

void quit() { quits = true; }

void showMessage(const std::string& text, const std::string& title) {
  log(LogLevel::error, "app", title + ": " + text);
  Overlay::get().showMessage(text, title);
}

void showFrameStatistics(bool show) { Overlay::get().showStatistics(show); }

}  // namespace engine
