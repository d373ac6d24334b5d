/*
 * Reads typed values out of JSON held in a Boost property tree. The getters hand over to one of
 * two read() templates, which look up the key with findMember() and convert with valueOf(). Those
 * that take text parse it anew on each call, so for several keys it is cheaper to call
 * string2Json() once.
 */
#include "source/pelora/ad/json_parse_utils.h"

#include <boost/property_tree/json_parser/error.hpp>
#include <boost/property_tree/ptree.hpp>

#include "source/pelora/core/json_text.h"
#include "source/pelora/core/text.h"

namespace pelora::ad {
namespace {

template <class Value>
Value valueOf(const Json& node) {
  // The tree stores numbers as text too, which is why a quoted number converts as well.
  Value value = node.get_value<Value>();
  if constexpr (std::is_same_v<Value, std::string>) trim(value);
  return value;
}

template <class Value>
void read(const Json& object, const std::string& key, Value& out) {
  if (const Json* member = JSONParseUtils::findMember(object, key)) out = valueOf<Value>(*member);
}

template <class Value>
void read(const Json& object, const std::string& key, std::vector<Value>& out) {
  if (const Json* list = JSONParseUtils::findMember(object, key)) {
    // If an element does not convert, those before it have already been added to out.
    for (const auto& element : *list) out.push_back(valueOf<Value>(element.second));
  }
}

}  // namespace

Json JSONParseUtils::string2Json(const std::string& text) {
  if (text.empty()) throw boost::property_tree::json_parser::json_parser_error("expected value", "", 1);
  return stringToPtree(text);
}

const Json* JSONParseUtils::findMember(const Json& object, const std::string& key) {
  // Looks for the literal key, so a dot in it is no path. The pointer is good only as long as the
  // object.
  const auto found = object.find(key);
  return found == object.not_found() ? nullptr : &found->second;
}

void JSONParseUtils::getJsonValue(const Json& object, const std::string& key, std::string& out) {
  read(object, key, out);
}
void JSONParseUtils::getJsonValue(const Json& object, const std::string& key, int& out) {
  read(object, key, out);
}
void JSONParseUtils::getJsonValue(const Json& object, const std::string& key, float& out) {
  read(object, key, out);
}
void JSONParseUtils::getJsonValue(const Json& object, const std::string& key, std::vector<std::string>& out) {
  read(object, key, out);
}
void JSONParseUtils::getJsonValue(const Json& object, const std::string& key, std::vector<int>& out) {
  read(object, key, out);
}

void JSONParseUtils::getJsonValue(const std::string& text, const std::string& key, std::string& out) {
  // The temporary tree lives until the whole call is done, so the member found in it stays valid.
  read(string2Json(text), key, out);
}
void JSONParseUtils::getJsonValue(const std::string& text, const std::string& key, int& out) {
  read(string2Json(text), key, out);
}
void JSONParseUtils::getJsonValue(const std::string& text, const std::string& key, float& out) {
  read(string2Json(text), key, out);
}

}  // namespace pelora::ad
