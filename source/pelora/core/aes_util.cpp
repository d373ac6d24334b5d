#include "source/pelora/core/aes_util.h"

#include <openssl/evp.h>

#include <cstdint>
#include <memory>

#include "source/pelora/core/encoding.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/sdk_settings.h"

namespace {

constexpr size_t blockSize = 16;

const unsigned char* bytesOf(const std::string& text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}

void replace(std::string& old, const std::string& text, const char* name) {
  if (text.size() == blockSize) {
    old = text;
  } else {
    pelora::log("AESUtil: the %s has %zu bytes instead of 16", name, text.size());
  }
}

// Whole blocks in, as many bytes out; the empty text when there is no key.
std::string runBlocks(const std::string& key, const std::string& iv, const std::string& in, bool encrypt) {
  std::string out(in.size(), '\0');
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                EVP_CIPHER_CTX_free);
  int length = 0;
  if (key.empty() || iv.empty() || !context ||
      !EVP_CipherInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, bytesOf(key), bytesOf(iv), encrypt) ||
      !EVP_CIPHER_CTX_set_padding(context.get(), 0) ||
      !EVP_CipherUpdate(context.get(), reinterpret_cast<unsigned char*>(out.data()), &length, bytesOf(in),
                        static_cast<int>(in.size()))) {
    return {};
  }
  return out;
}

}  // namespace

AESUtil* AESUtil::getInstance() {
  // Never destroyed: background threads decrypt while the process ends.
  static auto* const instance = new AESUtil;
  return instance;
}

AESUtil::AESUtil() {
  setKey(pelora::sdkSettings().aesKey);
  iv_ = key_;
}

void AESUtil::setKey(const std::string& key) { replace(key_, key, "key"); }
void AESUtil::setIv(const std::string& iv) { replace(iv_, iv, "initialisation vector"); }

void AESUtil::encrypt(const std::string& plain, std::string& out) const {
  const size_t padding = blockSize - plain.size() % blockSize;
  out = pelora::base64Encode(
      runBlocks(key_, iv_, plain + std::string(padding, static_cast<char>(padding)), true));
}

void AESUtil::decrypt(std::string base64, std::string& out) const {
  const std::string cipher = pelora::base64Decode(base64);
  out.clear();
  if (cipher.size() % blockSize == 0) out = runBlocks(key_, iv_, cipher, false);
  // Only the last byte says how much was added.
  const size_t padding = out.empty() ? 0 : static_cast<uint8_t>(out.back());
  out.erase(padding < out.size() ? out.size() - padding : 0);
  pelora::log("decrypt: size = %zu", out.size());
}
