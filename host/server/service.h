#pragma once

#include <mutex>

#include "host/server/call.h"
#include "host/server/game_server.h"
#include "host/server/operator_data.h"

namespace host {

// The server without the network: answers requests one after the other, each in one transaction. Any thread.
class Service {
 public:
  explicit Service(const ServerOptions& options);  // throws, with what keeps it from starting

  json answer(const json& envelope, const json& body, Language language);

  void changeOperatorData(const std::string& changes);
  void setFilesAddress(const std::string& address);

 private:
  json replyTo(const json& envelope, const json& body, Language language);
  json run(int command, const Call& call);

  const ServerOptions& options_;
  std::mutex mutex_;
  const Rules rules_;
  OperatorData operatorData_;
  std::unique_ptr<Database> db_;
  Sessions sessions_;
  std::mt19937 random_;
};

}  // namespace host
