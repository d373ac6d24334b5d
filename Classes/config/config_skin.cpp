/*
 * Reads the decorations into a list in file order, derives from a word in each row whether it must
 * be unlocked, and numbers the rows within their type. Lookups need both type and id, since ids
 * count only within a type.
 */
#include "Classes/config/config_skin.h"

#include <algorithm>
#include <iterator>

void CfgSkinInfo::init(const table::Cells& cells) {
  fields::readRow(*this, cells);
  // By the numbers of Condition. Any other word is a free decoration.
  static const char* const kWords[] = {"default", "level", "fruit", "diamond"};
  const auto word = std::find(std::begin(kWords), std::end(kWords), CSVParser::cell(cells, 2));
  // The place in kWords is the number of the condition: "fruit" stands at 2, which is byFruit.
  // Both lists must keep the same order.
  condition = word == std::end(kWords) ? byDefault : static_cast<int>(word - kWords);
  status = condition == byDefault ? 0 : 1;
}

bool ConfigSkin::loadData() {
  records_ = table::readList<CfgSkinInfo>("config/ConfigDecoration.csv");
  const CfgSkinInfo* before = nullptr;
  for (CfgSkinInfo& skin : records_) {
    // Types 1, 1, 2, 1 get the indexes 1, 2, 1, 1, as a change of type starts the count again.
    skin.showIndex = before && before->type == skin.type ? before->showIndex + 1 : 1;
    before = &skin;
  }
  return true;
}

const CfgSkinInfo* ConfigSkin::getSkinInfo(int type, int id) const {
  const auto found = std::find_if(records_.begin(), records_.end(), [&](const CfgSkinInfo& skin) {
    return skin.type == type && skin.id == id;
  });
  return found == records_.end() ? nullptr : &*found;
}
