#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "engine/stage/node.h"

namespace engine {
class Skeleton;
}

// The house in a tree's top, in the skin that is on show: three windows in which players sit, and the message
// board. Its origin is the middle of its floor.
class TreeHouse : public engine::Node {
 public:
  // The seat counts from 1; the point, in the world, is where a bubble under it should begin.
  using SeatTapped = std::function<void(const std::string& id, int seat, engine::Vec2 point)>;

  static TreeHouse* create() { return engine::createWith<TreeHouse>(); }
  bool init() override;

  void seat(const std::vector<std::string>& ids, const SeatTapped& tapped);  // the first three

  enum class Board { none, plain, news };
  void showBoard(Board look);
  void addBoardButton(std::function<void()> tapped);  // unless it has one

 private:
  engine::Skeleton* back_ = nullptr;
  engine::Skeleton* front_ = nullptr;
  std::array<engine::Node*, 3> seats_{};
};
