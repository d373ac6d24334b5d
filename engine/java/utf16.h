#pragma once

#include <string>
#include <string_view>

namespace engine::java {

// Java's texts are UTF-16, ours UTF-8. Any bytes may be passed: what is no valid UTF-8, such as
// a character cut in half, is left out, and the lone half of a UTF-16 pair becomes U+FFFD.
std::u16string toUtf16(std::string_view utf8);
std::string toUtf8(std::u16string_view utf16);

}  // namespace engine::java
