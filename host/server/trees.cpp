/*
 * Works out a tree's fruit from the stored amount and the time since then, up to the level's
 * limit. Only planting, a new crop and a set amount write to the table.
 */
#include "host/server/trees.h"

#include "host/server/players.h"

namespace host::trees {

Crop cropOf(const Call& call, PlayerId owner) {
  const json tree = call.db.row(R"sql(
      SELECT crop, grown, since, (SELECT sum(fruit) FROM grabs WHERE owner = ?1 AND crop = trees.crop) AS grabbed
      FROM trees WHERE player = ?1)sql",
                                {owner});
  const Rules::Tree& level = players::treeLevel(call, owner);
  const int64_t age = std::max<int64_t>(call.now - numberIn(tree, "since"), 0);
  // Multiplying first counts parts of an hour too: 90 minutes at 60 an hour add 90.
  const int64_t grown = numberIn(tree, "grown") + age * level.anHour / kHour;
  return {numberIn(tree, "crop"), std::min<int64_t>(grown, level.limit), numberIn(tree, "grabbed"), level};
}

void plant(const Call& call) {
  call.db.change("INSERT INTO trees (player, since) VALUES (?1, ?2)", {call.me, call.now});
}

void beginCrop(const Call& call, int64_t since) {
  // Grabs are summed by crop number, so with the new number none count as grabbed.
  call.db.change("UPDATE trees SET crop = crop + 1, grown = 0, since = ?2 WHERE player = ?1",
                 {call.me, since});
}

void setGrown(const Call& call, int64_t fruit) {
  call.db.change("UPDATE trees SET grown = ?2, since = ?3 WHERE player = ?1", {call.me, fruit, call.now});
}

}  // namespace host::trees
