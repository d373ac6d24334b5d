/*
 * Turns a settings file on its side: column 1 of each row becomes one cell.
 */
#include "Classes/config/table.h"

namespace table {

Cells readSettings(const std::string& path, int headings) {
  Cells values;
  const CSVParser file(path);
  for (int row = headings; file[row]; ++row) values.push_back(file.cell(row, 1));
  return values;
}

}  // namespace table
