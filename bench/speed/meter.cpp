/*
 * Times the frames of a story without the GL driver's share. playTimed() adds a draw step and
 * wraps each frame in timeOf(); framesOf() chooses the clock and the vector into which those times
 * go. The wrapped texture calls add their own time to spentInDriver, which timeOf() takes off
 * again. The figures then go through median() or slowTenth() to report().
 */
#include "bench/speed/meter.h"

#include <SDL_opengles2.h>

#include <algorithm>
#include <ctime>
#include <numeric>

#include "Classes/scene/preload.h"
#include "engine/base/log.h"
#include "engine/draw/screen.h"
#include "engine/stage/stage.h"
#include "tests/story/story_run.h"

namespace {

// A running total that is never reset; timeOf() uses only its growth between two readings.
double spentInDriver = 0;
// Points at the local vector of framesOf() while that runs. When null, frames are still timed but
// their times are dropped.
speed::Times* frames = nullptr;
speed::Clock frameClock = speed::Clock::processor;

double millisOf(clockid_t clock) {
  timespec now{};
  ::clock_gettime(clock, &now);
  return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}
double threadMillis() { return millisOf(CLOCK_THREAD_CPUTIME_ID); }

template <class Call, class... Arguments>
void inDriver(Call call, Arguments... arguments) {
  const double before = threadMillis();
  call(arguments...);
  spentInDriver += threadMillis() - before;
}

// Takes a copy, since it sorts. The share must stay below 1, or the index passes the end. Five
// times with a share of 0.5 give index 2, the middle one; ten give index 5, the upper of the two
// in the middle.
double quantile(speed::Times times, double share) {
  if (times.empty()) throw std::logic_error("nothing was measured");
  std::ranges::sort(times);
  return times[static_cast<size_t>(share * static_cast<double>(times.size()))];
}

// The frame is never ended: all that is left by then is to hand the lists to the driver.
void drawLists(engine::Screen& screen) {
  engine::Painter& painter = screen.beginFrame();
  if (engine::Scene* scene = engine::Stage::get().scenes.onStage()) scene->visit(painter, {}, 1);
}

}  // namespace

// While the lists are built, the driver works only for new pictures. The linker leads those calls here.
extern "C" {

// With the linker's wrap option, the __real_ names lead to GL's own functions. A further wrapped
// call needs both this declaration and its __wrap_ function.
decltype(glTexImage2D) __real_glTexImage2D;
decltype(glTexSubImage2D) __real_glTexSubImage2D;
decltype(glDeleteTextures) __real_glDeleteTextures;

void __wrap_glTexImage2D(GLenum target, GLint level, GLint kind, GLsizei width, GLsizei height, GLint border,
                         GLenum format, GLenum type, const void* pixels) {
  inDriver(__real_glTexImage2D, target, level, kind, width, height, border, format, type, pixels);
}

void __wrap_glTexSubImage2D(GLenum target, GLint level, GLint x, GLint y, GLsizei width, GLsizei height,
                            GLenum format, GLenum type, const void* pixels) {
  inDriver(__real_glTexSubImage2D, target, level, x, y, width, height, format, type, pixels);
}

void __wrap_glDeleteTextures(GLsizei count, const GLuint* names) {
  inDriver(__real_glDeleteTextures, count, names);
}

}  // extern "C"

namespace speed {

void playTimed(const Start& start, const Story::Run& run) {
  engine::setLogLevel(engine::LogLevel::warning);
  play(start, [&run](Player& player) {
    engine::Stage& stage = engine::Stage::get();
    // It stays until the process ends, as the stage's steps do.
    engine::Screen* screen = engine::Screen::open({.width = static_cast<int>(stage.frameSize().width),
                                                   .height = static_cast<int>(stage.frameSize().height)})
                                 .release();
    if (!screen) player.fail("there is no GL");
    // The step keeps the bare pointer, which is why the screen was released from its owner above.
    engine::Stage::addStep(engine::Stage::Step::draw, [screen](float) { drawLists(*screen); });
    StoryRun::aroundFrame = [](const std::function<void()>& frame) {
      const double time = timeOf(frame, frameClock);
      if (frames) frames->push_back(time);
    };
    // Loaded before the story runs, so that this work does not land in its figures.
    Preloader::getInstance()->loadall();  // as the title does
    player.waitUntil("all is preloaded", [] { return Preloader::getInstance()->getLoadPer() >= 100; });
    run(player);
  });
}

// On the processor clock, if the thread's time grows by 12 ms and 5 of them went to the driver,
// the result is 7. The wall clock takes nothing off.
double timeOf(const std::function<void()>& work, Clock clock) {
  const auto now = [clock] {
    return clock == Clock::wall ? millisOf(CLOCK_MONOTONIC) : threadMillis() - spentInDriver;
  };
  const double before = now();
  work();
  return now() - before;
}

// Calls must not be nested: the inner one would end the recording of the outer one.
Times framesOf(const std::function<void()>& playing, Clock clock) {
  Times times;
  frames = &times;
  frameClock = clock;
  playing();
  frames = nullptr;
  return times;
}

double median(Times times) { return quantile(std::move(times), 0.5); }
double slowTenth(Times times) { return quantile(std::move(times), 0.9); }
double sum(const Times& times) { return std::accumulate(times.begin(), times.end(), 0.0); }

void report(const std::string& what, double figure, double limit, const char* unit,
            const std::string& remark) {
  std::printf("  %-44s %8.2f %-2s  at most %4g %-2s  %s\n", what.c_str(), figure, unit, limit, unit,
              remark.c_str());
  // A figure equal to the limit passes. The failure does not end the test, so the figures after it
  // are still printed.
  if (figure > limit) ADD_FAILURE() << "MISSED: " << what;
}

}  // namespace speed
