/*
 * Loads pictures into shared textures and hands out named parts of them. TextureCache keeps one
 * Texture for a path, and FrameCache finds frames by name in sheets that refer to such textures. A
 * texture has its size from the start, while its pixels may come later: needPixels() takes them
 * from a pending decode or reads the source again. Files whose path begins with a slash must pass
 * isModest() before they are decoded.
 */
#include "engine/draw/texture.h"

#include <algorithm>
#include <map>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "engine/draw/gl_textures.h"
#include "engine/draw/screen.h"
#include "engine/draw/texture_data.h"
#include "engine/files/file_source.h"
#include "engine/files/property_list.h"

namespace engine {
namespace {

// Any other file was downloaded.
bool isOurs(const std::string& file) { return !file.starts_with('/'); }

int count(std::string_view bytes, std::string_view part) {
  int found = 0;
  for (size_t place = bytes.find(part); place != bytes.npos; place = bytes.find(part, place + 1)) ++found;
  return found;
}

// A few bytes can unpack to gigabytes or keep a decoder busy for minutes. A downloaded picture must show
// first that it is small, and that it has no more scans or packed extras than an honest one.
bool isModest(std::string_view bytes) {
  constexpr int kLargest = 2048, kMostScans = 100, kMostTexts = 5, kMostProfiles = 1;
  const auto size = measureHeader(bytes);
  if (!size || size->width > kLargest || size->height > kLargest) return false;
  const bool isJpeg = bytes.starts_with('\xff');
  if (isJpeg) return count(bytes, "\xff\xda") <= kMostScans;
  // 2048 x 2048 pixels of 8 bytes are 33554432; the limit is 41943040, which leaves room for the
  // filter byte of each row.
  constexpr size_t kMostBytes = 40 << 20;  // the largest has 32 MB, of 16 bits a colour
  // The bytes are searched without parsing chunks, so a chance hit in packed data counts as well.
  // Unpacking comes last, when the cheaper tests have passed.
  return count(bytes, "zTXt") + count(bytes, "iTXt") <= kMostTexts && count(bytes, "iCCP") <= kMostProfiles &&
         unpacksWithin(bytes, kMostBytes);
}

std::optional<Picture> decode(const std::string& file, std::string_view bytes) {
  return isOurs(file) || isModest(bytes) ? decodePicture(bytes) : std::nullopt;
}

std::optional<Picture> readPixels(const std::string& file) {
  const auto bytes = files().read(file);
  return bytes ? decode(file, *bytes) : std::nullopt;
}

// The size is all that is needed at once. The pixels are decoded meanwhile; where nothing is drawn, only when
// somebody asks for them. A downloaded file must prove to be whole first.
bool readInto(Texture::Data& data, const std::string& file) {
  auto bytes = files().read(file);
  if (!bytes) return false;
  // Our own file is just measured if possible, and decoded in full if that fails. A downloaded one
  // goes through decode() at once and so arrives with its pixels.
  auto picture = isOurs(file) ? measurePicture(*bytes) : std::nullopt;
  if (!picture) picture = decode(file, *bytes);
  if (!picture) return false;
  data.source = file;
  data.set(std::move(*picture));
  // Empty pixels mean that the picture was just measured. bytes is moved away here, so nothing may
  // read it afterwards. Without a screen no decoding starts, and needPixels() reads source
  // instead.
  if (data.pixels.empty() && Screen::current()) data.pending = PendingPicture::start(std::move(*bytes));
  return true;
}

}  // namespace

void Texture::Data::set(Picture picture) {
  // The GL copy and a pending decode belong to the earlier picture and must not outlast it.
  dropCopy();
  width = picture.width;
  height = picture.height;
  pixels = std::move(picture.rgba);
  pending = nullptr;
}

const std::string& Texture::Data::needPixels() {
  const size_t bytes = static_cast<size_t>(width) * static_cast<size_t>(height) * 4;
  // A 2 x 2 picture is complete with 16 bytes; another length means that the pixels haven't
  // arrived yet.
  if (pixels.size() == bytes) return pixels;
  auto picture = pending ? std::exchange(pending, nullptr)->take() : readPixels(source);
  if (picture && picture->width == width && picture->height == height) {
    pixels = std::move(picture->rgba);
  } else {
    log(LogLevel::error, "draw", "the picture is gone: " + source);
    // Blank pixels of the right size keep the indexing in alphaAt() within bounds, and the next
    // call finds them complete instead of reading and logging again.
    pixels.assign(bytes, '\0');
  }
  return pixels;
}

void Texture::Data::dropCopy() {
  if (copy.context) discard(copy);
  copy = {};
}

Texture* Texture::fromPixels(int width, int height, std::string rgba) {
  if (width < 1 || height < 1 ||
      rgba.size() != static_cast<size_t>(width) * static_cast<size_t>(height) * 4) {
    log(LogLevel::error, "draw", "a texture's pixels don't match its size");
    return nullptr;
  }
  auto* texture = new Texture;
  texture->data_->set({width, height, std::move(rgba)});
  texture->autorelease();
  return texture;
}

Texture::Texture() : data_(std::make_unique<Data>()) {}
Texture::~Texture() = default;

Size Texture::size() const { return {static_cast<float>(data_->width), static_cast<float>(data_->height)}; }
const std::string& Texture::path() const { return data_->path; }

void Texture::setSmooth(bool smooth) {
  if (data_->smooth == smooth) return;
  data_->smooth = smooth;
  // The GL copy belongs to the old setting; the pixels stay.
  data_->dropCopy();
}

int Texture::alphaAt(int x, int y) const {
  if (x < 0 || y < 0 || x >= data_->width || y >= data_->height) return 0;
  // In a picture 4 wide, x 1 and y 2 give pixel 9, whose alpha is byte 9 * 4 + 3 = 39. The cast
  // below keeps values above 127 from turning negative.
  const size_t pixel = static_cast<size_t>(y) * static_cast<size_t>(data_->width) + static_cast<size_t>(x);
  return static_cast<unsigned char>(data_->needPixels()[pixel * 4 + 3]);
}

// --- TextureCache

struct TextureCache::State {
  std::unordered_map<std::string, Held<Texture>> textures;
  std::unordered_map<std::string, std::string> replaced;  // path -> the picture that it shows
};

TextureCache::TextureCache() : state_(std::make_unique<State>()) {}
TextureCache::~TextureCache() = default;

TextureCache& TextureCache::get() {
  static auto* cache = new TextureCache;
  return *cache;
}

Texture* TextureCache::find(const std::string& path) const {
  const auto found = state_->textures.find(path);
  return found == state_->textures.end() ? nullptr : found->second.get();
}

// A texture is known by the path asked for, even when replace() has put another picture behind it.
// A failed load leaves no entry, so the next call tries again.
Texture* TextureCache::load(const std::string& path) {
  if (Texture* known = find(path)) return known;
  if (path.empty()) return nullptr;
  const auto replaced = state_->replaced.find(path);
  const std::string& source = replaced == state_->replaced.end() ? path : replaced->second;
  auto texture = Held<Texture>::adopt(new Texture);
  if (!readInto(texture->data(), source)) {
    log(LogLevel::warning, "draw", "no picture: " + source);
    return nullptr;
  }
  texture->data().path = path;
  return (state_->textures[path] = std::move(texture)).get();
}

bool TextureCache::replace(const std::string& path, const std::string& otherPicture) {
  // Read first, so that a failure changes nothing. A texture already loaded gets the new pixels in
  // place, so whoever holds it sees them; otherwise load() finds the entry in replaced.
  auto picture = readPixels(otherPicture);
  if (!picture) return false;
  state_->replaced[path] = otherPicture;
  if (Texture* shown = find(path)) {
    shown->data().source = otherPicture;
    shown->data().set(std::move(*picture));
  }
  return true;
}

void TextureCache::remove(const std::string& path) {
  // Whoever still holds the texture keeps it; the next load() makes another object, from the
  // path's own file again.
  state_->textures.erase(path);
  state_->replaced.erase(path);
}

void TextureCache::removeUnused(const std::string& keptFolder) {
  std::erase_if(state_->textures, [&keptFolder](const auto& entry) {
    const auto& [path, texture] = entry;
    // A count of 1 is the cache's own reference, so nobody else holds the texture. An empty
    // keptFolder protects nothing.
    return texture->referenceCount() == 1 && (keptFolder.empty() || !path.starts_with(keptFolder));
  });
}

void TextureCache::clear() { *state_ = {}; }

// --- FrameCache

struct FrameCache::State {
  struct Sheet {
    std::string list;
    std::map<std::string, Frame> frames;
  };
  std::vector<Sheet> sheets;  // the last one wins a name

