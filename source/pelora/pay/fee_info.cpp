/*
 * Turns the XML price list of a pay type into price points and named values, and searches them.
 * Points stay in the order of the document, duplicates included, and each lookup walks the list
 * from the front, so the earlier of two equal points wins. The list shares ownership of its
 * points, while lookups hand out plain pointers that the caller must not delete.
 */
#include "source/pelora/pay/fee_info.h"

#include <algorithm>
#include <boost/property_tree/ptree.hpp>

#include "source/pelora/core/xml_text.h"

namespace pelora::pay {
namespace {

using boost::property_tree::ptree;

template <class Test>
FeeItem* firstOf(const std::list<std::shared_ptr<FeeItem>>& items, Test fits) {
  const auto item = std::find_if(items.begin(), items.end(), [&](const auto& each) { return fits(*each); });
  return item == items.end() ? nullptr : item->get();
}

// A child that is missing or can't be converted takes the default given here, so a damaged point
// still enters the list, for example with ID -1 or price 0.
std::shared_ptr<FeeItem> readItem(const ptree& element) {
  return std::make_shared<FeeItem>(element.get("ID", -1), element.get("price", 0), element.get("code", ""),
                                   element.get("desc", ""), element.get("purchaseType", 0),
                                   element.get("giftCoinPercent", 0.f));
}

// The tree holds comments and attributes as children too, under names in angle brackets.
bool isElement(const std::string& name) { return !name.starts_with('<'); }

}  // namespace

FeeItem::FeeItem(int id, int price, std::string code, std::string desc, int purchaseType,
                 float giftCoinPercent)
    : id_(id),
      price_(price),
      code_(std::move(code)),
      desc_(std::move(desc)),
      purchaseType_(purchaseType),
      giftCoinPercent_(giftCoinPercent) {}

std::shared_ptr<FeeInfo> FeeInfo::parseFeeData(std::string text) {
  const auto list = std::make_shared<FeeInfo>();
  try {
    const ptree document = xmlToPtree(text);
    // get_child() throws when there is no <data>, as xmlToPtree() does for damaged XML. Both
    // happen before the first insert, so such a text leaves nothing half read.
    for (const auto& [name, element] : document.get_child("data")) {
      if (name == "feeinfo") {
        list->insertFeeItems(readItem(element));
      } else if (isElement(name)) {
        // emplace() keeps the first value when a name comes twice.
        list->values_.emplace(name, element.data());
      }
    }
  } catch (const boost::property_tree::ptree_error&) {
    // A list without points is never registered, so its pay type stays off.
  }
  return list;
}

void FeeInfo::insertFeeItems(std::shared_ptr<FeeItem> item) { items_.push_back(std::move(item)); }

FeeItem* FeeInfo::getFeeItem(int id) const {
  return firstOf(items_, [&](const FeeItem& item) { return item.getID() == id; });
}

// Tells apart points that share an ID but differ in price.
FeeItem* FeeInfo::getFeeItem(int id, int price) const {
  return firstOf(items_, [&](const FeeItem& item) { return item.getID() == id && item.getPrice() == price; });
}

FeeItem* FeeInfo::getFeeItemByCode(const std::string& code) const {
  return firstOf(items_, [&](const FeeItem& item) { return item.getCode() == code; });
}

int FeeInfo::getFeePriceByID(int id) const {
  const FeeItem* item = getFeeItem(id);
  // A listed point without a readable price gives 0 as well, so 0 doesn't prove that the ID is
  // unknown.
  return item ? item->getPrice() : 0;
}

const char* FeeInfo::getValueForKey(const char* key) const {
  // The key must not be null, since a std::string is made from it for the search. The text
  // returned belongs to the map and lives no longer than this list.
  const auto value = values_.find(key);
  return value == values_.end() ? nullptr : value->second.c_str();
}

}  // namespace pelora::pay
