#pragma once

#include <array>

#include "engine/stage/node.h"

struct PostItem;

// The marquee of notices (gong gao): they run through its band one after the other, and are used up by that.
// It hides when none is left.
class GongGaoNode : public engine::Node {
 public:
  static constexpr int kPlayerNotices = 1;
  static constexpr int kSystemNotices = 2;

  static GongGaoNode* create(int kind) { return engine::createWith<GongGaoNode>(kind); }
  static GongGaoNode* addTo(engine::Node& screen, int kind);  // at its place near the top
  using Node::init;
  bool init(int kind);

  void wake();  // for Command::notices: starts it again, unless it runs

 private:
  void textShow();
  void hornFlashing();

  int flashIndex_ = 0;
  int noticeKind_ = 0;
  std::array<engine::Node*, 3> hornImages_{};
  engine::Node* clipNode_ = nullptr;
};

// One notice as a row of labels, which begins at the node's origin.
class TextNode : public engine::Node {
 public:
  static TextNode* create(const PostItem& item) { return engine::createWith<TextNode>(item); }
  using Node::init;
  bool init(const PostItem& item);
  int textWidth() const { return static_cast<int>(width_); }

 private:
  void append(const std::string& text, engine::Color color, float gap);

  float width_ = 0;
};
