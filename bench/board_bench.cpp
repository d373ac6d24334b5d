// What a full board of 9 x 9 costs the engine thread, as CPU time. Frames include the walk that drawing
// makes, but nothing is drawn. A frame in mid-cascade is to stay under 500 us, a hint search under 200 us.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "Classes/audio/audio.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/game_promper.h"
#include "Classes/splash/board_timings.h"
#include "engine/base/log.h"
#include "engine/stage/stage.h"
#include "tests/board/board_text.h"
#include "tests/board/long_play/allocations.h"
#include "tests/engine/draw/null_painter.h"
#include "tests/framework/data_folder.h"

namespace {

constexpr float kFrame = 1.0f / 60;

double threadMicroseconds() {
  timespec now{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return static_cast<double>(now.tv_sec) * 1e6 + static_cast<double>(now.tv_nsec) / 1e3;
}

// Random fruits of six colours, with the rules running.
class FullBoard final : private CrashDelegate {
 public:
  FullBoard() {
    engine::setLogLevel(engine::LogLevel::error);
    audio_sound_enable(false);
    std::srand(1);
    engine::Stage& stage = engine::Stage::restart();
    stage.scenes.run(engine::Scene::create());
    stage.frame(kFrame);

    const BoardText text{.object = Rows(9, "?????????"), .refill = "?"};
    folder_.put("TileMap/bench.tmx", mapFileOf(text));
    board_ = GameManage::create("TileMap/bench.tmx", text.elements);
    board_->setCrashDelegate(this);
    board_->setPromptsEnabled(false);
    stage.scenes.top()->addChild(board_);
    stage.scenes.top()->schedule("rules", engine::TimerPlan::every(0),
                                 [this](float seconds) { board_->updateLogic(seconds); });
    settle();
  }
  ~FullBoard() { engine::Stage::restart(); }

  GameManage* operator->() const { return board_; }

  void frame() {
    engine::Stage::get().frame(kFrame);
    engine::Stage::get().scenes.top()->visit(painter_, {}, 1);
  }
  void settle() {
    do frame();
    while (!board_->isTouchAble());
  }
  void crushRows(int rows) {
    for (GameObject* piece : board_->getAllObjects())
      if (piece->getPosY() < rows) board_->crashFromTop(piece, DURATION_CRASH, CrashKind::effect, "", "");
    board_->touchChess();
  }

 private:
  void onNoMoves(bool) override {
    crushRows(9);
    board_->unlock();
  }

  DataFolder folder_;
  engine::NullPainter painter_;
  GameManage* board_ = nullptr;
};

void settledFrame(benchmark::State& state) {
  FullBoard board;
  const int64_t before = allocationsMade();
  for (auto _ : state) board.frame();
  const auto made = static_cast<double>(allocationsMade() - before);
  state.counters["allocations"] = made / static_cast<double>(state.iterations());
}
BENCHMARK(settledFrame)->Unit(benchmark::kMicrosecond);

// The lower half goes again and again; all above it falls, and matches follow by chance. The frames in which
// a crush or the falls begin cost far more than the mean, so the slowest of a hundred is given too.
void frameInMidCascade(benchmark::State& state) {
  FullBoard board;
  std::vector<double> times;
  times.reserve(static_cast<size_t>(state.max_iterations));
  for (auto _ : state) {
    const double start = threadMicroseconds();
    if (board->isTouchAble()) board.crushRows(4);
    board.frame();
    times.push_back(threadMicroseconds() - start);
  }
  std::sort(times.begin(), times.end());
  state.counters["us_of_1_in_100"] = times[times.size() * 99 / 100];
  state.counters["us_of_1_in_1000"] = times[times.size() * 999 / 1000];
}
BENCHMARK(frameInMidCascade)->Unit(benchmark::kMicrosecond);

// On another board every so often. It asks for more hints than there are, so that no search is left out.
void wholeHintSearch(benchmark::State& state) {
  FullBoard board;
  int searches = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(board->getPromper()->getBestPrompts(1000));
    if (++searches % 200 != 0) continue;
    state.PauseTiming();
    board.crushRows(9);
    board.settle();
    state.ResumeTiming();
  }
}
BENCHMARK(wholeHintSearch)->Unit(benchmark::kMicrosecond);

// From the hit on all 81 pieces through all the frames until the last one is gone.
void crushOfAFullBoard(benchmark::State& state) {
  FullBoard board;
  for (auto _ : state) {
    board->lock();
    board.crushRows(9);
    for (float seconds = 0; seconds < DURATION_CRASH + kFrame; seconds += kFrame) board.frame();
    state.PauseTiming();
    board->unlock();
    board.settle();
    state.ResumeTiming();
  }
}
BENCHMARK(crushOfAFullBoard)->Unit(benchmark::kMicrosecond)->Iterations(500);

}  // namespace
