#pragma once

#include <compare>
#include <cstdlib>
#include <optional>
#include <string_view>

// A cell of the board, or a step from one cell to another. x counts from the left, y from the bottom.
// Cells are ordered by x, then y.
struct Cell {
  int x = 0;
  int y = 0;

  friend constexpr auto operator<=>(const Cell&, const Cell&) = default;
  friend constexpr Cell operator+(Cell a, Cell b) { return {a.x + b.x, a.y + b.y}; }
  friend constexpr Cell operator-(Cell a, Cell b) { return {a.x - b.x, a.y - b.y}; }
  friend constexpr Cell operator*(Cell step, int times) { return {step.x * times, step.y * times}; }
  constexpr Cell operator-() const { return {-x, -y}; }
  constexpr Cell& operator+=(Cell step) { return *this = *this + step; }
  int length() const { return std::abs(x) + std::abs(y); }  // in straight steps
};

inline constexpr Cell kNoStep{0, 0};
inline constexpr Cell kUp{0, 1};
inline constexpr Cell kDown{0, -1};
inline constexpr Cell kLeft{-1, 0};
inline constexpr Cell kRight{1, 0};
// In the order in which blasts and honeycombs reach them.
inline constexpr Cell kEightNeighbours[] = {kUp, kDown, kRight, kLeft, {1, 1}, {1, -1}, {-1, 1}, {-1, -1}};

// "3,-1", as maps write cells and steps. Nothing without two parts; further ones are ignored.
std::optional<Cell> readCell(std::string_view text);
