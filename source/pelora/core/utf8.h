#pragma once

#include <string>

namespace pelora {

// Characters of UTF-8 texts, told apart by their first byte only. A text that ends inside a
// character counts that character and has no bytes beyond its end.

int utf8StrLen(const char* text);

// The characters from index start up to the one before end.
std::string utf8SubStr(const char* text, int start, int end);

// The number of ASCII characters in the first line.
int utf8AsciiCount(const char* text);

// At most that many bytes from the start of a text of ASCII and three-byte characters, cut
// between two characters when all ASCII characters stand in front.
std::string utf8CutBytes(const char* text, unsigned int limit);

// The room a text takes: 1 for an ASCII character, 2 for any other.
int utf8DisplayWidth(const char* text);

}  // namespace pelora
