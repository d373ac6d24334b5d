#pragma once

#include <string>
#include <string_view>
#include <vector>

// Reads a table of the game: rows of cells, kept byte for byte. Headings are rows like all
// others. The static functions turn one cell into the lists that tables keep in cells; texts
// without a number read as 0.
class CSVParser {
 public:
  using Row = std::vector<std::string>;

  // A missing or unreadable file gives a parser without rows.
  explicit CSVParser(const std::string& path);
  static CSVParser fromText(std::string_view text);

  const std::vector<Row>& rows() const { return rows_; }
  const Row* operator[](int index) const;  // null outside the table
  // Empty for a cell that the table lacks.
  const std::string& cell(int row, int column) const;
  static const std::string& cell(const Row& row, int column);

  // How a text becomes rows (empty lines are none) and a row becomes cells. A cell in double
  // quotes may hold commas; there is no way to write a quote inside one.
  static void rowSplit(std::vector<std::string_view>& rows, std::string_view text, char separator);
  static void fieldSplit(Row& fields, std::string_view row);
  // Both read one cell from index on and return where it ended.
  static int getFieldWithQuoted(std::string_view row, std::string& field, int index);
  static int getFieldNoQuoted(std::string_view row, std::string& field, int index);

  // Lists lose all brackets, then split at the separator. Empty pieces count, but for the one
  // behind a last separator, which only the Ex function keeps.
  static std::vector<int> getIntArrayByString(std::string_view text, char separator);
  static std::vector<float> getFloatArrayByString(std::string_view text, char separator);
  static std::vector<std::string> getStringArrayByString(std::string_view text, char separator);
  static std::vector<std::string> getStringArrayByStringEx(std::string_view text, char separator);

  // "{(1,2),(3,4)}", with or without the braces, is two lists.
  static std::vector<std::vector<int>> getIntVectorsByString(std::string_view text);
  static std::vector<std::vector<float>> getFloatVectorsByString(std::string_view text);
  static std::vector<std::vector<std::string>> getStringVectorsByString(std::string_view text);

  // "5_2|7_1" is 5, 5, 7.
  static std::vector<int> getIdsByString(std::string_view text);

  // Searches from the start again after each replacement, so `to` must not contain `from`.
  static std::string replaceAllChar(std::string text, std::string_view from, std::string_view to);
  static std::string replaceInvalidChar(std::string_view text);
  // Takes away one line end: the first line feed or carriage return, then the first carriage
  // return that is left.
  static std::string TrimString(std::string text);

 private:
  CSVParser() = default;
  void parse(std::string_view text);

  std::vector<Row> rows_;
};
