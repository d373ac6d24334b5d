#include "engine/draw/gl_textures.h"

#include <SDL_opengles2.h>

#include <algorithm>
#include <mutex>

namespace engine {
namespace {

// No power of two: the rows of a picture would fall on the same cache lines in software drivers.
constexpr int kPageSide = 2000;
constexpr int kLargestOnPage = 256;  // bigger pictures get a texture of their own
constexpr int kBorder = 1;           // repeats the edge, so that smooth sampling finds no neighbour

struct Discarded {
  std::mutex mutex;
  std::vector<GpuCopy> copies;
};

// Never destroyed: textures may still go when the program ends.
Discarded& discarded() {
  static auto* list = new Discarded;
  return *list;
}

// Copies pixels with their alpha multiplied in; also onto themselves.
void multiplyAlpha(const unsigned char* from, unsigned char* to, int count) {
  for (int i = 0; i < count; ++i, from += 4, to += 4) {
    const unsigned alpha = from[3];
    if (alpha == 255 && from == to) continue;
    for (int channel = 0; channel < 3; ++channel) {
      to[channel] = static_cast<unsigned char>((from[channel] * alpha + 127) / 255);
    }
    to[3] = from[3];
  }
}

unsigned newTexture(int width, int height, bool smooth, const void* pixels) {
  GLuint name = 0;
  glGenTextures(1, &name);
  glBindTexture(GL_TEXTURE_2D, name);
  const GLint filter = smooth ? GL_LINEAR : GL_NEAREST;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
  return name;
}

}  // namespace

void discard(const GpuCopy& copy) {
  Discarded& list = discarded();
  const std::lock_guard lock(list.mutex);
  list.copies.push_back(copy);
}

// Fills shelves from below. A place that became free is taken again by the next picture that
// fills most of it, which is the usual case: screens come and go with the same pictures.
struct GlTextures::Page {
  struct Shelf {
    int y, height, used;
  };
  struct Place {
    int x, y, width, height;
  };

  unsigned name = 0;
  int pictures = 0;
  int top = 0;
  std::vector<Shelf> shelves;
  std::vector<Place> free;

  bool take(int width, int height, Place& place) {
    for (auto& hole : free) {
      if (hole.width < width || hole.height < height || hole.width * hole.height > width * height * 3 / 2)
        continue;
      place = hole;
      hole = free.back();
      free.pop_back();
      return true;
    }
    for (auto& shelf : shelves) {
      if (shelf.height < height || shelf.height > height * 5 / 4 + 2 || shelf.used + width > kPageSide)
        continue;
      place = {shelf.used, shelf.y, width, height};
      shelf.used += width;
      return true;
    }
    if (top + height > kPageSide) return false;
    shelves.push_back({top, height, width});
    place = {0, top, width, height};
    top += height;
    return true;
  }

  void giveBack(const Place& place) {
    if (--pictures > 0) {
      free.push_back(place);
      return;
    }
    top = 0;
    shelves.clear();
    free.clear();
  }
};

GlTextures::GlTextures(unsigned context) : context_(context) {}
GlTextures::~GlTextures() = default;  // the GL frees everything with its context

const GpuCopy& GlTextures::place(const Texture& texture) {
  Texture::Data& data = texture.data();
  if (data.copy.context == context_) return data.copy;
  data.needPixels();
  const bool small = data.width <= kLargestOnPage && data.height <= kLargestOnPage;
  if (!data.smooth || !small || !placeOnPage(data)) placeAlone(data);
  if (!data.source.empty()) std::string().swap(data.pixels);
  return data.copy;
}

bool GlTextures::placeOnPage(Texture::Data& data) {
  const int width = data.width + 2 * kBorder, height = data.height + 2 * kBorder;
  Page::Place place{};
  size_t index = 0;
  while (index < pages_.size() && !pages_[index]->take(width, height, place)) ++index;
  if (index == pages_.size()) {
    auto page = std::make_unique<Page>();
    page->name = newTexture(kPageSide, kPageSide, true, nullptr);
    page->take(width, height, place);
    pages_.push_back(std::move(page));
  }
  Page& page = *pages_[index];
  ++page.pictures;

  const size_t row = static_cast<size_t>(width) * 4;
  buffer_.resize(row * static_cast<size_t>(height));
  auto* to = reinterpret_cast<unsigned char*>(buffer_.data());
  const auto* from = reinterpret_cast<const unsigned char*>(data.pixels.data());
  for (int y = 0; y < height; ++y, to += row) {
    const int source = std::clamp(y - kBorder, 0, data.height - 1);
    multiplyAlpha(from + static_cast<ptrdiff_t>(source) * data.width * 4, to + 4, data.width);
    std::copy_n(to + 4, 4, to);
    std::copy_n(to + row - 8, 4, to + row - 4);
  }
  glBindTexture(GL_TEXTURE_2D, page.name);
  glTexSubImage2D(GL_TEXTURE_2D, 0, place.x, place.y, width, height, GL_RGBA, GL_UNSIGNED_BYTE,
                  buffer_.data());

  constexpr float kSide = kPageSide;
  data.copy = {context_,
               page.name,
               static_cast<int>(index),
               place.x,
               place.y,
               place.width,
               place.height,
               {static_cast<float>(place.x + kBorder) / kSide, static_cast<float>(place.y + kBorder) / kSide},
               {static_cast<float>(data.width) / kSide, static_cast<float>(data.height) / kSide}};
  return true;
}

void GlTextures::placeAlone(Texture::Data& data) {
  // Pixels that can be read again are not kept, so they need no copy.
  std::string pixels = data.source.empty() ? data.pixels : std::move(data.pixels);
  auto* bytes = reinterpret_cast<unsigned char*>(pixels.data());
  multiplyAlpha(bytes, bytes, data.width * data.height);
  data.copy = {};
  data.copy.context = context_;
  data.copy.name = newTexture(data.width, data.height, data.smooth, bytes);
}

void GlTextures::collect() {
  Discarded& list = discarded();
  const std::lock_guard lock(list.mutex);
  for (const GpuCopy& copy : list.copies) {
    if (copy.context != context_) continue;
    if (copy.page < 0) {
      glDeleteTextures(1, &copy.name);
    } else {
      pages_[static_cast<size_t>(copy.page)]->giveBack({copy.x, copy.y, copy.width, copy.height});
    }
  }
  list.copies.clear();
}

}  // namespace engine
