/*
 * Runs SQL on one SQLite connection and turns rows into JSON and error codes into exceptions.
 * Queries and changes pass through forEachRow, which prepares a statement at its first use, keeps
 * it for later calls, binds the arguments and steps to the end. Scripts go straight to SQLite. A
 * Transaction opens with BEGIN and rolls back in its destructor unless commit came first.
 */
#include "host/server/database.h"

#include <sqlite3.h>

namespace host {

namespace {

json objectOf(sqlite3_stmt* row) {
  json object = json::object();
  for (int column = 0; column < sqlite3_column_count(row); ++column) {
    // The lookup creates the key with null, and a NULL or blob column stays that way because none
    // of the three types below matches.
    json& value = object[sqlite3_column_name(row, column)];
    const int type = sqlite3_column_type(row, column);
    if (type == SQLITE_INTEGER) value = sqlite3_column_int64(row, column);
    if (type == SQLITE_FLOAT) value = sqlite3_column_double(row, column);
    if (type == SQLITE_TEXT) value = reinterpret_cast<const char*>(sqlite3_column_text(row, column));
  }
  return object;
}

}  // namespace

// A connection with unfinalized statements refuses to close. The header declares prepared_ after
// connection_, so the statements are destroyed first; keep that order.
void Database::Closer::operator()(sqlite3* connection) const { sqlite3_close(connection); }
void Database::Closer::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Database::Database(const std::string& file) {
  constexpr int kPatience = 5000;  // milliseconds, with another server on the same file
  sqlite3* connection = nullptr;
  const int status =
      sqlite3_open_v2(file.empty() ? ":memory:" : file.c_str(), &connection,
                      SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr);
  // Taken over before the check, since a failed open can also leave a handle, which holds the
  // error text and must be closed.
  connection_.reset(connection);
  check(status);
  // SQLite may open a write-protected file for reading only and still report success, so this has
  // to be asked.
  if (sqlite3_db_readonly(connection, "main") == 1) throw std::runtime_error("it can't be written");
  sqlite3_busy_timeout(connection, kPatience);
  // With these, a commit outlives the process without waiting for the disk.
  runScript("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA foreign_keys = ON");
}

Database::~Database() = default;

void Database::check(int status) const {
  if (status == SQLITE_OK || status == SQLITE_ROW || status == SQLITE_DONE) return;
  const char* problem = sqlite3_errmsg(connection_.get());
  if (status == SQLITE_CORRUPT || status == SQLITE_NOTADB) throw DamagedDatabase(problem);
  throw std::runtime_error(problem);
}

template <class Use>
void Database::forEachRow(Sql sql, Arguments arguments, Use use) {
  // The key is the address of the literal, not its text. Equal literals at two places may just be
  // prepared twice.
  auto& prepared = prepared_[sql.text];
  if (!prepared) {
    sqlite3_stmt* made = nullptr;
    check(sqlite3_prepare_v2(connection_.get(), sql.text, -1, &made, nullptr));
    prepared.reset(made);
  }
  sqlite3_stmt* statement = prepared.get();
  // Resets on exceptions too; a statement left halfway could keep its lock and would refuse new
  // bindings.
  const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_reset)> resetAtTheEnd(statement, sqlite3_reset);
  // SQLite would silently take a missing argument for NULL.
  if (sqlite3_bind_parameter_count(statement) != static_cast<int>(arguments.size()))
    throw std::logic_error(std::string("wrong number of arguments for ") + sql.text);

  int place = 0;
  for (const Argument& argument : arguments) {
    // SQLITE_STATIC makes no copy, so the caller's text must live until the stepping ends.
    if (const auto* text = std::get_if<std::string_view>(&argument.value))
      check(
          sqlite3_bind_text(statement, ++place, text->data(), static_cast<int>(text->size()), SQLITE_STATIC));
    else
      check(sqlite3_bind_int64(statement, ++place, std::get<int64_t>(argument.value)));
  }
  int status = 0;
  while ((status = sqlite3_step(statement)) == SQLITE_ROW) use(statement);
  check(status);
}

json Database::rows(Sql sql, Arguments arguments) {
  json all = json::array();
  forEachRow(sql, arguments, [&all](sqlite3_stmt* row) { all.push_back(objectOf(row)); });
  return all;
}

json Database::row(Sql sql, Arguments arguments) {
  json all = rows(sql, arguments);
  return all.empty() ? json() : std::move(all.front());
}

int64_t Database::number(Sql sql, Arguments arguments) {
  std::optional<int64_t> first;
  forEachRow(sql, arguments, [&first](sqlite3_stmt* row) {
    // Later rows are stepped through but ignored, so a statement with RETURNING runs to its end.
    if (!first) first = sqlite3_column_int64(row, 0);
  });
  return first.value_or(0);
}

int Database::change(Sql sql, Arguments arguments) {
  forEachRow(sql, arguments, [](sqlite3_stmt*) {});
  return sqlite3_changes(connection_.get());
}

void Database::runScript(Sql sql) {
  check(sqlite3_exec(connection_.get(), sql.text, nullptr, nullptr, nullptr));
}

Database::Transaction::Transaction(Database& database) : database_(database) {
  // IMMEDIATE takes the write lock now, so waiting for another server happens here and not at the
  // first write.
  database.change("BEGIN IMMEDIATE");
}

Database::Transaction::~Transaction() {
  sqlite3* connection = database_.connection_.get();
  // Autocommit is on again after a commit, and a ROLLBACK would then fail. The result goes
  // unchecked because a destructor must not throw.
  if (!sqlite3_get_autocommit(connection)) sqlite3_exec(connection, "ROLLBACK", nullptr, nullptr, nullptr);
}

void Database::Transaction::commit() { database_.change("COMMIT"); }

}  // namespace host
