/*
 * Lets made-up players act through the same functions as real ones, with a Call that stands for
 * them. For each neighbour in the settings, live() looks for the player by name, moves a missing
 * one in, lets it play if its last login was on another day, and then answers its mail. What they
 * have done is kept in the database, so nothing has to be remembered between calls.
 */
#include "host/server/neighbours.h"

#include "host/server/activity.h"
#include "host/server/friends.h"
#include "host/server/players.h"
#include "host/server/trees.h"
#include "source/pelora/core/encoding.h"

namespace host::neighbours {

namespace {

// From four fifths of a number to six fifths, so that they don't always come in the same order.
int roughly(const Call& call, int number) {
  // Dividing before the last multiplication rounds down to tens: 3456 with a draw of 95 gives
  // 328320, then 328, then 3280. Numbers below 9 always become 0.
  return number * std::uniform_int_distribution(80, 120)(call.random) / 1000 * 10;
}

void moveIn(const Call& call, const json& neighbour) {
  // Without a device, which is how live() tells its own players from real ones.
  const Call own = call.as(players::add(call, std::nullopt));
  call.db.change(
      "UPDATE players SET name = ?2, treelv = ?3, treelength = ?4 WHERE id = ?1",
      {own.me, textIn(neighbour, "name"), numberIn(neighbour, "treeLevel"), numberIn(neighbour, "height")});
  const int score = neighbour.value("score", 0);
  for (int level = 1; level <= neighbour.value("levels", 0); ++level) {
    const int scored = roughly(call, score);
    players::keepLevelResult(own, level, call.rules.starsFor(level, scored), scored);
  }
  // Once after the loop, as it sums up all levels that were kept.
  players::countProgress(own);
  for (int map = 1; map <= neighbour.value("sideLineMaps", 0); ++map)
    players::keepSideLineResult(own, map, roughly(call, 3 * score));  // a map is three levels

  constexpr int kWorn = 2;
  int type = 0;
  // The place in the list is the type: skins 4 and 7 become type 1 with skin 4 and type 2 with
  // skin 7.
  for (const int skin : neighbour.value("skins", std::vector<int>()))
    call.db.change("INSERT INTO skins VALUES (?1, ?2, ?3, ?4)", {own.me, ++type, skin, kWorn});
  call.db.change("INSERT INTO notes VALUES (NULL, ?1, 0, ?1, ?2, 0, 0, ?3)",
                 {own.me, call.now, pelora::base64Encode(textIn(neighbour, "message"))});
}

void playForTheDay(const Call& own, const json& neighbour) {
  // Marks the day as played, so that live() comes here only once a day.
  own.db.change("UPDATE players SET last_login = ?2 WHERE id = ?1", {own.me, own.now});
  trees::beginCrop(own, own.now - numberIn(neighbour, "hoursOfGrowth") * kHour);
  const Round week = weekOf(own.now);
  // Counts from 1. On the third day of the week, 200 a day make 600, also when nobody called the
  // server on the first two.
  const int64_t daysOfWeek = own.today() - dayOf(week.begin) + 1;
  rankings::keepBest(own, {Ranking::juice, week.number}, daysOfWeek * numberIn(neighbour, "juiceADay"));
  const Activity activity(own);
  rankings::keepBest(own, activity.rankingOf(activity.cycle),
                     roughly(own, neighbour.value("activityScore", 0)));
}

void answerMail(const Call& own) {
  // A friend request stays in the box while either list is full, and so is tried again the next
  // time.
  for (const json& row : own.db.rows("SELECT id FROM mail WHERE player = ?1", {own.me}))
    if (const auto letter = friends::letter(own, row["id"])) friends::answer(own, *letter, true);
}

}  // namespace

void live(const Call& call) {
  for (const json& neighbour : call.settings.at("neighbours")) {
    // The name is the key: a neighbour renamed in the settings moves in as a new player, and the
    // old one stays in the database.
    const auto find = [&] {
      return call.db.row(
          "SELECT id, last_login FROM players WHERE device IS NULL AND wxid = '' AND name = ?1",
          {textIn(neighbour, "name")});
    };
    json player = find();
    if (player.is_null()) {
      moveIn(call, neighbour);
      player = find();
    }
    const Call own = call.as(player["id"]);
    if (dayOf(player["last_login"]) != call.today()) playForTheDay(own, neighbour);
    answerMail(own);
  }
}

}  // namespace host::neighbours
