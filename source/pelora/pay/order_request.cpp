// The road of an order: from the game's request over the order server to the payment channel.

#include <boost/property_tree/ptree.hpp>

#include "engine/base/clock.h"
#include "source/pelora/core/encoding.h"
#include "source/pelora/core/http.h"
#include "source/pelora/core/json_text.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/signing.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/thread_pool.h"
#include "source/pelora/core/value_request.h"
#include "source/pelora/pay/pay_manager_impl.h"

namespace pelora::pay {
namespace {

constexpr int payTypeWithOwnOrders = 13;

std::string signedRequest(const PayParams& order) {
  SysConfig& device = *SysConfig::getInstance();
  RequestFields fields = {{"appid", device.getAppId()},
                          {"deviceId", device.getUniqueId()},
                          {"prjid", device.getPrjId()},
                          {"payId", std::to_string(order.getPayId())},
                          {"payPrice", std::to_string(order.getPayPrice())},
                          {"payType", std::to_string(order.getPayType())},
                          {"payDesc", order.getPayDesc()},
                          {"timestamp", std::to_string(static_cast<int32_t>(engine::wallSeconds()))}};
  const std::string sign = signParams({fields.begin(), fields.end()}, device.getAppKey());
  fields.emplace_back("sign", sign);
  return joinAsJson(fields);
}

}  // namespace

void PayManagerImpl::orderPay(int id, const std::string& userdata) {
  if (const FeeInfo* list = getDefaultFeeInfo()) orderPay(id, list->getFeePriceByID(id), userdata);
}

void PayManagerImpl::orderPay(int id, int price, const std::string& userdata) {
  orderPay(id, price, getDefaultPayType(), userdata);
}

void PayManagerImpl::orderPayByType(int id, int payType, const std::string& userdata) {
  if (payType == 0) return orderPay(id, userdata);
  if (const FeeInfo* list = getFeeInfo(payType)) orderPay(id, list->getFeePriceByID(id), payType, userdata);
}

void PayManagerImpl::orderPay(int id, int price, int payType, const std::string& userdata) {
  logWithTag(payLogTag, "orderPay");
  const FeeInfo* list = getFeeInfo(payType);
  if (!list) return;

  PayParams order;
  order.setPayId(id);
  order.setPayPrice(price);
  order.setPayType(payType);
  order.setUserdata(userdata);
  if (const FeeItem* point = list->getFeeItem(id, price)) {
    order.setPayCode(point->getCode());
    order.setPayDesc(point->getDesc());
    order.setGiftCoinPercent(point->getGiftCoinPercent());
    order.setPurchaseType(point->getPurchaseType());
  }
  if (payType == payTypeWithOwnOrders) return orderPay(order);

  showProgressDialog();
  runInThread([this, order] { runOrder(order); });
}

void PayManagerImpl::runOrder(PayParams order) {
  order.setTradeId(getTradeId(order));
  hideProgressDialog();
  const bool isPlaced = !order.getTradeId().empty();
  if (!isPlaced) {
    order.setPayResult(PayResult::noTradeId);
    order.setReason("订单获取失败，支付失败");
  }
  tradeIdListener.call(order);
  if (isPlaced) {
    orderPay(order);
  } else {
    onPayFinish(order);
  }
}

std::string PayManagerImpl::getTradeId(const PayParams& order) {
  const std::string request = signedRequest(order);
  const http::response reply =
      http::get(withValue(sdkSettings().orderServer + "/pay/unifiedorder/v2", request),
                {.timeout = 30, .connectTimeout = 30});
  logWithTag(payLogTag, "net s_data = %s", base64Encode(request).c_str());
  if (reply.status != 200) {
    logWithTag(payLogTag, "net error");
    return "";
  }
  logWithTag(payLogTag, "net success s_body = %s", reply.body.c_str());
  try {
    return stringToPtree(reply.body).get("transactionId", "");
  } catch (const boost::property_tree::ptree_error&) {
    return "";
  }
}

}  // namespace pelora::pay
