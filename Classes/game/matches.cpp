// Finding matches, splitting them into groups and telling their shapes.

#include <algorithm>

#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/fruit.h"
#include "engine/base/log.h"

namespace {

constexpr Cell kDirections[] = {kUp, kDown, kRight, kLeft};
constexpr Cell kRestOfSquare[] = {kUp, kUp + kRight, kRight};  // seen from its lower left piece
constexpr int kShortestLine = 3;
constexpr char kPineappleKind[] = "16";

void addOnce(Objects& pieces, GameObject* piece) {
  if (!contains(pieces, piece)) pieces.emplace_back(piece);
}

bool matchesWith(const GameObject& piece, const GameObject* other) {
  return other && other->isCrashRuleEnable() && piece.isSimilar(other->getTileType());
}

// Adds the pieces that follow this one, when they make a line with it.
void addRestOfLine(Objects& matched, const GameManage& board, const GameObject& piece, Cell step) {
  if (step == kNoStep) return;
  const auto at = [&](int distance) { return board.getObjectOf(piece.getPos() + step * distance); };
  int length = 1;
  while (matchesWith(piece, at(length))) ++length;
  if (length < kShortestLine) return;
  for (int distance = 1; distance < length; ++distance) matched.emplace_back(at(distance));
}

// Whether the other three pieces of the square above and right of a piece all pass a test.
template <class Test>
bool startsSquare(const GameManage& board, const GameObject& piece, Test test) {
  return std::ranges::all_of(kRestOfSquare,
                             [&](Cell offset) { return test(board.getObjectOf(piece.getPos() + offset)); });
}

void addRestOfSquare(Objects& pieces, const GameManage& board, const GameObject& piece) {
  for (const Cell offset : kRestOfSquare) addOnce(pieces, board.getObjectOf(piece.getPos() + offset));
}

// The lower left piece of the group's first square, or null.
const GameObject* firstSquareOf(const GameManage& board, const Objects& group) {
  for (const auto& member : group)
    if (startsSquare(board, *member, [&](const GameObject* other) { return contains(group, other); }))
      return member.get();
  return nullptr;
}

// The most members that share a row or a column. They need not touch.
int mostInOneLine(const Objects& group) {
  int most = 0;
  for (const auto& member : group) {
    int inRow = 0, inColumn = 0;
    for (const auto& other : group) {
      inRow += other->getPosY() == member->getPosY();
      inColumn += other->getPosX() == member->getPosX();
    }
    most = std::max({most, inRow, inColumn});
  }
  return most;
}

// How far a piece is from all the others, in steps. One that is off its row and its column counts half a
// step more.
float remotenessOf(const GameObject& piece, const Objects& group) {
  float sum = 0;
  for (const auto& other : group) {
    const Cell way = other->getPos() - piece.getPos();
    sum += static_cast<float>(way.length()) + (way.x != 0 && way.y != 0 ? 0.5f : 0.0f);
  }
  return sum;
}

}  // namespace

Objects GameManage::getShapeCrashObjects() const {
  Objects matched;
  for (GameObject* piece : getAllObjects()) {
    if (!piece->isCrashRuleEnable()) continue;
    for (const auto& found : getCrashObjectsOf(piece, {1, 1})) addOnce(matched, found.get());
  }
  return matched;
}

Objects GameManage::getCrashObjectsOf(GameObject* piece, Cell step) const {
  Objects matched;
  if (!piece) {
    engine::logAssertion("GameManage", "getCrashObjectsOf", __LINE__, "no piece");
    return matched;
  }
  addRestOfLine(matched, *this, *piece, {step.x, 0});
  addRestOfLine(matched, *this, *piece, {0, step.y});
  if (startsSquare(*this, *piece, [&](const GameObject* other) { return matchesWith(*piece, other); }))
    addRestOfSquare(matched, *this, *piece);
  if (!matched.empty()) matched.emplace_back(piece);
  return matched;
}

std::vector<Objects> GameManage::devideObjects(const Objects& matched) const {
  std::vector<Objects> groups;
  Objects pool = matched;
  while (!pool.empty()) {
    const Objects& group = groups.emplace_back(devideOnce(pool.front().get(), pool));
    std::erase_if(pool, [&](const auto& piece) { return contains(group, piece.get()); });
  }
  return groups;
}

