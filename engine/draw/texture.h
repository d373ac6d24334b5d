#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/counted.h"
#include "engine/base/geometry.h"

namespace engine {

// A picture as it can be drawn. Its size is known without a GL context too; the pixels go to the
// GL when they are first drawn, and again after a lost context.
class Texture : public Counted {
 public:
  // From raw pixels, 4 bytes each (red, green, blue, alpha), upper row first.
  static Texture* fromPixels(int width, int height, std::string rgba);

  Texture();
  ~Texture() override;

  Size size() const;
  const std::string& path() const;  // "" when it was made from pixels
  void setSmooth(bool smooth);      // linear (default) or nearest sampling
  // Alpha of a pixel, 0 to 255; y counts from the top.
  int alphaAt(int x, int y) const;

  struct Data;  // for the caches and the painter
  Data& data() const { return *data_; }

 private:
  std::unique_ptr<Data> data_;
};

// Textures by path.
class TextureCache {
 public:
  static TextureCache& get();

  Texture* load(const std::string& path);  // null when there is no readable picture
  Texture* find(const std::string& path) const;
  // Everything that shows the path, now or later, shows the other picture from now on. False,
  // and no change, when that one cannot be read.
  bool replace(const std::string& path, const std::string& otherPicture);
  // Forgets a path: what shows it keeps its picture, the next load reads the file again.
  void remove(const std::string& path);
  // Those that nobody else holds. What lies in the kept folder stays.
  void removeUnused(const std::string& keptFolder = "");
  void clear();

 private:
  TextureCache();
  ~TextureCache();
  struct State;
  std::unique_ptr<State> state_;
};

// A part of a texture; rect counts in pixels from the upper left corner.
struct Frame {
  Held<Texture> texture;
  Rect rect;
};

// Named parts of textures, from sheets: a property list with "picture" and "frames"
// (name -> "{x,y,w,h}").
class FrameCache {
 public:
  static FrameCache& get();

  // Of two sheets with the same frame name, the one added last wins. Adding a sheet again puts
  // its frames in place again without reading the file.
  bool addSheet(const std::string& list);
  bool addSheet(const std::string& list, Texture* texture);  // whatever picture the list names
  void removeSheet(const std::string& list);
  const Frame* find(const std::string& name) const;
  void clear();

 private:
  FrameCache();
  ~FrameCache();
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace engine
