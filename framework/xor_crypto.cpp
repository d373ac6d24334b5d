/*
 * XORs a string in place against a table that starts over at its end.
 */
#include "framework/xor_crypto.h"

#include "engine/files/file_source.h"

void XORCrypto::encode(std::string& text, Table table) {
  // With 3 entries, bytes 0 and 3 share entry 0. An empty table would mean a modulo by zero.
  for (size_t i = 0; i < text.size(); ++i) text[i] = static_cast<char>(text[i] ^ table[i % table.size()]);
}

std::optional<std::string> XORCrypto::encodeFile(const std::string& path, Table table) {
  auto bytes = engine::files().read(path);
  if (bytes) encode(*bytes, table);
  return bytes;
}
