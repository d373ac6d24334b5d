#pragma once

#include <string>
#include <vector>

#include "engine/draw/label.h"

// A text as a block of lines, one label each. It is made for Chinese: it breaks between any two
// characters, and can indent paragraphs by two of them. Settings take effect at the next setString().
class MultipleLabel : public engine::Node {
 public:
  struct INDEX_STRU {  // a line
    int start = 0;     // in bytes, as is the length
    int length = 0;
    int indent = 0;
  };

  static MultipleLabel* create(const std::string& text, float width, float gap, float fontSize, int autoTab,
                               int firstLineTab);
  // The dimensions are the widest a line may be and the room between lines. The anchor is that of each
  // line; its x aligns them.
  static MultipleLabel* labelWithString(const std::string& text, engine::Size dimensions, engine::Vec2 anchor,
                                        std::string font, float fontSize, int autoTab, int firstLineTab);
  void InitLabel(const std::string& text, engine::Size dimensions, engine::Vec2 anchor, std::string font,
                 float fontSize);

  const std::string& getString() const { return text_; }
  void setString(const std::string& text);
  void setStringSize(const std::string& text);  // only breaks the lines and takes their size
  const std::vector<INDEX_STRU>& lines() const { return lines_; }

  void setColor(engine::Color color) override;
  void setOpacity(int opacity) override;  // of the present lines only

  // On: the lines fill the node's box. Off: they hang down from its position.
  bool getLabelMode() const { return labelMode_; }
  void setLabelMode(bool on) { labelMode_ = on; }
  // Not 0: indents the paragraphs after the first, when the lines are aligned left.
  virtual int getAutoTab() const { return autoTab_; }
  virtual void setAutoTab(int on) { autoTab_ = on; }
  virtual int getFirstLineTab() const { return firstLineTab_; }
  virtual void setFirstLineTab(int on) { firstLineTab_ = on; }
  // Not 0: a backslash and an "n" break the line too.
  virtual int getTransMeanCharN() const { return transMeanCharN_; }
  virtual void setTransMeanCharN(int on) { transMeanCharN_ = on; }

 private:
  size_t breakLengthAt(std::string_view rest) const;
  float lineHeight() const { return fontSize_ + dimensions_.height; }

  int autoTab_ = 0;
  int firstLineTab_ = 0;
  int transMeanCharN_ = 1;
  bool labelMode_ = true;
  std::string font_;
  float fontSize_ = 0;
  engine::Size dimensions_;
  engine::Vec2 lineAnchor_;
  std::string text_;
  std::vector<INDEX_STRU> lines_;
  std::vector<engine::Held<engine::Label>> labels_;
};
