// What the payment channels report, on any thread. Each method exists under both names of its class.

#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/native_names.h"
#include "source/pelora/pay/pay_manager_impl.h"

using pelora::JniHelper;
using namespace pelora::pay;

#define PAY_NATIVE(method) \
  extern "C" JNIEXPORT void JNICALL Java_com_quimbel_pay_manager_PayManagerNative_##method
#define ALSO_PMNAT(method) \
  PELORA_SECOND_NAME(com_quimbel_pay_manager_PayManagerNative, androidx_appcompat_app_nat_tqn_PMNat, method)

PAY_NATIVE(nativeInsertFeeInfo)(JNIEnv* env, jclass, jint payType, jstring feeData) {
  PayManagerImpl::getInstance()->insertFeeInfo(
      payType, FeeInfo::parseFeeData(JniHelper::jstring2string(env, feeData)));
}
ALSO_PMNAT(nativeInsertFeeInfo);

// The user data is not among the keys: only a restored purchase brings it back.
PAY_NATIVE(nativeOnPayFinish)(JNIEnv*, jclass, jobject result) {
  const std::vector<std::string> keys = {
      "payTimes", "payType", "payId",      "payPrice",    "payCode",         "payDesc", "payResult",
      "tradeId",  "reason",  "reasonCode", "giftCoinNum", "giftCoinPercent", "discount"};
  PayManagerImpl::getInstance()->onPayFinish(
      PayParams::generateByValueMap(JniHelper::hashMap2Map(result, keys)));
}
ALSO_PMNAT(nativeOnPayFinish);

PAY_NATIVE(nativeOnGotInventoryFinish)(JNIEnv*, jclass, jobject purchase) {
  pelora::logWithTag(payLogTag, "Java_com_libPay_PayManagerNative_nativeOnGotInventoryFinish");
  PayManagerImpl::getInstance()->onGotInventoryFinish(JniHelper::hashMap2Map(purchase));
}
ALSO_PMNAT(nativeOnGotInventoryFinish);

PAY_NATIVE(nativeOnGameExit)(JNIEnv*, jclass) { PayManagerImpl::getInstance()->onGameExit(); }
ALSO_PMNAT(nativeOnGameExit);

PAY_NATIVE(orderPay)(JNIEnv*, jclass, jint id, jint price, jint payType, jstring userdata) {
  PayManagerImpl::getInstance()->orderPay(id, price, payType, JniHelper::jstring2string(userdata));
}
ALSO_PMNAT(orderPay);
