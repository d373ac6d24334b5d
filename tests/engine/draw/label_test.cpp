/*
 * Checks labels by the size they report, by the quads they hand to a painter, and by the pixels
 * they leave. linesOf() counts quads for each line with a painter that draws nothing, so line
 * breaks can be read as numbers of characters. ShownLabel renders offscreen and measures the
 * rectangle that a colour covers. Tests that count characters use a bitmap font in which each one
 * is 10 wide, so a box of 10 * room holds room characters.
 */
#include "engine/draw/label.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/base/utf8.h"
#include "tests/engine/draw/null_painter.h"
#include "tests/engine/draw/offscreen.h"

namespace engine {
namespace {

float widthOf(const std::string& text, const std::string& font = "", float size = 24) {
  return Label::create(text, font, size)->size().width;
}

TEST(Label, IsAsWideAsItsCharacters) {
  for (const char* font : {"", "黑体", "arial", "none.ttf"}) {
    SCOPED_TRACE(font);
    for (const float size : {20.0f, 24.0f, 33.3f}) {
      EXPECT_EQ(widthOf("中国a", font, size) - widthOf("中国", font, size), widthOf("a", font, size));
      // A and V are a pair that many fonts move closer together, so this shows that neighbours do
      // not change a width.
      EXPECT_EQ(widthOf("AVAV", font, size), 2 * widthOf("A", font, size) + 2 * widthOf("V", font, size));
      EXPECT_NEAR(widthOf("中国", font, size), 2 * size, 2) << "the fallback holds Chinese";
    }
  }
}

TEST(Label, DrawsWhatIsValid) {
  // ff never occurs in UTF-8, and c3 and e4 b8 begin characters that are not finished; all are
  // dropped. The literal is split because the escape \xc3 would take the b as another hex digit.
  EXPECT_EQ(widthOf("a\xff\xc3"
                    "b\xe4\xb8"),
            widthOf("ab"));
  // A label's text is no pattern to fill: the same five characters count in any order.
  EXPECT_EQ(widthOf("%s %d"), widthOf("%") * 2 + widthOf("sd "));
  EXPECT_EQ(widthOf(""), 0);
  EXPECT_EQ(decodeUtf8("\xc0\x80\xed\xa0\x80\xf0\x9f\x8d\x8e"), U"\U0001f34e")
      << "overlong forms and halves are out";
}

TEST(Label, BreaksLinesAtItsBox) {
  Label* label = Label::create("one two\nthree", "", 20);
  EXPECT_EQ(label->lineCount(), 2);
  // Without a box the size follows the text, so half of two lines is the height of one.
  const float line = label->size().height / 2;
  struct Case {
    const char* text;
    const char* widest;  // the box is as wide as this
    int lines;
  };
  for (const Case& c : {Case{"one two three", "one two", 2},  //
                        {"one two three", "two th", 3},       // at spaces
                        {"一二三四五", "一二", 3},            // anywhere in Chinese
                        {"abcdefgh", "abcd", 2},              // a word that is too long
                        {"ab 一二", "ab 一", 2},
                        {"一“二三", "一二", 3},  // a quotation stays with its mark
                        {"abc", "i", 3},         // never an empty line
                        {"a\n\nb", "ab", 3}}) {
    SCOPED_TRACE(c.text);
    label->setText(c.text);
    // The height 0 leaves the height to the lines. The width is exactly that of the widest line,
    // so a line that fits with nothing to spare has to count as fitting.
    label->setBox({widthOf(c.widest, "", 20), 0});
    EXPECT_EQ(label->lineCount(), c.lines);
    EXPECT_EQ(label->size(), (Size{widthOf(c.widest, "", 20), line * static_cast<float>(c.lines)}));
  }
  label->setBox({300, 200});
  EXPECT_EQ(label->size(), (Size{300, 200}));
}

// The characters of each line that shows.
std::vector<int> linesOf(Label& label) {
  struct : NullPainter {
    void quad(const Texture*, const std::array<Vertex, 4>& corners, Blend) override {
      // A change of y begins a new line. This relies on characters of equal height, and a space
      // counts because the test fonts give it a picture.
      if (lines.empty() || corners[0].position.y != lastY) lines.push_back(0);
      lastY = corners[0].position.y;
      ++lines.back();
    }
    std::vector<int> lines;
    float lastY = 0;
  } painter;
  label.draw(painter, {}, 1);
  return painter.lines;
}

TEST(Label, ShortParagraphsHaveLinesOfLikeLength) {
  const TestFolder folder;
  folder.writePicture("mono.png", 1, {kRed});
  folder.write("mono.txt", "mono.png\na 0 0 1 1 10\n  0 0 1 1 10\n国 0 0 1 1 10\n， 0 0 1 1 10\n");
  struct Case {
    const char* text;
    int room;
    std::vector<int> lines;
  };
  // Filling each line as far as it goes would give 11 characters and then a lone one; 7 and 5 are
  // the more even split, with the space at the break not drawn.
  for (const Case& c : {Case{"aaa aaa aaa a", 12, {7, 5}},  // no last word stands alone
                        {"aa aa aa aa aa aa a", 8, {5, 5, 7}},
                        {"aaa aaa", 12, {7}},
                        {"aaaa a\naaa aaa aaa a", 12, {6, 7, 5}},  // each paragraph by itself
                        {"aaa aaa aaa aaa aaa aaa aaa aaa aaa a", 12, {7, 7, 11, 9}},
                        {"aaa aaa aaa aaa aaa aaa aaa aaa aaa aaa aaa aaa a", 12, {11, 11, 11, 11, 1}},
                        {"国国国，国国国国国国国", 10, {4, 7}},  // rather a clause than the middle
                        {"国，国国国国国国国国国", 10, {5, 6}},  // but no stump
                        {"aaaaaaaaaa a", 10, {10, 1}}}) {        // a word is never split for it
    SCOPED_TRACE(c.text);
    Label* label = Label::createWithBitmapFont("mono.txt", c.text);
    label->setBox({static_cast<float>(10 * c.room), 0});
    // The text of ten words is evened out over 4 lines, while the one of thirteen, which needs 5,
    // stays filled line by line.
    EXPECT_EQ(linesOf(*label), c.lines);
  }
}

// The search for them takes the square of the places where a line may end.
TEST(Label, VeryLongLinesStayAsTheyAre) {
  const TestFolder folder;
  folder.writePicture("mono.png", 1, {kRed});
  folder.write("mono.txt", "mono.png\n国 0 0 1 1 10\n");
  // 400 characters are still evened out to 200 and 200; 600 are left as filled, 590 and 10.
  for (const auto& [room, lines] : {std::pair{390, std::vector{200, 200}}, {590, {590, 10}}}) {
    std::string text;
    for (int i = 0; i < room + 10; ++i) text += "国";
    Label* label = Label::createWithBitmapFont("mono.txt", text);
    label->setBox({static_cast<float>(10 * room), 0});
    EXPECT_EQ(linesOf(*label), lines);
  }
}

TEST(Label, TheBeginningOfATextStandsWhereItWillStay) {
  const TestFolder folder;
  folder.writePicture("mono.png", 1, {kRed});
  folder.write("mono.txt", "mono.png\na 0 0 1 1 10\n  0 0 1 1 10\n");
  Label* label = Label::createWithBitmapFont("mono.txt", "");
  label->setBox({80, 0});
  // The whole text has 11 characters and the box holds 8, so it breaks after the first word. The
  // part shown so far breaks there too, and no letter jumps when the rest arrives.
  label->setBeginning("aaa aaaaaaa", 6);
  EXPECT_EQ(linesOf(*label), (std::vector{3, 2})) << "the second word would fit into the first line so far";
  EXPECT_EQ(label->text(), "aaa aa");
  // As a text of its own the same part fits into one line.
  label->setText("aaa aa");
  EXPECT_EQ(linesOf(*label), std::vector{6});
}

TEST(Label, DigitsComeFromAStrip) {
  const TestFolder folder;
  // From "/" to "9": 11 cells of 2 x 1
  folder.writePicture("digits.png", 22, {kRed, kRed, kRed, kRed, kRed, kRed, kRed, kRed, kRed, kRed, kRed,
                                         kRed, kRed, kRed, kRed, kRed, kRed, kRed, kRed, kRed, kRed, kRed});
  Label* label = Label::createWithStrip("12/", "digits.png", {2, 1}, '/');
  EXPECT_EQ(label->size(), (Size{6, 1}));
  // The strip runs by character code. Comma and space come before "/" and the colon follows "9",
  // so 1, 2 and 3 remain, each 2 wide.
  label->setText("1,2:3 ");
  EXPECT_EQ(label->size().width, 6) << "characters without a cell are skipped";
  // 22 pixels for 11 glyphs give a width of 2 again.
  label->setStrip("digits.png", {}, '/', 11);
  EXPECT_EQ(label->size(), (Size{6, 1})) << "the cell follows from the number of glyphs";
  label->setStrip("none.png", {2, 1}, '/');
  EXPECT_EQ(label->size().width, 0);
  EXPECT_EQ(label->text(), "1,2:3 ");
}

class ShownLabel : public OffscreenTest {
 protected:
  // The smallest rectangle around all pixels of a colour, as left, lower, right, upper.
  std::array<int, 4> inkOf(bool (*isInk)(Color)) const {
    // Starts inside out, so the first matching pixel sets all four edges; without one it stays as
    // it is here.
    std::array<int, 4> ink{100, 100, -1, -1};
    for (int y = 0; y < 100; ++y) {
      for (int x = 0; x < 100; ++x) {
        if (isInk(at(x, y)))
          ink = {std::min(ink[0], x), std::min(ink[1], y), std::max(ink[2], x), std::max(ink[3], y)};
      }
    }
    return ink;
  }
};

TEST_F(ShownLabel, LettersStandInTheirBoxAndTheOutlineAroundThem) {
  Label* label = Label::create("国", "", 40);
  label->setTextColor(kRed);
  label->setPosition(50, 50);
  scene->addChild(label);
  // Edges of letters are blended, so ink is what exceeds 100. Red also asks for little blue, which
  // keeps the mixed rim of the outline out of the letter.
  const auto red = [](Color c) { return c.r > 100 && c.b < 100; };
  const auto blue = [](Color c) { return c.b > 100; };
  draw();
  const auto letter = inkOf(red);
  // A box of 40 around 50 runs from 30 to 70, and the ink lies a little inside it.
  EXPECT_NEAR(letter[0], 33, 2);
  EXPECT_NEAR(letter[2], 67, 2);
  EXPECT_NEAR(letter[1], 33, 5);
  EXPECT_NEAR(letter[3], 67, 5);

  label->setOutline(kBlue, 3);
  draw();
  for (size_t edge = 0; edge < letter.size(); ++edge)
    EXPECT_NEAR(inkOf(red)[edge], letter[edge], 1) << "the outline lies behind";
  const auto outline = inkOf(blue);
  for (const size_t low : {0u, 1u}) EXPECT_NEAR(letter[low] - outline[low], 3, 1);
  for (const size_t high : {2u, 3u}) EXPECT_NEAR(outline[high] - letter[high], 3, 1);

  // The same place when the stage has fewer units than the screen has pixels.
  label->setOutline(kBlue, 0);
  // One unit now covers two pixels, so half the scale at half the position has to land on the same
  // pixels.
  label->setScale(0.5f);
  label->setPosition(25, 25);
  Stage::get().setDesignSize({50, 50}, Fit::exact);
  draw();
  const auto dense = inkOf(red);
  for (size_t i = 0; i < 4; ++i) EXPECT_NEAR(dense[i], letter[i], 1);
}

TEST_F(ShownLabel, BitmapFontsAndAlignment) {
  const TestFolder folder;
  folder.writePicture("font.png", 3, {kRed, kGreen, kBlue});
  folder.write("font.txt", "font.png\na 0 0 1 1 10\n国 1 0 1 1 20\n  2 0 1 1 5\nbroken\n");
  Label* label = Label::createWithBitmapFont("font.txt", "a 国x");
  // 10, 5 and 20 make 35. x has no row in the font and adds nothing, and the broken row does no
  // harm to the others.
  EXPECT_EQ(label->size(), (Size{35, 1}));
  label->setBox({95, 99});
  label->setAlignment(Align::end, Align::center);
  label->setAnchor({0, 0});
  scene->addChild(label);
  draw();
  // Aligned to the end of 95, the text begins at 60, its space at 70 and the last character at 75.
  // Centred in 99, its single row lies at 49.
  EXPECT_EQ(at(60, 49), kRed);
  EXPECT_EQ(at(70, 49), kBlue);
  EXPECT_EQ(at(75, 49), kGreen);
  EXPECT_EQ(Label::createWithBitmapFont("none.txt", "a")->size().width, 0);
}

}  // namespace
}  // namespace engine
