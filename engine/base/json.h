#pragma once

#include <rapidjson/fwd.h>

#include <string_view>

namespace engine {

// The one way to read JSON: no text, however deep or odd, can end the process. Gives 0, or RapidJSON's
// code of the error.
int parseJson(std::string_view text, rapidjson::Document& document);

}  // namespace engine
