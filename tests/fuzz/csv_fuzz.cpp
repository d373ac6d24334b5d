#include "engine/base/log.h"
#include "framework/csv_parser.h"

// Reads the input as a table, and each of its cells in all the ways in which cells hold lists.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  engine::setLogLevel(engine::LogLevel::silent);
  const CSVParser table = CSVParser::fromText({reinterpret_cast<const char*>(data), size});
  for (const auto& row : table.rows()) {
    for (const std::string& cell : row) {
      CSVParser::getIntArrayByString(cell, ',');
      CSVParser::getFloatArrayByString(cell, '|');
      CSVParser::getStringArrayByStringEx(cell, ',');
      CSVParser::getIntVectorsByString(cell);
      CSVParser::getFloatVectorsByString(cell);
      CSVParser::getStringVectorsByString(cell);
      CSVParser::replaceInvalidChar(cell);
      CSVParser::TrimString(cell);
    }
  }
  return 0;
}
