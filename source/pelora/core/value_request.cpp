/*
 * Builds request texts and addresses by plain joining. The fields become one text first, which
 * then goes behind an address as its value parameter, in Base64 or encrypted. The address must not
 * have a query yet, since the "?" is added unconditionally.
 */
#include "source/pelora/core/value_request.h"

#include <boost/property_tree/ptree.hpp>

#include "source/pelora/core/aes_util.h"
#include "source/pelora/core/encoding.h"
#include "source/pelora/core/json_text.h"

namespace pelora {

std::string joinAsPairs(const RequestFields& fields) {
  std::string text;
  for (const auto& [name, value] : fields) text += (text.empty() ? "" : "&") + name + "=" + value;
  return text;
}

std::string joinAsJson(const RequestFields& fields) {
  boost::property_tree::ptree object;
  // put() reads a dot in a name as a step into a nested object, and a repeated name replaces the
  // earlier value.
  for (const auto& [name, value] : fields) object.put(name, value);
  return ptreeToString(object);
}

std::string joinWithHashes(const std::vector<std::string>& values) {
  std::string text;
  // The index decides, not an empty text, so that an empty first value keeps its place: "" and "2"
  // give "#2".
  for (size_t i = 0; i < values.size(); ++i) text += (i == 0 ? "" : "#") + values[i];
  return text;
}

std::string valueParameter(const std::string& text) { return "value=" + base64Encode(text); }

std::string withValue(const std::string& address, const std::string& text) {
  return address + "?" + valueParameter(text);
}

std::string withEncryptedValue(const std::string& address, const std::string& text) {
  std::string encrypted;
  AESUtil::getInstance()->encrypt(text, encrypted);
  return address + "?value=" + encrypted;
}

}  // namespace pelora
