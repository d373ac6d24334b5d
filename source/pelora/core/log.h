#pragma once

namespace pelora {

// Writes a debug line in the manner of printf, under the tag "pelora" or a module's own tag. A
// line feed is added; long texts are written in pieces. Texts from outside are arguments, never
// the format.
[[gnu::format(printf, 1, 2)]] void log(const char* format, ...);
[[gnu::format(printf, 2, 3)]] void logWithTag(const char* tag, const char* format, ...);

}  // namespace pelora
