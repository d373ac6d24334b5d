/*
 * Turns a purchase into a map of texts and back, and formats its price. Both directions walk the
 * one list in forEachField(), so a field added there is read and written alike, under the same
 * key. Texts are taken as they are; the numbers go through the text helpers.
 */
#include "source/pelora/pay/pay_params.h"

#include <type_traits>

#include "source/pelora/core/text.h"

namespace pelora::pay {
namespace {

constexpr size_t longestUserdata = 16;

// The visitors' fields arrive as references, const in getValueMap(); without their qualifiers
// stripped, no field would compare equal to std::string.
template <class Field>
constexpr bool isText = std::is_same_v<std::remove_cvref_t<Field>, std::string>;

}  // namespace

template <class Record, class Visit>
void PayParams::forEachField(Record& record, Visit visit) {
  visit("payTimes", record.payTimes);
  visit("payType", record.payType);
  visit("payId", record.payId);
  visit("payPrice", record.payPrice);
  visit("payCode", record.payCode);
  visit("payDesc", record.payDesc);
  visit("payResult", record.payResult);
  visit("tradeId", record.tradeId);
  visit("reason", record.reason);
  visit("reasonCode", record.reasonCode);
  visit("giftCoinNum", record.giftCoinNum);
  visit("giftCoinPercent", record.giftCoinPercent);
  visit("discount", record.discount);
  visit("userdata", record.userdata);
  visit("purchaseType", record.purchaseType);
  visit("expiresDateMs", record.expiresDateMs);
}

PayParams PayParams::generateByValueMap(const ValueMap& map) {
  PayParams params;
  forEachField(params, [&](const char* key, auto& field) {
    const auto value = map.find(key);
    if (value == map.end()) return;
    if constexpr (isText<decltype(field)>) {
      field = value->second;
    } else {
      stringToValue(value->second, field);
    }
  });
  return params;
}

PayParams::ValueMap PayParams::getValueMap() const {
  ValueMap map;
  forEachField(*this, [&](const char* key, const auto& field) {
    if constexpr (isText<decltype(field)>) {
      map[key] = field;
    } else {
      valueToString(field, map[key]);
    }
  });
  return map;
}

void PayParams::copy(PayParams other) {
  *this = std::move(other);
  // The assignment brings the text at whatever length generateByValueMap() stored it; the setter
  // cuts it to 16 bytes.
  setUserdata(userdata);
}

void PayParams::setUserdata(std::string value) { userdata = value.substr(0, longestUserdata); }

std::string PayParams::getPayPriceStr() const {
  if (payPrice <= 0) return "";
  std::string text = intToString(payPrice / 100);
  // 600 gives "6" and skips this block. 650 leaves 50 and gives "6.5", without the last zero; 605
  // leaves 5 and gives "6.05", as 5 / 10 supplies the zero.
  if (const int fen = payPrice % 100) {
    text += "." + intToString(fen / 10);
    if (fen % 10 != 0) text += intToString(fen % 10);
  }
  return text;
}

}  // namespace pelora::pay
