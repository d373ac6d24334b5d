#pragma once

#include <memory>
#include <string>

#include "engine/stage/node.h"

namespace engine {

enum class Align { start, center, end };

// A text on the stage. Its size is right as soon as it is asked for, with and without a window.
// Widths have no kerning: a text is as wide as its characters.
class Label : public Node {
 public:
  // A font is a name ("arial", "黑体", "") or a .ttf path; an unknown one gets the game's own
  // (font.h). Creation never fails.
  static Label* create(const std::string& text, const std::string& font, float fontSize);
  // From our own bitmap font: a text file with the picture in its first line, then
  // `character x y w h advance` a line.
  static Label* createWithBitmapFont(const std::string& file, const std::string& text);
  // Glyphs of equal size in a row, in ASCII order from first; characters without a glyph are
  // skipped. With a cell width of 0 the picture's width is shared by the number of glyphs given.
  static Label* createWithStrip(const std::string& text, const std::string& picture, Size cell, char first,
                                int glyphs = 0);

  Label();
  ~Label() override;

  const std::string& text() const;
  void setText(const std::string& text);
  // Shows the first characters, each where it will stand in the whole text. text() is what shows.
  void setBeginning(const std::string& whole, size_t characters);
  void setFont(const std::string& font);
  std::string font() const;
  void setFontSize(float size);
  float fontSize() const;
  void setStrip(const std::string& picture, Size cell, char first, int glyphs = 0);
  void setTextColor(Color color);
  Color textColor() const;
  void setOutline(Color color, int width);   // width 0: none
  void setShadow(Color color, Vec2 offset);  // a soft one; alpha 0: none

  // A text that is too large for its room shrinks, down to 60 % of the font size. What does not fit
  // even then is cut off with "…", and that is logged as an error unless it may be cut.
  // Wraps at the width; a height of 0 is free. 0 × 0: no box.
  void setBox(Size box);
  Size box() const;
  void setWidest(float width);  // without a box: never wraps, and the label is as large as its text
  void setMayCut(bool may);     // for what players wrote
  // Paragraphs that wrap into two to four lines get lines of like length that rather end with a clause,
  // unless this says no.
  void setEven(bool even);
  float shownFontSize() const;
  void setAlignment(Align horizontal, Align vertical);
  int lineCount() const;
  void takeAfter(const Label& other);  // its text, font, colours and room

  void draw(Painter& painter, const Transform& toWorld, float opacity) override;

 private:
  struct Data;
  std::unique_ptr<Data> data_;
};

}  // namespace engine
