// What two special pieces do when they are swapped, and the areas that pieces and boosters hit.

#include <algorithm>
#include <cstdlib>

#include "Classes/audio/audio.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/skeletons.h"
#include "Classes/splash/action_tags.h"
#include "Classes/splash/board_timings.h"
#include "engine/stage/actions.h"

using engine::Held;

namespace {

constexpr char kWebKind[] = "01";
constexpr int kPinwheelZ = 18;
constexpr float kFirstRingDelay = 0.18f;

enum class Mode {
  area,        // both pieces go, and the targets are hit in the name of the moved one
  colour,      // the rainbow piece goes, and the targets are hit in its name
  conversion,  // the rainbow piece goes; a colour has become special and goes off row by row
  pinwheel,    // both pieces go, and the pinwheel does the rest
};

void append(Tiles& tiles, const Tiles& more) { tiles.insert(tiles.end(), more.begin(), more.end()); }

void drop(Tiles& tiles, const GameTile* tile) {
  std::erase_if(tiles, [tile](const Held<GameTile>& listed) { return listed == tile; });
}

EffectType effectOf(const GameTile& piece) { return GameManage::_getEffectType(piece.getTileType()); }

// Of two special pieces of which neither is a rainbow piece. The moved one stands in the centre.
Tiles getAreaOfPair(const GameManage& board, const GameObject& moved, const GameObject& partner) {
  const auto are = [first = effectOf(moved), second = effectOf(partner)](EffectType a, EffectType b) {
    return (first == a && second == b) || (first == b && second == a);
  };
  const Cell centre = moved.getPos();
  if (are(EffectType::line, EffectType::line)) return board.getElemOfCross(centre);
  if (are(EffectType::diamond, EffectType::diamond)) return board._getRhombicObjects(centre);

  Tiles area;
  if (are(EffectType::line, EffectType::diamond)) {
    const GameObject& line = effectOf(moved) == EffectType::line ? moved : partner;
    const bool rows = line.getTileType().variant() == fruit::kRow;
    for (const int offset : {-1, 0, 1})
      append(area, rows ? board.getElemOfLine(centre.y + offset) : board.getElemOfRow(centre.x + offset));
  } else if (are(EffectType::diamond, EffectType::diagonals)) {
    for (const Cell step : {kNoStep, kUp, kDown}) append(area, board.getElemOfDiagonal(centre + step));
  } else {  // diagonals with a line or with their like: a star
    area = board.getElemOfCross(centre);
    drop(area, &moved);
    append(area, board.getElemOfDiagonal(centre));
  }
  return area;
}

// What a fruit becomes when a rainbow piece is swapped with such a piece of its colour.
const char* convertedVariant(EffectType effect) {
  if (effect == EffectType::diamond) return fruit::kBlock;
  if (effect == EffectType::diagonals) return fruit::kShortDiagonals;
  return std::rand() % 2 ? fruit::kColumn : fruit::kRow;
}

void hitTargets(GameManage& board, const Tiles& targets, Mode mode, const GameObject& moved) {
  for (const Held<GameTile>& target : targets) {
    if (mode == Mode::area)
      board.crashElem(target.get(), DURATION_CRASH, CrashKind::effect, moved.getType());
    else
      board.crashFromTop(static_cast<GameObject*>(target.get()), DURATION_CRASH, CrashKind::effect, "",
                         kRainbow);
  }
}

}  // namespace

// Two special fruits, or the rainbow piece and any fruit.
bool GameManage::canCombine(const TileType& a, const TileType& b) {
  if (fruit::isRainbow(a) || fruit::isRainbow(b)) return a.isFruit() && b.isFruit();
  return _getEffectType(a) != EffectType::none && _getEffectType(b) != EffectType::none;
}

bool GameManage::checkEffectSwapCrash() {
  if (gameObjectsList.size() != 2) return false;
  const Held<GameObject> moved = gameObjectsList[0];
  const Held<GameObject> partner = gameObjectsList[1];
  if (!canCombine(moved->getTileType(), partner->getTileType())) return false;
  const bool hasRainbow =
      effectOf(*moved) == EffectType::rainbow || effectOf(*partner) == EffectType::rainbow;

  Mode mode = Mode::area;
  Tiles targets;
  float pairDelay = DURATION_CRASH;
  const TileType other = (effectOf(*moved) == EffectType::rainbow ? partner : moved)->getTileType();
  if (!hasRainbow) {
    targets = getAreaOfPair(*this, *moved, *partner);
  } else if (_getEffectType(other) == EffectType::none) {
    mode = Mode::colour;
    const Objects colour = getCrashObjectsOfType(other);
    targets.assign(colour.begin(), colour.end());
  } else if (_getEffectType(other) == EffectType::rainbow) {
    mode = Mode::pinwheel;
    crashFullScreen(moved->getPos(), "tsx");
  } else {
    mode = Mode::conversion;
    if (convertColour(other)) pairDelay = std::max(DURATION_CRASH, DURATION_TRANSFORM);
  }

  const bool doesSomething = !targets.empty() || mode == Mode::conversion || mode == Mode::pinwheel;
  std::erase_if(targets, [](const Held<GameTile>& target) { return target->runs(kCrushTag); });
  const Objects pair = gameObjectsList;  // a conversion has replaced one of them
  if (crashDelegate) crashDelegate->onSwapEffectCrash(pair[0].get(), pair[1].get());
  if (!doesSomething) return false;

  for (const Held<GameObject>& piece : pair) {
    if (hasRainbow && mode != Mode::pinwheel && piece->getType() != kRainbow) continue;
    crashFromChess(piece.get(), pairDelay, CrashKind::swap, "", "");
    drop(targets, piece.get());
  }
  const float crashDelay = hasRainbow ? DURATION_DELAY_RAINBOW : 0;
  scheduleOnce("crashDelay", crashDelay, [this, targets = std::move(targets), mode, moved] {
    hitTargets(*this, targets, mode, *moved);
  });
  lockFor("crashEffectObjects", crashDelay + std::max(DURATION_CRASH + 0.01f, pairDelay) + 0.1f);
  return true;
}

