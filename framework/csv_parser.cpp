/*
 * Turns the text of a table into rows of cells, and single cells into lists. Parsing drops a byte
 * order mark, cuts the text at line feeds and then each line at its commas, so even a quoted cell
 * cannot hold a line feed. The list functions share one piece splitter that yields nothing behind
 * a last separator, whereas the cell splitter does yield an empty last cell there. Lookups outside
 * the table give null or an empty string.
 */
#include "framework/csv_parser.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "engine/files/file_source.h"
#include "framework/numbers.h"

namespace {

constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";

// A damaged count must not fill the memory.
constexpr size_t kMostIds = 100000;

// Hands over the pieces between separators, as a line reader does: none behind the last one.
template <class Use>
void forEachPiece(std::string_view text, char separator, Use use) {
  while (!text.empty()) {
    // For "a,,b," the pieces are "a", "" and "b"; after the last comma the text is empty and the
    // loop ends.
    const size_t end = std::min(text.find(separator), text.size());
    use(text.substr(0, end));
    // The last piece may have no separator, and then end + 1 would lie past the text, which
    // remove_prefix does not allow.
    text.remove_prefix(std::min(end + 1, text.size()));
  }
}

template <class Item, class Convert>
std::vector<Item> listOf(std::string_view text, char separator, Convert convert) {
  std::vector<Item> items;
  // The cleaned text is a temporary that lives until this statement ends. The pieces point into
  // it, so convert must return items that own their data.
  forEachPiece(CSVParser::replaceInvalidChar(text), separator,
               [&](std::string_view piece) { items.push_back(convert(piece)); });
  return items;
}

// Reads groups by cutting at each ')'. "{(1,2),(3,4)}" loses its braces and falls into "(1,2" and
// ",(3,4". The comma in front is removed, or the second list would begin with an empty item, and
// read takes away the '('. A text without parentheses, such as "1,2", is one group.
template <class List>
std::vector<List> groupsOf(std::string_view text, List (*read)(std::string_view, char)) {
  std::string plain(text);
  std::erase_if(plain, [](char c) { return c == '{' || c == '}'; });
  std::vector<List> groups;
  forEachPiece(plain, ')', [&](std::string_view piece) {
    if (piece.starts_with(',')) piece.remove_prefix(1);
    groups.push_back(read(piece, ','));
  });
  return groups;
}

}  // namespace

CSVParser::CSVParser(const std::string& path) { parse(engine::files().read(path).value_or("")); }

CSVParser CSVParser::fromText(std::string_view text) {
  CSVParser parser;
  parser.parse(text);
  return parser;
}

void CSVParser::parse(std::string_view text) {
  // Left in place, the mark would become part of the first cell and hide a quote that opens it.
  if (text.size() > kByteOrderMark.size() && text.starts_with(kByteOrderMark)) {
    text.remove_prefix(kByteOrderMark.size());
  }
  std::vector<std::string_view> lines;
  rowSplit(lines, text, '\n');
  rows_.reserve(lines.size());
  for (const std::string_view line : lines) {
    Row& row = rows_.emplace_back();
    // The width of the row before is only a guess for the reservation; a longer row still grows.
    if (rows_.size() > 1) row.reserve(rows_[rows_.size() - 2].size());
    fieldSplit(row, line);
  }
}

const CSVParser::Row* CSVParser::operator[](int index) const {
  return index >= 0 && static_cast<size_t>(index) < rows_.size() ? &rows_[index] : nullptr;
}

const std::string& CSVParser::cell(int row, int column) const {
  // The shared empty row fails every column check, so a missing row ends in the same empty string
  // as a missing column. Both statics last as long as the program, which lets a reference be
  // returned.
  static const Row none;
  const Row* found = (*this)[row];
  return cell(found ? *found : none, column);
}

const std::string& CSVParser::cell(const Row& row, int column) {
  static const std::string none;
  return column >= 0 && static_cast<size_t>(column) < row.size() ? row[column] : none;
}

void CSVParser::rowSplit(std::vector<std::string_view>& rows, std::string_view text, char separator) {
  forEachPiece(text, separator, [&](std::string_view row) {
    if (!row.empty()) rows.push_back(row);
  });
}

// Each round reads one cell and leaves end on the comma behind it, or at or past the row's end.
// For a,"b,c", the commas are met at 1 and 7, and the third round starts at 8, the length, and
// adds an empty cell. That is why the loop tests end and not start.
void CSVParser::fieldSplit(Row& fields, std::string_view row) {
  if (row.ends_with('\r')) row.remove_suffix(1);
  // A line of only a carriage return passed rowSplit, so it keeps its row, with no cells.
  if (row.empty()) return;
  const int length = static_cast<int>(row.size());
  int end = -1;
  do {
    const int start = end + 1;
    std::string& field = fields.emplace_back();
    if (start < length && row[start] == '"') {
      end = getFieldWithQuoted(row, field, start) + 1;  // the closing quote's neighbour is the comma
    } else {
      end = getFieldNoQuoted(row, field, start);
    }
  } while (end < length);
}

