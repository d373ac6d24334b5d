/*
 * Makes and checks short texts: random strings, filled patterns, joined ids and number input,
 * where a failed check also shows the player a tip.
 */
#include <cstdlib>

#include "engine/base/text_format.h"
#include "logic/logic.h"
#include "logic/screen_hooks.h"
#include "net/entries.h"

std::string Logic::getRandomStr(int n) {
  constexpr char kCharacters[] = "0123456789abcdefghijklmnopqrstuvwxyz";
  std::string text;
  for (int i = 0; i < n; ++i) text += kCharacters[std::rand() % 36];
  return text;
}

std::string Logic::getStringByInt(const std::string& pattern, int value) {
  return engine::fillText(pattern, {value});
}

std::string Logic::gen_ids_sharp(const Ids& ids) { return joinTexts(ids, ','); }

// Empty text passes, since it holds no other character; a sign, point or space fails.
bool Logic::isnumb(const std::string& text) { return text.find_first_not_of("0123456789") == text.npos; }

bool Logic::judgeOfInput(const std::string& text) {
  if (isnumb(text)) return true;
  screenHooks().showtipShortTime("input_tip");
  return false;
}
