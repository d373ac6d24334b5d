#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Pixels of a picture: 4 bytes each (red, green, blue, alpha), upper row first.
struct Picture {
  int width = 0;
  int height = 0;
  std::string rgba;
};

// Both may be called on any thread. Nothing when there is no readable picture.
std::optional<Picture> readPicture(const std::string& file);
std::optional<Picture> decodePicture(std::string_view bytes);
// What the header of a PNG or JPEG file says, without pixels. Nothing for other files.
std::optional<Picture> measureHeader(std::string_view bytes);
std::optional<Picture> measurePicture(std::string_view bytes);  // nothing for one that was cut off, either
// Whether a PNG's pixels are no more bytes than this. Any number of them can follow the last row, and a
// decoder unpacks them all.
bool unpacksWithin(std::string_view png, size_t most);
bool writePng(const Picture& picture, const std::string& path);

}  // namespace engine
