#pragma once

#include <memory>
#include <vector>

#include "engine/draw/texture_data.h"

namespace engine {

// The pictures in the memory of one GL context. Small ones share pages, so that a screen full of
// different pictures and glyphs is drawn in few calls.
class GlTextures {
 public:
  explicit GlTextures(unsigned context);
  ~GlTextures();

  // Puts the picture into the GL's memory if it is not there.
  const GpuCopy& place(const Texture& texture);
  // Frees what was discarded since the last frame.
  void collect();

 private:
  struct Page;
  bool placeOnPage(Texture::Data& data);
  void placeAlone(Texture::Data& data);

  const unsigned context_;
  std::vector<std::unique_ptr<Page>> pages_;
  std::string buffer_;
};

// The copy is no longer needed; it stays until its context's next frame. Any thread.
void discard(const GpuCopy& copy);

}  // namespace engine
