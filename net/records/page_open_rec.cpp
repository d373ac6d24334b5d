/*
 * Turns the page marks into a text of digit pairs and back; pages 1 and 2 in the states 1 and 0
 * become "1120".
 */
#include "net/records/page_open_rec.h"

#include "engine/base/text_format.h"

bool PageOpenRec::encode(std::string& text) {
  const auto isDigit = [](int value) { return value >= 0 && value <= 9; };
  text.clear();
  for (const auto& [id, state] : states)
    if (isDigit(id) && isDigit(state)) text += engine::fillText("%d%d", {id, state});
  return true;
}

bool PageOpenRec::parse(const std::string& text) {
  states.clear();
  // A last character without a partner is ignored, and of two pairs for one page the first counts.
  for (size_t i = 0; i + 1 < text.size(); i += 2) states.emplace(text[i] - '0', text[i + 1] - '0');
  return true;
}

void PageOpenRec::addIdState(int id, int state) { states.emplace(id, state); }

int PageOpenRec::getStateById(int id) const {
  const auto found = states.find(id);
  return found == states.end() ? 0 : found->second;
}
