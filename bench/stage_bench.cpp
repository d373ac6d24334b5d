// What a frame costs in actions, timers and the walk over the nodes. Each also counts how often a
// steady frame allocates memory: never.
#include <benchmark/benchmark.h>

#include <atomic>
#include <cstdlib>
#include <new>

#include "engine/stage/actions.h"
#include "engine/stage/stage.h"
#include "tests/engine/draw/null_painter.h"

namespace {
std::atomic<size_t> allocations{0};
}

// Not inlined: the compiler would take malloc and free for a mismatched pair.
[[gnu::noinline]] void* operator new(size_t size) {
  allocations.fetch_add(1, std::memory_order_relaxed);
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace engine {
namespace {

constexpr float kFrame = 1.0f / 60;

Scene* freshScene() {
  Stage& stage = Stage::restart();
  stage.scenes.run(Scene::create());
  stage.frame(kFrame);
  return stage.scenes.top();
}

// Steps frames, the first of which pay for what they grow.
void runFrames(benchmark::State& state) {
  Stage& stage = Stage::get();
  for (int i = 0; i < 10; ++i) stage.frame(kFrame);
  const size_t before = allocations;
  for (auto _ : state) stage.frame(kFrame);
  state.counters["allocations"] =
      static_cast<double>(allocations - before) / static_cast<double>(state.iterations());
  Stage::restart();
}

void addNodes(Node* parent, int64_t count, const std::function<void(Node*, int)>& prepare) {
  for (int i = 0; i < count; ++i) {
    Node* node = Node::create();
    parent->addChild(node);
    prepare(node, i);
  }
}

void movingNodes(benchmark::State& state) {
  addNodes(freshScene(), state.range(0), [](Node* node, int i) {
    i % 2 ? node->run(moveBy(1e6f, {90, 30})) : node->run(ease::out(rotateBy(1e6f, 90), 2));
  });
  runFrames(state);
}
BENCHMARK(movingNodes)->Arg(10000)->Unit(benchmark::kMicrosecond);

void repeatedSequences(benchmark::State& state) {
  addNodes(freshScene(), state.range(0), [](Node* node, int i) {
    const float seconds = 0.1f + static_cast<float>(i % 7) / 50;
    node->run(repeatForEver(sequence({moveBy(seconds, {0, 3}), moveBy(seconds, {0, -3}), call([] {})})));
  });
  runFrames(state);
}
BENCHMARK(repeatedSequences)->Arg(10000)->Unit(benchmark::kMicrosecond);

void timers(benchmark::State& state) {
  static int calls;
  addNodes(freshScene(), state.range(0), [](Node* node, int i) {
    node->schedule("tick", TimerPlan::every(i % 2 ? kFrame : 0), [](float) { ++calls; });
  });
  runFrames(state);
  benchmark::DoNotOptimize(calls);
}
BENCHMARK(timers)->Arg(1000)->Unit(benchmark::kMicrosecond);

// A match starts and ends actions all the time; what is started must not cost more the more run.
void startAndStop(benchmark::State& state) {
  Scene* scene = freshScene();
  addNodes(scene, state.range(0), [](Node* node, int) { node->run(repeatForEver(wait(1))); });
  const Held<Node> node = scene->children()[static_cast<size_t>(state.range(0) / 2)];
  const Held<Action> shake = rotateBy(0.1f, 5);
  int starts = 0;
  for (auto _ : state) {
    node->run(shake.get(), 12345);
    benchmark::DoNotOptimize(node->actionByTag(12345));
    node->stopActionByTag(12345);
    if (++starts % 1000 == 0) Stage::get().frame(kFrame);
  }
  Stage::restart();
}
BENCHMARK(startAndStop)->Arg(100)->Arg(10000);

// The walk that drawing makes, with every node turned since the last frame; nothing is drawn.
void visitTurningNodes(benchmark::State& state) {
  Scene* scene = freshScene();
  addNodes(scene, state.range(0), [](Node* node, int i) { node->setRotation(static_cast<float>(i)); });
  const std::vector<Held<Node>> nodes = scene->children();
  NullPainter painter;
  for (auto _ : state) {
    for (const Held<Node>& node : nodes) node->setRotation(node->rotation() + 1);
    scene->visit(painter, {}, 1);
  }
  Stage::restart();
}
BENCHMARK(visitTurningNodes)->Arg(10000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