// Fruits that are special already stay what they are, but for the swapped one. All are queued to go off.
bool GameManage::convertColour(const TileType& special) {
  autoCrashPending = true;
  const Objects pieces = getCrashObjectsOfType(special);
  for (const Held<GameObject>& piece : pieces) {
    if (piece->crashMark == CrashMark::removed) continue;
    const auto inPair = std::find(gameObjectsList.begin(), gameObjectsList.end(), piece);
    const bool isSwapped = inPair != gameObjectsList.end();
    TileType type = piece->getTileType();
    if (isSwapped || type.variant() == fruit::kPlain)
      type = type.withVariant(convertedVariant(_getEffectType(special)));

    GameObject* converted = transformObject(piece->getPos(), DURATION_TRANSFORM, type.name());
    if (!converted) continue;
    converted->crashMark = CrashMark::queued;
    if (isSwapped) std::replace(gameObjectsList.begin(), gameObjectsList.end(), piece, Held(converted));
  }
  return !pieces.empty();
}

Objects GameManage::getCrashObjectsOfType(const TileType& type) const {
  Objects objects = getObjectsOfType(type);
  std::erase_if(objects, [this](const Held<GameObject>& object) {
    const GameTop* cover = getTopOf(object->getPos());
    return cover && cover->getTileType().kind() != kWebKind;
  });
  return objects;
}

// Ring after ring, so that the last one goes with the end of the animation. Special pieces in its way don't
// go off. Nothing falls meanwhile, since the rings are an action of the board itself.
void GameManage::crashFullScreen(Cell from, const std::string& animation) {
  engine::Skeleton* pinwheel = createSkeleton("spine/tsys/fengche", middleOf(from));
  const float duration = playOnce(pinwheel, animation);
  addChild(pinwheel, kPinwheelZ);
  audio_pinwheel();

  const LayerSize size = getLayerSize();
  const int rings = std::max({from.x + 1, size.width - from.x, from.y + 1, size.height - from.y});
  const float spreadTime = std::max(duration - kFirstRingDelay, 0.0f);  // none without the animation
  std::vector<engine::Action*> steps;
  for (int ring = 1; ring <= rings; ++ring) {
    steps.push_back(engine::wait(ring == 1 ? kFirstRingDelay : spreadTime / static_cast<float>(rings - 1)));
    steps.push_back(engine::call([this, from, ring] {
      for (const Held<GameTile>& target : getSquareCrashElemOf(from, ring, false))
        crashFromChess(target.get(), DURATION_CRASH, CrashKind::fullScreen, "", "");
    }));
  }
  steps.push_back(engine::wait(DURATION_CRASH));
  run(engine::sequence(std::move(steps)));
}

void GameManage::crashJiugongge(Cell cell) {
  for (const Cell step : kEightNeighbours)
    crashElem(getCrashElemOfPos(cell + step), DURATION_CRASH, CrashKind::effect, "");
  run(engine::wait(DURATION_CRASH));  // keeps the board busy
}

Tiles GameManage::_getRhombicObjects(Cell cell) const { return getTargetsAround(cell, 3, 3); }

Tiles GameManage::getSquareCrashElemOf(Cell cell, int ring, bool filled) const {
  Tiles targets;
  for (int y = 0; y < ring; ++y) {
    for (int x = 0; x < ring; ++x) {
      if (!filled && x != ring - 1 && y != ring - 1) continue;
      for (const Cell offset : {Cell{x, y}, Cell{-x, y}, Cell{-x, -y}, Cell{x, -y}}) {
        const Held<GameTile> target = getCrashElemOfPos(cell + offset);
        if (target && std::find(targets.begin(), targets.end(), target) == targets.end())
          targets.push_back(target);
      }
    }
  }
  return targets;
}

void GameManage::setAnchorIgnorePosition(engine::Node* node, engine::Vec2 anchor) {
  const engine::Vec2 shift = anchor - node->anchor();
  node->setAnchor(anchor);
  node->setPosition(node->x() + shift.x * node->size().width, node->y() + shift.y * node->size().height);
}
