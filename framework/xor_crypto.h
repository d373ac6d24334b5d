#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>

// Scrambles bytes against curious eyes; this is no encryption. Each byte is combined with the low
// 8 bits of the next entry of a repeating table, so scrambling twice gives the original. The
// result may hold any bytes, also zeros.
class XORCrypto {
 public:
  using Table = std::span<const int32_t>;  // at least one entry

  static void encode(std::string& text, Table table);
  static void decode(std::string& text, Table table) { encode(text, table); }
  // A whole file's content; nothing when the file is missing or empty.
  static std::optional<std::string> encodeFile(const std::string& path, Table table);
  static std::optional<std::string> decodeFile(const std::string& path, Table table) {
    return encodeFile(path, table);
  }
};
