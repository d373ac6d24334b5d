#include "Classes/config/config_fruit_shop.h"

#include "framework/numbers.h"

namespace {

// Reads "{3,4,5}". Only "," and "}" end a number, so one behind the last of them does not count.
std::vector<int> numbersInBraces(const std::string& cell) {
  std::vector<int> numbers;
  std::string number;
  for (const char c : cell) {
    if (c == ',' || c == '}') {
      numbers.push_back(leadingInt(number));
      number.clear();
    } else if (c != '{') {
      number += c;
    }
  }
  return numbers;
}

}  // namespace

void CfgConfigFruitShop::init(const table::Cells& cells) {
  fields::readRow(*this, cells);
  toolIds = numbersInBraces(CSVParser::cell(cells, 1));
  priceRange = numbersInBraces(CSVParser::cell(cells, 3));
}
