#pragma once

#include <string>
#include <utility>
#include <vector>

namespace pelora {

// The maker's servers take all that a request says as one parameter, "value": its fields are joined
// to a text, which goes as Base64. Nothing is escaped, neither the fields nor the Base64.
//
//   http::get(withValue(sdkSettings().configServer + "/exchange", joinAsPairs(fields)),
//   http::options{.timeout = 10})

using RequestFields = std::vector<std::pair<std::string, std::string>>;  // in the order of sending

std::string joinAsPairs(const RequestFields& fields);                // "a=1&b=2"
std::string joinAsJson(const RequestFields& fields);                 // an indented object of texts
std::string joinWithHashes(const std::vector<std::string>& values);  // "1#2"

std::string valueParameter(const std::string& text);                         // "value=" and the Base64
std::string withValue(const std::string& address, const std::string& text);  // that after "?"
// The same with the text in the SDK's cipher (aes_util.h).
std::string withEncryptedValue(const std::string& address, const std::string& text);

}  // namespace pelora
