#pragma once

#include <string>
#include <string_view>

namespace engine {

// The characters of a text; bytes that are no valid UTF-8 are left out.
std::u32string decodeUtf8(std::string_view text);

// The first characters of a text.
std::string firstCharacters(const std::string& text, size_t count);

}  // namespace engine
