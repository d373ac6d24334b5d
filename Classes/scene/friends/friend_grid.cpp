/*
 * Deals people out to rows of three slots and leaves the content of a taken slot to the caller's
 * function.
 */
#include "Classes/scene/friends/friend_grid.h"

#include "engine/widgets/list_view.h"

void fillFriendGrid(const Ui& dialog, const std::vector<const PlayerInfo*>& people,
                    const FillFriendSlot& fill) {
  constexpr size_t kInRow = 3;
  Ui row;
  // Runs on past the last person until the row is full: 4 people give i from 0 to 5, with the last
  // two slots hidden. Nobody gives no row.
  for (size_t i = 0; i < people.size() || i % kInRow != 0; ++i) {
    if (i % kInRow == 0) {
      row = Ui::load("ui/hy_mftl_cell");
      dialog.find<engine::ListView>("list")->append(row.root());
    }
    const std::string slot = std::to_string(i % kInRow + 1);
    if (i < people.size()) {
      fill(row, slot, *people[i]);
    } else {
      for (const char* part : {"name", "select", "person", "kuang"}) row.hide(part + slot);
    }
  }
}
