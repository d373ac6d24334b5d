#include "host/server/schema.h"

#include <gmock/gmock.h>

#include "host/server/database.h"

namespace {

// What goes with a player or a team is found without a search, or one who leaves keeps all others waiting.
TEST(Schema, EveryReferenceHasAnIndexAlsoInAnOlderDatabase) {
  host::Database db("");
  host::prepareTables(db);
  db.runScript("DROP INDEX friends_of; DROP INDEX senders");
  host::prepareTables(db);
  EXPECT_THAT(db.rows(R"sql(
      SELECT tables.name || '.' || reference."from" AS slow
      FROM sqlite_schema AS tables, pragma_foreign_key_list(tables.name) AS reference
      WHERE tables.type = 'table'
        AND NOT EXISTS (SELECT 1 FROM pragma_table_info(tables.name) WHERE name = reference."from" AND pk = 1)
        AND NOT EXISTS (SELECT 1 FROM pragma_index_list(tables.name) AS indexes, pragma_index_info(indexes.name)
                            AS columns WHERE columns.seqno = 0 AND columns.name = reference."from"))sql"),
              testing::IsEmpty());
}

}  // namespace