// The order in which a group grows matters: its first two pieces give a line piece its direction.
Objects GameManage::devideOnce(GameObject* seed, const Objects& pool) const {
  Objects group{seed};
  for (size_t visited = 0; visited < group.size(); ++visited) {
    const Cell cell = group[visited]->getPos();
    for (const auto& piece : pool)
      if ((piece->getPos() - cell).length() == 1 && piece->isSimilar(seed->getTileType()))
        addOnce(group, piece.get());
  }

  const auto corner = std::ranges::find_if(group, [&](const auto& member) {
    return startsSquare(*this, *member, [&](const GameObject* other) {
      return other && member->isSimilar(other->getTileType()) && contains(pool, other);
    });
  });
  if (corner != group.end()) addRestOfSquare(group, *this, **corner);
  return group;
}

Shape GameManage::checkEffectType(const Objects& group) const {
  if (group.size() < 4) return Shape::plain;
  if (_isEffectRainbow(group)) return Shape::five;
  if (_isEffectT(group)) return Shape::tee;
  if (_isEffectL(group)) return Shape::corner;
  if (_isEffectTian(group)) return Shape::square;
  if (_isEffectLine(group)) return Shape::line;
  return Shape::plain;
}

bool GameManage::_isEffectRainbow(const Objects& group) const { return mostInOneLine(group) >= 5; }

bool GameManage::_isEffectT(const Objects& group) const {
  return std::ranges::any_of(group, [&](const auto& member) {
    const auto reaches = [&](Cell offset) { return contains(group, getObjectOf(member->getPos() + offset)); };
    int arms = 0;
    Cell stem;  // of three arms, the two of the bar cancel out
    for (const Cell direction : kDirections) {
      if (!reaches(direction)) continue;
      ++arms;
      stem += direction;
    }
    return arms == 4 || (arms == 3 && reaches(stem * 2));
  });
}

// Two opposite arms count too, but those are five in a line, which is asked first.
bool GameManage::_isEffectL(const Objects& group) const {
  return std::ranges::any_of(group, [&](const auto& member) {
    const auto reaches = [&](Cell offset) { return contains(group, getObjectOf(member->getPos() + offset)); };
    const auto isLongArm = [&](Cell direction) { return reaches(direction) && reaches(direction * 2); };
    return std::ranges::count_if(kDirections, isLongArm) == 2;
  });
}

bool GameManage::_isEffectTian(const Objects& group) const { return firstSquareOf(*this, group) != nullptr; }

bool GameManage::_isEffectLine(const Objects& group) const { return mostInOneLine(group) >= 4; }

GameObject* GameManage::_getCentre(const Objects& group) {
  constexpr float kTooRemote = 100;  // so a group of some thirty pieces has no centre
  GameObject* centre = nullptr;
  float least = kTooRemote;
  for (const auto& member : group) {
    const float remoteness = remotenessOf(*member, group);
    if (remoteness >= least) continue;
    least = remoteness;
    centre = member.get();
  }
  return centre;
}

engine::Vec2 GameManage::getTianCentre(const Objects& group) const {
  constexpr engine::Vec2 kUpperRight{1, 1};
  const GameObject* corner = firstSquareOf(*this, group);
  return spritePositionAt(corner ? corner->getPos() : Cell{}, kUpperRight);
}

EffectType GameManage::_getEffectType(const TileType& type) {
  if (!type.isFruit()) return EffectType::none;
  if (fruit::isRainbow(type)) return EffectType::rainbow;
  const std::string_view variant = type.variant();
  if (variant == fruit::kRow || variant == fruit::kColumn) return EffectType::line;
  if (variant == fruit::kDiamond) return EffectType::diamond;
  if (variant == fruit::kDiagonals) return EffectType::diagonals;
  return EffectType::none;
}

bool GameManage::isBaseFruit(const GameTile* tile) {
  if (!dynamic_cast<const Fruit*>(tile)) return false;
  const TileType& type = tile->getTileType();
  return type.kind() != fruit::kRainbowKind && type.variant() == fruit::kPlain;
}

bool GameManage::compareTileType(const TileType& a, const TileType& b) {
  if (a.parts().size() < 3 || b.parts().size() < 3 || !a.isSameKind(b)) return false;
  const bool isPineapple = a.category() == "obstacle" && a.kind() == kPineappleKind;
  return a.isFruit() || isPineapple || a.variant() == b.variant();
}
