#pragma once

#include <string>
#include <string_view>

#include "engine/base/geometry.h"
#include "engine/base/value.h"

namespace engine {

// Reads an XML property list (dict, array, integer, real, string, true, false) through files().
// A missing or broken list gives an empty map.
ValueMap readPropertyList(const std::string& name);
ValueMap parsePropertyList(std::string_view xml);

// The texts in which property lists keep geometry: "{x,y}" and "{x,y,w,h}"; all 0 when broken.
Vec2 parsePoint(std::string_view text);
Rect parseRect(std::string_view text);

}  // namespace engine
