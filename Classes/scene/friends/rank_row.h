#pragma once

#include <string>

#include "Classes/scene/common/ui.h"

// What the rows of the friend list, the deletion list and the star rankings have in common.
namespace rank_row {

inline constexpr engine::Size kSize{542, 83};

// Fills "name", with the id for who has none, and the image of this name with a round head.
void showPlayer(const Ui& row, const std::string& id, const std::string& name, const char* head,
                int headSize);
// A crown for the first three, else the number: in "idn_zj" (zi ji: oneself) for the player, or in "idn".
void showPlace(const Ui& row, int place, bool isOwn);
const char* face(bool isOwn);  // the picture behind a row

}  // namespace rank_row
