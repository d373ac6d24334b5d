/*
 * Claims a prize: use() has request() run on another thread, which sends the device's ids together
 * with the winner's name, telephone and address, and turns the reply into a state and a text.
 */
#include "source/pelora/redeem/exchange.h"

#include <boost/property_tree/ptree.hpp>

#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/value_request.h"
#include "source/pelora/redeem/claim.h"

namespace pelora::exchange {

void use(const std::string& prizename, const std::string& name, std::string tel, const std::string& address,
         const std::function<void(ExchangeData)>& callback) {
  // Captures copies of the texts, because use() may return, and the caller's strings may be gone,
  // before the request runs.
  claim::start([=] { return request(prizename, name, tel, address); }, callback);
}

ExchangeData request(const std::string& prizename, const std::string& name, const std::string& tel,
                     const std::string& address) {
  SysConfig& device = *SysConfig::getInstance();
  const auto reply = claim::ask("/exchange", joinAsPairs({{"pid", device.getPrjId()},
                                                          {"lsn", device.getLsn()},
                                                          {"imsi", device.getImsi()},
                                                          {"chlid", device.getMmId()},
                                                          {"appid", device.getAppId()},
                                                          {"imei", device.getImei()},
                                                          {"name", name},
                                                          {"tel", tel},
                                                          {"address", address},
                                                          {"prizename", prizename}}));
  // No reply is told apart from one that can't be read: the first gives noAnswer, the second a
  // default result.
  if (!reply) return {"", ExchangeData::noAnswer};
  if (reply->empty()) return {};
  // A content of "ok" and a state of "1" give {"ok", 1}; a state that is missing or not a number
  // gives -1.
  return {reply->get("content", ""), reply->get("state", -1)};  // no element stands around the two
}

}  // namespace pelora::exchange
