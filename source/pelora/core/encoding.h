#pragma once

#include <string>
#include <string_view>

namespace pelora {

// Standard Base64 (with "+", "/" and "=" at the end), never a line break.
std::string base64Encode(std::string_view bytes);

// Takes anything and reports nothing: characters outside the alphabet give wrong bytes, and the
// first "=" in the third or fourth place of a group ends the text.
std::string base64Decode(std::string_view text);

// The MD5 digest of a text up to its first zero byte, as 32 lower-case hexadecimal digits.
std::string md5Hex(const char* text);
bool md5Matches(const char* expectedHex, const char* text);

}  // namespace pelora
