#pragma once

#include <concepts>
#include <initializer_list>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>

#include "host/server/json.h"

struct sqlite3;
struct sqlite3_stmt;

namespace host {

// What SQLite says of a file that is no whole database.
struct DamagedDatabase : std::runtime_error {
  using runtime_error::runtime_error;
};

// One SQLite database, for one thread at a time. Whatever fails throws std::runtime_error.
class Database {
 public:
  // What stands for ?1, ?2 ... in a statement.
  struct Argument {
    Argument(std::integral auto number) : value(static_cast<int64_t>(number)) {}
    template <class Enum>
    requires std::is_enum_v<Enum> Argument(Enum number) : value(static_cast<int64_t>(number)) {}
    Argument(const std::string& text) : value(text) {}
    Argument(const char* text) : value(text) {}

    std::variant<int64_t, std::string_view> value;
  };
  using Arguments = std::initializer_list<Argument>;

  // A statement is a literal, so nothing that a player sent can become a part of it.
  struct Sql {
    consteval Sql(const char* literal) : text(literal) {}
    const char* text;
  };

  explicit Database(const std::string& file);  // "": in memory
  ~Database();

  // Rows are objects, with the names of the columns as keys.
  json rows(Sql sql, Arguments arguments = {});
  json row(Sql sql, Arguments arguments = {});        // the first one; null when there is none
  int64_t number(Sql sql, Arguments arguments = {});  // its first column; 0 when there is none
  int change(Sql sql, Arguments arguments = {});      // how many rows it changed
  void runScript(Sql sql);

  // What is not committed when this ends has not happened. Other servers on the file wait for it.
  class Transaction {
   public:
    explicit Transaction(Database& database);
    ~Transaction();
    void commit();

   private:
    Database& database_;
  };

 private:
  struct Closer {
    void operator()(sqlite3* connection) const;
    void operator()(sqlite3_stmt* statement) const;
  };

  template <class Use>
  void forEachRow(Sql sql, Arguments arguments, Use use);
  void check(int status) const;

  std::unique_ptr<sqlite3, Closer> connection_;
  std::unordered_map<const char*, std::unique_ptr<sqlite3_stmt, Closer>> prepared_;
};

}  // namespace host
