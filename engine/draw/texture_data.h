#pragma once

#include <string>

#include "engine/draw/pending_picture.h"
#include "engine/draw/picture.h"
#include "engine/draw/texture.h"

namespace engine {

// Where a picture lies in the GL's memory: a texture of its own, or a part of a page that it
// shares with other small ones. Belongs to the GL context of that number; 0 is none.
struct GpuCopy {
  unsigned context = 0;
  unsigned name = 0;
  int page = -1;
  int x = 0, y = 0, width = 0, height = 0;  // on the page, with the border
  Vec2 offset;
  Vec2 scale{1, 1};
};

struct Texture::Data {
  ~Data() { dropCopy(); }

  std::string path;
  std::string source;  // the file from which the pixels can be read again; "": they are kept
  int width = 0;
  int height = 0;
  std::string pixels;                       // may be empty once they are in the GL's memory
  std::shared_ptr<PendingPicture> pending;  // brings them when they are first needed
  bool smooth = true;
  GpuCopy copy;

  void set(Picture picture);
  const std::string& needPixels();  // read again if need be
  void dropCopy();                  // the GL gets it again when it is next drawn
};

}  // namespace engine
