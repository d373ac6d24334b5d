// What a player asks for: redeem codes, prizes, the identity check and the text of a share.

#include <algorithm>
#include <cctype>
#include <chrono>

#include "host/server/sdk/routes.h"
#include "host/server/sdk/wire.h"

namespace host::sdk {
namespace {

// A "price" of the diamond table, or items with their counts. README.md lists these for players.
constexpr struct {
  std::string_view code;
  const char* price;
} kRedeemCodes[] = {
    {"DIAMONDS", "600"},
    {"BOOSTERS", "4:2,5:2,8:1"},
    {"HARVEST", "1:1,10:1"},
};

enum RedeemState { kGranted = 1, kUsed, kUnknown };

// No request tells the edition, so the server has been told it.
std::string words(const Call& call, const char* chinese, const char* english) {
  return call.options.isEnglish ? english : chinese;
}

std::string redeemAnswer(RedeemState state, const std::string& message, const std::string& price = "0") {
  return "<?xml version=\"1.0\" encoding=\"utf-8\"?><response><state>" + std::to_string(state) +
         "</state><price>" + price + "</price><msg>" + message + "</msg></response>";
}

std::string redeem(Call& call) {
  const std::vector<std::string> fields = pieces(call.text, '#');
  if (fields.size() < 6) throw Status{400};
  std::string code = fields.size() == 6 ? fields[5] : "";
  for (char& c : code) c = static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
  const auto row = std::ranges::find_if(kRedeemCodes, [&](const auto& known) { return known.code == code; });
  if (row == std::end(kRedeemCodes)) return redeemAnswer(kUnknown, words(call, "兑换码无效", "Unknown code"));

  json& used = call.records["redeemed"][fields[0]];
  if (used.contains(code)) return redeemAnswer(kUsed, words(call, "兑换码已使用", "Already used"));
  used[code] = call.now;
  return redeemAnswer(kGranted, words(call, "兑换成功", "Redeemed!"), row->price);
}

std::string claimPrize(Call& call) {
  auto claim = pairs(call.text);
  for (const char* needed : {"name", "tel", "address", "prizename"}) {
    if (claim[needed].empty())
      return "<content>" + words(call, "信息不完整", "Something is missing") + "</content><state>0</state>";
  }
  return "<content>" + words(call, "已收到", "Received") + "</content><state>1</state>";
}

// An ID number has 18 characters, of which the 7th to the 14th are the day of birth. 0: it is none.
int ageOf(const std::string& idNumber, int64_t now) {
  if (idNumber.size() != 18 || idNumber.find_first_not_of("0123456789") < 17) return 0;
  using namespace std::chrono;
  const year_month_day today(floor<days>(sys_seconds(seconds(now))));
  const int date = int(today.year()) * 10000 + int(unsigned(today.month()) * 100 + unsigned(today.day()));
  return std::max(0, (date - std::stoi(idNumber.substr(6, 8))) / 10000);
}

// Only the age is kept, neither name nor number.
std::string realName(Call& call) {
  auto request = pairs(call.text);
  json& age = call.records["ages"][request["lsn"]];
  if (const int told = ageOf(request["cardid"], call.now); request["handle"] == "auth") {
    if (told == 0) return toText({{"body", toBase64("{}")}});
    age = told;
  }
  return toText({{"body", toBase64(toText({{"age", age.is_number() ? age : json(0)}}))}});
}

std::string shareText(Call& call) {
  auto request = pairs(call.text);
  const json text = {{"resultCode", 0},
                     {"resultMsg", "ok"},
                     {"url", "http://localhost/share"},
                     {"title", "快来一起消水果吧！"},
                     {"content", "我在第" + request["level"] + "关得了" + request["score"] + "分！"}};
  return toText({{"response", text}});
}

constexpr Route kRoutes[] = {
    {"GET", "/dhvm", Form::value, redeem},
    {"GET", "/exchange", Form::value, claimPrize},
    {"GET", "/realAuth/v2", Form::value, realName},
    {"GET", "/AloneShareServlet", Form::value, shareText},
};

}  // namespace

std::span<const Route> playerRoutes() { return kRoutes; }

}  // namespace host::sdk
