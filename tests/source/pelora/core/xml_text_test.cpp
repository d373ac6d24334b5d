#include "source/pelora/core/xml_text.h"

#include <gtest/gtest.h>

#include <boost/property_tree/ptree.hpp>
#include <stdexcept>

namespace pelora {
namespace {

std::string repeated(const std::string& text, int times) {
  std::string all;
  while (times-- > 0) all += text;
  return all;
}

TEST(XmlText, ReadsWhatItWrites) {
  const std::string xml =
      "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n"
      "<root a=\"1&gt;\"><b> x\r\n &lt;水&gt; </b><c/><d><e>5</e></d></root>";
  EXPECT_EQ(ptreeToXml(xmlToPtree(xml)), xml);
  EXPECT_EQ(xmlToPtree(xml).get<std::string>("root.b"), " x\r\n <水> ");
}

TEST(XmlText, ThrowsOnWhatItCannotRead) {
  const std::string cases[] = {
      "<a",
      "<a><b></a>",
      "no xml",
      "<a b=>",
      "<!DOCTYPE x [<!ENTITY y \"z\">]><a/>",
      repeated("<a>", 100000),
      repeated("<a b='/>'>", 100000),
      repeated("<a><!--</a>-->", 100000),
      repeated("<a><![CDATA[</a>]]><?x </a>?>", 100000),
      "<?><!--?>" + repeated("<a>", 300000),
      repeated("<a' \"='</a>'>", 100000),
  };
  for (const std::string& xml : cases) EXPECT_THROW(xmlToPtree(xml), std::runtime_error) << xml.substr(0, 40);
}

TEST(XmlText, ManyElementsSideBySideAreNoDepth) {
  EXPECT_NO_THROW(xmlToPtree(
      "<r>" + repeated("<a/><b x = '>' /><c></c><d><!--<e>--><![CDATA[<f>]]></d>", 1000) + "</r>"));
}

}  // namespace
}  // namespace pelora
