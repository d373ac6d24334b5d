#pragma once

namespace host {

class Database;

// Gives an empty database its tables. Throws for one whose tables are of another version.
void prepareTables(Database& db);

}  // namespace host