// Returns the index of the closing quote, the row's size if there is none, or -1 if no quote
// stands at index. The caller adds 1, so an unclosed cell takes the rest of the row and ends the
// loop.
int CSVParser::getFieldWithQuoted(std::string_view row, std::string& field, int index) {
  field.clear();
  if (index < 0 || static_cast<size_t>(index) >= row.size() || row[index] != '"') {
    engine::log(engine::fillText("start char is not quote when call %s", {"getFieldWithQuoted"}));
    return -1;
  }
  const size_t start = static_cast<size_t>(index) + 1;
  const size_t end = row.find('"', start);
  // Without a closing quote the length is far too large, and substr limits it to what is left.
  field = row.substr(start, end - start);
  if (end != row.npos) return static_cast<int>(end);
  engine::log(engine::fillText("resoleve the line error: no pair quote, line:%s, field:%s, start index:%d",
                               {row, field, index}));
  return static_cast<int>(row.size());
}

int CSVParser::getFieldNoQuoted(std::string_view row, std::string& field, int index) {
  // An index equal to the row's size is allowed and gives an empty cell, which fieldSplit relies
  // on after a last comma.
  const size_t end = std::min(row.find(',', index), row.size());
  field = row.substr(index, end - index);
  return static_cast<int>(end);
}

std::vector<int> CSVParser::getIntArrayByString(std::string_view text, char separator) {
  return listOf<int>(text, separator, leadingInt);
}

std::vector<float> CSVParser::getFloatArrayByString(std::string_view text, char separator) {
  return listOf<float>(text, separator,
                       [](std::string_view piece) { return static_cast<float>(leadingReal(piece)); });
}

std::vector<std::string> CSVParser::getStringArrayByString(std::string_view text, char separator) {
  return listOf<std::string>(text, separator, [](std::string_view piece) { return std::string(piece); });
}

std::vector<std::string> CSVParser::getStringArrayByStringEx(std::string_view text, char separator) {
  auto items = getStringArrayByString(text, separator);
  // With '|' as separator, "a|" gives "a" and "", where the plain function gives only "a".
  if (text.ends_with(separator)) items.emplace_back();
  return items;
}

std::vector<std::vector<int>> CSVParser::getIntVectorsByString(std::string_view text) {
  return groupsOf(text, getIntArrayByString);
}

std::vector<std::vector<float>> CSVParser::getFloatVectorsByString(std::string_view text) {
  return groupsOf(text, getFloatArrayByString);
}

std::vector<std::vector<std::string>> CSVParser::getStringVectorsByString(std::string_view text) {
  return groupsOf(text, getStringArrayByString);
}

std::vector<int> CSVParser::getIdsByString(std::string_view text) {
  std::vector<int> ids;
  forEachPiece(text, '|', [&](std::string_view piece) {
    // In "5_2" the id is 5 and the count 2. Without a '_' the one number serves as both, so "3"
    // gives 3, 3, 3.
    const size_t mark = piece.find('_');
    const int id = leadingInt(piece.substr(0, mark));
    const int count = leadingInt(mark == piece.npos ? piece : piece.substr(mark + 1));
    // This must come before the cast below, which would turn a negative count into a huge one.
    if (count <= 0) return;
    // Compares with the room that is left, which cannot go below zero since ids never outgrows the
    // limit. A piece that does not fit is left out whole, and later, smaller ones may still be
    // added.
    if (static_cast<size_t>(count) > kMostIds - ids.size()) {
      engine::log(engine::fillText("left out %s: more than %d ids in one cell", {piece, kMostIds}));
      return;
    }
    ids.insert(ids.end(), count, id);
  });
  return ids;
}

std::string CSVParser::replaceAllChar(std::string text, std::string_view from, std::string_view to) {
  // An empty text is found everywhere, so the loop below would never end.
  if (from.empty()) return text;
  size_t found = text.find(from);
  while (found != text.npos) {
    // Text before the replaced place can join with what follows into a new match. Removing "ab"
    // from "aabb" at 1 leaves "ab", and stepping back by one finds it at 0, so the result is
    // empty.
    text.replace(found, from.size(), to);
    // A new match can begin at most this far before the replaced place.
    found = text.find(from, found - std::min(found, from.size() - 1));
  }
  return text;
}

std::string CSVParser::replaceInvalidChar(std::string_view text) {
  std::string plain(text);
  std::erase_if(plain, [](char c) { return std::string_view("{()}[]").find(c) != std::string_view::npos; });
  return TrimString(std::move(plain));
}

std::string CSVParser::TrimString(std::string text) {
  if (const size_t lineEnd = text.find_first_of("\r\n"); lineEnd != text.npos) text.erase(lineEnd, 1);
  if (const size_t lineEnd = text.find('\r'); lineEnd != text.npos) text.erase(lineEnd, 1);
  return text;
}
