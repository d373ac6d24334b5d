/*
 * Keeps the purchases, used props and shop goods that the server has yet to confirm, and turns
 * them into text and back. addData() appends an entry under a random id and saves. Once the server
 * has confirmed the batch in Logic's feeToolTemp, subTempData() takes just those entries out, so
 * whatever was added in the meantime stays for the next batch.
 */
#include "net/records/fee_tool.h"

#include <algorithm>

#include "engine/base/text_format.h"
#include "framework/numbers.h"
#include "logic/logic.h"
#include "net/entries.h"

namespace {

std::string textOf(const Data_Fee& entry) {
  return engine::fillText("%d#%d#%d#%s#%d#%d",
                          {entry.price, entry.payType, entry.payId, entry.id, entry.code, entry.toplv});
}

std::string textOf(const Data_Prop& entry) {
  return engine::fillText("%d#%d#%d#%d#%s", {entry.a, entry.b, entry.c, entry.d, entry.id});
}

std::string textOf(const Data_Goods& entry) {
  return engine::fillText("%d#%d#%d#%s", {entry.item, entry.count, entry.price, entry.id});
}

template <class Entry>
void append(std::string& out, const std::vector<Entry>& list) {
  for (const Entry& entry : list) {
    // Compares addresses, not values, so that an entry equal to the first still gets its comma.
    if (&entry != &list.front()) out += ',';
    out += textOf(entry);
  }
}

template <class Entry>
void removeEachOnce(std::vector<Entry>& list, const std::vector<Entry>& batch) {
  for (const Entry& entry : batch) {
    // Entries are equal only when all their fields are, the id included. From x, x, y a batch of
    // one x leaves x, y.
    const auto found = std::ranges::find(list, entry);
    if (found != list.end()) list.erase(found);
  }
}

}  // namespace

void FeeTool::addData(int type, int a, int b, int c, int d) {
  Logic& logic = *Logic::getInstance();
  const std::string id = Logic::getRandomStr(10);
  // For a purchase, a to d are price, payType, payId and code. The id stands before the code here,
  // but last in the other two.
  if (type == fees) fee.push_back({a, b, c, id, d, logic.player.getToplv()});
  if (type == props) prop.push_back({a, b, c, d, id});
  if (type == goodsOfShop) goods.push_back({a, b, c, id});
  logic.saveFeeTool(0);
}

void FeeTool::subTempData() {
  Logic& logic = *Logic::getInstance();
  FeeTool& batch = logic.feeToolTemp;
  if (batch.isNullData()) return;
  removeEachOnce(fee, batch.fee);
  removeEachOnce(prop, batch.prop);
  removeEachOnce(goods, batch.goods);
  // An emptied batch makes a second call return at the check above.
  batch.clearAll();
  logic.saveFeeTool(0);
}

void FeeTool::clearAll() {
  fee.clear();
  prop.clear();
  goods.clear();
}

void FeeTool::getStringByType(std::string& out, int type) const {
  if (type == fees) append(out, fee);
  if (type == props) append(out, prop);
  if (type == goodsOfShop) append(out, goods);
}

bool FeeTool::encode(std::string& text) {
  text.clear();
  getStringByType(text, fees);
  // Written even around empty lists: parse() needs both, so an empty tool becomes ";;".
  text += ';';
  getStringByType(text, props);
  text += ';';
  getStringByType(text, goodsOfShop);
  return true;
}

bool FeeTool::parse(const std::string& text) {
  // By position, since each of the lists may be empty.
  const size_t first = text.find(';');
  // Without this check, npos + 1 would wrap to 0 and the search would start over. A text with
  // fewer than two separators is refused before clearAll(), so the lists stay as they were.
  const size_t second = first == text.npos ? text.npos : text.find(';', first + 1);
  if (second == text.npos) return false;
  clearAll();
  const auto at = [](const std::vector<std::string>& fields, size_t index) {
    // A field that is missing counts as 1, like the defaults of code and toplv.
    return index < fields.size() ? leadingInt(fields[index]) : 1;
  };
  // Purchases may end after the id: "6#1#2#ab" gets code 1 and toplv 1. The other two kinds need
  // their exact number of fields.
  for (const auto& f : splitEntries(text.substr(0, first)))
    if (f.size() >= 4) fee.push_back({at(f, 0), at(f, 1), at(f, 2), f[3], at(f, 4), at(f, 5)});
  for (const auto& f : splitEntries(text.substr(first + 1, second - first - 1)))
    if (f.size() == 5) prop.push_back({at(f, 0), at(f, 1), at(f, 2), at(f, 3), f[4]});
  for (const auto& f : splitEntries(text.substr(second + 1)))
    if (f.size() == 4) goods.push_back({at(f, 0), at(f, 1), at(f, 2), f[3]});
  return true;
}
