// Red packets. A device tells its own balance, in hundredths; no money ever moves.

#include <cmath>
#include <cstdio>
#include <cstdlib>

#include "host/server/sdk/routes.h"
#include "host/server/sdk/wire.h"

namespace host::sdk {
namespace {

// Sent as numbers, so the order counts: 0, 1, 2.
enum Error { kNone, kWrongSignature, kNotCovered };

std::string refusal(Error error, const char* why) { return toText({{"error", error}, {"errmsg", why}}); }

// The largest double has 309 digits before the point, so 400 holds any number with the one or two
// decimals used here.
std::string withDecimals(double number, int decimals) {
  char text[400];
  std::snprintf(text, sizeof text, "%.*f", decimals, number);
  return text;
}

// atof keeps the decimals and gives 0 for text without a number.
double numberIn(const json& request, const char* name) { return std::atof(textIn(request, name).c_str()); }

// Answers a request whose signature covers these texts, after those that name the device.
template <class Answer>
std::string ifSigned(Call& call, const json& request, const std::string& values, Answer answer) {
  // The order is part of the signature: these four, then the caller's values, then the salt.
  std::string text;
  for (const char* name : {"lsn", "appid", "pid", "imei"}) text += textIn(request, name);
  if (textIn(request, "sign") != md5(text + values + call.secrets.cashSalt))
    return refusal(kWrongSignature, "wrong signature");
  // Made only after the signature matched. The reference leads into the records, so what answer
  // changes is kept there.
  json& account = call.records["cash"][textIn(request, "lsn")];
  if (!account.is_object()) account = {{"balance", 0.0}, {"coins", 0}, {"history", json::array()}};
  return answer(account);
}

// A balance of 250 gives 2.5, shown as "2.50", and completes the offer of 1.
std::string stateOf(const json& account) {
  const double money = account.at("balance").get<double>() / 100;
  const json offer = {{"isComplete", money >= 1}, {"amount", 1}, {"desc", "1.00"}, {"type", 1}};
  return toText({{"error", kNone},
                 {"resCoins", account.at("coins")},
                 {"hbConfig", {{"isOpen", 1}, {"totalMoney", money}, {"hbMoney", withDecimals(money, 2)}}},
                 {"data",
                  {{"withdrawHistory", account.at("history")},
                   {"withdrawActivity", json::array({offer})},
                   {"descriptionUrl", ""},
                   {"loginDays", 1}}}});
}

// parse() throws on text that isn't JSON, before an account is touched.
std::string configuration(Call& call) {
  const json request = json::parse(call.text);
  return ifSigned(call, request, textIn(request, "isNewUser"), stateOf);
}

std::string withdrawal(Call& call) {
  const json request = json::parse(call.text);
  const std::string amount = textIn(request, "amount");
  const std::string values = textIn(request, "openid") + textIn(request, "accessToken") + amount;
  return ifSigned(call, request, values, [&](json& account) {
    // Rounded because 0.29 * 100 is 28.999999999999996 in doubles, where 29 is meant.
    const double balance = account.at("balance"), wanted = std::round(numberIn(request, "amount") * 100);
    // Put as a negation so that NaN, which atof can return, is refused as well.
    if (!(wanted > 0 && wanted <= balance)) return refusal(kNotCovered, "the balance does not cover it");
    account["balance"] = balance - wanted;
    account["history"].push_back(
        {{"date", std::to_string(call.now)}, {"amount", amount}, {"desc", textIn(request, "withdrawType")}});
    return stateOf(account);
  });
}

std::string balance(Call& call) {
  const json request = json::parse(call.text);
  const std::string told = textIn(request, "redBalance");
  return ifSigned(call, request, told + textIn(request, "videoNums"), [&](json& account) {
    // Replaces the balance, even one that a withdrawal has lowered, in whole hundredths, as atoi
    // stops at a point.
    account["balance"] = std::atoi(told.c_str());
    return stateOf(account);
  });
}

std::string diamonds(Call& call) {
  const json request = json::parse(call.text);
  std::string values = textIn(request, "coins");
  for (const char* name : {"pieceA", "pieceB"}) {  // signed in another form than they are sent in
    // The step through float decides the rounding: 0.15 as a float is slightly more and gives
    // "0.2", as a double slightly less and gives "0.1". A 3 is signed as "3.0".
    const double piece = static_cast<float>(numberIn(request, name));
    values += piece == 0 ? "0" : withDecimals(piece, 1);
  }
  return ifSigned(call, request, values, [&](json& account) {
    account["coins"] = std::atoi(textIn(request, "coins").c_str());
    return stateOf(account);
  });
}

// Checks the signature and confirms; the event itself isn't kept.
std::string customerEvent(Call& call) {
  const json request = json::parse(call.text);
  return ifSigned(call, request, textIn(request, "eventId"), [](const json&) {
    return toText({{"error", kNone}});
  });
}

// v3 and v4 of diamondtotalpoint are different requests, so the version must count as part of the
// path.
constexpr Route kRoutes[] = {
    {"POST", "/redpackDraw/v1", Form::base64Body, configuration},
    {"POST", "/redpackwithdraw/v4", Form::base64Body, withdrawal},
    {"POST", "/diamondtotalpoint/v4", Form::base64Body, balance},
    {"POST", "/diamondtotalpoint/v3", Form::base64Body, diamonds},
    {"POST", "/v2/eventpostpoint", Form::base64Body, customerEvent},
};

}  // namespace

// The span stays valid, as the array lasts as long as the program.
std::span<const Route> cashRoutes() { return kRoutes; }

}  // namespace host::sdk
