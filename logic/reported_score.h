#pragma once

#include <algorithm>
#include <string>

// The statistics get scores in whole thousands, and no 0.
inline std::string inThousands(int score) { return std::to_string(std::max(1, score / 1000) * 1000); }
