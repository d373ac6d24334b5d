#include "Classes/scene/modes/ice_candy.h"

#include <algorithm>
#include <cmath>

#include "Classes/config/element_catalogue.h"
#include "Classes/scene/play/pictures.h"
#include "Classes/splash/game_chess_layer.h"
#include "engine/base/text_format.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

constexpr float kCellSide = 90;

}  // namespace

IceCandy* IceCandy::create(const ValueMap& object, const GameChessLayer& board, Kind kind) {
  return createWith<IceCandy>(object, board, kind);
}

bool IceCandy::init(const ValueMap& object, const GameChessLayer& board, Kind kind) {
  const auto number = [&object](const char* key) { return valueAt(object, key).asFloat(); };
  const Rect area{number("x"), number("y"), number("width"), number("height")};
  columns = static_cast<int>(std::ceil(area.width / kCellSide));
  rows = static_cast<int>(std::ceil(area.height / kCellSide));

  std::string suffix;
  if (kind == Kind::popsicle) {
    const std::string word = valueAt(object, "type").asText();
    objectType = getFruitTypeByName(word.empty() ? "lolly" : word);
    if (const TileType type(objectType); !type.kind().empty()) {
      suffix = "_" + type.kind() + "_" + type.variant();
      effect = static_cast<Effect>(type.variantNumber() - 1);
    }
  }
  // Pictures stand upright. A candy has a frosted one, over which the clear one blinks.
  const auto fileOf = [&](const char* prefix) {
    return fillText("images/%shide%s_%dx%d.png",
                    {prefix, suffix, std::min(columns, rows), std::max(columns, rows)});
  };
  imageFile = fileOf(kind == Kind::candy ? "_" : "");
  if (!initWithFile(imageFile)) return false;
  overlay = addPicture(*this, fileOf(""), middleOf(*this));
  overlay->setOpacity(0);
  setRotation(columns > rows ? 90 : 0);
  setPosition(area.center());
  setName("candy");

  origin = {static_cast<int>(area.x / kCellSide), static_cast<int>(area.y / kCellSide)};
  for (int x = 0; x < columns; ++x)
    for (int y = 0; y < rows; ++y)
      if (board.getGameTileOf("surface", origin + Cell{x, y})) covered.push_back(origin + Cell{x, y});
  return true;
}

IceCandy::Uncovered IceCandy::removeIceRect(Cell cell) {
  const bool wasCovered = std::erase(covered, cell) > 0;
  return covered.empty() ? Uncovered::all : wasCovered ? Uncovered::aCell : Uncovered::nothing;
}

bool IceCandy::containPos(Cell cell) const { return std::ranges::count(covered, cell) > 0; }

void IceCandy::onConvey(Action* move, Cell destination) {
  run(sequence({move, call([this, destination] {
                  for (Cell& cell : covered) cell += destination - origin;
                  origin = destination;
                })}));
}

void IceCandy::doBlinkAction() {
  const auto blink = [] { return sequence({fadeTo(0.2f, 255), wait(0.2f), fadeTo(0.2f, 0)}); };
  overlay->stopAllActions();
  overlay->setOpacity(0);
  overlay->run(sequence({blink(), blink()}));
}
