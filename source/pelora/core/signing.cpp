#include "source/pelora/core/signing.h"

#include <algorithm>
#include <cstdlib>
#include <string_view>

#include "engine/base/clock.h"
#include "source/pelora/core/encoding.h"
#include "source/pelora/core/sdk_settings.h"

namespace pelora {

std::string signParams(const std::map<std::string, std::string>& parameters, const std::string& key) {
  std::string text;
  for (const auto& [name, value] : parameters) {
    if (!value.empty()) text += name + "=" + value + "&";
  }
  std::string signature = md5Hex((text + "key=" + key).c_str());
  std::ranges::transform(signature, signature.begin(),
                         [](char c) { return c >= 'a' ? char(c - 'a' + 'A') : c; });
  return signature;
}

std::string generateSign(const std::string& text, int number) {
  const std::string inner = md5Hex((std::to_string(number) + sdkSettings().signConstant).c_str());
  return md5Hex((text + inner).c_str());
}

std::string randomString(int length) {
  constexpr std::string_view alphabet = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
  std::srand(static_cast<unsigned int>(engine::wallSeconds()));
  std::string text;
  for (int i = 0; i < length; ++i) text += alphabet[static_cast<size_t>(std::rand()) % alphabet.size()];
  return text;
}

}  // namespace pelora
