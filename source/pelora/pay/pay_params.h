#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>
#include <utility>

namespace pelora::pay {

// What getPayResult() can be. Any other number is a failure or a cancellation, as the payment
// channel counts them.
namespace PayResult {
inline constexpr int success = 0;
inline constexpr int noTradeId = -1;  // the order server gave no order id
inline constexpr int notSet = -4;
}  // namespace PayResult

// One purchase: what is bought and, once it has run, how it came out. Prices are in fen,
// hundredths of the currency.
class PayParams {
 public:
  using ValueMap = std::unordered_map<std::string, std::string>;

  // The form in which Java gets and reports a purchase: every field as text under its name.
  // Missing keys leave the defaults, others are ignored.
  static PayParams generateByValueMap(const ValueMap& map);
  ValueMap getValueMap() const;

  void copy(PayParams other);          // as an assignment, but the user data goes through setUserdata()
  std::string getPayPriceStr() const;  // in whole units: "6", "6.5", "0.05"; "" without a price

  int getPayTimes() const { return payTimes; }
  int getPayType() const { return payType; }
  int getPayId() const { return payId; }  // of the price point
  int getPayPrice() const { return payPrice; }
  std::string getPayCode() const { return payCode; }
  std::string getPayDesc() const { return payDesc; }
  int getPayResult() const { return payResult; }
  std::string getTradeId() const { return tradeId; }  // the order server's id
  std::string getReason() const { return reason; }
  std::string getReasonCode() const { return reasonCode; }
  int getGiftCoinNum() const { return giftCoinNum; }
  float getGiftCoinPercent() const { return giftCoinPercent; }
  float getDiscount() const { return discount; }
  std::string getUserdata() const { return userdata; }
  int getPurchaseType() const { return purchaseType; }
  int64_t getExpiresDateMs() const { return expiresDateMs; }

  void setPayTimes(int value) { payTimes = value; }
  void setPayType(int value) { payType = value; }
  void setPayId(int value) { payId = value; }
  void setPayPrice(int value) { payPrice = value; }
  void setPayCode(std::string value) { payCode = std::move(value); }
  void setPayDesc(std::string value) { payDesc = std::move(value); }
  void setPayResult(int value) { payResult = value; }
  void setTradeId(std::string value) { tradeId = std::move(value); }
  void setReason(std::string value) { reason = std::move(value); }
  void setReasonCode(std::string value) { reasonCode = std::move(value); }
  void setGiftCoinNum(int value) { giftCoinNum = value; }
  void setGiftCoinPercent(float value) { giftCoinPercent = value; }
  void setDiscount(float value) { discount = value; }
  void setUserdata(std::string value);  // keeps the first 16 bytes
  void setPurchaseType(int value) { purchaseType = value; }
  void setExpiresDateMs(int64_t value) { expiresDateMs = value; }

  bool operator==(const PayParams&) const = default;

 private:
  template <class Record, class Visit>
  static void forEachField(Record& record, Visit visit);

  int payTimes = 1;
  int payType = 0;
  int payId = 0;
  int payPrice = 0;
  std::string payCode;
  std::string payDesc;
  int payResult = PayResult::notSet;
  std::string tradeId;
  std::string reason;
  std::string reasonCode;
  int giftCoinNum = 0;
  float giftCoinPercent = 0;
  float discount = 1;
  std::string userdata;
  int purchaseType = 0;
  long long expiresDateMs = 0;
};

}  // namespace pelora::pay
