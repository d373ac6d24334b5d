#pragma once

#include <list>
#include <map>
#include <memory>
#include <string>

namespace pelora::pay {

// One price point: a thing that can be bought. The price is in fen, hundredths of the currency.
class FeeItem {
 public:
  FeeItem(int id, int price, std::string code, std::string desc, int purchaseType, float giftCoinPercent);

  int getID() const { return id_; }
  int getPrice() const { return price_; }
  std::string getCode() const { return code_; }  // for the payment channel
  std::string getDesc() const { return desc_; }  // for the player
  int getPurchaseType() const { return purchaseType_; }
  float getGiftCoinPercent() const { return giftCoinPercent_; }

 private:
  int id_;
  int price_;
  std::string code_;
  std::string desc_;
  int purchaseType_;
  float giftCoinPercent_;
};

// The price list of one pay type. A lookup gives the first point that fits, or null; the pointer
// is good while the list lives.
class FeeInfo {
 public:
  // From <data><feeinfo><ID/><price/><code/>…</feeinfo>…</data>; other elements of <data> become
  // values. Never null: what can't be read gives an empty list.
  static std::shared_ptr<FeeInfo> parseFeeData(std::string text);

  void insertFeeItems(std::shared_ptr<FeeItem> item);
  std::list<std::shared_ptr<FeeItem>> getFeeItems() const { return items_; }
  FeeItem* getFeeItem(int id) const;
  FeeItem* getFeeItem(int id, int price) const;
  FeeItem* getFeeItemByCode(const std::string& code) const;
  int getFeePriceByID(int id) const;  // 0 when it is not listed

  std::map<std::string, std::string> getValues() const { return values_; }
  const char* getValueForKey(const char* key) const;

 private:
  std::map<std::string, std::string> values_;
  std::list<std::shared_ptr<FeeItem>> items_;
};

}  // namespace pelora::pay
