// Orders, and the log of their results.

#include <tinyxml2.h>

#include <algorithm>
#include <cctype>

#include "host/server/sdk/routes.h"
#include "host/server/sdk/wire.h"

namespace host::sdk {
namespace {

std::string orderSignature(const json& order, const std::string& appKey) {
  std::string text;
  for (const std::string name :
       {"appid", "deviceId", "payDesc", "payId", "payPrice", "payType", "prjid", "timestamp"}) {
    if (const std::string value = textIn(order, name); !value.empty()) text += name + "=" + value + "&";
  }
  std::string signature = md5(text + "key=" + appKey);
  for (char& digit : signature) digit = static_cast<char>(std::toupper(digit));
  return signature;
}

// The price list is the one that the Java side hands to the SDK.
bool isListed(const Call& call, const std::string& id, const std::string& price) {
  tinyxml2::XMLDocument list;
  list.Parse(call.file("FeeData.xml").c_str());
  const auto says = [](const tinyxml2::XMLElement& point, const char* name, const std::string& value) {
    const tinyxml2::XMLElement* field = point.FirstChildElement(name);
    return field && field->GetText() && field->GetText() == value;
  };
  const auto* point =
      tinyxml2::XMLHandle(list).FirstChildElement("data").FirstChildElement("feeinfo").ToElement();
  for (; point; point = point->NextSiblingElement("feeinfo")) {
    if (says(*point, "ID", id) && says(*point, "price", price)) return true;
  }
  return false;
}

std::string order(Call& call) {
  const json order = json::parse(call.text);
  if (textIn(order, "sign") != orderSignature(order, call.options.appKey))
    return toText({{"error", "wrong signature"}});
  if (!isListed(call, textIn(order, "payId"), textIn(order, "payPrice")))
    return toText({{"error", "nothing is sold under this number at this price"}});
  const int number = call.records.value("orders", 0) + 1;
  call.records["orders"] = number;
  return toText({{"transactionId", std::to_string(call.now) + "-" + std::to_string(number)}});
}

// A record ends with "#", a number, "#" and the check value of that number and all before it.
bool isGenuine(const std::string& record, const std::string& signConstant) {
  const std::vector<std::string> fields = pieces(record, '#');
  if (fields.size() < 15) return false;
  const std::string& check = fields.back();
  const std::string& number = fields[fields.size() - 2];
  const std::string signedText = record.substr(0, record.size() - check.size() - number.size() - 2);
  return check == md5(signedText + md5(number + signConstant));
}

// One genuine record is enough: a damaged one must not keep the device's log from ever being emptied.
std::string orderLog(Call& call) {
  const bool isTaken = std::ranges::any_of(pieces(call.text, ';'), [&](const std::string& record) {
    return isGenuine(record, call.secrets.signConstant);
  });
  return std::string("<Response><ResultCode>") + (isTaken ? "1" : "0") + "</ResultCode></Response>";
}

constexpr Route kRoutes[] = {
    {"GET", "/pay/unifiedorder/v2", Form::value, order},
    {"POST", "/pyGame", Form::valueBody, orderLog},
};

}  // namespace

std::span<const Route> paymentRoutes() { return kRoutes; }

}  // namespace host::sdk
