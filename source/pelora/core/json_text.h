#pragma once

#include <boost/property_tree/ptree_fwd.hpp>
#include <string>
#include <unordered_map>

namespace pelora {

// JSON as a property tree, in which every value is a text and a key "a.b" is the member b of a.
// What cannot be read or written throws boost::property_tree::json_parser_error.

std::string ptreeToString(const boost::property_tree::ptree& tree);

// The empty text gives an empty tree.
boost::property_tree::ptree stringToPtree(const std::string& json);

std::string mapToJson(const std::unordered_map<std::string, std::string>& map);

// The members of the outermost object; objects and arrays among them have the empty text.
std::unordered_map<std::string, std::string> jsonToMap(const std::string& json);

}  // namespace pelora
