/*
 * Checks how pictures are read, measured, limited and cached, without drawing. The fixture's
 * folder becomes the file source, and its end clears the texture and frame caches, so no test sees
 * the pictures of another. Names relative to the folder count as the game's own, while full paths
 * count as coming from elsewhere and meet limits on size and decoding effort. jpegOf() and pngOf()
 * put together files at the edge of those limits.
 */
#include "engine/draw/texture.h"

#include <gtest/gtest.h>
#include <zlib.h>

#include "engine/draw/sprite.h"
#include "tests/engine/draw/offscreen.h"

// None of these needs a GL context.
namespace engine {
namespace {

class Pictures : public testing::Test {
 protected:
  TestFolder folder;
};

TEST_F(Pictures, MissingAndBrokenOnesAreNull) {
  folder.writePicture("good.png", 2, {kRed, kGreen});
  const auto good = files().read("good.png");
  ASSERT_TRUE(good);
  folder.write("cut.png", good->substr(0, good->size() / 2));
  folder.write("text.png", "this is no picture");
  for (const char* name : {"", "none.png", "cut.png", "text.png"}) {
    SCOPED_TRACE(name);
    EXPECT_EQ(TextureCache::get().load(name), nullptr);
    EXPECT_EQ(Sprite::create(std::string(name)), nullptr);
    EXPECT_EQ(Sprite::create(std::string(name), Rect{0, 0, 1, 1}), nullptr);
  }
  EXPECT_EQ(Sprite::createWithFrame("none"), nullptr);
  // The same name has failed above, and that failure must not be remembered.
  folder.writePicture("none.png", 1, {kRed});
  EXPECT_NE(Sprite::create("none.png"), nullptr) << "a picture may arrive while the game runs";
}

TEST_F(Pictures, AreMeasuredByTheirHeader) {
  using namespace std::string_literals;
  // The suffix s keeps the zero bytes, at which a plain literal would end. The length 4 counts its
  // own two bytes, which leaves ff c0 as content to be skipped.
  const std::string comment = "\xff\xfe\x00\x04\xff\xc0"s;  // its two bytes look like the start of a frame
  // The height comes before the width: 04 70 is 1136 and 02 80 is 640.
  const std::string frame = "\xff\xc2\x00\x08\x08\x04\x70\x02\x80\x00"s;
  const auto jpeg = measurePicture("\xff\xd8" + comment + frame + "\xff\xd9");
  ASSERT_TRUE(jpeg);
  EXPECT_EQ(std::pair(jpeg->width, jpeg->height), std::pair(640, 1136));
  EXPECT_TRUE(measureHeader("\xff\xd8" + comment + "\xff\xff" + frame)) << "bytes that only fill";
  EXPECT_FALSE(measureHeader("\xff\xd8\xff\xd0" + comment + frame)) << "a marker that no decoder skips";
  const std::string largeFrame = "\xff\xc1\x00\x08\x08\x40\x00\x40\x00\x00"s;  // coded in another way
  // 40 00 is 16384, while the frame behind it would give 640.
  EXPECT_EQ(measureHeader("\xff\xd8" + largeFrame + frame)->width, 16384) << "the first one counts";
  EXPECT_FALSE(measureHeader("\xff\xd8\xff\xca\x00\x08\x08\x04\x70\x02\x80\x00"s + frame)) << "arithmetic";
  EXPECT_FALSE(measureHeader("\xff\xd8\xff\xda\x00\x02"s + frame)) << "hidden in the pixels";
  EXPECT_FALSE(measurePicture("\xff\xd8" + comment + frame)) << "cut off";
  EXPECT_FALSE(measurePicture("\xff\xd8" + comment + "\xff\xd9")) << "no frame";
  EXPECT_FALSE(measurePicture("\xff\xd8\xff\xfe\xff\xff\xff\xd9")) << "a segment longer than the file";
}

// A few bytes of a player's picture could fill the memory of everybody who sees it.
TEST_F(Pictures, FromElsewhereAreSmall) {
  const auto write = [this](const std::string& name, int width) {
    ASSERT_TRUE(writePng({width, 1, std::string(static_cast<size_t>(width) * 4, 'x')}, folder.path() + name));
  };
  write("large.png", 2048);
  write("too_large.png", 2049);
  EXPECT_NE(TextureCache::get().load(folder.path() + "large.png"), nullptr);
  EXPECT_EQ(TextureCache::get().load(folder.path() + "too_large.png"), nullptr);
  // The same file by its relative name, for which the limit of 2048 does not hold.
  EXPECT_NE(TextureCache::get().load("too_large.png"), nullptr) << "the game's own";
}

// 16 x 16 grey pixels that come in this many scans, with 11 bytes for each.
std::string jpegOf(int scans) {
  using namespace std::string_literals;
  // A table of 17 bytes: sixteen counts, of which the first says one code of one bit, and then the
  // value 0 for that code.
  const std::string oneCode = "\x01"s + std::string(16, '\0');  // the bit 0 says: nothing more in this block
  // The first scan is part of this beginning, so the loop below adds one fewer than asked for.
  std::string bytes = "\xff\xd8\xff\xdb\x00\x43\x00"s + std::string(64, '\x01') +
                      "\xff\xc2\x00\x0b\x08\x00\x10\x00\x10\x01\x01\x11\x00"s + "\xff\xc4\x00\x14\x00"s +
                      oneCode + "\xff\xc4\x00\x14\x10"s + oneCode +
                      "\xff\xda\x00\x08\x01\x01\x00\x00\x00\x00\x0f"s;
  while (--scans > 0) bytes += "\xff\xda\x00\x08\x01\x01\x00\x01\x3f\x00\x0f"s;
  return bytes + "\xff\xd9";
}

// One pixel, and behind it as many bytes more.
std::string pngOf(const std::string& onePixel, size_t more) {
  // A PNG begins with 8 bytes of signature and 25 of IHDR, and ends with 12 of IEND. Both are
  // taken over from the given picture, so its header still promises one pixel whatever the data
  // holds.
  constexpr size_t kHeader = 33, kEnd = 12;
  // One filter byte and four channels are the 5 bytes of the only row.
  const std::string pixels(5 + more, '\0');
  // compressBound() gives the room needed at worst; compress() sets size to what it used, and the
  // rest is cut off afterwards.
  uLongf size = compressBound(pixels.size());
  std::string data = "IDAT" + std::string(size, '\0');
  compress(reinterpret_cast<Bytef*>(data.data() + 4), &size, reinterpret_cast<const Bytef*>(pixels.data()),
           pixels.size());
  data.resize(4 + size);
  const auto number = [](uLong value) {
    // PNG stores numbers as four bytes, the highest first.
    std::string text;
    for (int shift = 24; shift >= 0; shift -= 8) text += static_cast<char>(value >> shift);
    return text;
  };
  // The checksum covers the type and the data but not the length, which is why data begins with
  // IDAT.
  const uLong sum = crc32(0, reinterpret_cast<const Bytef*>(data.data()), static_cast<uInt>(data.size()));
  return onePixel.substr(0, kHeader) + number(size) + data + number(sum) +
         onePixel.substr(onePixel.size() - kEnd);
}

// Each of these could keep a decoder busy for minutes, or fill gigabytes, with a few thousand bytes.
TEST_F(Pictures, FromElsewhereAreQuicklyDecoded) {
  using namespace std::string_literals;
  folder.writePicture("plain.png", 1, {kRed});
  // Puts empty chunks of one kind right behind the header. As they hold nothing, their number
  // alone decides.
  const auto pngWith = [png = files().read("plain.png").value()](int chunks, const std::string& kind) {
    constexpr size_t kHeader = 33;
    std::string bytes = png.substr(0, kHeader);
    while (chunks-- > 0) bytes += "\0\0\0\0"s + kind + "\0\0\0\0"s;
    return bytes + png.substr(kHeader);
  };
  std::string drawing = "<svg width='4000' height='4000'/>";
  // 0x101 and the two bytes of the length itself make 0x103, the 01 03 in the last case.
  drawing.resize(0x101, ' ');  // shorter, its length would hold a 0, at which a reader of text stops
  const struct {
    const char* what;
    std::string bytes;
    bool isShown;
  } cases[] = {
      {"100 scans", jpegOf(100), true},
      {"101 scans", jpegOf(101), false},
      {"5 packed texts", pngWith(5, "zTXt"), true},
      {"6 packed texts", pngWith(6, "zTXt"), false},
      {"6 packed texts of the other kind", pngWith(6, "iTXt"), false},
      {"a colour profile", pngWith(1, "iCCP"), true},
      {"2 colour profiles", pngWith(2, "iCCP"), false},
      {"a few bytes behind the last row", pngOf(pngWith(0, ""), 1000), true},
      {"50 MB behind the last row", pngOf(pngWith(0, ""), 50 << 20), false},
      {"a drawing in the comment of a broken JPEG",
       "\xff\xd8\xff\xfe\x01\x03"s + drawing + "\xff\xc0\x00\x0b\x08\x00\x10\x00\x10\x01\x01\x11\x00"s,
       false},
  };
  for (const auto& [what, bytes, isShown] : cases) {
    folder.write("head", bytes);
    // The cases share one path, so without this load() could answer with the picture of the case
    // before.
    TextureCache::get().clear();
    // The full path makes this a picture from elsewhere.
    EXPECT_EQ(TextureCache::get().load(folder.path() + "head") != nullptr, isShown) << what;
  }
}

TEST_F(Pictures, ChangingOneKeepsThePlaceAndTakesTheSize) {
  folder.writePicture("a.png", 2, {kRed, kGreen});
  Sprite* sprite = Sprite::create();
  EXPECT_EQ(sprite->size(), (Size{0, 0}));
  sprite->setPosition(3, 4);
  EXPECT_FALSE(sprite->setPicture("none.png"));
  EXPECT_TRUE(sprite->setPicture("a.png"));
  EXPECT_EQ(sprite->size(), (Size{2, 1}));
  EXPECT_FALSE(sprite->setFrame("none"));
  EXPECT_EQ(sprite->size(), (Size{2, 1}));
  EXPECT_EQ(sprite->position(), (Vec2{3, 4}));
}

TEST_F(Pictures, TheCacheKeepsWhatIsHeld) {
  auto& cache = TextureCache::get();
  folder.writePicture("a.png", 1, {kRed});
  folder.writePicture("b.png", 2, {{0, 0, 0, 7}, kBlue});
  std::filesystem::create_directory(folder.path() + "kit");
  folder.writePicture("kit/c.png", 1, {kRed});
  // Only this one is held outside the cache; the next two are not.
  const Held<Texture> a = cache.load("a.png");
  cache.load("b.png");
  cache.load("kit/c.png");
  EXPECT_EQ(cache.load("a.png"), a.get());
  // The argument spares what lies below kit/, and the call without it removes that picture too.
  cache.removeUnused("kit/");
  EXPECT_NE(cache.find("kit/c.png"), nullptr);
  cache.removeUnused();
  EXPECT_EQ(cache.find("kit/c.png"), nullptr);
  EXPECT_NE(cache.find("a.png"), nullptr);
  EXPECT_EQ(cache.find("b.png"), nullptr);

  // A replacement that cannot be read changes nothing, as the old alpha shows.
  EXPECT_FALSE(cache.replace("a.png", "none.png"));
  EXPECT_EQ(a->alphaAt(0, 0), 255);
  EXPECT_TRUE(cache.replace("a.png", "b.png"));
  EXPECT_EQ(a->alphaAt(0, 0), 7) << "what shows the path changes";
  // The texture has become 2 wide, so x 2 lies outside and reads as 0.
  EXPECT_EQ(a->alphaAt(2, 0), 0);

  cache.remove("a.png");
  // 1 x 1 is a.png itself and b.png would be 2 x 1, so remove() ends the replacement as well.
  EXPECT_EQ(cache.load("a.png")->size(), (Size{1, 1})) << "a removed path is read again";
}

TEST_F(Pictures, APathStaysReplacedWhenItIsLoadedLater) {
  folder.writePicture("a.png", 1, {kRed});
  folder.writePicture("b.png", 2, {kRed, kBlue});
  // Nothing is loaded under this path yet, so the replacement has to be remembered for the path
  // and not for a texture.
  EXPECT_TRUE(TextureCache::get().replace("a.png", "b.png"));
  EXPECT_EQ(TextureCache::get().load("a.png")->size(), (Size{2, 1}));
}

TEST_F(Pictures, TheSheetAddedLastWinsAName) {
  folder.writePicture("sheets.png", 4, {kRed, kRed, kRed, kRed});
  // Both sheets name their frame x, and the rectangle tells which of them answers.
  const auto list = [](const char* rect) {
    return std::string(
               "<plist><dict><key>picture</key><string>sheets.png</string><key>frames</key><dict>"
               "<key>x</key><string>") +
           rect + "</string></dict></dict></plist>";
  };
  folder.write("one.plist", list("{0,0,1,1}"));
  folder.write("two.plist", list("{1,0,2,1}"));
  auto& frames = FrameCache::get();
  EXPECT_FALSE(frames.addSheet("none.plist"));
  ASSERT_TRUE(frames.addSheet("one.plist"));
  ASSERT_TRUE(frames.addSheet("two.plist"));
  Sprite* sprite = Sprite::createWithFrame("x");
  ASSERT_NE(sprite, nullptr);
  EXPECT_EQ(sprite->size(), (Size{2, 1}));
  // An empty file holds no frame, so x can come only from the sheet read before. Adding that sheet
  // again makes it the last one, and its rectangle wins.
  folder.write("one.plist", "");
  EXPECT_TRUE(frames.addSheet("one.plist")) << "it is not read again";
  EXPECT_EQ(frames.find("x")->rect, (Rect{0, 0, 1, 1}));
  EXPECT_EQ(sprite->size(), (Size{2, 1})) << "shown sprites keep their picture";
  frames.removeSheet("one.plist");
  frames.removeSheet("none.plist");
  // With the first sheet gone the name falls back to the second, and removing an unknown sheet
  // changes nothing.
  EXPECT_EQ(frames.find("x")->rect, (Rect{1, 0, 2, 1}));
  frames.removeSheet("two.plist");
  EXPECT_EQ(frames.find("x"), nullptr);
}

}  // namespace
}  // namespace engine
