#include "engine/draw/picture.h"

#include <SDL_image.h>

#include <limits>
#include <memory>

#include "engine/files/file_source.h"

namespace engine {
namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

}  // namespace

std::optional<Picture> readPicture(const std::string& file) {
  const auto bytes = files().read(file);
  return bytes ? decodePicture(*bytes) : std::nullopt;
}

std::optional<Picture> decodePicture(std::string_view bytes) {
  if (bytes.empty() || bytes.size() > std::numeric_limits<int>::max()) return std::nullopt;
  SDL_RWops* stream = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
  if (!stream) return std::nullopt;
  const Surface read(IMG_Load_RW(stream, 1), SDL_FreeSurface);
  if (!read) return std::nullopt;
  const Surface surface(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
  if (!surface || surface->w < 1 || surface->h < 1) return std::nullopt;

  Picture picture{surface->w, surface->h, {}};
  const size_t row = static_cast<size_t>(surface->w) * 4;
  picture.rgba.resize(row * static_cast<size_t>(surface->h));
  for (int y = 0; y < surface->h; ++y) {
    const char* from = static_cast<const char*>(surface->pixels) + static_cast<ptrdiff_t>(y) * surface->pitch;
    picture.rgba.replace(row * static_cast<size_t>(y), row, from, row);
  }
  return picture;
}

bool writePng(const Picture& picture, const std::string& path) {
  const Surface surface(
      SDL_CreateRGBSurfaceWithFormatFrom(const_cast<char*>(picture.rgba.data()), picture.width,
                                         picture.height, 32, picture.width * 4, SDL_PIXELFORMAT_RGBA32),
      SDL_FreeSurface);
  return surface && IMG_SavePNG(surface.get(), path.c_str()) == 0;
}

}  // namespace engine
