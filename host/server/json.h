#pragma once

#include <cstdint>
#include <nlohmann/json.hpp>
#include <string>

namespace host {

using nlohmann::json;

// Members of an object: missing ones, and those of another kind, are "" and 0.
inline std::string textIn(const json& object, const char* key) {
  const auto member = object.find(key);
  return member != object.end() && member->is_string() ? member->get<std::string>() : "";
}
inline int64_t numberIn(const json& object, const char* key) {
  const auto member = object.find(key);
  return member != object.end() && member->is_number_integer() ? member->get<int64_t>() : 0;
}

}  // namespace host
