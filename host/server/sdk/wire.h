#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

// The server's side of the SDK's encodings. What can't be decoded becomes the empty text.
namespace host::sdk {

std::string fromBase64(std::string_view text);
std::string toBase64(std::string_view bytes);
std::string md5(std::string_view text);  // in lower case

// AES-128 in CBC mode, with the key as its initialisation vector; the cipher text is Base64.
std::string encrypt(std::string_view text, const std::string& key);
std::string decrypt(std::string_view base64, const std::string& key);

std::vector<std::string> pieces(std::string_view text, char between);  // empty ones too
std::map<std::string, std::string> pairs(std::string_view text);       // of "a=1&b=2"

std::string randomText(size_t length, std::string_view alphabet);

}  // namespace host::sdk
