/*
 * Moves table rows into records and back through lists of fields, without knowing the record's
 * type. readRow passes over fields without a column; for the others readCell picks by kind both
 * the parser and the type behind the untyped pointer, so kind and member must agree. writeRow goes
 * the other way through cellOf, which knows fewer kinds.
 */
#include "framework/fields.h"

#include "framework/csv_parser.h"
#include "framework/numbers.h"

namespace fields {
namespace {

void readCell(const Field& field, void* record, const std::string& cell) {
  switch (field.kind) {
    case Kind::integer:
      field.as<int>(record) = leadingInt(cell);
      break;
    case Kind::unsignedInteger:
      // Parsed in 64 bits, then narrowed modulo 2^32: a parsed -1 is stored as 4294967295.
      field.as<unsigned>(record) = static_cast<unsigned>(engine::leadingNumber<int64_t>(cell));
      break;
    case Kind::integer64:
      field.as<int64_t>(record) = engine::leadingNumber<int64_t>(cell);
      break;
    case Kind::real:
      field.as<float>(record) = static_cast<float>(leadingReal(cell));
      break;
    case Kind::text:
      field.as<std::string>(record) = cell;
      break;
    case Kind::integers:
      field.as<std::vector<int>>(record) = CSVParser::getIntArrayByString(cell, ',');
      break;
    case Kind::reals:
      field.as<std::vector<float>>(record) = CSVParser::getFloatArrayByString(cell, ',');
      break;
    case Kind::texts:
      field.as<std::vector<std::string>>(record) = CSVParser::getStringArrayByString(cell, ',');
      break;
    case Kind::integerLists:
      field.as<std::vector<std::vector<int>>>(record) = CSVParser::getIntVectorsByString(cell);
      break;
    case Kind::textLists:
      field.as<std::vector<std::vector<std::string>>>(record) = CSVParser::getStringVectorsByString(cell);
      break;
    case Kind::unsigned64:
      field.as<uint64_t>(record) = engine::leadingNumber<uint64_t>(cell);
      break;
    // These kinds have no form in a cell, so the record keeps what it held.
    case Kind::record:
    case Kind::records:
    case Kind::other:
      break;
  }
}

std::string cellOf(const Field& field, void* record) {
  switch (field.kind) {
    case Kind::integer:
      return std::to_string(field.as<int>(record));
    case Kind::text:
      return field.as<std::string>(record);
    case Kind::integers:
      return joinNumbers(field.as<std::vector<int>>(record));
    // The template writeRow rejects such fields at compile time; through the span overload they
    // give an empty cell.
    default:
      return "";
  }
}

}  // namespace

void readRow(std::span<const Field> fields, void* record, const std::vector<std::string>& cells) {
  // Stands in for cells beyond the end of a short row, so that parsed fields are reset and keep no
  // old values.
  static const std::string missing;
  for (const Field& field : fields) {
    const int column = field.mapping.column;
    if (column < 0) continue;
    readCell(field, record,
             static_cast<size_t>(column) < cells.size() ? cells[static_cast<size_t>(column)] : missing);
  }
}

std::vector<std::string> writeRow(std::span<const Field> fields, const void* constRecord) {
  void* record = const_cast<void*>(constRecord);  // only read here
  std::vector<std::string> cells;
  for (const Field& field : fields) {
    if (field.mapping.column < 0) continue;
    const auto column = static_cast<size_t>(field.mapping.column);
    // Columns need not ascend: 2 and then 0 makes three cells at once, fills 0 later and leaves 1
    // empty.
    if (column >= cells.size()) cells.resize(column + 1);
    cells[column] = cellOf(field, record);
  }
  return cells;
}

}  // namespace fields
