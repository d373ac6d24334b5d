#pragma once

#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <unordered_map>

#include "source/pelora/cash/cash_config.h"
#include "source/pelora/core/stored_callback.h"

namespace pelora {

// The native half of the red packets, whose screens belong to the Java side: signed requests to the
// cash servers. Each returns at once; its result goes to Java's "responseCashCallBack", from the
// pool, in no certain order. Any thread.
class Cash {
 public:
  enum ReportType { eventReport, balanceReport, configReport, withdrawalReport, diamondReport };
  enum Result {
    accepted,  // these two come with the server's reply,
    refused,
    netError,  // this one with the body of the request
  };
  using Callback = std::function<void(const std::string& text, int result, int reportType)>;
  // Gets the reply's "error", or -1 when there is none, and its message.
  using Handler =
      std::function<void(int code, const std::string& message, const boost::property_tree::ptree& reply)>;

  static Cash* getInstance();  // never destroyed

  void getCashCfg();
  // Withdraw type 1 is "alipay", any other "wechat".
  void cashMoney(int type, const std::string& openid, const std::string& accessToken, float amount,
                 int withdrawType);
  void reportBalance(int redBalance, int videoNums);
  // Its result comes as all others do; the callback is never called.
  void reportDiamond(int coins, float pieceA, float pieceB, int userTag,
                     const std::function<void(int code, const std::string& message)>& callback = {});
  void customerEvent(const std::string& eventId, const std::string& value);
  void postEvent(const std::string& eventId, const std::unordered_map<std::string, std::string>& params);

  // Posts a finished body. The result of the second form goes to the handler only, on the pool.
  void report(const std::string& url, const std::string& body, int reportType);
  static void report(const std::string& url, const std::string& body, const Handler& handler);

  void setCallback(Callback callback);  // gets the next result in Java's place; an empty one is ignored
  void responseCallBack(const std::string& text, int result, int reportType);
  static void cacheJavaClass();  // on a thread of Java's; results that come before this are dropped

  void parseConfig(const boost::property_tree::ptree& reply);
  CashConfig config() const;

  // 1 sends the requests about configuration, withdrawals and balance to the second server.
  static inline std::atomic<int> domainType = 0;

 private:
  void send(ReportType type, const std::string& signedValues, const boost::property_tree::ptree& before,
            const boost::property_tree::ptree& after);

  StoredCallback<const std::string&, int, int> oneShotCallback_;
  mutable std::mutex configMutex_;
  CashConfig config_;
};

}  // namespace pelora
