// 10,000 moving, turning sprites of 50 pictures, by the layer and by SDL's own 2D renderer, both
// on the offscreen driver and with every frame finished before the next. "mixed": neighbours have
// different pictures, "sorted": all of one picture follow each other.
#include <SDL.h>
#include <SDL_opengles2.h>
#include <benchmark/benchmark.h>

#include <atomic>
#include <cmath>
#include <cstdlib>
#include <new>
#include <vector>

#include "engine/draw/screen.h"
#include "engine/draw/sprite.h"
#include "engine/stage/stage.h"

// Counts for the whole program and from any thread, hence atomic. The array form of new is counted
// too, as by default it calls the plain one.
static std::atomic<long> allocations{0};
[[gnu::noinline]] void* operator new(size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
// Memory from the operator new above comes from malloc, so both forms of delete must hand it to
// free.
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace engine {
namespace {

constexpr int kSprites = 10'000, kPictures = 50, kSide = 32, kWidth = 640, kHeight = 1136;

// Sorted, each picture has 10,000 / 50 = 200 sprites in a row, so sprite 399 gets picture 1.
// Mixed, it gets 399 % 50 = 49.
int pictureOf(int sprite, bool sorted) {
  return sorted ? sprite / (kSprites / kPictures) : sprite % kPictures;
}

// Four bytes a pixel: red, green, blue, alpha. The picture is an opaque disc on a clear ground:
// the corner at (-16, -16) has 512, which is not below 256, and gets alpha 0. With 50 pictures,
// picture * 5 ends at 245 and fits a byte.
std::string pixelsOf(int picture) {
  std::string pixels;
  for (int i = 0; i < kSide * kSide; ++i) {
    const int x = i % kSide - kSide / 2, y = i / kSide - kSide / 2;
    const bool inside = x * x + y * y < kSide * kSide / 4;
    for (const int channel : {picture * 5, 255 - picture * 5, i % 256, inside ? 255 : 0}) {
      pixels.push_back(static_cast<char>(channel));
    }
  }
  return pixels;
}

struct Place {
  float x, y, degrees;
};
// Depends on nothing but the sprite and the frame, so both renderers get the same motion. Sprite
// 100 in frame 0 has along = 700, which gives x 1190 - 640 = 550, y 2170 - 1136 = 1034 and 340
// degrees.
Place placeOf(int sprite, int frame) {
  const auto along = static_cast<float>(sprite * 7 + frame);
  return {std::fmod(along * 1.7f, float{kWidth}), std::fmod(along * 3.1f, float{kHeight}),
          std::fmod(along, 360.0f)};
}

void layer(benchmark::State& state) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  const auto screen = Screen::open({.width = kWidth, .height = kHeight, .waitsForDisplay = false});
  if (!screen) return state.SkipWithError("no GL");
  Stage::restart().setFrameSize({kWidth, kHeight});
  Scene* scene = Scene::create();
  std::vector<Texture*> pictures;
  for (int i = 0; i < kPictures; ++i) pictures.push_back(Texture::fromPixels(kSide, kSide, pixelsOf(i)));
  std::vector<Sprite*> sprites;
  for (int i = 0; i < kSprites; ++i) {
    sprites.push_back(Sprite::create(pictures[static_cast<size_t>(pictureOf(i, state.range(0) != 0))]));
    scene->addChild(sprites.back());
  }
  Stage::get().scenes.run(scene);
  Stage::get().frame(1 / 60.0f);

  int frame = 0;
  const auto step = [&] {
    for (int i = 0; i < kSprites; ++i) {
      const Place place = placeOf(i, frame);
      Sprite* sprite = sprites[static_cast<size_t>(i)];
      sprite->setPosition(place.x, place.y);
      sprite->setRotation(place.degrees);
    }
    ++frame;
    Stage::get().frame(1 / 60.0f);
    screen->draw();
    screen->show();
    // Waits until GL has carried out all commands; without it the loop could time little more than
    // handing them over.
    glFinish();
  };
  // Work that is done only in the first frames stays out of the times and, as the count is read
  // after it, out of the allocations.
  for (int i = 0; i < 3; ++i) step();
  const long before = allocations;
  for (auto _ : state) step();
  state.counters["calls"] = screen->statistics().drawCalls;
  // kAvgIterations divides by the number of iterations, so the figure is per frame.
  state.counters["allocations"] =
      benchmark::Counter(static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations);
  // Comes while screen is still open, as that is closed only on return.
  Stage::restart();
}

void sdl(benchmark::State& state) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_InitSubSystem(SDL_INIT_VIDEO);
  SDL_Window* window = SDL_CreateWindow("bench", 0, 0, kWidth, kHeight, SDL_WINDOW_OPENGL);
  // Without SDL_RENDERER_PRESENTVSYNC among the flags, presenting is not asked to wait for the
  // display.
  SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
  if (!renderer) return state.SkipWithError(SDL_GetError());
  SDL_RendererInfo info;
  SDL_GetRendererInfo(renderer, &info);
  // SDL picks the driver itself, so the result carries its name.
  state.SetLabel(info.name);
  std::vector<SDL_Texture*> pictures;
  for (int i = 0; i < kPictures; ++i) {
    SDL_Texture* texture =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, kSide, kSide);
    // The last argument is the length of a row in bytes: 32 * 4 = 128.
    SDL_UpdateTexture(texture, nullptr, pixelsOf(i).data(), kSide * 4);
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    pictures.push_back(texture);
  }
  int frame = 0;
  const auto step = [&] {
    SDL_RenderClear(renderer);
    for (int i = 0; i < kSprites; ++i) {
      const Place place = placeOf(i, frame);
      // SDL counts y from the top and places a box by its upper left corner. A sprite centred at
      // (100, 200) gets the box at (84, 1136 - 200 - 16 = 920). The null centre below makes it
      // turn about its middle.
      const SDL_FRect box{place.x - kSide / 2, kHeight - place.y - kSide / 2, kSide, kSide};
      SDL_RenderCopyExF(renderer, pictures[static_cast<size_t>(pictureOf(i, state.range(0) != 0))], nullptr,
                        &box, place.degrees, nullptr, SDL_FLIP_NONE);
    }
    ++frame;
    SDL_RenderPresent(renderer);
    glFinish();
  };
  for (int i = 0; i < 3; ++i) step();
  for (auto _ : state) step();
  // Destroying the renderer frees its textures as well, so they are not destroyed one by one.
  SDL_DestroyRenderer(renderer);
  SDL_DestroyWindow(window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// CPU time is that of the whole process, so threads of the GL driver count too. Real time decides
// how many iterations are run.
BENCHMARK(layer)
    ->ArgName("sorted")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();
BENCHMARK(sdl)
    ->ArgName("sorted")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

}  // namespace
}  // namespace engine
