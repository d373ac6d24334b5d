#pragma once

#include <string>
#include <vector>

#include "net/default_msg.h"

// The fruit shop, the turntable, the saved level results and the payments.

// An offer of the fruit shop. As text "id#numb#price#isbuy"; the last one may be missing.
class FruitShopCft : public Serialization {
 public:
  FIELDS_OF(FruitShopCft)
  FIELD(int, id, id, unmapped)
  FIELD(int, numb, numb, unmapped)
  FIELD(int, price, price, unmapped)
  FIELD(int, isbuy, isbuy, unmapped)  // 1: bought

  bool encode(std::string& text) override;
  bool parse(const std::string& text) override;
};

class ResetShopRsp : public ModelBase {
 public:
  FIELDS_OF(ResetShopRsp)
  VALUE(std::string, result, required("result"))  // the offers' texts with "," between them
  VALUE(int, shopresttime, key("shopresttime"))

  bool parsejson(JsonValue& value) override;
  // The offers' texts with a "," after each.
  bool encodelocal(std::string& text);
  bool parselocal(const std::string& text);

  void setBuy(int index);  // from 0

  std::vector<FruitShopCft> entries;
};

// The level results that the server keeps.
class GetDataRsp : public ModelBase {
 public:
  FIELDS_OF(GetDataRsp)
  FIELD(int, result, Result, required("result"))
  VALUE(std::string, passrec, required("passrec"))  // for PassListRec::parse2()

  bool parsejson(JsonValue& value) override;
};

// The turntable (dzp, da zhuan pan).
class DzpItem : public ModelBase {
 public:
  FIELDS_OF(DzpItem)
  VALUE(int, id, key("id"))
  VALUE(int, item, key("item"))
  VALUE(int, num, key("num"))
  VALUE(int, prob_free, key("prob_free"))        // its chance in a free turn
  VALUE(int, prob_diamond, key("prob_diamond"))  // and in a paid one
  bool parsejson(JsonValue& value) override;
};

class DzpRsp : public ModelBase {
 public:
  FIELDS_OF(DzpRsp)
  VALUE(std::vector<DzpItem>, entries, required("rsp"))
  FIELD(int, result, Result, unmapped)

  // A reply may also say nothing at all.
  bool parsejson(JsonValue& value) override;
};

// The server took the purchases that it was told of (FeeTool), if the result is 0.
class FeeToolRsp : public ResultMsg {};

// A payment of the past. As text "fee,type,fee_id,createtime".
class ChargeItem : public ModelBase {
 public:
  FIELDS_OF(ChargeItem)
  FIELD(std::string, fee_id, Fee_id, key("fee_id"))
  FIELD(uint64_t, createtime, Createtime, key("createtime"))
  FIELD(int, type, Type, key("type"))
  FIELD(int, fee, Fee, key("fee"))  // never below 0

  bool parsejson(JsonValue& value) override;
  bool encode(std::string& text) override;
  bool parse(const std::string& text) override;
};

class ChargeRsp : public DefaultMsg {
 public:
  bool parsejson(JsonValue& value) override;
  // The payments' texts with a "~" after each.
  bool encode(std::string& text) override;
  bool parse(const std::string& text) override;

  std::vector<ChargeItem> entries;
};
