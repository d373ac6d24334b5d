/*
 * Splits type names at their underscores, joins them again and finds the board layer they belong
 * to.
 */
#include "Classes/splash/tile_type.h"

#include "engine/base/value.h"
#include "framework/common_util.h"

namespace {

std::string joined(const std::vector<std::string>& parts) {
  std::string name;
  for (const std::string& part : parts) {
    // Compares addresses, not text, so that a later part equal to the first still gets its
    // underscore.
    if (&part != &parts.front()) name += '_';
    name += part;
  }
  return name;
}

}  // namespace

TileType::TileType(std::string_view name) {
  parts_.reserve(3);
  CommonUtil::split(name, "_", parts_);
  name_ = joined(parts_);
}

int TileType::kindNumber() const { return engine::Value(kind()).asInt(); }
int TileType::variantNumber() const { return engine::Value(variant()).asInt(); }

TileType TileType::withPart(size_t index, std::string_view text) const {
  std::vector<std::string> parts = parts_;
  if (index < parts.size()) parts[index] = text;
  // The joined name is split again, so a text with an underscore in it becomes two parts.
  return TileType(joined(parts));
}

std::string_view TileType::layerNameOf(std::string_view typeName) {
  while (typeName.starts_with('_')) typeName.remove_prefix(1);
  // Without an underscore, find gives npos and the whole name is the first part.
  const std::string_view first = typeName.substr(0, typeName.find('_'));
  return first == "fruit" || first == "obstacle" || first == "random" ? "object" : first;
}
