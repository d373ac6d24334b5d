#pragma once

namespace host {

class Database;

// Gives an empty database its tables, and any the indexes that it lacks. Throws for one whose tables are of
// another version.
void prepareTables(Database& db);

}  // namespace host
