/*
 * Plays the boosters chosen before a level. Each known kind gets a picture that waits, flies to
 * its goal and only then takes effect, through the callback given to fly. The goal is the display
 * of moves or a plain fruit, which is picked here, before the flight.
 */
#include "Classes/scene/play/start_boosters.h"

#include "Classes/config/config_tool.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/random_index.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/board_pieces.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/pictures.h"
#include "engine/base/random.h"
#include "engine/base/text_format.h"
#include "engine/stage/actions.h"
#include "framework/names/items.h"

using namespace engine;

namespace {

// The callback comes 1.2 seconds after the start, before the picture is removed.
void fly(Node& level, int item, Vec2 from, Vec2 to, std::function<void()> arrive) {
  const CfgToolInfo* tool = ConfigTool::getInstance()->getToolInfoById(item);
  addPicture(level, tool ? tool->getPath() : "", from, LevelZ::banner)
      ->run(sequence({wait(0.6f), moveTo(0.6f, to), call(std::move(arrive)), removeSelf()}));
}

std::string anySpecialOf(const GameTile& fruit) {
  // A share of 0 gives 2, and one of 1 gives 5.9999, which is cut to 5, so the variants run from
  // "02" to "05".
  const int variant = static_cast<int>(randShare() * 3.9999 + 2);  // a row up to diagonals
  return fruit.getTileType().withVariant(fillText("%02d", {variant})).name();
}

}  // namespace

void flyInStartBoosters(BaseGameLayer& level, const std::vector<int>& kinds) {
  const Vec2 margin = screenMargin();
  std::vector<Cell> taken;
  for (const int kind : kinds) {
    if (kind == StartBooster::twoMoves)
      fly(level, Item::startMoves, Vec2{147, 770} + margin, kMovesDisplay, [&level] { level.addSteps(2); });
    if (kind != StartBooster::specialFruit && kind != StartBooster::rainbowFruit) continue;

    // The fruits change only on arrival, so one picked a moment ago still looks plain here. The
    // list of taken cells keeps a second booster off it.
    const Tiles fruits = getNormalFruitTiles(level.board(), taken);
    if (fruits.empty()) continue;
    const Held<GameTile> chosen = fruits[randomIndexByShare(fruits.size())];
    taken.push_back(chosen->getPos());
    // The goal is fixed now, from the cell in which the fruit stands at the start.
    const Vec2 goal = level.convertTileToLayerPos(chosen->getPos());
    if (kind == StartBooster::rainbowFruit)
      fly(level, Item::startRainbowFruit, Vec2{319, 770} + margin, goal,
          [&level, chosen] { turnFruitInto(level.board(), *chosen, kRainbow); });
    else
      fly(level, Item::startSpecialFruit, {493 + margin.x, 770}, goal,
          [&level, chosen] { turnFruitInto(level.board(), *chosen, anySpecialOf(*chosen)); });
  }
}