  void add(const std::string& list, const ValueMap& content, Texture* texture) {
    Sheet sheet{list, {}};
    for (const auto& [name, rect] : valueAt(content, "frames").asMap()) {
      sheet.frames[name] = {texture, parseRect(rect.asText())};
    }
    sheets.push_back(std::move(sheet));
  }

  auto position(const std::string& list) {
    return std::find_if(sheets.begin(), sheets.end(),
                        [&list](const Sheet& sheet) { return sheet.list == list; });
  }
};

FrameCache::FrameCache() : state_(std::make_unique<State>()) {}
FrameCache::~FrameCache() = default;

FrameCache& FrameCache::get() {
  static auto* cache = new FrameCache;
  return *cache;
}

bool FrameCache::addSheet(const std::string& list) {
  auto& sheets = state_->sheets;
  if (const auto known = state_->position(list); known != sheets.end()) {
    // Moves a known sheet to the end without reading it again: A, B, C become B, C, A, and A now
    // wins its names.
    std::rotate(known, known + 1, sheets.end());
    return true;
  }
  const ValueMap content = readPropertyList(list);
  const std::string picture = valueAt(content, "picture").asText();
  Texture* texture = picture.empty() ? nullptr : TextureCache::get().load(folderOf(list) + picture);
  if (!texture) {
    log(LogLevel::error, "draw", "no frame sheet: " + list);
    return false;
  }
  state_->add(list, content, texture);
  return true;
}

bool FrameCache::addSheet(const std::string& list, Texture* texture) {
  if (!texture) return false;
  removeSheet(list);
  state_->add(list, readPropertyList(list), texture);
  return true;
}

void FrameCache::removeSheet(const std::string& list) {
  if (const auto known = state_->position(list); known != state_->sheets.end()) state_->sheets.erase(known);
}

const Frame* FrameCache::find(const std::string& name) const {
  // Searched from the end, where the newest sheet stands. The pointer leads into the sheet, so it
  // must not be used after that sheet is removed.
  for (auto sheet = state_->sheets.rbegin(); sheet != state_->sheets.rend(); ++sheet) {
    const auto frame = sheet->frames.find(name);
    if (frame != sheet->frames.end()) return &frame->second;
  }
  return nullptr;
}

void FrameCache::clear() { *state_ = {}; }

}  // namespace engine
