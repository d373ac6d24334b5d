/*
 * Keeps and reads all contests in one table, scores, where player, kind and round name a row.
 * keepBest() writes it; the other functions turn rows into numbers, JSON or Lines. Lists and
 * counted places both put the lower player id first among equal scores, so best() and placeOf()
 * agree.
 */
#include "host/server/rankings.h"

namespace host::rankings {

namespace {

// Places are numbered 1, 2, 3 by position, so the query must deliver the best row first.
Lines linesOf(const json& rows) {
  Lines lines;
  for (const json& row : rows)
    lines.push_back({std::to_string(numberIn(row, "id")), textIn(row, "name"), textIn(row, "head"),
                     numberIn(row, "score"), static_cast<int64_t>(lines.size()) + 1, numberIn(row, "star"),
                     numberIn(row, "toplv")});
  return lines;
}

}  // namespace

// Score and star improve separately: 700 with 3 stars over 900 with 2 leaves 900 and 3. The WHERE
// spares a write when neither is higher.
void keepBest(const Call& call, Ranking ranking, int64_t score, int stars) {
  call.db.change(R"sql(
      INSERT INTO scores VALUES (?1, ?2, ?3, ?4, ?5)
      ON CONFLICT DO UPDATE SET score = max(score, ?4), star = max(star, ?5) WHERE ?4 > score OR ?5 > star)sql",
                 {call.me, ranking.kind, ranking.round, score, stars});
}

int64_t scoreOf(const Call& call, Ranking ranking) {
  return call.db.number("SELECT score FROM scores WHERE player = ?1 AND kind = ?2 AND round = ?3",
                        {call.me, ranking.kind, ranking.round});
}

json scoresOf(const Call& call, Ranking::Kind kind) {
  return call.db.rows("SELECT round, score, star FROM scores WHERE player = ?1 AND kind = ?2 ORDER BY round",
                      {call.me, kind});
}

// Those ahead plus the equal ones up to oneself: with 90, 70, 70, the younger of the equal players
// gets 1 + 2 = 3.
int64_t placeOf(const Call& call, Ranking ranking) {
  return call.db.number(R"sql(
      SELECT (SELECT count(*) FROM scores WHERE kind = ?2 AND round = ?3 AND score > own.score) +
             (SELECT count(*) FROM scores WHERE kind = ?2 AND round = ?3 AND score = own.score AND player <= ?1)
      FROM scores own WHERE player = ?1 AND kind = ?2 AND round = ?3)sql",
                        {call.me, ranking.kind, ranking.round});
}

// The player's own row is among those counted, which makes the first place 1. The bare >= adds
// nothing to the condition after it, but offers the index on score a range.
int64_t placeInChannel(const Call& call, Ranking ranking) {
  return call.db.number(R"sql(
      SELECT count(*) FROM scores own JOIN scores ahead USING (kind, round) JOIN players ON id = ahead.player
      WHERE own.player = ?1 AND kind = ?2 AND round = ?3
        AND ahead.score >= own.score AND (ahead.score > own.score OR ahead.player <= ?1)
        AND package = (SELECT package FROM players WHERE id = ?1))sql",
                        {call.me, ranking.kind, ranking.round});
}

Lines best(const Call& call, Ranking ranking, int most) {
  return linesOf(call.db.rows(R"sql(
      SELECT id, name, head, score, players.star, toplv FROM scores JOIN players ON id = player
      WHERE kind = ?1 AND round = ?2 ORDER BY score DESC, player LIMIT ?3)sql",
                              {ranking.kind, ranking.round, most}));
}

Lines bestInChannel(const Call& call, Ranking ranking, int most, const std::string& package) {
  return linesOf(call.db.rows(R"sql(
      SELECT id, name, head, score, players.star, toplv FROM scores JOIN players ON id = player
      WHERE kind = ?1 AND round = ?2 AND package = ?4 ORDER BY score DESC, player LIMIT ?3)sql",
                              {ranking.kind, ranking.round, most, package}));
}

// Kind and round stand in the ON clause; in WHERE they would drop friends without a score. SQLite
// sorts NULL as lowest, so those come last.
Lines amongFriends(const Call& call, Ranking ranking, Who who) {
  return linesOf(call.db.rows(R"sql(
      SELECT id, name, head, score, players.star, toplv
      FROM players LEFT JOIN scores ON player = id AND kind = ?2 AND round = ?3
      WHERE id IN (SELECT friend FROM friends WHERE friends.player = ?1 UNION SELECT ?1)
        AND (?4 OR score IS NOT NULL)
      ORDER BY score DESC, id)sql",
                              {call.me, ranking.kind, ranking.round, who == Who::all}));
}

// The row has no score, and linesOf() would number it 1, so both are set afterwards. at(0) throws
// if the player has no row.
Line ownLine(const Call& call, Ranking ranking) {
  Line line =
      linesOf(call.db.rows("SELECT id, name, head, star, toplv FROM players WHERE id = ?1", {call.me})).at(0);
  line.score = scoreOf(call, ranking);
  line.place = placeOf(call, ranking);
  return line;
}

}  // namespace host::rankings
