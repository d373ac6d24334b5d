#include "engine/draw/picture.h"

#include <SDL_image.h>
#include <zlib.h>

#include <array>
#include <limits>
#include <memory>

#include "engine/files/file_source.h"

namespace engine {
namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
using Stream = std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)>;

bool isPng(std::string_view bytes) { return bytes.starts_with("\x89PNG\r\n\x1a\n"); }
bool isJpeg(std::string_view bytes) { return bytes.starts_with("\xff\xd8"); }

// High byte first. 0 when the bytes end too early.
unsigned numberAt(std::string_view bytes, size_t place, size_t length) {
  unsigned number = 0;
  if (place + length > bytes.size()) return 0;
  for (const unsigned char byte : bytes.substr(place, length)) number = number << 8 | byte;
  return number;
}

std::optional<Picture> ofSize(unsigned width, unsigned height) {
  constexpr unsigned kLargest = 16384;
  if (width < 1 || height < 1 || width > kLargest || height > kLargest) return std::nullopt;
  return Picture{static_cast<int>(width), static_cast<int>(height), {}};
}

// Each way of coding has its own marker for the start of a frame. One in their row means something else.
bool startsFrame(unsigned marker) { return marker >= 0xffc0 && marker <= 0xffc7 && marker != 0xffc4; }

// A JPEG file is a row of segments, each with a marker and its length; one of them starts the frame, and the
// pixels come after it.
std::optional<Picture> measureJpeg(std::string_view bytes) {
  constexpr unsigned kFirstTables = 0xffc0, kFirstArithmetic = 0xffc8, kPixels = 0xffda;
  for (size_t place = 2; numberAt(bytes, place, 1) == 0xff; place += 2 + numberAt(bytes, place + 2, 2)) {
    while (numberAt(bytes, place, 2) == 0xffff) ++place;  // any number of these may fill up to a marker
    const unsigned marker = numberAt(bytes, place, 2);
    if (startsFrame(marker)) return ofSize(numberAt(bytes, place + 7, 2), numberAt(bytes, place + 5, 2));
    // Out of place here: read as a segment, one of these could hide the frame that a decoder sees. Arithmetic
    // coding is as good as unused, and a few bytes of it go on for as many pixels as there are.
    if (marker < kFirstTables || (marker >= kFirstArithmetic && marker <= kPixels)) break;
  }
  return std::nullopt;
}

}  // namespace

std::optional<Picture> measureHeader(std::string_view bytes) {
  if (isPng(bytes) && bytes.substr(0, 16).ends_with("IHDR"))
    return ofSize(numberAt(bytes, 16, 4), numberAt(bytes, 20, 4));
  if (isJpeg(bytes)) return measureJpeg(bytes);
  return std::nullopt;
}

std::optional<Picture> measurePicture(std::string_view bytes) {
  const std::string_view end = isJpeg(bytes) ? "\xff\xd9" : "IEND\xae\x42\x60\x82";
  return bytes.ends_with(end) ? measureHeader(bytes) : std::nullopt;
}

bool unpacksWithin(std::string_view png, size_t most) {
  constexpr size_t kSignature = 8, kBeforeData = 8, kCheckSum = 4;
  z_stream stream{};
  if (inflateInit(&stream) != Z_OK) return false;
  size_t length = 0;
  for (size_t place = kSignature; place + kBeforeData <= png.size();
       place += kBeforeData + length + kCheckSum) {
    length = numberAt(png, place, 4);
    if (png.substr(place + 4, 4) != "IDAT") continue;
    const std::string_view data = png.substr(place + kBeforeData, length);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(data.data()));
    stream.avail_in = static_cast<uInt>(data.size());
    int state = Z_OK;
    do {
      std::array<Bytef, 1 << 15> unpacked;
      stream.next_out = unpacked.data();
      stream.avail_out = static_cast<uInt>(unpacked.size());
      state = inflate(&stream, Z_NO_FLUSH);
    } while (state == Z_OK && stream.avail_out == 0 && stream.total_out <= most);
    const bool wantsMore = state == Z_OK || state == Z_BUF_ERROR;
    if (!wantsMore || stream.total_out > most) break;
  }
  inflateEnd(&stream);
  return stream.total_out <= most;
}

std::optional<Picture> readPicture(const std::string& file) {
  const auto bytes = files().read(file);
  return bytes ? decodePicture(*bytes) : std::nullopt;
}

std::optional<Picture> decodePicture(std::string_view bytes) {
  if (bytes.size() > std::numeric_limits<int>::max()) return std::nullopt;
  // SDL's own guess finds other kinds in a broken file, whose size nobody has measured.
  const auto load = isPng(bytes) ? IMG_LoadPNG_RW : isJpeg(bytes) ? IMG_LoadJPG_RW : nullptr;
  if (!load) return std::nullopt;
  // Left to the first picture of each kind, two threads might do this at once.
  [[maybe_unused]] static const int kinds = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);
  const Stream stream(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), SDL_RWclose);
  Surface surface(stream ? load(stream.get()) : nullptr, SDL_FreeSurface);
  if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32)
    surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
  if (!surface || surface->w < 1 || surface->h < 1) return std::nullopt;

  Picture picture{surface->w, surface->h, {}};
  const size_t row = static_cast<size_t>(surface->w) * 4;
  picture.rgba.reserve(row * static_cast<size_t>(surface->h));
  for (int y = 0; y < surface->h; ++y) {
    const char* from = static_cast<const char*>(surface->pixels) + static_cast<ptrdiff_t>(y) * surface->pitch;
    picture.rgba.append(from, row);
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
