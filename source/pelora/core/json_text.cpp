#include "source/pelora/core/json_text.h"

#define BOOST_BIND_GLOBAL_PLACEHOLDERS  // the JSON reader needs them; silences its own warning
#include <boost/property_tree/json_parser.hpp>
#include <sstream>

namespace pelora {
namespace {

using boost::property_tree::ptree;

// The reader calls itself for each level, so a text of nothing but brackets would use up the
// stack. No reply of any server comes near this.
constexpr int deepestLevel = 200;

void checkDepth(const std::string& json) {
  int depth = 0;
  bool quoted = false;
  for (size_t i = 0; i < json.size(); ++i) {
    const char c = json[i];
    if (quoted) {
      if (c == '\\') ++i;
      if (c == '"') quoted = false;
    } else if (c == '"') {
      quoted = true;
    } else if (c == '{' || c == '[') {
      if (++depth > deepestLevel) throw boost::property_tree::json_parser_error("too many levels", "", 0);
    } else if (c == '}' || c == ']') {
      --depth;
    }
  }
}

}  // namespace

std::string ptreeToString(const ptree& tree) {
  std::ostringstream out;
  boost::property_tree::write_json(out, tree);
  return out.str();
}

ptree stringToPtree(const std::string& json) {
  ptree tree;
  if (json.empty()) return tree;
  checkDepth(json);
  std::istringstream in(json);
  boost::property_tree::read_json(in, tree);
  return tree;
}

std::string mapToJson(const std::unordered_map<std::string, std::string>& map) {
  ptree tree;
  for (const auto& [key, value] : map) tree.put(key, value);
  return ptreeToString(tree);
}

std::unordered_map<std::string, std::string> jsonToMap(const std::string& json) {
  std::unordered_map<std::string, std::string> map;
  for (const auto& [name, member] : stringToPtree(json)) map.emplace(name, member.data());
  return map;
}

}  // namespace pelora
