#pragma once

#include <functional>
#include <vector>

#include "Classes/splash/game_object.h"

class GameManage;
struct Opening;

// Finds the moves that the game suggests. It only reads the board.
class GamePromper {
 public:
  using Hint = Objects;  // the pieces to show
  using Hints = std::vector<Hint>;
  using TypeTest = std::function<bool(const TileType&)>;
  using PairTest = std::function<bool(const TileType&, const TileType&)>;
  using Pattern = std::function<Hint(const Opening&, Cell& move)>;  // see hint_patterns.h

  // The test tells the types that the level wants.
  GamePromper(GameManage* board, TypeTest customTypeTest);

  // The best first: those of the priorities in their order, then lines of three by their score. One move may
  // come more than once. A count of 0 is taken for 1.
  Hints getBestPrompts(unsigned count) const;

  // Both can be touched, and no wall stands between them.
  bool canSlideWith(const GameObject* a, const GameObject* b) const;
  bool canSlideBy(const GameObject* piece, Cell direction) const;

  // --- The single searches
  Hints getPriority1() const { return hintsOfRank(0); }    // the rainbow piece with another,
  Hints getPriority2() const { return hintsOfRank(1); }    // with a diamond,
  Hints getPriority3() const { return hintsOfRank(2); }    // with diagonals,
  Hints getPriority4() const { return hintsOfRank(3); }    // with a line piece
  Hints getPriority5() const { return hintsOfRank(4); }    // five in a line
  Hints getPriority6() const { return hintsOfRank(5); }    // an L
  Hints getPriority6_1() const { return hintsOfRank(6); }  // a T
  Hints getPriority7() const { return hintsOfRank(7); }    // a square
  Hints getPriority8() const { return hintsOfRank(8); }    // four in a row
  Hints getPriority9() const { return hintsOfRank(9); }    // four in a column
  Hints getPriority10() const { return hintsOfRank(10); }  // a diamond with another,
  Hints getPriority11() const { return hintsOfRank(11); }  // with diagonals,
  Hints getPriority12() const { return hintsOfRank(12); }  // with a line piece
  Hints getPriority13() const { return hintsOfRank(13); }  // diagonals with others,
  Hints getPriority14() const { return hintsOfRank(14); }  // with a line piece
  Hints getPriority15() const { return hintsOfRank(15); }  // two line pieces
  Hints getPriority16() const { return hintsOfRank(16); }  // the rainbow piece with a plain fruit or another
  Hints getAll3Prompts() const;  // lines of three: the best for each cell and colour

  // --- What they are made of
  // Pairs of fruits that can be swapped, each pair once.
  Hints _getRainbowSwapPrompt(const TypeTest& partner) const;
  Hints _getEffectSwapPrompt(const PairTest& pair) const;
  static bool _hasSwapPrompt(const Hints& listed, const Hint& pair);
  Hints _getPromptsOf(const Pattern& pattern) const;  // what it finds in all openings

  // The pieces that match a type: those that follow a cell, and the other three of a square (tian) or none.
  Objects getSimilarObjectsOf(Cell cell, const TileType& type, Cell direction) const;
  Objects getSimilarObjectsOfTian(Cell cell, const TileType& type, Cell diagonal) const;

  // Special pieces count most, then what the level wants, then lying low on the board.
  int count3PromptsScore(const Hint& hint) const;
  bool comparePrompts(const Hint& a, const Hint& b) const;  // the first scores higher
  Hint getBest3Prompt(const Hints& hints) const;            // the first of the best

 private:
  using Openings = std::vector<Opening>;

  Openings findOpenings() const;
  Hints hintsOfRank(size_t rank) const;
  Hints hintsOfRank(size_t rank, const Openings& openings) const;
  Hints linesOfThree(const Openings& openings) const;
  Hints swapsOf(const TypeTest& first, const PairTest& pair) const;

  GameManage* gameManage;
  TypeTest customTypeTest;
};
