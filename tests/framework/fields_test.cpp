/*
 * Reads a row into a struct whose fields name their columns in mixed order, and checks that
 * writing it gives the same cells back.
 */
#include "framework/fields.h"

#include <gmock/gmock.h>

namespace {

struct Ware {
  FIELDS_OF(Ware)
  VALUE(int, id, fields::column(0))
  VALUE(std::string, name, fields::column(2))
  VALUE(std::vector<int>, counts, fields::column(1))
};

TEST(Fields, ARowReadsBackAsItWasWritten) {
  const std::vector<std::string> row = {"-7", "1,2", "果树"};
  Ware ware;
  fields::readRow(ware, row);
  EXPECT_THAT(fields::writeRow(ware), testing::ElementsAreArray(row));
}

}  // namespace
