/*
 * Converts between plain text and the forms it is sent in, using OpenSSL for Base64, AES and MD5.
 * Both directions of the cipher share runCipher, with Base64 applied after encrypting and removed
 * before decrypting. Query texts are split by pairs, which builds on pieces. Nothing is kept
 * between calls.
 */
#include "host/server/sdk/wire.h"

#include <openssl/evp.h>

#include <memory>
#include <random>

namespace host::sdk {
namespace {

const unsigned char* in(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
unsigned char* out(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }
int lengthOf(std::string_view text) { return static_cast<int>(text.size()); }

std::string runCipher(std::string_view bytes, const std::string& key, bool encrypts) {
  constexpr size_t kBlock = 16;
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                               EVP_CIPHER_CTX_free);
  // Padding adds 1 to 16 bytes, so one more block is enough: 5 bytes become 16, and 16 become 32.
  std::string result(bytes.size() + kBlock, '\0');
  int first = 0, last = 0;
  // The chain stops at the first step that fails, and a key of another length never reaches
  // OpenSSL.
  const bool isDone =
      key.size() == kBlock &&
      EVP_CipherInit_ex(cipher.get(), EVP_aes_128_cbc(), nullptr, in(key), in(key), encrypts) &&
      EVP_CipherUpdate(cipher.get(), out(result), &first, in(bytes), lengthOf(bytes)) &&
      EVP_CipherFinal_ex(cipher.get(), out(result) + first, &last);
  // The last step fails on wrong padding. Then even the blocks already decrypted are dropped, so
  // no partial text gets out.
  result.resize(isDone ? first + last : 0);
  return result;
}

}  // namespace

std::string fromBase64(std::string_view text) {
  std::string bytes(text.size(), '\0');
  const int length = text.empty() ? 0 : EVP_DecodeBlock(out(bytes), in(text), lengthOf(text));
  if (length <= 0) return {};
  // OpenSSL counts padding as zero bytes. "TQ==" gives a length of 3, and as both endings match, 2
  // are taken off, which leaves "M".
  bytes.resize(length - text.ends_with("=") - text.ends_with("=="));
  return bytes;
}

std::string toBase64(std::string_view bytes) {
  // Room for four characters per group of three, a group begun, and the zero that OpenSSL writes
  // at the end: 4 bytes get 9 places, for 8 characters and the zero. The resize then drops the
  // rest.
  std::string text(bytes.size() / 3 * 4 + 5, '\0');
  text.resize(EVP_EncodeBlock(out(text), in(bytes), lengthOf(bytes)));
  return text;
}

std::string md5(std::string_view text) {
  unsigned char digest[16] = {};
  EVP_Digest(text.data(), text.size(), digest, nullptr, EVP_md5(), nullptr);
  std::string hex;
  for (const unsigned char byte : digest) {
    // The high half comes first, so the byte 0x3a becomes "3a".
    for (const int half : {byte >> 4, byte & 15}) hex += "0123456789abcdef"[half];
  }
  return hex;
}

std::string encrypt(std::string_view text, const std::string& key) {
  return toBase64(runCipher(text, key, true));
}

std::string decrypt(std::string_view base64, const std::string& key) {
  return runCipher(fromBase64(base64), key, false);
}

std::vector<std::string> pieces(std::string_view text, char between) {
  // Starting with one piece means the result is never empty: "" gives one empty piece, and "a##b"
  // gives "a", "" and "b".
  std::vector<std::string> all(1);
  for (const char c : text) {
    if (c == between)
      all.emplace_back();
    else
      all.back() += c;
  }
  return all;
}

std::map<std::string, std::string> pairs(std::string_view text) {
  std::map<std::string, std::string> all;
  for (const std::string& pair : pieces(text, '&')) {
    const size_t equals = pair.find('=');
    // Only the first "=" divides, so "value=TQ==" keeps its padding. Of two equal names the first
    // stays, a piece without "=" is skipped, and nothing is unescaped.
    if (equals != pair.npos) all.emplace(pair.substr(0, equals), pair.substr(equals + 1));
  }
  return all;
}

// The alphabet must not be empty, as its size is the divisor.
std::string randomText(size_t length, std::string_view alphabet) {
  std::random_device random;
  std::string text;
  while (text.size() < length) text += alphabet[random() % alphabet.size()];
  return text;
}

}  // namespace host::sdk
