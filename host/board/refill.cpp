/*
 * Turns element names, from the map or from a cell's settings, into type names for new pieces.
 */
#include "host/board/refill.h"

#include "Classes/config/element_catalogue.h"
#include "framework/common_util.h"

namespace host {

std::vector<std::string> Refill::elements() const {
  std::vector<std::string> types;
  for (const std::string& element : map_.falls)
    if (isEffectName(element) <= 0) types.push_back(getFruitTypeByName(element));
  return types;
}

std::string Refill::next() const { return typeOf(getCreateObjectByProb(map_.falls, map_.chances)); }

std::string Refill::nextAt(const FallParam& settings) {
  std::vector<std::string> list;
  CommonUtil::split(settings.fallCube, ",", list);
  int& given = given_[settings.cell];
  // With two entries and a fallNum of 3, a cell gives entries 0, 1 and 0, then falls back on
  // next().
  const bool endless = settings.fallNum <= 0 || settings.fallType == "loopQueue";
  // An empty list must leave here, since the index below is a remainder by its size.
  if (list.empty() || (!endless && given >= settings.fallNum)) return next();
  return typeOf(list[static_cast<size_t>(given++) % list.size()]);
}

std::string Refill::typeOf(const std::string& element) const {
  return isEffectName(element) > 0 ? getEffectNameByProbs(map_.falls, map_.chances, element)
                                   : getFruitTypeByName(element);
}

}  // namespace host
