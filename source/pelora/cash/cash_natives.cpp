// What the Java side's red-packet screens call, under both names of their class.

#include <jni.h>

#include "source/pelora/cash/cash.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/native_names.h"

using pelora::Cash;
using pelora::JniHelper;

#define CASH_NATIVE(method) \
  extern "C" JNIEXPORT void JNICALL Java_com_quimbel_core_kinetic_jni_CashNative_##method
#define ALSO_CANAT(method) \
  PELORA_SECOND_NAME(com_quimbel_core_kinetic_jni_CashNative, androidx_appcompat_app_nat_tq_CaNat, method)

namespace {

// The service, which from now on knows where its results go.
Cash& cash() {
  Cash::cacheJavaClass();
  return *Cash::getInstance();
}

}  // namespace

CASH_NATIVE(nativeSetDomainType)(JNIEnv*, jclass, jint domainType) {
  Cash::cacheJavaClass();
  Cash::domainType = domainType > 0 ? 1 : 0;
}
ALSO_CANAT(nativeSetDomainType);

CASH_NATIVE(nativeCustomerEvent)(JNIEnv* env, jclass, jstring eventId, jstring value) {
  cash().customerEvent(JniHelper::jstring2string(env, eventId), JniHelper::jstring2string(env, value));
}
ALSO_CANAT(nativeCustomerEvent);

CASH_NATIVE(nativeReportBalance)(JNIEnv*, jclass, jint redBalance, jint videoNums) {
  cash().reportBalance(redBalance, videoNums);
}
ALSO_CANAT(nativeReportBalance);

CASH_NATIVE(nativeGetCashCfg)(JNIEnv*, jclass) { cash().getCashCfg(); }
ALSO_CANAT(nativeGetCashCfg);

CASH_NATIVE(nativeCashMoney)
(JNIEnv* env, jclass, jint type, jstring openid, jstring accessToken, jint withdrawType, jfloat amount) {
  cash().cashMoney(type, JniHelper::jstring2string(env, openid), JniHelper::jstring2string(env, accessToken),
                   amount, withdrawType);
}
ALSO_CANAT(nativeCashMoney);
