#include <cstdlib>

#include "engine/base/text_format.h"
#include "logic/logic.h"

std::string Logic::getRandomStr(int n) {
  constexpr char kCharacters[] = "0123456789abcdefghijklmnopqrstuvwxyz";
  std::string text;
  for (int i = 0; i < n; ++i) text += kCharacters[std::rand() % 36];
  return text;
}

std::string Logic::getStringByInt(const std::string& pattern, int value) {
  return engine::fillText(pattern, {value});
}
