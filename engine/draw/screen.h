#pragma once

#include <memory>
#include <string>

#include "engine/base/geometry.h"

struct SDL_Window;

namespace engine {

class Painter;

// A window with a GL context, and the painter that draws into it. With SDL's "offscreen" driver
// nothing is shown, but the pixels are real.
class Screen {
 public:
  // What a pixel has, in the order in which an application names them.
  struct Bits {
    int red = 8, green = 8, blue = 8, alpha = 8, depth = 24, stencil = 8;
  };
  struct Options {
    std::string title = "game";
    int width = 640;  // in pixels
    int height = 1136;
    bool resizable = false;
    bool waitsForDisplay = true;  // one frame for each picture of the display
    Bits bits{};
  };
  // Null, with a line in the log, when there is no GL to be had. Everything but drawing works
  // without a screen.
  static std::unique_ptr<Screen> open(const Options& options);
  static std::unique_ptr<Screen> open() { return open(Options{}); }
  static Screen* current();
  virtual ~Screen() = default;

  // Step 7 of a frame: the stage's scene as it stands now. What draws more goes between
  // beginFrame() and endFrame().
  void draw();
  virtual Painter& beginFrame() = 0;
  virtual void endFrame() = 0;
  virtual void show() = 0;  // hands the finished picture to the display

  virtual Size sizeInPixels() const = 0;
  // Where in those pixels the stage shows: as large as it fits in the proportions of its frame, in the
  // middle.
  Rect stageArea() const;
  virtual SDL_Window* window() const = 0;
  void setIcon(const std::string& pictureFile);
  bool isSeen() const;  // false when no display stands behind it
  // The last picture: 4 bytes a pixel, upper row first.
  virtual std::string readPixels() = 0;
  bool savePicture(const std::string& pngFile);

  // Makes the GL context anew after it was lost with everything in it, as it may happen in the
  // background. Textures and shaders come back by themselves.
  virtual bool isContextLost() const = 0;
  virtual void renewContext() = 0;

  struct Statistics {
    int drawCalls = 0;
    int vertices = 0;
  };
  virtual Statistics statistics() const = 0;  // of the last frame
};

}  // namespace engine
