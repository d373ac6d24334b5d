/*
 * Reads the replies of the fruit shop, the turntable and the payments, and turns offers and
 * payments into short texts and back. A list is the texts of its entries joined by a separator
 * that differs from the one inside an entry, and the entries' own encode() and parse() define the
 * inner form. Methods that read a saved list empty the old one first.
 */
#include "net/replies/shop_replies.h"

#include <rapidjson/document.h>

#include <algorithm>
#include <charconv>

#include "engine/base/text_format.h"
#include "framework/numbers.h"
#include "net/entries.h"

READS_ITS_FIELDS(DzpItem)

bool DzpRsp::parsejson(JsonValue& value) {
  // "rsp" is a required field, so its absence has to be accepted before the reader gets to refuse
  // it.
  return !findMember(value, "rsp") || fields::readJson(*this, value);
}

// A reply that reads well but carries another result than 0 counts as failed too.
bool GetDataRsp::parsejson(JsonValue& value) { return fields::readJson(*this, value) && result == 0; }

// --- The fruit shop ---

bool FruitShopCft::encode(std::string& text) {
  text = engine::fillText("%d#%d#%d#%d", {id, numb, price, isbuy});
  return true;
}

bool FruitShopCft::parse(const std::string& text) {
  const std::vector<int> numbers = splitNumbers(text, "#");
  // Three numbers are enough: "5#2#30" is an offer with isbuy 0. With fewer, the offer keeps its
  // old values.
  if (numbers.size() < 3) return false;
  id = numbers[0];
  numb = numbers[1];
  price = numbers[2];
  isbuy = numbers.size() > 3 ? numbers[3] : 0;
  return true;
}

bool ResetShopRsp::parsejson(JsonValue& value) {
  if (!fields::readJson(*this, value) || result.empty()) return false;
  parseEach(entries, result, ",");
  return true;
}

bool ResetShopRsp::encodelocal(std::string& text) {
  text = encodeEach(entries, ',');
  return true;
}

bool ResetShopRsp::parselocal(const std::string& text) {
  entries.clear();
  parseEach(entries, text, ",");
  return true;
}

void ResetShopRsp::setBuy(int index) {
  // An index outside the list is ignored.
  if (index >= 0 && static_cast<size_t>(index) < entries.size())
    entries[static_cast<size_t>(index)].setisbuy(1);
}

// --- Payments ---

bool ChargeItem::parsejson(JsonValue& value) {
  fields::readJson(*this, value);
  fee = std::max(fee, 0);
  return true;
}

bool ChargeItem::encode(std::string& text) {
  // createtime has 64 bits, too many for %d, and so goes in as text.
  text = engine::fillText("%d,%d,%s,%s", {fee, type, fee_id, std::to_string(createtime)});
  return true;
}

// By position, since the id may be empty.
bool ChargeItem::parse(const std::string& text) {
  // The first two commas and the last one frame the id, which may hold commas itself. In
  // "600,2,a,b,170" they are at 3, 5 and 9, which makes the id "a,b". "600,2,170" is refused,
  // because its second comma is also the last.
  const size_t first = text.find(',');
  const size_t second = text.find(',', first + 1);
  const size_t last = text.rfind(',');
  if (first == text.npos || second == text.npos || last == second) return false;
  fee = leadingInt(text);
  type = leadingInt(text.substr(first + 1));
  fee_id = text.substr(second + 1, last - second - 1);
  // from_chars leaves its target alone when there is no number, so the 0 has to be set first.
  createtime = 0;
  std::from_chars(text.data() + last + 1, text.data() + text.size(), createtime);
  return true;
}

bool ChargeRsp::parsejson(JsonValue& value) {
  entries.clear();
  JsonValue data;
  if (getJsonArray(value, "data", data)) fields::readArray(entries, data);
  return true;
}

bool ChargeRsp::encode(std::string& text) {
  // Not a comma, since each payment's text has commas inside.
  text = encodeEach(entries, '~');
  return true;
}

bool ChargeRsp::parse(const std::string& text) {
  entries.clear();
  parseEach(entries, text, "~");
  return true;
}
