#include "source/pelora/core/xml_text.h"

#include <boost/property_tree/xml_parser.hpp>
#include <sstream>
#include <string_view>

namespace pelora {
namespace {

using boost::property_tree::ptree;
using boost::property_tree::xml_parser_error;

constexpr int deepestLevel = 200;
constexpr std::string_view blanks = " \t\r\n";

// The reader calls itself for each level, so a text of nothing but opening tags would use up the
// stack. This walks over the tags as the reader does; where it finds no sense, neither will the
// reader, which then says so.
void checkDepth(std::string_view xml) {
  const auto after = [&](std::string_view what, size_t from) {
    const size_t found = xml.find(what, from);
    return found == xml.npos ? xml.size() : found + what.size();
  };
  int depth = 0;
  for (size_t at = xml.find('<'); at < xml.size(); at = xml.find('<', at)) {
    const std::string_view tag = xml.substr(at);
    if (tag.starts_with("<!--")) {
      at = after("-->", at + 4);
    } else if (tag.starts_with("<![CDATA[")) {
      at = after("]]>", at);
    } else if (tag.starts_with("<?")) {
      at = after("?>", at + 2);
    } else if (tag.starts_with("<!")) {
      throw xml_parser_error("document types are not read", "", 0);
    } else if (tag.starts_with("</")) {
      --depth;
      at = after(">", at);
    } else {
      if (++depth > deepestLevel) throw xml_parser_error("too many levels", "", 0);
      at = xml.find_first_of(" \t\r\n/>?", at + 1);
      while ((at = xml.find_first_not_of(blanks, at)) < xml.size() && xml[at] != '>' && xml[at] != '/') {
        const size_t quote = xml.find_first_not_of(blanks, after("=", at));
        if (quote >= xml.size()) return;
        at = after(xml.substr(quote, 1), quote + 1);
      }
      if (at < xml.size() && xml[at] == '/') --depth;
    }
  }
}

}  // namespace

ptree xmlToPtree(const std::string& xml) {
  checkDepth(xml);
  ptree tree;
  std::istringstream in(xml);
  boost::property_tree::read_xml(in, tree);
  return tree;
}

std::string ptreeToXml(const ptree& tree) {
  std::ostringstream out;
  boost::property_tree::write_xml(out, tree,
                                  boost::property_tree::xml_writer_settings<std::string>(' ', 0, "utf-8"));
  return out.str();
}

}  // namespace pelora
