/*
 * Decides which piece comes in next, as a type name, either by the chances of the whole level or
 * from the queue of a single cell. Refill draws an element, holds juice to its limit and turns the
 * element into a type. For cells with their own rule it keeps one CreateObjParam each, whose
 * counter moves on with the pieces it gives.
 */
#include "Classes/scene/play/refill.h"

#include <algorithm>

#include "Classes/config/element_catalogue.h"
#include "Classes/config/level_info.h"
#include "Classes/game/type_names.h"
#include "engine/base/log.h"
#include "framework/csv_parser.h"

namespace {

constexpr int kMostDraws = 100;

bool isJuice(const std::string& element) { return element.starts_with("juice"); }

// An effect goes onto a fruit of the level.
std::string typeOf(const std::string& element, const std::vector<std::string>& elements,
                   const std::vector<float>& chances) {
  return isEffectName(element) > 0 ? getEffectNameByProbs(elements, chances, element)
                                   : getFruitTypeByName(element);
}

}  // namespace

std::string CreateObjParam::getObjName(int fallNum) {
  // Chestnuts that are owed go first and leave the counter alone, so the queue later goes on where
  // it stood.
  if (chestnutsToDrop > 0) {
    --chestnutsToDrop;
    return kChestnut;
  }
  const int length = static_cast<int>(cellCubes.size());
  std::string element;
  if (fallType == "contain") {
    element = getCreateObjectByProb(cellCubes, cellProbs);
  } else if (fallType == "containQueue" && counter > 0) {
    --counter;
    element = getCreateObjectByProb(cellCubes, cellProbs);
  } else if (fallType == "loopQueue" && length > 0) {
    // The counter starts as the cell's fallNum, which may lie outside the list. With three
    // elements and a start of 5 it goes to 0, then gives places 0, 1, 2 and 0 again.
    if (counter < 0 || counter >= length) counter = 0;
    element = cellCubes[static_cast<size_t>(counter++)];
  } else if (fallType == "listQueue" && length > 0 && counter < fallNum) {
    // The list repeats until fallNum pieces came: two elements and a fallNum of 5 give places 0,
    // 1, 0, 1, 0, and after that "".
    element = cellCubes[static_cast<size_t>(counter++ % length)];
  } else {
    return "";
  }
  return typeOf(element, fallCubes, fallProbs);
}

Refill::Refill(const BaseLevelInfo& level, std::optional<int> juiceLimit)
    : mElements(level.getFallCube()), mChances(level.getFallProb()), mJuiceLimit(juiceLimit) {}

std::vector<std::string> Refill::fallTypes() const {
  std::vector<std::string> types;
  for (const std::string& element : mElements) types.push_back(getFruitTypeByName(element));
  return types;
}

std::string Refill::drawElement() {
  std::string element = getCreateObjectByProb(mElements, mChances);
  if (!mJuiceLimit || !isJuice(element)) return element;
  // The count goes up with each juice drawn here, even one that is then replaced. With a limit of
  // 2, the third is drawn again.
  if (mJuiceCreated++ < *mJuiceLimit) return element;

  // The number of draws is bounded, because a level may have nothing but juice, or hardly a chance
  // for the rest.
  for (int draws = 0; draws < kMostDraws; ++draws) {
    element = getCreateObjectByProb(mElements, mChances);
    if (!isJuice(element)) return element;
  }
  const auto other = std::ranges::find_if_not(mElements, isJuice);
  return other != mElements.end() ? *other : getNameByFruitType("fruit_01_01");
}

std::string Refill::next() {
  const std::string type = typeOf(drawElement(), mElements, mChances);
  if (!type.empty()) return type;
  // When the drawn element gives no type, the level's first element is used instead.
  if (!mElements.empty()) return getFruitTypeByName(mElements.front());
  engine::log("onCreateObject   error   -------  create null ");
  return "";
}

CreateObjParam& Refill::queueAt(const FallParam& cell) {
  // An entry that exists is left as it is, so its counter and the chestnuts it owes survive later
  // calls.
  const auto [entry, isNew] = mCreateParams.try_emplace(cell.cell);
  CreateObjParam& queue = entry->second;
  if (!isNew) return queue;
  queue.fallCubes = mElements;
  queue.fallProbs = mChances;
  queue.cellCubes = CSVParser::getStringArrayByString(cell.fallCube, ',');
  if (!cell.fallProb.empty()) queue.cellProbs = CSVParser::getFloatArrayByString(cell.fallProb, ',');
  queue.fallType = cell.fallType;
  // "listQueue" counts up from 0, "containQueue" counts down from fallNum, and "loopQueue" takes
  // fallNum as its first place.
  queue.counter = cell.fallType == "listQueue" ? 0 : cell.fallNum;
  queue.chestnutNo = cell.chestnutArray;
  return queue;
}
