#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/scene/common/ui.h"

class PlayerInfo;

// Fills the list of "ui/hy_mftl" with people, three to a row. The nodes of a slot end in its number:
// "person", "name", "select" and "kuang" (frame). Those of slots that stay empty are hidden.
using FillFriendSlot = std::function<void(const Ui& row, const std::string& slot, const PlayerInfo& person)>;
void fillFriendGrid(const Ui& dialog, const std::vector<const PlayerInfo*>& people,
                    const FillFriendSlot& fill);
