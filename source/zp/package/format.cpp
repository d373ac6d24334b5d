#include "source/zp/package/format.h"

namespace zp {

uint64_t nameHash(std::string_view name) { return stringHash(name, 131); }

uint64_t stringHash(std::string_view text, uint64_t multiplier) {
  uint64_t hash = 0;
  for (char c : text) {
    if (c == '\0') break;
    if (c == '\\') c = '/';
    if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    // Bytes from 0x80 upward count as negative numbers, whatever char is on this machine.
    hash = hash * multiplier + static_cast<uint64_t>(static_cast<signed char>(c));
  }
  return hash;
}

}  // namespace zp
