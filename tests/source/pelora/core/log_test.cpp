/*
 * Checks the tag, level and text of log records, and how long texts are split and finally cut, by
 * reading them back through LogLines.
 */
#include "source/pelora/core/log.h"

#include <gtest/gtest.h>

#include <string>

#include "tests/source/pelora/core/log_lines.h"

namespace pelora {
namespace {

TEST(Log, WritesOneRecordUnderTheTag) {
  LogLines lines;
  log("%s %d", "100%s", 7);
  logWithTag("JniHelper", "x");
  ASSERT_EQ(lines.all().size(), 2u);
  EXPECT_EQ(lines.all()[0].tag, "pelora");
  EXPECT_EQ(lines.all()[0].level, engine::LogLevel::debug);
  // The argument's own "%s" is not formatted again.
  EXPECT_EQ(lines.all()[0].text, "100%s 7\n");
  EXPECT_EQ(lines.all()[1].tag, "JniHelper");
}

// The added line break counts: 2100 characters become 2101, split into 1023, 1023 and 55.
TEST(Log, CutsLongTextsIntoRecords) {
  const struct {
    size_t length;
    std::vector<size_t> records;
  } cases[] = {
      {1022, {1023}},
      {1023, {1023, 1}},
      {2100, {1023, 1023, 55}},
  };
  for (const auto& [length, records] : cases) {
    LogLines lines;
    log("%s", std::string(length, 'x').c_str());
    std::vector<size_t> sizes;
    for (const auto& line : lines.all()) sizes.push_back(line.text.size());
    EXPECT_EQ(sizes, records);
  }
  LogLines lines;
  log("%s", std::string(50000, 'x').c_str());
  size_t total = 0;
  for (const auto& line : lines.all()) total += line.text.size();
  // Of 50000 characters 16380 remain, and the line break still ends the last record.
  EXPECT_EQ(total, 16381u);
  EXPECT_EQ(lines.all().back().text.back(), '\n');
}

}  // namespace
}  // namespace pelora
