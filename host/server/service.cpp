/*
 * Answers requests from an SQLite database, one at a time under a mutex. A request passes from
 * answer() to replyTo(), which checks the session and gathers what a handler needs, and on to
 * run(), which calls the handler inside a transaction. Refusals and ordinary faults come back as
 * error numbers in the reply. Damage to the database instead travels up to answer(), if the
 * options allow a replacement, and the request is then tried once more on a new file.
 */
#include "host/server/service.h"

#include <ctime>
#include <filesystem>

#include "engine/base/log.h"
#include "framework/names/commands.h"
#include "host/server/commands/commands.h"
#include "host/server/neighbours.h"
#include "host/server/schema.h"

namespace host {

namespace {

// Says in which file a problem is.
template <class Open>
auto opening(const std::string& file, Open open) {
  // The exception's own type is lost here, so damage has to be handled inside the call, as
  // openOrReplace does.
  try {
    return open();
  } catch (const std::exception& problem) {
    throw std::runtime_error(file + ": " + problem.what());
  }
}

// If preparing the tables throws, the database object is destroyed on the way out, so its file is
// closed before setAside moves it.
std::unique_ptr<Database> openDatabase(const std::string& file) {
  auto db = std::make_unique<Database>(file);
  prepareTables(*db);
  return db;
}

// With its log, which SQLite looks for under the database's name. The file must be closed.
void setAside(const std::string& file) {
  engine::log(engine::LogLevel::error, "server", file + " is damaged, and set aside");
  // A missing log is no problem, so its errors are dropped. The last rename does throw, because
  // reopening would otherwise find the damaged file again.
  std::error_code missing;
  std::filesystem::rename(file + "-wal", file + ".damaged-wal", missing);
  std::filesystem::remove(file + "-shm", missing);
  std::filesystem::rename(file, file + ".damaged");
}

std::unique_ptr<Database> openOrReplace(const ServerOptions& options) {
  try {
    return openDatabase(options.dataFile);
  } catch (const DamagedDatabase&) {
    if (!options.replacesDamagedData) throw;
  }
  // Outside the handler, and tried once: a problem with the new file goes to the caller.
  setAside(options.dataFile);
  return openDatabase(options.dataFile);
}

bool needsLogin(int command) {
  return command != Command::login && command != Command::socialAccountState &&
         command != Command::serverTime;
}

}  // namespace

// The options are kept by reference, so the caller's object must outlive the service. Without a
// seed, the random numbers differ from run to run.
Service::Service(const ServerOptions& options)
    : options_(options),
      operatorData_(opening(options.operatorFile, [&] { return OperatorData(options.operatorFile); })),
      db_(opening(options.dataFile, [&] { return openOrReplace(options); })),
      random_(options.seed ? *options.seed : std::random_device()()) {}

json Service::answer(const json& envelope, const json& body, Language language) {
  const std::lock_guard lock(mutex_);
  try {
    return replyTo(envelope, body, language);
  } catch (const DamagedDatabase&) {
    sessions_ = {};  // all log in again, and bring what their games know to the new one
    // Closes the file, which setAside needs. The next replyTo() opens the new one.
    db_ = nullptr;
  }
  setAside(options_.dataFile);
  return replyTo(envelope, body, language);
}

json Service::replyTo(const json& envelope, const json& body, Language language) {
  // Also empty when an earlier replacement failed, so each later request tries again to open it.
  if (!db_) db_ = openOrReplace(options_);
  const int command = static_cast<int>(numberIn(envelope, "cmd"));
  const PlayerId player = needsLogin(command) ? idOf(textIn(envelope, "id")) : 0;
  // Never Command::sessionNotLoggedIn: with that the game wipes the device.
  if (needsLogin(command) && !sessions_.isOpen(player, textIn(envelope, "sessionkey")))
    return {{"cmd", Command::sessionEnded}, {"error", 1}};

  const int64_t now = options_.now ? options_.now() : std::time(nullptr);
  const Call call{*db_, rules_, operatorData_.in(language), sessions_, random_, envelope, body, now, player};
  json reply = {{"cmd", command}, {"error", 0}};
  try {
    // The right side runs first, so when run() throws, the reply has no "body".
    reply["body"] = run(command, call);
  } catch (const Refusal& refusal) {
    reply["error"] = refusal.error;
  } catch (const std::exception& fault) {
    // Passed on only if answer() may replace the file; otherwise damage is logged and answered
    // like other faults.
    if (options_.replacesDamagedData && dynamic_cast<const DamagedDatabase*>(&fault)) throw;
    engine::log(engine::LogLevel::error, "server",
                "command " + std::to_string(command) + ": " + fault.what());
    reply["error"] = Refusal::serverFault;
  }
  return reply;
}

json Service::run(int command, const Call& call) {
  const Handler handler = handlerOf(command);
  refuseUnless(handler != nullptr, Refusal::unknown);
  // The neighbours and the handler share this transaction, and an exception from either skips the
  // commit.
  Database::Transaction transaction(*db_);
  if (options_.neighbours) neighbours::live(call);
  json content = handler(call);
  transaction.commit();
  return content;
}

void Service::changeOperatorData(const std::string& changes) {
  // The same lock as for requests, so none is answered while the data changes.
  const std::lock_guard lock(mutex_);
  operatorData_.change(changes);
}

void Service::setFilesAddress(const std::string& address) {
  const std::lock_guard lock(mutex_);
  operatorData_.setFilesAddress(address);
}

}  // namespace host
