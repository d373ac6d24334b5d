/*
 * Turns bytes into Base64 text and back, and texts into MD5 digests. Both Base64 directions share
 * one alphabet: the encoder indexes it directly, the decoder uses a reverse table built from it at
 * compile time.
 */
#include "source/pelora/core/encoding.h"

#include <openssl/evp.h>

#include <array>
#include <cstdint>
#include <cstring>

namespace pelora {
namespace {

constexpr std::string_view alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr uint8_t invalid = 0xFF;

// Has an entry for every possible byte, so no lookup can leave the table; the casts to uint8_t
// keep a char from becoming a negative index.
constexpr std::array<uint8_t, 256> values = [] {
  std::array<uint8_t, 256> table{};
  table.fill(invalid);
  for (size_t i = 0; i < alphabet.size(); ++i)
    table[static_cast<uint8_t>(alphabet[i])] = static_cast<uint8_t>(i);
  return table;
}();

}  // namespace

std::string base64Encode(std::string_view bytes) {
  std::string text;
  text.reserve(2 * bytes.size());
  for (size_t i = 0; i < bytes.size(); i += 3) {
    const auto byte = [&](size_t place) -> unsigned {
      return i + place < bytes.size() ? static_cast<uint8_t>(bytes[i + place]) : 0;
    };
    // For "M" (0x4D) the group is 0x4D0000, which gives the places 19 and 16, so "TQ", and then
    // "==" for the two absent bytes.
    const unsigned group = byte(0) << 16 | byte(1) << 8 | byte(2);
    text += alphabet[group >> 18];
    text += alphabet[group >> 12 & 63];
    text += i + 1 < bytes.size() ? alphabet[group >> 6 & 63] : '=';
    text += i + 2 < bytes.size() ? alphabet[group & 63] : '=';
  }
  return text;
}

std::string base64Decode(std::string_view text) {
  std::string bytes;
  bytes.reserve(text.size());
  for (size_t i = 0; i < text.size(); i += 4) {
    const auto value = [&](size_t place) -> unsigned {
      return i + place < text.size() ? values[static_cast<uint8_t>(text[i + place])] : invalid;
    };
    bytes += static_cast<char>((value(0) << 2 & 0xFC) | (value(1) >> 4 & 0x03));
    // Text without "=" may end here too: "TQ" and "TQ==" both give the single byte "M".
    if (i + 2 >= text.size() || text[i + 2] == '=') break;
    bytes += static_cast<char>((value(1) << 4 & 0xF0) | (value(2) >> 2 & 0x0F));
    if (i + 3 >= text.size() || text[i + 3] == '=') break;
    bytes += static_cast<char>((value(2) << 6 & 0xC0) | value(3));
  }
  return bytes;
}

std::string md5Hex(const char* text) {
  std::array<unsigned char, EVP_MAX_MD_SIZE> digest{};
  unsigned int size = 0;
  // MD5 sets size to 16, which makes 32 digits below.
  EVP_Digest(text, std::strlen(text), digest.data(), &size, EVP_md5(), nullptr);
  constexpr char digits[] = "0123456789abcdef";
  std::string hex;
  for (unsigned int i = 0; i < size; ++i) {
    hex += digits[digest[i] >> 4];
    hex += digits[digest[i] & 15];
  }
  return hex;
}

// The comparison is exact, so expectedHex has to be in lower case.
bool md5Matches(const char* expectedHex, const char* text) { return md5Hex(text) == expectedHex; }

}  // namespace pelora
