/*
 * Reads the places of stages, chests and flowers from two layouts, by the names of their nodes.
 * Both are read at the first call of of() and kept, so the references it returns stay valid.
 */
#include "Classes/scene/tree/stage_points.h"

#include "Classes/scene/common/ui.h"

namespace {

template <size_t count>
void readPoints(const Ui& layout, const std::string& prefix, engine::Vec2 offset,
                std::array<engine::Vec2, count>& points) {
  // The names count from 1: points[0] comes from "gk1". Each must be in the layout, as its
  // position is read at once.
  for (size_t i = 0; i < count; ++i)
    points[i] = layout.find(prefix + std::to_string(i + 1))->position() + offset;
}

StagePoints read(const std::string& file) {
  const Ui layout = Ui::load(file);
  StagePoints points;
  readPoints(layout, "gk", {0, -65}, points.stages);  // guan ka: level
  readPoints(layout, "gk1_", {0, -20}, points.chests);
  readPoints(layout, "hua", {0, 0}, points.flowers);
  return points;
}

}  // namespace

const StagePoints& StagePoints::of(int treeLevel) {
  static const StagePoints base = read("ui/stage");
  static const StagePoints trunk = read("ui/stage_trunk");
  return treeLevel == 1 ? base : trunk;
}
