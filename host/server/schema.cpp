/*
 * Brings a database to the tables this server works with, in one transaction: an empty one gets
 * the whole script, then the version is checked, then missing indexes are added. Many tables hang
 * on players or teams through foreign keys with ON DELETE CASCADE, so deleting one row clears what
 * refers to it. SQLite heeds these only on a connection with foreign_keys switched on, and ignores
 * that switch inside a transaction, so it must be set outside prepareTables().
 */
#include "host/server/schema.h"

#include <stdexcept>

#include "host/server/database.h"

namespace host {

namespace {

// Raise both numbers together: with 2 here and 1 in the script, an empty database would be filled,
// stamped 1 and then refused. Nothing here converts existing tables. In the script,
// sqlite_sequence can be written only once an AUTOINCREMENT table exists; its 100 makes 101 the
// first player id. AUTOINCREMENT also gives no id twice, so ledger rows that outlive a player
// don't pass to a new one. A unique index takes NULL devices as different, so neighbours don't
// collide.
constexpr int kVersion = 1;  // also at the end of the tables

// Times are seconds since 1970. All that refers to a player goes with him, but for the ledger.
constexpr Database::Sql kTables = R"sql(
CREATE TABLE players (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  device TEXT,                        -- on which he began; none for a neighbour
  wxid TEXT NOT NULL DEFAULT '',      -- the social account, which logs him in anywhere; '' for a guest
  package TEXT NOT NULL DEFAULT '',   -- of his game: the sales channel
  name TEXT NOT NULL DEFAULT '',
  head TEXT NOT NULL DEFAULT '',      -- address of his picture
  phone TEXT NOT NULL DEFAULT '',
  created INTEGER NOT NULL,
  last_login INTEGER NOT NULL DEFAULT 0,
  days_in_a_row INTEGER NOT NULL DEFAULT 0,
  signed_day INTEGER NOT NULL DEFAULT 0,
  bindreward INTEGER NOT NULL DEFAULT 0,
  -- As the game names and submits them
  toplv INTEGER NOT NULL DEFAULT 0,
  star INTEGER NOT NULL DEFAULT 0,
  starreward INTEGER NOT NULL DEFAULT 0,
  treelv INTEGER NOT NULL DEFAULT 1,
  treelength INTEGER NOT NULL DEFAULT 0,
  treeage INTEGER NOT NULL DEFAULT 0,
  gold INTEGER NOT NULL DEFAULT 0,
  diamond INTEGER NOT NULL DEFAULT 0,
  fruit INTEGER NOT NULL DEFAULT 0,
  tools TEXT NOT NULL DEFAULT '');
INSERT INTO sqlite_sequence VALUES ('players', 100);  -- a list that cuts names still has room for these ids
CREATE UNIQUE INDEX accounts ON players (wxid) WHERE wxid <> '';
CREATE UNIQUE INDEX guests ON players (device) WHERE wxid = '';

-- Small states that no other player's request looks for, as JSON
CREATE TABLE records (
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  name TEXT NOT NULL,
  value TEXT NOT NULL,
  PRIMARY KEY (player, name)) WITHOUT ROWID;

-- All rankings (rankings.h)
CREATE TABLE scores (
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  kind INTEGER NOT NULL,
  round INTEGER NOT NULL,
  score INTEGER NOT NULL,
  star INTEGER NOT NULL,
  PRIMARY KEY (player, kind, round)) WITHOUT ROWID;
CREATE INDEX rankings ON scores (kind, round, score DESC, player);

CREATE TABLE skins (
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  type INTEGER NOT NULL,
  id INTEGER NOT NULL,
  status INTEGER NOT NULL,
  PRIMARY KEY (player, type, id)) WITHOUT ROWID;

-- Each friendship twice, once for either side
CREATE TABLE friends (
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  friend INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  social INTEGER NOT NULL DEFAULT 0,
  lives_sent INTEGER NOT NULL DEFAULT 0,
  PRIMARY KEY (player, friend)) WITHOUT ROWID;

CREATE TABLE mail (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  sender INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  type INTEGER NOT NULL);
CREATE INDEX mail_boxes ON mail (player);

CREATE TABLE invitations (
  player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE,
  inviter INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  tiers_claimed INTEGER NOT NULL DEFAULT 0);  -- a bit for each
CREATE INDEX inviters ON invitations (inviter);

CREATE TABLE trees (
  player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE,
  crop INTEGER NOT NULL DEFAULT 0,   -- counts the harvests
  grown INTEGER NOT NULL DEFAULT 0,  -- of this crop, at the time below
  since INTEGER NOT NULL,
  next_cloud INTEGER NOT NULL DEFAULT 0,
  harvested_unripe INTEGER NOT NULL DEFAULT 0);

CREATE TABLE grabs (
  id INTEGER PRIMARY KEY,
  owner INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  crop INTEGER NOT NULL,
  thief INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  time INTEGER NOT NULL,
  fruit INTEGER NOT NULL,
  multiplier INTEGER NOT NULL);
CREATE INDEX crops ON grabs (owner, crop);

CREATE TABLE notes (
  id INTEGER PRIMARY KEY,
  owner INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  board INTEGER NOT NULL,
  author INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  time INTEGER NOT NULL,
  private INTEGER NOT NULL,
  typed INTEGER NOT NULL,  -- not one of the game's ready phrases
  text TEXT NOT NULL);     -- Base64
CREATE INDEX boards ON notes (owner, board);

CREATE TABLE seats (
  owner INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  pos INTEGER NOT NULL,
  guest INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  seated INTEGER,                    -- since when; none while he is only invited
  taken INTEGER NOT NULL DEFAULT 0,  -- of the fruit that he brought
  PRIMARY KEY (owner, pos),
  UNIQUE (owner, guest)) WITHOUT ROWID;

CREATE TABLE teams (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  task INTEGER NOT NULL,
  name TEXT NOT NULL,
  leader INTEGER NOT NULL,
  deadline INTEGER NOT NULL DEFAULT 0,  -- 0 until it starts
  finished INTEGER NOT NULL DEFAULT 0,
  stage INTEGER NOT NULL DEFAULT 1,
  progress TEXT NOT NULL DEFAULT '');   -- towards each goal of the stage, '4#9#0'
CREATE INDEX open_teams ON teams (task) WHERE deadline = 0;

CREATE TABLE members (
  player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE,
  team INTEGER NOT NULL REFERENCES teams ON DELETE CASCADE,
  share INTEGER NOT NULL DEFAULT 0);
CREATE INDEX team_members ON members (team);

CREATE TABLE team_messages (
  id INTEGER PRIMARY KEY,
  team INTEGER NOT NULL REFERENCES teams ON DELETE CASCADE,
  author INTEGER NOT NULL,
  time INTEGER NOT NULL,
  text TEXT NOT NULL);
CREATE INDEX team_talk ON team_messages (team);

CREATE TABLE team_invitations (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  team INTEGER NOT NULL REFERENCES teams ON DELETE CASCADE,
  inviter INTEGER NOT NULL,
  UNIQUE (player, team));

CREATE TABLE finished_tasks (
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  task INTEGER NOT NULL,
  times INTEGER NOT NULL DEFAULT 1,
  times_paid INTEGER NOT NULL DEFAULT 0,
  PRIMARY KEY (player, task)) WITHOUT ROWID;

-- Payments, and the use of what was paid for
CREATE TABLE ledger (
  id INTEGER PRIMARY KEY,
  player INTEGER NOT NULL,
  list TEXT NOT NULL,
  entry TEXT NOT NULL,  -- as it was sent
  time INTEGER NOT NULL,
  UNIQUE (player, list, entry));

CREATE TABLE claimed_posts (
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  post TEXT NOT NULL,
  PRIMARY KEY (player, post)) WITHOUT ROWID;

PRAGMA user_version = 1;
)sql";

// Without these, whoever deletes a player or a team searches all of them. Databases of earlier days lack
// them.
constexpr Database::Sql kIndexes = R"sql(
CREATE INDEX IF NOT EXISTS friends_of ON friends (friend);
CREATE INDEX IF NOT EXISTS senders ON mail (sender);
CREATE INDEX IF NOT EXISTS thieves ON grabs (thief);
CREATE INDEX IF NOT EXISTS authors ON notes (author);
CREATE INDEX IF NOT EXISTS guests_seats ON seats (guest);
CREATE INDEX IF NOT EXISTS invited_by_team ON team_invitations (team);
)sql";

}  // namespace

// May be repeated: a database that is up to date stays as it is. The order of the steps matters,
// because the version check relies on the script's stamp and the indexes rely on the tables.
void prepareTables(Database& db) {
  // In SQLite, CREATE statements and user_version belong to the transaction, so a failure between
  // two tables leaves no half-made database, which the next start would take for a filled one.
  Database::Transaction transaction(db);
  // Counts tables and indexes alike. With even one there the script must not run, since its CREATE
  // TABLE statements have no IF NOT EXISTS and would fail on an existing name.
  if (db.number("SELECT count(*) FROM sqlite_schema") == 0) db.runScript(kTables);
  // A database just made reads 1 from the script's last line. SQLite's default is 0, so tables
  // that were never stamped fail here as 0 != 1. The check comes before the indexes, so that
  // tables of another shape get none.
  if (db.number("PRAGMA user_version") != kVersion)
    throw std::runtime_error("it is not of this version of the server");
  // A cascade looks for rows by the referring column. The primary key of friends begins with
  // player and is no help in finding rows by friend; friends_of is. An index added to this script
  // reaches existing databases at the next call without a new version.
  db.runScript(kIndexes);
  // Reached only when all steps went well; a throw above leaves before it.
  transaction.commit();
}

}  // namespace host
