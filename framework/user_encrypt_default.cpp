/*
 * Turns each value into a text, scrambles it and stores it; reading goes the same way back and
 * then converts. All setters end in xorEncodeSave() and all getters start from xorDecodeLoad(), so
 * both must use the same table.
 */
#include "framework/user_encrypt_default.h"

#include <array>
#include <charconv>
#include <limits>

#include "engine/files/key_value_store.h"
#include "framework/numbers.h"
#include "framework/scramble_table.h"
#include "framework/xor_crypto.h"

namespace {

// Takes the text by value because encode() works in place.
void xorEncodeSave(const std::string& key, std::string text) {
  XORCrypto::encode(text, kScrambleTable);
  engine::settings().setText(key, std::move(text));
  engine::settings().save();
}

std::string xorDecodeLoad(const std::string& key) {
  std::string text = engine::settings().text(key);
  XORCrypto::decode(text, kScrambleTable);
  return text;
}

bool isBlank(const std::string& text) { return text.find_first_not_of(" \t\n\v\f\r") == text.npos; }

}  // namespace

void UserEncryptDefault::setStringForKey(const std::string& key, const std::string& value) {
  xorEncodeSave(key, value);
}

void UserEncryptDefault::setIntegerForKey(const std::string& key, int value) {
  xorEncodeSave(key, std::to_string(value));
}

void UserEncryptDefault::setBoolForKey(const std::string& key, bool value) {
  xorEncodeSave(key, value ? "1" : "0");
}

void UserEncryptDefault::setFloatForKey(const std::string& key, float value) { setDoubleForKey(key, value); }

void UserEncryptDefault::setDoubleForKey(const std::string& key, double value) {
  // The longest double has a sign, 309 digits, a point and six decimals, 317 characters; this
  // holds 324.
  std::array<char, std::numeric_limits<double>::max_exponent10 + 16> text;
  // to_chars writes no closing zero, so its end pointer gives the length. 1.5 becomes "1.500000".
  const auto end = std::to_chars(text.begin(), text.end(), value, std::chars_format::fixed, 6).ptr;
  xorEncodeSave(key, std::string(text.begin(), end));
}

std::string UserEncryptDefault::getStringForKey(const std::string& key, const std::string& otherwise) {
  std::string text = xorDecodeLoad(key);
  return text.empty() ? otherwise : text;
}

int UserEncryptDefault::getIntegerForKey(const std::string& key, int otherwise) {
  const std::string text = xorDecodeLoad(key);
  // The number of a blank text would be 0, so the check must come first for `otherwise` to count.
  return isBlank(text) ? otherwise : leadingInt(text);
}

bool UserEncryptDefault::getBoolForKey(const std::string& key, bool otherwise) {
  // The default travels as 1 or 0. A stored "2" reads as false, and so does "true", which has no
  // number.
  return getIntegerForKey(key, otherwise ? 1 : 0) == 1;
}

float UserEncryptDefault::getFloatForKey(const std::string& key, float otherwise) {
  const std::string text = xorDecodeLoad(key);
  return isBlank(text) ? otherwise : static_cast<float>(leadingReal(text));
}

double UserEncryptDefault::getDoubleForKey(const std::string& key, double otherwise) {
  const std::string text = xorDecodeLoad(key);
  // The detour through float rounds: a stored 16777217 comes back as 16777216.
  return isBlank(text) ? otherwise : static_cast<float>(leadingReal(text));
}
