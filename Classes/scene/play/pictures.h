#pragma once

#include <string>

#include "engine/draw/sprite.h"

namespace engine {
class Label;
}

// A level is put together in code, from pictures and strips of digits. Neither of these gives null: a
// picture that is missing is logged and shows nothing.

engine::Sprite* addPicture(engine::Node& parent, const std::string& file, engine::Vec2 middle, int z = 0,
                           int tag = engine::Node::kNoTag);

struct Digits {
  const char* picture;
  engine::Size cell;
  char first;
};
inline constexpr Digits kSmallDigits{"fonts/tool_num.png", {16, 20}, '+'};  // with plus and minus

engine::Label* addDigits(engine::Node& parent, const Digits& digits, int number, engine::Vec2 middle,
                         int z = 0, int tag = engine::Node::kNoTag);

inline engine::Vec2 middleOf(const engine::Node& node) {
  return {node.size().width / 2, node.size().height / 2};
}
