#include "source/pelora/cash/cash.h"

#include <boost/property_tree/ptree.hpp>
#include <cstdio>
#include <optional>

#include "source/pelora/core/encoding.h"
#include "source/pelora/core/http.h"
#include "source/pelora/core/java_bridge.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/json_text.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/preferences.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/thread_pool.h"
#include "source/pelora/core/value_request.h"

namespace pelora {
namespace {

using boost::property_tree::ptree;

constinit JavaBridge bridge("com/quimbel/core/kinetic/jni/CashNative", "pelora");
constexpr JavaMethod javaResponse{"responseCashCallBack", "(" JAVA_TEXT "II)V"};

// Where each request goes, by its report type: with domain type 0, and with 1.
constexpr struct {
  const char* path;
  std::string SdkSettings::*servers[2];
} endpoints[] = {
    {"/v2/eventpostpoint", {&SdkSettings::cashEventServer, &SdkSettings::cashEventServer}},
    {"/diamondtotalpoint/v4", {&SdkSettings::cashServer, &SdkSettings::secondCashServer}},
    {"/redpackDraw/v1", {&SdkSettings::cashServer, &SdkSettings::secondCashServer}},
    {"/redpackwithdraw/v4", {&SdkSettings::cashServer, &SdkSettings::secondCashServer}},
    {"/diamondtotalpoint/v3", {&SdkSettings::cashServer, &SdkSettings::cashServer}},
};

ptree members(const RequestFields& fields) {
  ptree object;
  for (const auto& [name, value] : fields) object.put(name, value);
  return object;
}

std::string printed(const char* format, float number) {
  char text[64];
  std::snprintf(text, sizeof text, format, static_cast<double>(number));
  return text;
}

std::string packageName() { return SysConfig::getInstance()->getPackageName(); }

// Hands over the reply, or nothing when none came, on the pool.
void post(const std::string& url, const std::string& body, const std::string& bodyForLog,
          const std::function<void(const std::optional<std::string>&)>& onReply) {
  log("Cash  Reporter   url = %s    data  = %s", url.c_str(), bodyForLog.c_str());
  ThreadPool::getInstance()->addTask([=] {
    const http::response response =
        http::post(url, body, http::options{.header = "content-type:application/octet-stream"});
    if (response.status != 200 || response.body.empty()) return onReply(std::nullopt);
    log("Cash  Reporter success  body = %s ", response.body.c_str());
    onReply(response.body);
  });
}

void logNetError(const std::string& body) { log("Cash  Reporter net error  data =  %s", body.c_str()); }

ptree treeOf(const std::string& reply) {
  try {
    return stringToPtree(reply);
  } catch (const boost::property_tree::ptree_error&) {
    return {};
  }
}

}  // namespace

Cash* Cash::getInstance() {
  static auto* const instance = new Cash;
  return instance;
}

void Cash::getCashCfg() {
  constexpr const char* key = "cash_isNewUser";
  Preferences& preferences = *Preferences::getInstance();
  const bool isNew = preferences.getValue(key, "0") != "1";
  if (isNew) {
    preferences.setValue(key, "1");
    preferences.save();
  }
  const std::string isNewUser = isNew ? "true" : "false";
  send(configReport, isNewUser, members({{"isNewUser", isNewUser}}), {});
}

void Cash::cashMoney(int type, const std::string& openid, const std::string& accessToken, float amount,
                     int withdrawType) {
  const std::string money = printed("%.2f", amount);
  send(withdrawalReport, openid + accessToken + money,
       members({{"openid", openid}, {"accessToken", accessToken}, {"amount", money}}),
       members({{"type", std::to_string(type)},
                {"package", packageName()},
                {"withdrawType", withdrawType == 1 ? "alipay" : "wechat"}}));
}

void Cash::reportBalance(int redBalance, int videoNums) {
  const std::string balance = std::to_string(redBalance), videos = std::to_string(videoNums);
  send(balanceReport, balance + videos, members({{"redBalance", balance}, {"videoNums", videos}}),
       members({{"package", packageName()}}));
}

void Cash::reportDiamond(int coins, float pieceA, float pieceB, int userTag,
                         const std::function<void(int, const std::string&)>&) {
  const auto asSigned = [](float piece) { return piece == 0 ? "0" : printed("%.1f", piece); };
  send(diamondReport, std::to_string(coins) + asSigned(pieceA) + asSigned(pieceB),
       members({{"coins", std::to_string(coins)},
                {"pieceA", printed("%.9g", pieceA)},
                {"pieceB", printed("%.9g", pieceB)},
                {"userTag", std::to_string(userTag)}}),
       members({{"package", packageName()}}));
}

void Cash::customerEvent(const std::string& eventId, const std::string& value) {
  postEvent(eventId, {{eventId, value}});
}

void Cash::postEvent(const std::string& eventId, const std::unordered_map<std::string, std::string>& params) {
  ptree after;
  try {
    after.put_child("params", members({params.begin(), params.end()}));
    send(eventReport, eventId, members({{"eventId", eventId}}), after);
  } catch (const boost::property_tree::ptree_error& error) {  // JSON can't hold both "a" and "a.b"
    log("Cash: the event %s can't be written: %s", eventId.c_str(), error.what());
  }
}

// The request names the device, then come the members before the signature, that, and those after it.
void Cash::send(ReportType type, const std::string& signedValues, const ptree& before, const ptree& after) {
  SysConfig& device = *SysConfig::getInstance();
  const std::string pid = device.getPrjId(), lsn = device.getLsn(), appid = device.getAppId(),
                    imei = device.getImei();
  ptree request = members({{"pid", pid}, {"lsn", lsn}, {"appid", appid}, {"imei", imei}});
  request.insert(request.end(), before.begin(), before.end());
  request.put("sign", md5Hex((lsn + appid + pid + imei + signedValues + sdkSettings().cashSalt).c_str()));
  request.insert(request.end(), after.begin(), after.end());
  const auto& endpoint = endpoints[type];
  report(sdkSettings().*endpoint.servers[domainType == 1] + endpoint.path,
         base64Encode(ptreeToString(request)), type);
}

void Cash::report(const std::string& url, const std::string& body, int reportType) {
  const std::string bodyForLog = reportType == withdrawalReport ? "" : body;  // it holds the access token
  post(url, body, bodyForLog, [this, body, bodyForLog, reportType](const std::optional<std::string>& reply) {
    if (reply)
      return responseCallBack(*reply, treeOf(*reply).get("error", -1) == 0 ? accepted : refused, reportType);
    logNetError(bodyForLog);
    responseCallBack(body, netError, reportType);
  });
}

void Cash::report(const std::string& url, const std::string& body, const Handler& handler) {
  post(url, body, body, [body, handler](const std::optional<std::string>& reply) {
    if (!handler) return;
    if (!reply) logNetError(body);
    const ptree tree = treeOf(reply.value_or(""));
    const auto code = tree.get_optional<int>("error");
    handler(code.value_or(-1), code ? tree.get("errmsg", tree.get("msg", "")) : "", tree);
  });
}

void Cash::setCallback(Callback callback) {
  if (callback) oneShotCallback_.set(std::move(callback));
}

void Cash::responseCallBack(const std::string& text, int result, int reportType) {
  if (const Callback callback = oneShotCallback_.take()) return callback(text, result, reportType);
  if (!JniHelper::getJavaVM()) return log("g_JVM = nullptr!!!");
  if (!JniHelper::getEnv()) return log("Cash::responseCallBack AttachCurrentThread Failed: %d", JNI_ERR);
  bridge.call(javaResponse, {text, result, reportType});
}

void Cash::cacheJavaClass() {
  if (!bridge.isConnected()) bridge.connect();
}

void Cash::parseConfig(const ptree& reply) {
  const std::lock_guard lock(configMutex_);
  config_.apply(reply);
}

CashConfig Cash::config() const {
  const std::lock_guard lock(configMutex_);
  return config_;
}

}  // namespace pelora
