/*
 * Cuts a text into ints and joins ints into a text; an empty text and an empty list turn into each
 * other.
 */
#include "framework/numbers.h"

#include "framework/common_util.h"

std::vector<int> splitNumbers(std::string_view text, std::string_view between) {
  std::vector<std::string> pieces;
  CommonUtil::split(text, between, pieces);
  std::vector<int> numbers;
  for (const std::string& piece : pieces) numbers.push_back(leadingInt(piece));
  return numbers;
}

std::string joinNumbers(const std::vector<int>& numbers, char between) {
  std::string list;
  for (const int number : numbers) list += std::to_string(number) + between;
  // Each number brought a separator along, so the last one goes.
  if (!list.empty()) list.pop_back();
  return list;
}
