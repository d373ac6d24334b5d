#pragma once

#include <string_view>

#include "engine/base/geometry.h"

// Colours written as "{255,128,0}" or "{255,128,0,200}". A missing part is 0, and a number above 255
// wraps around. Any other form gives black, for Color4BFromString() a transparent one.
engine::Color Color3BFromString(std::string_view text);
engine::Color Color4BFromString(std::string_view text);
