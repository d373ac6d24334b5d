/*
 * Checks the shared AES helper against known ciphertexts, by round trips and with damaged input.
 * SetUp() puts a key into the settings before it fetches the instance, which is shared by the
 * tests, so they must leave its key and vector unchanged.
 */
#include "source/pelora/core/aes_util.h"

#include <gtest/gtest.h>

#include "source/pelora/core/sdk_settings.h"
#include "tests/source/pelora/core/log_lines.h"

namespace {

class AesUtilTest : public testing::Test {
 protected:
  void SetUp() override {
    pelora::sdkSettings().aesKey = "0123456789abcdef";  // read by the first getInstance()
    aes = AESUtil::getInstance();
  }
  std::string encrypted(const std::string& plain) const {
    std::string out;
    aes->encrypt(plain, out);
    return out;
  }
  std::string decrypted(const std::string& text) const {
    // Not empty, so a failed decrypt() that leaves its output untouched is noticed.
    std::string out = "old";
    aes->decrypt(text, out);
    return out;
  }
  AESUtil* aes = nullptr;
};

// Made with another implementation of the cipher.
TEST_F(AesUtilTest, SpeaksAes128InCbcModeWithTheKeyAsVector) {
  EXPECT_EQ(encrypted(""), "7Uf+4FRcP6fdBw1EuG6Y2Q==");
  EXPECT_EQ(encrypted("fifteen bytes !"), "QqeAC/clrwPIpGq903p3mg==");
  // A full block gets a whole block of padding: 16 bytes become 32, or 44 characters of Base64,
  // where 15 bytes become 16.
  EXPECT_EQ(encrypted("sixteen bytes !!"), "3TsflF6MIVzPHac7brwe9xsosQXc9927OUUbuan1IDI=");
}

TEST_F(AesUtilTest, GivesBackWhatItEncrypted) {
  for (size_t length = 0; length < 50; ++length) {
    std::string plain(length, '\0');
    // Includes zero bytes and, from i = 4 (148), values above 127.
    for (size_t i = 0; i < length; ++i) plain[i] = static_cast<char>(i * 37);
    EXPECT_EQ(decrypted(encrypted(plain)), plain);
  }
}

TEST_F(AesUtilTest, DecryptsDamagedTextToNothing) {
  for (const char* text : {"", "sAP4fBmt8OP0jiRl867Rhg==", "QUJD", "!"})
    EXPECT_EQ(decrypted(text), "") << text;
}

TEST_F(AesUtilTest, LogsNoPlainText) {
  LogLines lines;
  EXPECT_EQ(decrypted(encrypted("password")), "password");
  EXPECT_TRUE(lines.has("size = 8"));
  EXPECT_FALSE(lines.has("password"));
}

TEST_F(AesUtilTest, RefusesKeysOfAnotherLength) {
  // The text encrypted beforehand shows that a refused key or vector leaves the old one in use.
  const std::string before = encrypted("text");
  for (const char* key : {"", "short", "0123456789abcdefg"}) {
    aes->setKey(key);
    aes->setIv(key);
    EXPECT_EQ(encrypted("text"), before);
  }
}

}  // namespace
