#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <memory>
#include <ostream>
#include <string>

#include "engine/draw/picture.h"
#include "engine/draw/screen.h"
#include "engine/draw/texture.h"
#include "engine/files/file_source.h"
#include "engine/stage/stage.h"

// The GL driver never frees what it loads for itself.
extern "C" [[gnu::used, gnu::visibility("default")]] inline const char* __lsan_default_suppressions() {
  return "leak:swrast_dri\nleak:libEGL\nleak:libGLX\nleak:libLLVM\nleak:libgallium\n";
}

namespace engine {

inline void PrintTo(const Color& c, std::ostream* out) {
  *out << "(" << int{c.r} << ", " << int{c.g} << ", " << int{c.b} << ", " << int{c.a} << ")";
}

constexpr Color kBlack{0, 0, 0}, kRed{255, 0, 0}, kGreen{0, 255, 0}, kBlue{0, 0, 255}, kWhite{};

inline std::string pixelsOf(std::initializer_list<Color> colors) {
  std::string pixels;
  for (const Color& color : colors) {
    for (const uint8_t channel : {color.r, color.g, color.b, color.a})
      pixels.push_back(static_cast<char>(channel));
  }
  return pixels;
}

// A fresh stage of 100 x 100 units, drawn into 100 x 100 real pixels without a display.
class OffscreenTest : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_NE(screen(), nullptr) << "no GL context without a display";
    Stage::restart().setFrameSize({100, 100});
    scene = Scene::create();
    Stage::get().scenes.run(scene);
    Stage::get().frame(1 / 60.0f);
  }
  void TearDown() override { Stage::restart(); }

  static Screen* screen() {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    static auto* only = Screen::open({.width = 100, .height = 100}).release();
    return only;
  }

  void draw() {
    screen()->draw();
    pixels = screen()->readPixels();
  }
  // The colour at a point of the stage, in the last drawn picture; y counts up.
  Color at(int x, int y) const {
    const auto* p = reinterpret_cast<const uint8_t*>(pixels.data()) + ((99 - y) * 100 + x) * 4;
    return {p[0], p[1], p[2], p[3]};
  }

  Scene* scene = nullptr;
  std::string pixels;
};

// A folder of its own in which a test puts its files; files() reads from there.
class TestFolder {
 public:
  TestFolder() {
    std::filesystem::create_directories(path_);
    setFileSource(looseFiles(path_, {path_}));
  }
  ~TestFolder() {
    setFileSource(nullptr);
    TextureCache::get().clear();
    FrameCache::get().clear();
    std::filesystem::remove_all(path_);
  }
  const std::string& path() const { return path_; }
  void write(const std::string& name, const std::string& bytes) const {
    ASSERT_TRUE(writeFile(path_ + name, bytes));
  }
  void writePicture(const std::string& name, int width, std::initializer_list<Color> colors) const {
    const int height = static_cast<int>(colors.size()) / width;
    ASSERT_TRUE(writePng({width, height, pixelsOf(colors)}, path_ + name));
  }

 private:
  std::string path_ = testing::TempDir() + "draw_test_" + std::to_string(getpid()) + "/";
};

}  // namespace engine
