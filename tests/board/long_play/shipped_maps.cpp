#include "tests/board/long_play/shipped_maps.h"

#include <filesystem>
#include <set>

#include "Classes/config/all_activity_info.h"
#include "Classes/config/all_level_info.h"
#include "Classes/config/element_catalogue.h"
#include "Classes/game/random_index.h"
#include "framework/common_util.h"

namespace {

constexpr size_t kPiecesPerChestnut = 12;

std::string drawForLevel(const ShippedMap& map) {
  const std::string element = getCreateObjectByProb(map.fallCube, map.fallProb);
  return isEffectName(element) > 0 ? getEffectNameByProbs(map.fallCube, map.fallProb, element)
                                   : getFruitTypeByName(element);
}

// Simpler than in a level: the cell's own list takes turns with the level's, whatever its fall type says.
std::string drawForCell(const FallParam& cell, const std::string& usual) {
  if (cell.chestnutArray && randomIndexByRemainder(kPiecesPerChestnut) == 0) return kChestnut;
  std::vector<std::string> names;
  CommonUtil::split(cell.fallCube, ",", names);
  if (names.empty() || randomIndexByRemainder(2) == 0) return usual;
  return getFruitTypeByName(names[randomIndexByRemainder(names.size())]);
}

std::vector<ShippedMap> readShippedMaps() {
  std::vector<ShippedMap> maps;
  std::set<std::string> files;
  for (const auto& levels : {AllLevelInfo().levels(), AllActivityInfo().levels()})
    for (const auto& level : levels)
      for (const std::string& file : level->mapPathVec)
        if (files.insert(file).second) maps.push_back({file, level->fallCube, level->fallProb});
  return maps;
}

}  // namespace

std::string ShippedMap::name() const { return std::filesystem::path(file).stem(); }

GameManage* ShippedMap::createBoard() const {
  std::vector<std::string> elements;
  for (const std::string& element : fallCube)
    if (isEffectName(element) <= 0) elements.push_back(getFruitTypeByName(element));
  GameManage* board = GameManage::create(file, elements);
  if (!board) return nullptr;

  const auto draw = [map = *this] { return drawForLevel(map); };
  board->setGenarateFunction(draw);
  board->setGenarateFunctionEx([draw](const FallParam& cell) { return drawForCell(cell, draw()); });
  return board;
}

const std::vector<ShippedMap>& shippedMaps() {
  static const std::vector<ShippedMap> maps = readShippedMaps();
  return maps;
}
