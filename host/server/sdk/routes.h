#pragma once

#include <nlohmann/json.hpp>
#include <span>
#include <string>

#include "host/server/sdk/sdk_server.h"

namespace host::sdk {

using nlohmann::json;

// One request, and what its handler may use. Handlers run one at a time.
struct Call {
  std::string path;
  std::string text;  // what the request says, decoded
  const SdkServerOptions& options;
  const SdkSecrets& secrets;
  std::string address;  // of this server
  int64_t now;
  json& records;  // an object that outlasts a restart

  std::string file(const std::string& name) const;  // one of the app's; a missing one is status 404
};

// Thrown by a handler in place of an answer.
struct Status {
  int code;
};

// Where a request has its text.
enum class Form {
  query,           // the query as it is
  value,           // "?value=" and Base64
  encryptedValue,  // "?value=" and the cipher, in which the answer comes too
  body,            // the body as it is
  valueBody,       // the body: "value=" and Base64
  base64Body,
};

struct Route {
  const char* method;
  const char* path;  // with "/" at its end: all that is in this folder
  Form form;
  std::string (*handler)(Call& call);
};

std::span<const Route> configurationRoutes();
std::span<const Route> paymentRoutes();
std::span<const Route> cashRoutes();
std::span<const Route> playerRoutes();

// A member that is a text; the SDK sends no others. Empty when there is none.
inline std::string textIn(const json& object, const std::string& key) {
  const auto member = object.find(key);
  return member != object.end() && member->is_string() ? member->get<std::string>() : "";
}

inline std::string toText(const json& value) {
  return value.dump(-1, ' ', false, json::error_handler_t::replace);
}

}  // namespace host::sdk
