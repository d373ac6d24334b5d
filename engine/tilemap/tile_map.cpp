/*
 * Puts a map file on the stage: initWithFile() keeps sizes, properties and object groups in map_
 * and makes each layer a TileLayer child, which findLayer() looks up by name.
 */
#include "engine/tilemap/tile_map.h"

#include <utility>

namespace engine {

TileMap* TileMap::create(const std::string& file) {
  auto* map = createWith<TileMap>();
  return map && map->initWithFile(file) ? map : nullptr;
}

bool TileMap::initWithFile(const std::string& file) {
  auto read = readMapFile(file);
  if (!read) return false;
  map_ = std::move(*read);
  // Taken out of map_, so that the ids aren't kept twice.
  const std::vector<LayerData> layers = std::exchange(map_.layers, {});
  setSize({static_cast<float>(columns()) * tileSize().width, static_cast<float>(rows()) * tileSize().height});
  for (int z = 0; const LayerData& layer : layers) addChild(TileLayer::create(layer), z++);
  return true;
}

// Nodes of another kind with the same name are passed over.
TileLayer* TileMap::findLayer(const std::string& name) const {
  for (const auto& child : children())
    if (child->name() == name)
      if (auto* layer = dynamic_cast<TileLayer*>(child.get())) return layer;
  return nullptr;
}

void TileMap::visit(Painter& painter, const Transform& parentToWorld, float parentOpacity) {
  visitRaisingGlobalZ(painter, parentToWorld, parentOpacity);
}

}  // namespace engine
