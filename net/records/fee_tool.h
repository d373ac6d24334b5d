#pragma once

#include <string>
#include <vector>

#include "net/model_base.h"

// A purchase with money.
struct Data_Fee {
  int price = 0;
  int payType = 0;
  int payId = 0;
  std::string id;  // a random text by which the server knows an entry that comes twice
  int code = 1;    // of the level where it was bought
  int toplv = 1;   // the player's highest level
  bool operator==(const Data_Fee&) const = default;
};

// An item or money of the game that was used, with what the caller wants to tell about it.
struct Data_Prop {
  int a = 0, b = 0, c = 0, d = 0;
  std::string id;
  bool operator==(const Data_Prop&) const = default;
};

// Something that was exchanged in the fruit shop.
struct Data_Goods {
  int item = 0;
  int count = 0;
  int price = 0;
  std::string id;
  bool operator==(const Data_Goods&) const = default;
};

// What the server has not confirmed yet. As local text the three lists with ";" between them,
// each with "," between its entries and "#" between their fields.
class FeeTool : public ModelBase {
 public:
  enum Type : int { fees = 1, props = 2, goodsOfShop = 3 };

  // Adds an entry of a type, with what it means there, and saves. Goods take no d.
  void addData(int type, int a, int b, int c, int d);
  // The server has what Logic sent it: takes away each entry of that batch once, and saves.
  void subTempData();
  // Whether there is nothing that is worth sending; goods alone wait for the others.
  bool isNullData() const { return fee.empty() && prop.empty(); }
  void clearAll();

  void getStringByType(std::string& out, int type) const;  // appends one list's text
  bool encode(std::string& text) override;
  bool parse(const std::string& text) override;  // skips entries with missing fields

  std::vector<Data_Fee> fee;
  std::vector<Data_Prop> prop;
  std::vector<Data_Goods> goods;
};
