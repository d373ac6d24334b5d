/*
 * Holds a player's items as a list of shared entries and carries them to text and back. addTool()
 * asks entryOf() for the entry to change and can append when there is none. Taking away only
 * lowers a count, so used-up entries stay in the list until delNumbzero() erases them; encode()
 * and getToolNumb() pass over them.
 */
#include "net/records/tools.h"

#include <algorithm>

#include "engine/base/text_format.h"
#include "framework/numbers.h"
#include "logic/logic.h"
#include "net/entries.h"

namespace {

void append(Tools& tools, int id, int num, int time) {
  tools.list.push_back(std::make_shared<Tool>(Tool{id, num, std::max(time, 0)}));
}

// Where tools are added or taken away; null when there is no such entry.
Tool* entryOf(const Tools& tools, int id, int time) {
  Tool* oldest = nullptr;
  for (const auto& tool : tools.list) {
    if (tool->id != id) continue;
    // An untimed entry is found even at count 0, so that adding fills it again.
    if (!Tools::isTimed(id)) return tool.get();
    if (tool->num < 1) continue;
    if (time != 0 && tool->time == time) return tool.get();
    if (time == 0 && (!oldest || tool->time < oldest->time)) oldest = tool.get();
  }
  return oldest;
}

}  // namespace

bool Tools::encode(std::string& text) {
  text.clear();
  for (const auto& tool : list) {
    if (tool->num <= 0) continue;
    if (!text.empty()) text += ',';
    text += engine::fillText("%d#%d#%d", {tool->id, tool->num, tool->time});
  }
  return true;
}

bool Tools::parse(const std::string& text) {
  list.clear();
  for (const auto& fields : splitEntries(text)) {
    if (fields.size() < 2) continue;
    append(*this, leadingInt(fields[0]), leadingInt(fields[1]),
           fields.size() > 2 ? leadingInt(fields[2]) : 0);
  }
  return true;
}

int Tools::addTool(int id, int delta, int time) {
  if (isTimed(id) && delta >= 0) {
    for (int i = 0; i < delta; ++i) append(*this, id, 1, time);
    return delta > 0 ? 1 : 0;
  }
  // Timed tools come here only to be taken away, and one call takes from one piece: -2 on a piece
  // of 1 leaves it at 0 and the other pieces untouched.
  if (Tool* entry = entryOf(*this, id, time)) return entry->num = sumWithin(entry->num, delta);
  if (delta < 1) return 0;
  append(*this, id, delta, time);
  return delta;
}

int Tools::getToolNumb(int id) const {
  const auto found =
      std::ranges::find_if(list, [id](const auto& tool) { return tool->id == id && tool->num > 0; });
  return found == list.end() ? 0 : (*found)->num;
}

const Tool* Tools::getToolCfg(int index) const {
  return index >= 0 && index < getToolKinds() ? list[static_cast<size_t>(index)].get() : nullptr;
}

void Tools::delNumbzero() {
  constexpr int kClockIsSet = 100000;  // before that, nobody knows the time yet
  const int64_t now = Logic::getInstance()->currentTime();
  // At exactly 86400 seconds after its time a tool is still kept; one second later it goes. Copies
  // that share the entry see its count fall to 0 too.
  for (const auto& tool : list)
    if (isTimed(tool->id) && (now < kClockIsSet || now - tool->time > kTimedToolLife)) tool->num = 0;
  std::erase_if(list, [](const auto& tool) { return tool->num <= 0; });
  // The sort is stable, so the pieces of one timed id keep their order.
  std::ranges::stable_sort(list, {}, [](const auto& tool) { return tool->id; });
}
