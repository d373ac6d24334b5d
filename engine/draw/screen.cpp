/*
 * Opens an SDL window with an OpenGL ES 2 context and draws the stage's scene into it. Screen
 * holds what can be done through its virtual methods, while GlScreen owns window, context and
 * painter. A frame goes from beginFrame() through the scene's visit() to endFrame(), and show()
 * then swaps the window's buffers. The screen opened last is registered as the current one until
 * it is destroyed.
 */
#include "engine/draw/screen.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/base/log.h"
#include "engine/draw/gl_painter.h"
#include "engine/draw/picture.h"
#include "engine/input/custom_events.h"
#include "engine/stage/stage.h"

#include <SDL_opengles2.h>

namespace engine {
namespace {

Screen* currentScreen = nullptr;

class GlScreen final : public Screen {
 public:
  bool open(const Options& options) {
    // Under X11 only EGL is sure to have OpenGL ES.
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return failed("no video");
    // The destructor undoes just what was reached, so a failure further down needs no cleanup
    // here.
    isInitialised_ = true;
    // SDL reads these attributes when it creates the window and the context, so they must be set
    // before both.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_RED_SIZE, options.bits.red);
    SDL_GL_SetAttribute(SDL_GL_GREEN_SIZE, options.bits.green);
    SDL_GL_SetAttribute(SDL_GL_BLUE_SIZE, options.bits.blue);
    SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, options.bits.alpha);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, options.bits.depth);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, options.bits.stencil);
    const Uint32 flags =
        SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | (options.resizable ? SDL_WINDOW_RESIZABLE : 0);
    window_ = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                               options.width, options.height, flags);
    if (!window_) return failed("no window");
    // Kept because renewContext() must set the swap interval again for the new context.
    waitsForDisplay_ = options.waitsForDisplay;
    return makeContext();
  }

  ~GlScreen() override {
    // The painter goes first, while its context still exists, and the context before its window.
    painter_.reset();
    if (context_) SDL_GL_DeleteContext(context_);
    if (window_) SDL_DestroyWindow(window_);
    if (isInitialised_) SDL_QuitSubSystem(SDL_INIT_VIDEO);
    // A screen opened later may have taken the place, and that entry must stay.
    if (currentScreen == this) currentScreen = nullptr;
  }

  Painter& beginFrame() override {
    SDL_GL_MakeCurrent(window_, context_);
    // readPixels() works with this size too, that of the last frame begun.
    SDL_GL_GetDrawableSize(window_, &width_, &height_);
    painter_->begin(Stage::get().windowSize(), stageArea());
    return *painter_;
  }
  void endFrame() override { painter_->end(); }
  void show() override { SDL_GL_SwapWindow(window_); }

  Size sizeInPixels() const override {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window_, &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
  }
  SDL_Window* window() const override { return window_; }

  std::string readPixels() override {
    const size_t row = static_cast<size_t>(width_) * 4;
    std::string lowerFirst(row * static_cast<size_t>(height_), '\0');
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, lowerFirst.data());
    std::string pixels(lowerFirst.size(), '\0');
    // GL delivers the lower row first, so the rows are copied in reverse: of 3 rows, row 0 is
    // taken from 3 - 1 - 0 = 2.
    for (size_t y = 0; y < static_cast<size_t>(height_); ++y) {
      std::memcpy(pixels.data() + y * row, lowerFirst.data() + (static_cast<size_t>(height_) - 1 - y) * row,
                  row);
    }
    return pixels;
  }

  bool isContextLost() const override {
    // Failing to make the context current counts as lost too, and the painter is then not asked.
    return SDL_GL_MakeCurrent(window_, context_) != 0 || painter_->isContextLost();
  }

  // The window stays. The event is raised only once a new context and a usable painter are there.
  void renewContext() override {
    painter_.reset();
    if (context_) SDL_GL_DeleteContext(context_);
    context_ = nullptr;
    if (makeContext()) raiseEvent(kRendererRecreated);
  }

  Statistics statistics() const override { return painter_->statistics(); }

 private:
  bool makeContext() {
    context_ = SDL_GL_CreateContext(window_);
    if (!context_) return failed("no GL context");
    SDL_GL_SetSwapInterval(waitsForDisplay_ ? 1 : 0);
    painter_ = std::make_unique<GlPainter>();
    return painter_->isUsable() || failed("no shaders");
  }

  static bool failed(const char* what) {
    log(LogLevel::error, "draw", std::string(what) + ": " + SDL_GetError());
    return false;
  }

  bool isInitialised_ = false;
  bool waitsForDisplay_ = true;
  SDL_Window* window_ = nullptr;
  SDL_GLContext context_ = nullptr;
  std::unique_ptr<GlPainter> painter_;
  int width_ = 0;
  int height_ = 0;
};

}  // namespace

std::unique_ptr<Screen> Screen::open(const Options& options) {
  auto screen = std::make_unique<GlScreen>();
  // A half-opened screen is destroyed here and never becomes current.
  if (!screen->open(options)) return nullptr;
  currentScreen = screen.get();
  return screen;
}

Screen* Screen::current() { return currentScreen; }

Rect Screen::stageArea() const {
  const Size room = sizeInPixels(), frame = Stage::get().frameSize();
  // The smaller ratio lets the whole frame fit. A 640 x 1136 frame in 1280 x 1136 pixels gets
  // scale 1 and 320 empty pixels on either side.
  const float scale = std::min(room.width / frame.width, room.height / frame.height);
  const float width = std::round(frame.width * scale), height = std::round(frame.height * scale);
  return {std::floor((room.width - width) / 2), std::floor((room.height - height) / 2), width, height};
}

void Screen::setIcon(const std::string& pictureFile) {
  std::optional<Picture> icon = readPicture(pictureFile);
  if (!icon) return;
  // The surface borrows the pixels of icon, which must outlive it. SDL copies the picture into the
  // window, so both can go afterwards.
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon->rgba.data(), icon->width, icon->height, 32,
                                                            icon->width * 4, SDL_PIXELFORMAT_RGBA32);
  SDL_SetWindowIcon(window(), surface);
  SDL_FreeSurface(surface);
}

bool Screen::isSeen() const {
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  return driver != "offscreen" && driver != "dummy";
}

void Screen::draw() {
  Painter& painter = beginFrame();
  if (Scene* scene = Stage::get().scenes.onStage()) scene->visit(painter, Transform{}, 1);
  endFrame();
}

bool Screen::savePicture(const std::string& pngFile) {
  const Size size = sizeInPixels();
  return writePng({static_cast<int>(size.width), static_cast<int>(size.height), readPixels()}, pngFile);
}

}  // namespace engine
