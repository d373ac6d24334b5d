/*
 * Lists each map file of the levels and activities once and builds playable boards from them. A
 * board's two generators share one Refill, which hands out the pieces that fall.
 */
#include "tests/board/long_play/shipped_maps.h"

#include <filesystem>
#include <set>

#include "Classes/config/all_activity_info.h"
#include "Classes/config/all_level_info.h"
#include "Classes/game/random_index.h"
#include "Classes/scene/play/refill.h"

namespace {

constexpr size_t kPiecesPerChestnut = 12;

// Now and then a chestnut comes back, as if one had been collected.
std::string drawForCell(Refill& refill, const FallParam& cell) {
  CreateObjParam& queue = refill.queueAt(cell);
  if (cell.chestnutArray && randomIndexByRemainder(kPiecesPerChestnut) == 0) ++queue.chestnutsToDrop;
  // When the cell's queue names nothing, the piece comes from the same draw as in the plain
  // generator.
  const std::string type = queue.getObjName(cell.fallNum);
  return type.empty() ? refill.next() : type;
}

std::vector<ShippedMap> readShippedMaps() {
  std::vector<ShippedMap> maps;
  std::set<std::string> files;
  // Levels go before activities, and insert() refuses a file seen before, so a shared map keeps
  // its first level.
  for (const auto& levels : {AllLevelInfo().levels(), AllActivityInfo().levels()})
    for (const auto& level : levels)
      for (const std::string& file : level->mapPathVec)
        if (files.insert(file).second) maps.push_back({file, level});
  return maps;
}

}  // namespace

std::string ShippedMap::name() const { return std::filesystem::path(file).stem(); }

GameManage* ShippedMap::createBoard() const {
  // Both lambdas hold the Refill, so it lives as long as the board keeps them.
  const auto refill = std::make_shared<Refill>(*level);
  GameManage* board = GameManage::create(file, refill->fallTypes());
  if (!board) return nullptr;
  board->setGenarateFunction([refill] { return refill->next(); });
  board->setGenarateFunctionEx([refill](const FallParam& cell) { return drawForCell(*refill, cell); });
  return board;
}

const std::vector<ShippedMap>& shippedMaps() {
  static const std::vector<ShippedMap> maps = readShippedMaps();
  return maps;
}
