/*
 * Feeds short texts to the CSV parser and compares the rows, then does the same with the helpers
 * that turn a single cell into lists of numbers, texts, groups or repeated ids. The cases centre
 * on the edges: empty pieces, missing cells, unpaired quotes and brackets around lists.
 */
#include "framework/csv_parser.h"

#include <gmock/gmock.h>

#include "tests/source/pelora/core/log_lines.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Rows = std::vector<CSVParser::Row>;
using Texts = std::vector<std::string>;

TEST(CSVParser, ReadsRowsAndCells) {
  // A blank line between rows stays as an empty row, but a text of nothing except line breaks has
  // no rows. The byte order mark is dropped when text follows it and kept as a cell when it stands
  // alone. A comma at the end of a row opens one more, empty cell.
  struct {
    const char* text;
    Rows rows;
  } cases[] = {
      {"", {}},
      {"\n\n\n", {}},
      {"a,b\n1,2\n", {{"a", "b"}, {"1", "2"}}},
      {"a,b\r\n\r\n1,2\r\n", {{"a", "b"}, {}, {"1", "2"}}},
      {"\xEF\xBB\xBF"
       "a,b",
       {{"a", "b"}}},
      {"\xEF\xBB\xBF", {{"\xEF\xBB\xBF"}}},
      {"a,,b\nx,\n,", {{"a", "", "b"}, {"x", ""}, {"", ""}}},
      {"1,\"a,b\",3\n\"x\"\n\"\",\"\"", {{"1", "a,b", "3"}, {"x"}, {"", ""}}},
      {" a , b ", {{" a ", " b "}}},
  };
  for (const auto& [text, rows] : cases) EXPECT_EQ(CSVParser::fromText(text).rows(), rows) << text;
}

TEST(CSVParser, AnUnpairedQuoteTakesTheRestOfItsRowOnly) {
  LogLines log;
  // The open quote swallows the comma but stops at the line break, so the second row is read
  // normally.
  EXPECT_EQ(CSVParser::fromText("1,\"a,b\n2,c").rows(), (Rows{{"1", "a,b"}, {"2", "c"}}));
  // The start index is the place of the quote within its row, counted from 0.
  EXPECT_TRUE(log.has("resoleve the line error: no pair quote, line:1,\"a,b, field:a,b, start index:2"));
}

TEST(CSVParser, WhatTheTableLacksIsNullOrEmpty) {
  const auto table = CSVParser::fromText("a,b\nc");
  EXPECT_EQ(table[-1], nullptr);
  EXPECT_EQ(table[2], nullptr);
  ASSERT_NE(table[1], nullptr);
  EXPECT_EQ(table.cell(0, 1), "b");
  // A row may be shorter than the others; the missing cell reads as empty, like one outside the
  // table.
  EXPECT_EQ(table.cell(1, 1), "");
  EXPECT_EQ(table.cell(7, 0), "");
  EXPECT_EQ(table.cell(0, -1), "");
  EXPECT_THAT(CSVParser("config/no_such_table.csv").rows(), IsEmpty());
}

TEST(CSVParser, ReadsListsFromCells) {
  EXPECT_THAT(CSVParser::getIntArrayByString("[1,2,3]", ','), ElementsAre(1, 2, 3));
  EXPECT_THAT(CSVParser::getIntArrayByString("1,,3", ','), ElementsAre(1, 0, 3));
  // An empty piece counts as 0 at the start or in the middle, but is dropped at the end.
  EXPECT_THAT(CSVParser::getIntArrayByString("1,2,", ','), ElementsAre(1, 2));
  // Reading stops at the first character that is no part of a number, so "-7x" is -7 and "cherry"
  // is 0.
  EXPECT_THAT(CSVParser::getIntArrayByString(",-7x, +8,cherry", ','), ElementsAre(0, -7, 8, 0));
  EXPECT_THAT(CSVParser::getIntArrayByString("{}", ','), IsEmpty());
  // A number must not reach over its separator.
  EXPECT_THAT(CSVParser::getIntArrayByString("1  3", ' '), ElementsAre(1, 0, 3));
  EXPECT_THAT(CSVParser::getFloatArrayByString("(0.5,-2,1e2,.25)", ','), ElementsAre(0.5f, -2, 100, 0.25f));
  EXPECT_THAT(CSVParser::getStringArrayByString("a,b,", ','), ElementsAre("a", "b"));
  // The Ex variant keeps the empty piece at the end, for cells where the position counts.
  EXPECT_THAT(CSVParser::getStringArrayByStringEx("a,b,", ','), ElementsAre("a", "b", ""));
  EXPECT_THAT(CSVParser::getStringArrayByStringEx("a^{b}^", '^'), ElementsAre("a", "b", ""));
}

TEST(CSVParser, ReadsListsOfLists) {
  using Groups = std::vector<std::vector<int>>;
  EXPECT_EQ(CSVParser::getIntVectorsByString(""), Groups{});
  EXPECT_EQ(CSVParser::getIntVectorsByString("(1,2),(3,4)"), (Groups{{1, 2}, {3, 4}}));
  EXPECT_EQ(CSVParser::getIntVectorsByString("{(1,2),(3,4)}"), (Groups{{1, 2}, {3, 4}}));
  // Between groups a trailing comma does open another, empty one.
  EXPECT_EQ(CSVParser::getIntVectorsByString("(1,2),"), (Groups{{1, 2}, {}}));
  EXPECT_EQ(CSVParser::getIntVectorsByString("1,2,3"), (Groups{{1, 2, 3}}));
  EXPECT_EQ(CSVParser::getStringVectorsByString("{(a,b),(c)}"), (std::vector<Texts>{{"a", "b"}, {"c"}}));
  EXPECT_EQ(CSVParser::getFloatVectorsByString("(.5),(1)"), (std::vector<std::vector<float>>{{0.5f}, {1}}));
}

TEST(CSVParser, RepeatsIdsByTheirCounts) {
  // An id is followed by its count: 5 comes twice, 7 once, and counts of zero or less give
  // nothing.
  EXPECT_THAT(CSVParser::getIdsByString("5_2|7_1|8_0|9_-3"), ElementsAre(5, 5, 7));
  // Without an underscore the number serves as both id and count.
  EXPECT_THAT(CSVParser::getIdsByString("3"), ElementsAre(3, 3, 3));
  // An absurd count drops its entry instead of filling the memory, and reading goes on with the
  // next.
  EXPECT_THAT(CSVParser::getIdsByString("5_2000000000|7_1"), ElementsAre(7));
}

TEST(CSVParser, ReplacesAlsoWhatAReplacementBringsTogether) {
  // Taking out the inner "ab" leaves "xabx", whose new pair is removed as well.
  EXPECT_EQ(CSVParser::replaceAllChar("xaabbx", "ab", ""), "xx");
  EXPECT_EQ(CSVParser::replaceAllChar("a,b,c", ",", "; "), "a; b; c");
  // An empty search text matches everywhere, so it has to be turned away.
  EXPECT_EQ(CSVParser::replaceAllChar("abc", "", "x"), "abc");
  EXPECT_EQ(CSVParser::TrimString("a\r\nb\r\n"), "a\nb\n");
  EXPECT_EQ(CSVParser::replaceInvalidChar("[{(a)}]\n"), "a");
}

}  // namespace
