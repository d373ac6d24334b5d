#pragma once

#include <optional>
#include <string>

#include "host/server/game_server.h"
#include "host/server/json.h"

// How requests and replies travel; net/proto_base.cpp and net/net.cpp are the game's end of it.
namespace host::wire {

struct Request {
  json envelope;
  json body;  // always an object

  ServerRequest describe() const;
};

// Nothing when it can't be read, or was not signed with this salt.
std::optional<Request> openRequest(const std::string& received, const std::string& salt);

std::string textOf(const json& value);
std::string packReply(const std::string& text);

}  // namespace host::wire
