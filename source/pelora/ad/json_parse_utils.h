#pragma once

#include <boost/property_tree/ptree_fwd.hpp>
#include <string>
#include <vector>

namespace pelora::ad {

using Json = boost::property_tree::ptree;

// Reads the direct members of a JSON object. A missing key leaves `out` as it is. Texts lose every
// blank and line break, lists are appended to, and a number may stand in quotes. What is no JSON,
// or not the number that is asked for, throws boost::property_tree::ptree_error.
struct JSONParseUtils {
  static Json string2Json(const std::string& text);  // the empty text is no JSON
  static const Json* findMember(const Json& object, const std::string& key);

  static void getJsonValue(const Json& object, const std::string& key, std::string& out);
  static void getJsonValue(const Json& object, const std::string& key, int& out);
  static void getJsonValue(const Json& object, const std::string& key, float& out);
  static void getJsonValue(const Json& object, const std::string& key, std::vector<std::string>& out);
  static void getJsonValue(const Json& object, const std::string& key, std::vector<int>& out);

  static void getJsonValue(const std::string& text, const std::string& key, std::string& out);
  static void getJsonValue(const std::string& text, const std::string& key, int& out);
  static void getJsonValue(const std::string& text, const std::string& key, float& out);
};

}  // namespace pelora::ad
