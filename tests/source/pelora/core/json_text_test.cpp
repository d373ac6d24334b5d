/*
 * Pins down how JSON text is turned into a flat map or a property tree and back, and which texts
 * are refused with an exception.
 */
#include "source/pelora/core/json_text.h"

#include <gtest/gtest.h>

#include <boost/property_tree/ptree.hpp>
#include <stdexcept>

namespace pelora {
namespace {

using Map = std::unordered_map<std::string, std::string>;

TEST(JsonText, ReadsTheOutermostMembers) {
  // The first "n" wins over the later 9, and an object is given as an empty text.
  EXPECT_EQ(jsonToMap(R"({"n": 1, "s": "x", "o": {"in": 2}, "t": true, "z": null, "n": 9})"),
            (Map{{"n", "1"}, {"s", "x"}, {"o", ""}, {"t", "true"}, {"z", "null"}}));
  EXPECT_EQ(jsonToMap(""), Map{});
}

TEST(JsonText, WritesPathsAsObjects) {
  const auto tree = stringToPtree(mapToJson({{"a.b", "1"}, {"a.c", "水"}, {"d", "\"\n"}}));
  EXPECT_EQ(tree.get<int>("a.b"), 1);
  EXPECT_EQ(tree.get<std::string>("a.c"), "水");
  EXPECT_EQ(tree.get<std::string>("d"), "\"\n");
  EXPECT_EQ(ptreeToString(stringToPtree(R"({"a":{"b":1}})")),
            "{\n    \"a\": {\n        \"b\": \"1\"\n    }\n}\n");
}

TEST(JsonText, ThrowsOnWhatItCannotRead) {
  const std::string levels(1000000, '[');
  // A million open brackets would exhaust the stack of an unguarded recursive parser. In the last
  // text, a scan that missed the escaped quote would take the brackets for part of a string.
  for (const std::string& text :
       {std::string("{"), std::string("<html>"), std::string("{\"a\":1} x"), levels, "{\"\\\"\":" + levels}) {
    EXPECT_THROW(jsonToMap(text), std::runtime_error) << text.substr(0, 20);
  }
  // Brackets inside a text are no levels.
  EXPECT_EQ(jsonToMap("{\"a\": \"" + levels + "\"}")["a"], levels);
}

}  // namespace
}  // namespace pelora
