/*
 * Turns integers into four bytes each and back by shifting, so the text doesn't depend on the
 * machine's byte order.
 */
#include "net/packed_integers.h"

std::string packIntegers(std::initializer_list<int> values) {
  std::string text;
  // 258 becomes the bytes 2, 1, 0, 0.
  for (const int value : values)
    for (int shift = 0; shift < 32; shift += 8)
      text += static_cast<char>(static_cast<unsigned>(value) >> shift);
  return text;
}

bool unpackIntegers(std::string_view text, std::initializer_list<int*> values) {
  // Checked before anything is written, so a short text leaves all places untouched. Surplus bytes
  // are ignored.
  if (text.size() < values.size() * 4) return false;
  size_t next = 0;
  for (int* value : values) {
    unsigned bits = 0;
    for (int shift = 0; shift < 32; shift += 8)
      bits |= static_cast<unsigned>(static_cast<unsigned char>(text[next++])) << shift;
    *value = static_cast<int>(bits);
  }
  return true;
}
