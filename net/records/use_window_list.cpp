/*
 * Turns a list of counted items into text and back, the items parted by "~" and their fields by
 * commas, and takes single uses off an item.
 */
#include "net/records/use_window_list.h"

#include <algorithm>

#include "net/entries.h"

namespace {

constexpr size_t kNumbersNeeded = 10;

}  // namespace

bool UseWindowItem::encode(std::string& text) {
  text = joinTexts(fields::writeRow(*this), ',');
  return true;
}

bool UseWindowItem::parse(const std::string& text) {
  std::vector<std::string> read;
  CommonUtil::split(text, ",", read);
  if (read.size() < kNumbersNeeded) return false;
  // The texts read are laid over the item's present row, so fields beyond a shorter text keep
  // their values and surplus parts are dropped.
  std::vector<std::string> numbers = fields::writeRow(*this);
  read.resize(std::min(read.size(), numbers.size()));
  std::ranges::move(read, numbers.begin());
  fields::readRow(*this, numbers);
  return true;
}

bool UseWindowList::encode(std::string& text) {
  text = encodeEach(items, '~');
  return true;
}

bool UseWindowList::parse(const std::string& text) {
  items.clear();
  parseEach(items, text, "~");
  return true;
}

// Gives 0 when there was no use to take, 1 when the last one went and no day counts are left, and
// -1 otherwise.
int UseWindowList::subOneTime(int id) {
  const auto item = getUseItemByGId(id);
  if (!item || item->getCounts() < 1) return 0;
  item->setCounts(item->getCounts() - 1);
  if (item->getCounts() > 0) return -1;
  item->setFlag(0);
  return item->getDayCounts() > 0 ? -1 : 1;
}

engine::Held<UseWindowItem> UseWindowList::getUseItemByGId(int id) const {
  const auto found = std::ranges::find(items, id, [](const auto& item) { return item->getGiftID(); });
  return found == items.end() ? nullptr : *found;
}
