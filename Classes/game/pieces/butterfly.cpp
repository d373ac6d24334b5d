/*
 * Picks the tiles that flying butterflies will hit. targetsOn walks the conveyor cells and files
 * the tile found at each under its worth and its element name, asking the crash delegate first and
 * the piece's class second. getButterflyDests then empties those groups from the most urgent down,
 * while takeAny draws a name and then one tile of that name. Nothing on the board is changed here;
 * the caller gets the list.
 */
#include "Classes/game/pieces/butterfly.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <optional>

#include "Classes/config/element_catalogue.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/covers.h"
#include "Classes/game/pieces/creatures.h"
#include "Classes/game/pieces/flowers.h"
#include "Classes/game/pieces/fruit.h"
#include "Classes/game/pieces/fruit_tree_object.h"
#include "Classes/game/pieces/juice_pot.h"
#include "Classes/game/pieces/lady_bug.h"
#include "Classes/game/pieces/obstacles.h"
#include "Classes/game/pieces/pine_apple.h"
#include "Classes/game/pieces/surfaces.h"
#include "Classes/game/pieces/tile_classes.h"
#include "Classes/game/random_index.h"
#include "engine/base/random.h"

namespace {

// How much a hit is worth to the player, the most first.
enum class Worth { urgent, useful, minor, filler };

// The targets of one worth by their element names. Each name has the same chance, however many bear it.
using Group = std::map<std::string, Tiles>;

// The first test that fits decides, and no value means the tile is no target on its own account. A
// rainbow fruit is kept out of filler by the first test.
std::optional<Worth> worthOf(const GameTile* tile) {
  if (isAnyOf<Fruit>(tile) && !fruit::isRainbow(tile->getTileType())) return Worth::filler;
  if (isAnyOf<Coconut, CoconutJuice>(tile)) return Worth::filler;
  if (isAnyOf<Luobokuang, Web, FruitTreeObject, Cover, IceCube, Guojiang>(tile)) return Worth::urgent;
  if (const auto* monster = dynamic_cast<const NiGuai*>(tile); monster && monster->isSmall())
    return Worth::urgent;
  if (const auto* part = dynamic_cast<const PlatterPart*>(tile); part && part->isMain) return Worth::urgent;
  if (isAnyOf<Marshmallow, Chicken, Juice, LadyBug, Flowers, YumiXin>(tile)) return Worth::useful;
  if (isAnyOf<Drip, PineApple, JuicePot, Yumi, DragonFruit>(tile)) return Worth::minor;
  return std::nullopt;
}

// A hit on a piece that can match also reaches what lies under it.
bool clearsTheGround(const GameManage& board, const GameTile* tile) {
  const auto* piece = dynamic_cast<const GameObject*>(tile);
  // Only a piece whose crash rule is on counts, so one held by a cover that switches the rule off
  // gives no credit for the ground below.
  if (!piece || !piece->isCrashRuleEnable()) return false;
  return isAnyOf<WaterMark, RoadRock>(board.getGameTileOf("surfacecollect", piece->getPos())) ||
         isAnyOf<Mud>(board.getGameTileOf("surface", piece->getPos()));
}

// A tile may be in two groups, or twice in one.
std::map<Worth, Group> targetsOn(const GameManage& board) {
  // The map iterates in the order in which Worth declares its values, so reordering the enum
  // changes what butterflies hit first.
  std::map<Worth, Group> groups;
  CrashDelegate* delegate = board.getCrashDelegate();
  for (const GameTile* ground : *board.getGameTileList("conveyor")) {
    GameTile* tile = board.getCrashElemOfPos(ground->getPos());
    if (!tile) continue;
    const std::string name = getNameByFruitType(tile->getType());
    const auto add = [&](Worth worth) { groups[worth][name].emplace_back(tile); };
    if (delegate && delegate->isBestCrashDest(tile)) {
      add(isAnyOf<Butterfly>(tile) ? Worth::useful : Worth::urgent);
      // The delegate's choice is final: the tile gets this one entry and skips the tests below.
      continue;
    }
    if (const std::optional<Worth> worth = worthOf(tile)) add(*worth);
    // Comes on top of the tile's own worth. A plain fruit on mud is filed as filler and as useful,
    // so it can be drawn ahead of other fruit.
    if (clearsTheGround(board, tile)) add(Worth::useful);
  }
  return groups;
}

// Needs a group that is not empty. With nine tiles of one name and one of another, the single tile
// is drawn half the time and each of the nine once in eighteen.
engine::Held<GameTile> takeAny(Group& group) {
  const auto named = std::next(group.begin(), static_cast<int>(randomIndexByRemainder(group.size())));
  Tiles& tiles = named->second;
  const int last = static_cast<int>(tiles.size()) - 1;
  // Held by value, because the erase below destroys the element it was read from.
  const engine::Held<GameTile> chosen = tiles[static_cast<size_t>(engine::randomInt(0, last))];
  tiles.erase(std::find(tiles.begin(), tiles.end(), chosen));
  // A name without tiles must go, or a later draw would ask for a random index up to -1 and the
  // caller's loop would never see the group empty.
  if (tiles.empty()) group.erase(named);
  return chosen;
}

}  // namespace

Tiles Butterfly::getButterflyDests(GameManage* board, int count) {
  Tiles chosen;
  // If three are wanted and two are urgent, both are taken and the third comes from the useful
  // ones.
  for (auto& [worth, group] : targetsOn(*board))
    while (std::ssize(chosen) < count && !group.empty()) chosen.push_back(takeAny(group));
  return chosen;
}
