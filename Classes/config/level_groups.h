#pragma once

// How many levels belong together.

constexpr int kStagesOfTreeLevel = 12;  // of the main line; with them passed, the tree may grow
constexpr int kStagesOfASideMap = 3;
constexpr int kStagesOfAJuiceRun = 5;
