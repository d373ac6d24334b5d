#pragma once

#include <string>

// The SDK's cipher, as the configuration server speaks it: AES-128 in CBC mode with PKCS#7
// padding, cipher text as Base64, and an initialisation vector that is the key itself unless
// setIv() is called. Without a key of 16 bytes everything becomes the empty text.
class AESUtil {
 public:
  // The process's one, with the key of sdk_settings.h.
  static AESUtil* getInstance();

  // Both may run on any threads at once.
  void encrypt(const std::string& plain, std::string& out) const;
  // Reports no error: a wrong key or damaged text gives a garbled or an empty text.
  void decrypt(std::string base64, std::string& out) const;

  // 16 bytes; anything else is refused. Not while another thread encrypts or decrypts.
  void setKey(const std::string& key);
  void setIv(const std::string& iv);

 private:
  AESUtil();

  std::string key_;
  std::string iv_;
};
